using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>How a skill finds its <see cref="Targets"/>.</summary>
public record struct FindTarget(
    bool Enabled,
    bool OnlyFilter,
    TargetFilterTasksContainer TargetFilters,
    TargetOrderingTasksContainer TargetOrderings,
    bool IncludeNotTarget
)
{
    /// <summary>Fills the list with those of the candidates whom the skill may target, the best first.</summary>
    public readonly void Select(Candidates candidates, List<Entity> targets, Entity skill, Entity invoker)
    {
        TargetFilters.Select(candidates, targets, skill, invoker);
        TargetOrderings.ApplyFilter(targets, invoker);
    }
}

public sealed class FindTargetComponent : EcsComponent<FindTarget>
{
    public bool Enabled { get; init; } = true;

    /// <summary>While it is not enabled: drop those of the present targets that no longer pass.</summary>
    public bool OnlyFilter { get; init; }
    public IReadOnlyList<TargetFilter> TargetFilters { get; init; } = [];

    /// <summary>The first one counts most, the others where it leaves a tie.</summary>
    public IReadOnlyList<TargetOrdering> TargetOrderings { get; init; } = [];

    /// <summary>Finds those, too, that can be no target otherwise.</summary>
    public bool IncludeNotTarget { get; init; }

    protected override FindTarget GetComponent(Entity entity, OverridesContainer? overrides)
    {
        var filters = new TargetFilterTasksContainer();
        foreach (var filter in TargetFilters)
            filters.Add(filter.Create(overrides));
        var orderings = new TargetOrderingTasksContainer();
        foreach (var ordering in TargetOrderings)
            orderings.Add(ordering.Create(overrides));
        return new(
            overrides.GetValue(this, Enabled),
            overrides.GetValue(this, OnlyFilter),
            filters,
            orderings,
            overrides.GetValue(this, IncludeNotTarget)
        );
    }
}

/// <summary>The skill does not search.</summary>
public struct DisableFindTargetTag;

/// <summary>The skill only drops targets.</summary>
public struct OnlyFilterTargetTag;
