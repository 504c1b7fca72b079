using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>Gives the target armour, or takes it, also below 0. Upgrades change what later effects of the skill give.</summary>
public abstract class ArmorEffectComponent<TTask> : EffectComponent<TTask>, IComponent
    where TTask : EffectTask, IChangeableByEffect
{
    public float Absolute { get; init; }

    public bool IsOn(Entity entity) => FindTask(entity) != null;

    public void Apply(Entity entity, float value) => FindTask(entity)?.ApplyEffect(CreateEffectData(value));

    public void Remove(Entity entity, float value) => FindTask(entity)?.RemoveEffect(CreateEffectData(value));

    protected sealed override TTask CreateTask(OverridesContainer? overrides) =>
        CreateTask(overrides.GetValue(this, Absolute));

    protected abstract TTask CreateTask(float absolute);

    /// <summary>What an upgrade's number means.</summary>
    protected abstract object CreateEffectData(float value);

    static TTask? FindTask(Entity skill) =>
        skill.Try<Skill>(out var model)
            ? model.GetTaskFromExecute<CreateEffectsContainerTask>()?.GetTaskFromEffects<TTask>()
            : null;
}

public abstract class ArmorEffectTask<TArmor>(float absolute) : EffectTask, IChangeableByEffect
    where TArmor : struct, IChangeableByEffect
{
    Stat<ArmorEffectRule> armor = new(absolute);

    public override bool Apply(Entity target, Entity invoker, Entity skill, Entity effectEntity, World world)
    {
        target.Get<ActiveEffects>().AddEffect<TArmor>(effectEntity);
        target.Get<TArmor>().ApplyEffect(new AbsoluteData(armor));
        Keep(effectEntity, armor);
        return true;
    }

    public override void Revoke(Entity target, Entity invoker, Entity skill, Entity effectEntity, World world)
    {
        if (target.Has<TArmor>() && Kept(effectEntity) is { } amount)
            target.Get<TArmor>().RemoveEffect(new AbsoluteData(amount));
    }

    public void ApplyEffect<T>(T data) => armor.ApplyEffect(data);

    public void RemoveEffect<T>(T data) => armor.RemoveEffect(data);
}

public struct ArmorEffectRule : IStatRule
{
    public static float Least => float.NegativeInfinity;
}

public sealed class MagicalArmorEffectComponent : ArmorEffectComponent<MagicalArmorEffectTask>
{
    protected override MagicalArmorEffectTask CreateTask(float absolute) => new(absolute);

    protected override object CreateEffectData(float value) => new AbsoluteData(value);
}

public sealed class MagicalArmorEffectTask(float absolute) : ArmorEffectTask<MagicalArmor>(absolute);

public sealed class PhysicalArmorEffectComponent : ArmorEffectComponent<PhysicalArmorEffectTask>
{
    protected override PhysicalArmorEffectTask CreateTask(float absolute) => new(absolute);

    protected override object CreateEffectData(float value) => new ExactData(value);
}

public sealed class PhysicalArmorEffectTask(float absolute) : ArmorEffectTask<PhysicalArmor>(absolute);
