using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Systems;

/// <summary>Applies the effects that skills asked for in this frame, and ends those whose time has come.</summary>
sealed class EffectsSystem : ISystem
{
    [With(typeof(CreateEffectsContainer))]
    readonly Filter requested = null!;

    [With(typeof(EffectsContainer)), Without(typeof(Destroy))]
    readonly Filter active = null!;
    readonly World world = null!;

    public void Run()
    {
        foreach (var effect in requested)
            SkillSteps.Run(effect.Get<CreateEffectsContainer>().Effects.Invoker, effect, world, Create, effect);
        foreach (var effect in active)
            SkillSteps.Run(effect.Get<EffectsContainer>().Invoker, effect, world, Check, effect);
    }

    static void Create(Entity invoker, Entity effect, World world)
    {
        var (effects, isSingleUse, duration) = effect.Get<CreateEffectsContainer>();
        effect.Remove<CreateEffectsContainer>();
        if (isSingleUse)
            effect.Tag<SingleUseEffectTag>();
        else if (duration > 0)
            effect.Get<Timer>().Init(duration, duration, true);
        effect.Set(effects);

        var (target, _, skill, tasks) = effects;
        tasks.Reset(invoker, skill, world);
        target.Get<ActiveEffects>().AddEffect(effect);
        for (var i = 0; i < tasks.Count; i++)
        {
            if (tasks[i].Apply(target, invoker, skill, effect, world))
                continue;
            for (; i >= 0; i--)
                tasks[i].Revoke(target, invoker, skill, effect, world);
            effect.Tag<Destroy>();
            target.Get<ActiveEffects>().RemoveEffect(effect);
            return;
        }
    }

    static void Check(Entity invoker, Entity effect, World world)
    {
        var effects = effect.Get<EffectsContainer>();
        var (target, _, skill, tasks) = effects;
        var ends = effect.Has<AuraBuffTag>()
            ? !invoker.Exists || invoker.IsDead()
            : effects.IsCompleted(effect) || effect.Has<DispelEffectTag>();
        if (!ends)
            return;
        effect.Tag<Destroy>();
        foreach (var task in tasks)
            task.Revoke(target, invoker, skill, effect, world);
        tasks.Reset(invoker, skill, world);
        if (target.Exists)
            target.Get<ActiveEffects>().RemoveEffect(effect);
    }
}
