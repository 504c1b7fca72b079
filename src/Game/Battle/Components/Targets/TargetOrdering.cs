using System.Buffers;
using Vendral.Game.Battle.Blueprints;
using Vendral.GameCore.Core;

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

    /// <summary>Asked once a target in each search.</summary>
    public abstract float GetOrderValue(Entity target, Entity invoker);
}

public sealed class TargetOrderingTasksContainer : TasksContainer<TargetOrderingTask>
{
    /// <summary>Sorts the list. Those that are alike in all keep their order.</summary>
    public void ApplyFilter(List<Entity> targets, Entity invoker)
    {
        var ranks = ArrayPool<long>.Shared.Rent(targets.Count);
        var unsorted = targets.ToListPool();
        // the least important first, since each pass keeps the order of the one before where it sees no difference
        for (var i = Count - 1; i >= 0; i--)
        {
            var sign = this[i].OrderingType == OrderingType.Descending ? -1 : 1;
            for (var place = 0; place < targets.Count; place++)
            {
                unsorted[place] = targets[place];
                ranks[place] = Rank(sign * this[i].GetOrderValue(targets[place], invoker), place);
            }
            Array.Sort(ranks, 0, targets.Count);
            for (var place = 0; place < targets.Count; place++)
                targets[place] = unsorted[(int)ranks[place]];
        }
        unsorted.ReleaseListPool();
        ArrayPool<long>.Shared.Return(ranks);
    }

    /// <summary>One whole number that sorts by the value and then by the place, which is its lower half.</summary>
    static long Rank(float value, int place) =>
        ((long)(Math.Sign(value) * BitConverter.SingleToInt32Bits(Math.Abs(value))) << 32) + place;
}
