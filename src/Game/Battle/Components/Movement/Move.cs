using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>
/// What a unit or projectile does to get on, run every frame for each of its skills. A unit's actions do not move it:
/// they say where the skill wants it to be.
/// </summary>
public struct Move
{
    MoveTasksContainer? defaultTasks;
    MoveTasksContainer? tasks;

    public void Init(MoveTasksContainer? tasks) => this.tasks = defaultTasks = tasks;

    /// <summary>Runs them up to the first that cannot go on.</summary>
    public readonly void StartProcess(Entity invoker, Entity skill, World world)
    {
        if (tasks == null)
            return;
        tasks.Reset(invoker, skill, world);
        foreach (var task in tasks)
            if (!task.Execute(invoker, skill, world))
                return;
    }

    public void SetTasksContainer(MoveTasksContainer? tasks) => this.tasks = tasks ?? this.tasks;

    public void ResetToDefault() => tasks = defaultTasks ?? tasks;
}
