using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>Changes a stat by a part of its base.</summary>
public abstract class StatEffectComponent<TTask, TStat> : EffectComponent<TTask>
    where TTask : StatEffectTask<TStat>
    where TStat : struct, IChangeableByEffect
{
    public float Percent { get; init; }

    protected sealed override TTask CreateTask(OverridesContainer? overrides) =>
        CreateTask(overrides.GetValue(this, Percent));

    protected abstract TTask CreateTask(float percent);
}

public abstract class StatEffectTask<TStat>(float percent) : EffectTask
    where TStat : struct, IChangeableByEffect
{
    public float Percent => percent;

    public override bool Apply(Entity target, Entity invoker, Entity skill, Entity effectEntity, World world)
    {
        target.Get<ActiveEffects>().AddEffect<TStat>(effectEntity);
        target.Get<TStat>().ApplyEffect(PercentData.OfPercent(percent));
        return true;
    }

    public override void Revoke(Entity target, Entity invoker, Entity skill, Entity effectEntity, World world)
    {
        if (target.Exists)
            target.Get<TStat>().RemoveEffect(PercentData.OfPercent(percent));
    }
}

public sealed class PowerEffectComponent : StatEffectComponent<PowerEffectTask, Power>
{
    protected override PowerEffectTask CreateTask(float percent) => new(percent);
}

public sealed class PowerEffectTask(float percent) : StatEffectTask<Power>(percent);

public sealed class MovementSpeedEffectComponent : StatEffectComponent<MovementSpeedEffectTask, MovementSpeed>
{
    protected override MovementSpeedEffectTask CreateTask(float percent) => new(percent);
}

public sealed class MovementSpeedEffectTask(float percent) : StatEffectTask<MovementSpeed>(percent);
