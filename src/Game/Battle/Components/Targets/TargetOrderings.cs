/*
 * Gives each target a number by which a skill's targets are sorted. A component only passes its
 * ordering type on to its task; the task's number is multiplied by Sign in the container, so the
 * values here are written for ascending order.
 */
namespace Vendral.Game.Battle.Components;

public sealed class OrderByDistance : TargetOrdering
{
    protected override OrderByDistanceTask CreateTask(OrderingType orderingType) => new(orderingType);
}

public sealed class OrderByDistanceTask(OrderingType orderingType) : TargetOrderingTask(orderingType)
{
    /// <summary>
    /// The squared distance sorts just like the distance itself and saves the root.
    /// </summary>
    public override float GetOrderValue(Entity target, Entity invoker) =>
        PositionUtils.QuadDistanceBetweenTwoPoints(target, invoker);
}

public sealed class OrderByHealth : TargetOrdering
{
    protected override OrderByHealthTask CreateTask(OrderingType orderingType) => new(orderingType);
}

public sealed class OrderByHealthTask(OrderingType orderingType) : TargetOrderingTask(orderingType)
{
    /// <summary>
    /// Health counts in points, not as a share: ascending, 50 of 1000 comes before 60 of 60.
    /// </summary>
    public override float GetOrderValue(Entity target, Entity invoker) => target.Get<Health>().CurrentValue;
}

/// <summary>Another order at each search.</summary>
public sealed class OrderByRandom : TargetOrdering
{
    protected override OrderByRandomTask CreateTask(OrderingType orderingType) => new(orderingType);
}

public sealed class OrderByRandomTask(OrderingType orderingType) : TargetOrderingTask(orderingType)
{
    /// <summary>
    /// Ignores the target, so orderings listed after this one matter only where two draws are
    /// equal.
    /// </summary>
    public override float GetOrderValue(Entity target, Entity invoker) => BattleRandom.Rng.Value;
}

/// <summary>By how far the target itself reaches.</summary>
public sealed class OrderByRange : TargetOrdering
{
    protected override OrderByRangeTask CreateTask(OrderingType orderingType) => new(orderingType);
}

public sealed class OrderByRangeTask(OrderingType orderingType) : TargetOrderingTask(orderingType)
{
    /// <summary>
    /// A target without skills, or whose base skill has no range, counts as 0 and so comes before
    /// any positive range when ascending.
    /// </summary>
    public override float GetOrderValue(Entity target, Entity invoker) =>
        target.Try<Skills>(out var skills) && skills.BaseSkill.Try<Range>(out var range) ? range : 0;
}
