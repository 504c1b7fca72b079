using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>Which immunity keeps an effect off, and which dispel ends it.</summary>
public enum SkillEffectType
{
    Common = 0,
    Buff = 1,
    Debuff = 2,
}

public sealed class SkillEffectTypeOverrideData : OverrideData<SkillEffectType>;

/// <summary>Puts effects on the selected targets: by the chance on all of them or on none.</summary>
public sealed class CreateEffectsContainerAction : ActionComponent<CreateEffectsContainerTask>
{
    public SkillEffectType EffectType { get; init; }
    public float Chance { get; init; } = 1;
    public bool IsSingleUse { get; init; }

    /// <summary>Seconds; 0 for as long as the target lives.</summary>
    public float Duration { get; init; }
    public IReadOnlyList<EffectComponent> Effects { get; init; } = [];

    protected override CreateEffectsContainerTask CreateTask(OverridesContainer? overrides)
    {
        var tasks = new EffectTasksContainer();
        foreach (var effect in Effects)
            tasks.Add(effect.Create(overrides));
        return new(
            overrides.GetValue(this, EffectType),
            overrides.GetValue(this, Chance),
            overrides.GetValue(this, IsSingleUse),
            overrides.GetValue(this, Duration),
            tasks
        );
    }
}

public sealed class CreateEffectsContainerTask(
    SkillEffectType effectType,
    Chance chance,
    bool isSingleUse,
    float duration,
    EffectTasksContainer effectTasks
) : ActionTask
{
    public override void Reset(Entity invoker, Entity skill, World world) => effectTasks.Reset(invoker, skill, world);

    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        if (!chance.Check)
            return true;
        foreach (var target in skill.Get<SelectedTargets>())
        {
            if (HasImmunity(target, effectType))
                continue;
            var effect = world.CreateEntity(EntityType.Battle);
            if (effectType == SkillEffectType.Buff)
                effect.Tag<BuffTag>();
            else if (effectType == SkillEffectType.Debuff)
                effect.Tag<DebuffTag>();
            effect.Set(new CreateEffectsContainer(new(target, invoker, skill, effectTasks), isSingleUse, duration));
        }
        return true;
    }

    public T? GetTaskFromEffects<T>()
        where T : EffectTask => effectTasks.Find<T>();

    public static bool HasImmunity(Entity target, SkillEffectType effectType) =>
        effectType switch
        {
            SkillEffectType.Buff => target.Has<BuffImmunityTag>(),
            SkillEffectType.Debuff => target.Has<DebuffImmunityTag>(),
            _ => false,
        };
}
