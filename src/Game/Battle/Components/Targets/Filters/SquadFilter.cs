/*
 * Sorts targets into allies and enemies by comparing their side tags with the invoker's, and names
 * a shared flag for the wanted side so that one answer serves a whole party.
 */
using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

public enum ConflictSideType
{
    Allied = 0,
    Enemy = 1,
}

public sealed class ConflictSideOverrideData : OverrideData<ConflictSideType>;

/// <summary>Of the invoker's side, or not of it. Who belongs to no side is everybody's enemy.</summary>
public sealed class SquadFilter : TargetFilter<SquadFilterTask>
{
    public ConflictSideType ConflictSide { get; init; }

    protected override SquadFilterTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, ConflictSide, "conflictSideKey"));
}

public sealed class SquadFilterTask(ConflictSideType conflictSide) : TargetFilterTask
{
    /// <summary>
    /// The answer rests only on PlayerTag and AITag, both of which Party records. An unknown side
    /// names no flag, and Check then refuses everybody.
    /// </summary>
    public override SharedFilters Shared =>
        conflictSide switch
        {
            ConflictSideType.Allied => SharedFilters.Allied,
            ConflictSideType.Enemy => SharedFilters.Enemy,
            _ => SharedFilters.None,
        };

    public override bool Check(Entity target, Entity skill, Entity invoker) =>
        GetConflictSide(target, invoker) == conflictSide;

    /// <summary>
    /// Two with PlayerTag are allied, and one with PlayerTag against one with AITag is an enemy. An
    /// invoker with neither tag is an enemy even to itself.
    /// </summary>
    public static ConflictSideType GetConflictSide(Entity target, Entity invoker) =>
        Share<PlayerTag>(target, invoker) || Share<AITag>(target, invoker)
            ? ConflictSideType.Allied
            : ConflictSideType.Enemy;

    static bool Share<T>(Entity a, Entity b)
        where T : struct => a.Has<T>() && b.Has<T>();
}
