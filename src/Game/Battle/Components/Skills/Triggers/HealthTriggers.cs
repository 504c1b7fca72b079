using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>By a chance, while the invoker has less than this part of its health.</summary>
public sealed class HealthValueTriggerComponent : TriggerComponent<HealthValueTriggerTask>
{
    /// <summary>From 0 to 1.</summary>
    public float Percent { get; init; }
    public float Chance { get; init; } = 1;

    protected override HealthValueTriggerTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Percent), overrides.GetValue(this, Chance));
}

public sealed class HealthValueTriggerTask(float percent, Chance chance) : TriggerTask
{
    public override TriggerTaskResult Check(Entity invoker, Entity skill, World world)
    {
        if (!invoker.Try<Health>(out var health) || health.Percent >= percent)
            return TriggerTaskResult.Skip;
        return chance.Check ? TriggerTaskResult.Success : TriggerTaskResult.Reset;
    }
}

/// <summary>While the castle has less than this part of its health.</summary>
public sealed class CheackHealthCastleTriggerComponent : TriggerComponent<CheckHealthCastleTriggerTask>
{
    /// <summary>From 0 to 1.</summary>
    public float Percent { get; init; }

    protected override CheckHealthCastleTriggerTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Percent));
}

public sealed class CheckHealthCastleTriggerTask(float percent) : TriggerTask
{
    Entity castle;

    public override TriggerTaskResult Check(Entity invoker, Entity skill, World world)
    {
        if (!castle.Exists)
            castle = world.Having<CastleTag>().LastOrDefault();
        return castle.Try<Health>(out var health) && health.Percent < percent
            ? TriggerTaskResult.Success
            : TriggerTaskResult.Skip;
    }
}

/// <summary>While the invoker lives, or while it is dead.</summary>
public sealed class LivingStatusTriggerComponent : TriggerComponent<LivingStatusTriggerTask>
{
    public LivingStatusType StatusType { get; init; }

    protected override LivingStatusTriggerTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, StatusType));
}

public sealed class LivingStatusTriggerTask(LivingStatusType statusType) : TriggerTask
{
    public override TriggerTaskResult Check(Entity invoker, Entity skill, World world) =>
        statusType == (invoker.IsDead() ? LivingStatusType.OnlyDead : LivingStatusType.OnlyAlive)
            ? TriggerTaskResult.Success
            : TriggerTaskResult.Skip;
}
