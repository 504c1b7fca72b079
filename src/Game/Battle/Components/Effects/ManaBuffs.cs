using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>Changes mana pools as long as its giver lives.</summary>
public abstract class ManaBuffEffectComponent<TTask> : EffectComponent<TTask>
    where TTask : EffectTask
{
    public float Percent { get; init; }

    protected sealed override TTask CreateTask(OverridesContainer? overrides) =>
        CreateTask(overrides.GetValue(this, Percent));

    protected abstract TTask CreateTask(float percent);
}

public abstract class ManaBuffTask<TMarker>(float percent) : BuffEffectTask<TMarker>
    where TMarker : struct
{
    protected override bool IsAura => true;

    protected override float GetPercent(Entity invoker, Entity skill) => percent;
}

public struct ManaRegenBuff;

/// <summary>Mana comes faster, for both sides.</summary>
public sealed class ManaRegenEffectComponent : ManaBuffEffectComponent<ManaRegenEffectTask>
{
    protected override ManaRegenEffectTask CreateTask(float percent) => new(percent);
}

public sealed class ManaRegenEffectTask(float percent) : ManaBuffTask<ManaRegenBuff>(percent)
{
    static readonly Type[] Pools = [typeof(ManaPool), typeof(ManaRegeneration)];

    protected override void Change(Entity target, PercentData buff, bool isOn)
    {
        foreach (var pool in target.World.Filter(Pools))
            Change<ManaRegeneration>(pool, buff, isOn);
    }
}

public struct ManaTotalBuff;

/// <summary>More mana fits into the player's pool.</summary>
public sealed class ManaTotalEffectComponent : ManaBuffEffectComponent<ManaTotalEffectTask>
{
    protected override ManaTotalEffectTask CreateTask(float percent) => new(percent);
}

public sealed class ManaTotalEffectTask(float percent) : ManaBuffTask<ManaTotalBuff>(percent)
{
    static readonly Type[] PlayersPools = [typeof(ManaPool), typeof(ManaRegeneration), typeof(PlayerTag)];

    protected override void Change(Entity target, PercentData buff, bool isOn)
    {
        foreach (var pool in target.World.Filter(PlayersPools))
            Change<ManaPool>(pool, buff, isOn);
    }
}
