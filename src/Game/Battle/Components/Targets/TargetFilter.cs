using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

[Kind(Suffix = "Filter")]
public abstract class TargetFilter : TaskComponent<TargetFilterTask>;

public abstract class TargetFilter<TTask> : TargetFilter
    where TTask : TargetFilterTask
{
    public sealed override TargetFilterTask Create(OverridesContainer? overrides) => CreateTask(overrides);

    protected abstract TTask CreateTask(OverridesContainer? overrides);
}

/// <summary>Says whom a skill may target at all.</summary>
public abstract class TargetFilterTask : Blueprints.Task
{
    /// <summary>None for one that has to be asked by each skill.</summary>
    public virtual SharedFilters Shared => SharedFilters.None;

    public abstract bool Check(Entity target, Entity skill, Entity invoker);
}

/// <summary>
/// Filters that say the same to all invokers of a side and lane, and of all targets of a party in the
/// <see cref="Muster"/>, so that one answer serves a whole army.
/// </summary>
[Flags]
public enum SharedFilters
{
    None = 0,
    Allied = 1,
    Enemy = 2,
    Alive = 4,
    Line = 8,
    NoCastle = 16,
}

public sealed class TargetFilterTasksContainer : TasksContainer<TargetFilterTask>
{
    public SharedFilters Shared
    {
        get
        {
            var shared = SharedFilters.None;
            foreach (var filter in this)
                shared |= filter.Shared;
            return shared;
        }
    }

    /// <summary>No filter has to be asked by each skill.</summary>
    public bool AreAllShared
    {
        get
        {
            foreach (var filter in this)
                if (filter.Shared == SharedFilters.None)
                    return false;
            return true;
        }
    }

    /// <summary>Takes those out of the list that a filter refuses.</summary>
    public void ApplyFilter(List<Entity> targets, Entity skill, Entity invoker)
    {
        foreach (var filter in this)
            Keep(targets, filter, skill, invoker);
    }

    public bool PassesShared(Entity target, Entity skill, Entity invoker)
    {
        foreach (var filter in this)
            if (filter.Shared != SharedFilters.None && !filter.Check(target, skill, invoker))
                return false;
        return true;
    }

    /// <summary>Fills the list with those of the candidates that pass the other filters, too.</summary>
    public void Select(Candidates candidates, List<Entity> targets, Entity skill, Entity invoker)
    {
        // the reach leaves few, and is measured without a look at anybody
        var byReach = Find<EllipsoidRangeFilterTask>();
        candidates.CopyTo(targets, byReach == null ? null : Reach.Of(skill, invoker));
        foreach (var filter in this)
            if (filter.Shared == SharedFilters.None && filter != byReach)
                Keep(targets, filter, skill, invoker);
    }

    static void Keep(List<Entity> targets, TargetFilterTask filter, Entity skill, Entity invoker)
    {
        var kept = 0;
        for (var i = 0; i < targets.Count; i++)
            if (filter.Check(targets[i], skill, invoker))
                targets[kept++] = targets[i];
        targets.RemoveRange(kept, targets.Count - kept);
    }
}
