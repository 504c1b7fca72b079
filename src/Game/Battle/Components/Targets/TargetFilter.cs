using Vendral.Game.Battle.Blueprints;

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
    public virtual Sieves Sieve => Sieves.None;

    public abstract bool Check(Entity target, Entity skill, Entity invoker);
}

/// <summary>
/// Filters that say the same to all invokers of a side and lane, so that one answer serves a whole army.
/// </summary>
[Flags]
public enum Sieves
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
    public Sieves Sieves
    {
        get
        {
            var sieves = Sieves.None;
            foreach (var filter in this)
                sieves |= filter.Sieve;
            return sieves;
        }
    }

    /// <summary>Takes those out of the list that a filter refuses.</summary>
    public void ApplyFilter(List<Entity> targets, Entity skill, Entity invoker)
    {
        Apply(targets, skill, invoker, sieves: true);
        Apply(targets, skill, invoker, sieves: false);
    }

    /// <summary>The same for the sieves alone, or for the others.</summary>
    public void Apply(List<Entity> targets, Entity skill, Entity invoker, bool sieves)
    {
        foreach (var filter in this)
        {
            if (filter.Sieve != Sieves.None != sieves)
                continue;
            var kept = 0;
            for (var i = 0; i < targets.Count; i++)
                if (filter.Check(targets[i], skill, invoker))
                    targets[kept++] = targets[i];
            targets.RemoveRange(kept, targets.Count - kept);
        }
    }
}
