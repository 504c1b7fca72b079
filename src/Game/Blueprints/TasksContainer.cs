using System.Collections;
using System.Runtime.InteropServices;
using Vendral.Game.Battle.Components;

namespace Vendral.Game.Blueprints;

/// <summary>The tasks of one owner, in their order.</summary>
public class TasksContainer<T> : IReadOnlyList<T>
    where T : Task
{
    readonly List<T> tasks = [];

    public T this[int index] => tasks[index];

    public int Count => tasks.Count;

    public void Add(T task) => tasks.Add(task);

    public void Reset(Entity invoker, Entity skill, World world)
    {
        foreach (var task in tasks)
            task.Reset(invoker, skill, world);
    }

    /// <summary>Changes the values of the tasks of exactly this class.</summary>
    public void ApplyEffect<TData>(Type taskType, TData data)
    {
        foreach (var task in tasks)
            if (task.GetType() == taskType && task is IChangeableByEffect changeable)
                changeable.ApplyEffect(data);
    }

    public void RemoveEffect<TData>(Type taskType, TData data)
    {
        foreach (var task in tasks)
            if (task.GetType() == taskType && task is IChangeableByEffect changeable)
                changeable.RemoveEffect(data);
    }

    /// <summary>Puts the task in the place of the first one of its class.</summary>
    public void Replace(T task)
    {
        var index = tasks.FindIndex(t => t.GetType() == task.GetType());
        if (index >= 0)
            tasks[index] = task;
    }

    /// <summary>The first task of this class or one derived from it.</summary>
    public TTask? Find<TTask>()
        where TTask : class
    {
        foreach (var task in tasks)
            if (task is TTask found)
                return found;
        return null;
    }

    public Span<T>.Enumerator GetEnumerator() => CollectionsMarshal.AsSpan(tasks).GetEnumerator();

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => tasks.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => tasks.GetEnumerator();
}

public sealed class TriggerTasksContainer : TasksContainer<TriggerTask>;

public sealed class ConditionTasksContainer : TasksContainer<ConditionTask>;

/// <summary>What runs while a unit or projectile moves.</summary>
public sealed class MoveTasksContainer : TasksContainer<ActionTask>;

public interface IActionTasksContainer
{
    IReadOnlyList<ActionTask> GetTasks();

    void Reset(Entity invoker, Entity skill, World world);
}

public sealed class ActionTasksContainer : TasksContainer<ActionTask>, IActionTasksContainer
{
    public ActionTasksContainer() { }

    public ActionTasksContainer(IEnumerable<ActionComponent> actions, OverridesContainer? overrides)
    {
        foreach (var action in actions)
            Add(action.Create(overrides));
    }

    public IReadOnlyList<ActionTask> GetTasks() => this;
}

/// <summary>Three lists of actions, of which every call picks one by chance.</summary>
public sealed class RandomActionTasksContainer(
    IEnumerable<ActionComponent> actions1,
    IEnumerable<ActionComponent> actions2,
    IEnumerable<ActionComponent> actions3,
    OverridesContainer? overrides
) : IActionTasksContainer
{
    readonly ActionTasksContainer[] containers =
    [
        new(actions1, overrides),
        new(actions2, overrides),
        new(actions3, overrides),
    ];

    public IReadOnlyList<ActionTask> GetTasks() => containers[BattleRandom.Rng.Range(0, containers.Length)].GetTasks();

    public void Reset(Entity invoker, Entity skill, World world)
    {
        foreach (var container in containers)
            container.Reset(invoker, skill, world);
    }
}
