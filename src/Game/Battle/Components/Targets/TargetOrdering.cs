using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

public enum OrderingType
{
    Ascending = 0,
    Descending = 1,
}

public sealed class OrderingOverrideData : OverrideData<OrderingType>;

[Kind]
public abstract class TargetOrdering : TaskComponent<TargetOrderingTask>
{
    public OrderingType OrderingType { get; init; }

    public sealed override TargetOrderingTask Create(OverridesContainer? overrides) =>
        CreateTask(overrides.GetValue(this, OrderingType));

    protected abstract TargetOrderingTask CreateTask(OrderingType orderingType);
}

/// <summary>Says which of its targets a skill prefers.</summary>
public abstract class TargetOrderingTask(OrderingType orderingType) : Blueprints.Task
{
    public OrderingType OrderingType => orderingType;

    /// <summary>By an ordering that is not known all are alike.</summary>
    public int Sign =>
        orderingType switch
        {
            OrderingType.Ascending => 1,
            OrderingType.Descending => -1,
            _ => 0,
        };

    /// <summary>Asked once a target in each search.</summary>
    public abstract float GetOrderValue(Entity target, Entity invoker);
}

public sealed class TargetOrderingTasksContainer : TasksContainer<TargetOrderingTask>
{
    public bool IsNearestFirst => Count == 1 && this[0] is OrderByDistanceTask { OrderingType: OrderingType.Ascending };

    /// <summary>Sorts the list. Those that are alike in all keep their order.</summary>
    public void ApplyFilter(List<Entity> targets, Entity invoker)
    {
        // the least important first, since each pass keeps the order of the one before where it sees no difference
        for (var i = Count - 1; i >= 0; i--)
            TargetSorting.Sort(
                targets,
                (Task: this[i], invoker),
                static (by, target, _) => by.Task.Sign * by.Task.GetOrderValue(target, by.invoker)
            );
    }
}
