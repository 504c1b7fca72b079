using System.Runtime.InteropServices;
using Vendral.Game.Data.Blueprints;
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
public abstract class TargetOrderingTask(OrderingType orderingType) : Data.Blueprints.Task
{
    public OrderingType OrderingType => orderingType;

    /// <summary>Asked once a target in each search.</summary>
    public abstract float GetOrderValue(Entity target, Entity invoker);
}

public sealed class TargetOrderingTasksContainer : TasksContainer<TargetOrderingTask>
{
    readonly record struct Ranked(float Value, int Place, Entity Target);

    /// <summary>Sorts the list. Those that are alike in all keep their order.</summary>
    public void ApplyFilter(List<Entity> targets, Entity invoker)
    {
        var ranked = Array.Empty<Ranked>().ToListPool();
        // the least important first, since each pass keeps the order of the one before where it sees no difference
        for (var i = Count - 1; i >= 0; i--)
        {
            var sign = this[i].OrderingType == OrderingType.Descending ? -1 : 1;
            ranked.Clear();
            foreach (var target in targets)
                ranked.Add(new(sign * this[i].GetOrderValue(target, invoker), ranked.Count, target));
            CollectionsMarshal
                .AsSpan(ranked)
                .Sort(static (a, b) => a.Value == b.Value ? a.Place.CompareTo(b.Place) : a.Value.CompareTo(b.Value));
            for (var place = 0; place < ranked.Count; place++)
                targets[place] = ranked[place].Target;
        }
        ranked.ReleaseListPool();
    }
}
