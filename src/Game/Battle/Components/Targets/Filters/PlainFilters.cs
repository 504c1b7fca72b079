/*
 * Holds filters without settings, so each component just creates its task and ignores the
 * overrides. The tasks judge a target by its tags, or by its lane compared with the invoker's. Two
 * of them name a shared flag, which lets the Muster ask them once for a party; the others are
 * asked for each candidate of each skill.
 */
using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

// Filters that need nothing but a look at the target. Those with something to set have files of their own.

/// <summary>A castle other than the player's main one.</summary>
public sealed class CastleFilter : TargetFilter<CastleFilterTask>
{
    protected override CastleFilterTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class CastleFilterTask : TargetFilterTask
{
    /// <summary>
    /// The enemy's main castle passes only if it carries CastleTag as well, since its own tag is
    /// not looked at here.
    /// </summary>
    public override bool Check(Entity target, Entity skill, Entity invoker) =>
        target.Has<CastleTag>() && !target.Has<MainPlayerCastleTag>();
}

/// <summary>Anything but a castle.</summary>
public sealed class ExcludeShipFilter : TargetFilter<ExcludeShipFilterTask>
{
    protected override ExcludeShipFilterTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class ExcludeShipFilterTask : TargetFilterTask
{
    /// <summary>
    /// May be shared because Party records the result of IsCastle, so all members of a party get
    /// the same answer.
    /// </summary>
    public override SharedFilters Shared => SharedFilters.NoCastle;

    public override bool Check(Entity target, Entity skill, Entity invoker) => !IsCastle(target);

    /// <summary>
    /// Any one of the three tags is enough. Muster groups by this same method, so a change here
    /// reaches both the filter and the parties.
    /// </summary>
    public static bool IsCastle(Entity target) =>
        target.Has<CastleTag>() || target.Has<MainPlayerCastleTag>() || target.Has<MainEnemyCastleTag>();
}

/// <summary>The player's main castle.</summary>
public sealed class MainCastleFilter : TargetFilter<MainPlayerCastleFilterTask>
{
    protected override MainPlayerCastleFilterTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class MainPlayerCastleFilterTask : TargetFilterTask
{
    public override bool Check(Entity target, Entity skill, Entity invoker) => target.Has<MainPlayerCastleTag>();
}

/// <summary>On the same lane.</summary>
public sealed class LineFilter : TargetFilter<LineFilterTask>
{
    protected override LineFilterTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class LineFilterTask : TargetFilterTask
{
    /// <summary>
    /// May be shared because a party holds the lane of its members.
    /// </summary>
    public override SharedFilters Shared => SharedFilters.Line;

    public override bool Check(Entity target, Entity skill, Entity invoker) =>
        target.Get<AssignedLine>() == invoker.Get<AssignedLine>();
}

/// <summary>Summoned by a castle.</summary>
public sealed class SummonsFilter : TargetFilter<SummonsFilterTask>
{
    protected override SummonsFilterTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class SummonsFilterTask : TargetFilterTask
{
    public override bool Check(Entity target, Entity skill, Entity invoker) => target.Has<CastleSummonTag>();
}
