using Vendral.Game.Battle.Components;

namespace Vendral.Game.Blueprints;

/// <summary>
/// Finds what authors can name although no unit has it, not even a figure of the proving ground. Nobody would notice if
/// it broke.
/// </summary>
static class UnusedKinds
{
    static readonly Type[] families =
    [
        typeof(TriggerComponent),
        typeof(ConditionComponent),
        typeof(TargetFilter),
        typeof(TargetOrdering),
        typeof(EffectComponent),
        typeof(ActionComponent),
    ];

    /// <param name="data">All of it is made already.</param>
    public static IEnumerable<Fault> Find(DataSet data)
    {
        var used = data.Made.Select(made => made.GetType()).ToHashSet();
        return from kind in typeof(UnusedKinds).Assembly.GetTypes()
            where !kind.IsAbstract && !used.Contains(kind) && Array.Exists(families, f => f.IsAssignableFrom(kind))
            select new Fault("blueprints/proving", 0, $"no unit uses {kind.Name}");
    }
}
