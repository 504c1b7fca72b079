/*
 * Keeps the living or the dead, whichever the component settled for its task, and lets the search
 * for the living be shared between skills.
 */
using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

public enum LivingStatusType
{
    OnlyAlive = 0,
    OnlyDead = 1,
}

public sealed class LivingStatusOverrideData : OverrideData<LivingStatusType>;

/// <summary>Alive or dead, but not about to vanish.</summary>
public sealed class LivingStatusFilter : TargetFilter<LivingStatusFilterTask>
{
    public LivingStatusType TargetLivingStatus { get; init; }

    protected override LivingStatusFilterTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, TargetLivingStatus));
}

public sealed class LivingStatusFilterTask(LivingStatusType targetLivingStatus) : TargetFilterTask
{
    /// <summary>
    /// There is no shared flag for the dead, so with OnlyDead the container asks this filter for
    /// each skill.
    /// </summary>
    public override SharedFilters Shared =>
        targetLivingStatus == LivingStatusType.OnlyAlive ? SharedFilters.Alive : SharedFilters.None;

    /// <summary>
    /// A target with Destroy fails for both types, whether dead or alive.
    /// </summary>
    public override bool Check(Entity target, Entity skill, Entity invoker) =>
        !target.Has<Destroy>()
        && targetLivingStatus == (target.IsDead() ? LivingStatusType.OnlyDead : LivingStatusType.OnlyAlive);
}
