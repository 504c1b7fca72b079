using Vendral.Game.Data.Blueprints;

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
public abstract class TargetFilterTask : Data.Blueprints.Task
{
    public abstract bool Check(Entity target, Entity skill, Entity invoker);
}

public sealed class TargetFilterTasksContainer : TasksContainer<TargetFilterTask>
{
    /// <summary>Takes those out of the list that a filter refuses.</summary>
    public void ApplyFilter(List<Entity> targets, Entity skill, Entity invoker)
    {
        var kept = 0;
        for (var i = 0; i < targets.Count; i++)
        {
            var target = targets[i];
            var passes = true;
            // all are asked, so that one that is set wrongly shows whatever the others say
            foreach (var filter in this)
                passes &= filter.Check(target, skill, invoker);
            if (passes)
                targets[kept++] = target;
        }
        targets.RemoveRange(kept, targets.Count - kept);
    }
}
