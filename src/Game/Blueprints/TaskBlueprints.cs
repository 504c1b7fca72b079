namespace Vendral.Game.Blueprints;

/// <summary>
/// What an author writes into a skill. Each unit gets a task of its own from it, with these values or those that
/// override them.
/// </summary>
public abstract class TaskComponent<TTask> : Component
    where TTask : Task
{
    public abstract TTask Create(OverridesContainer? overrides);
}

[Kind(Suffix = "Action")]
public abstract class ActionComponent : TaskComponent<ActionTask>
{
    /// <summary>The actions inside this one.</summary>
    public virtual IEnumerable<ActionComponent> Inner => [];

    /// <summary>With all that they run in turn.</summary>
    public IEnumerable<ActionComponent> All => Inner.SelectMany(a => a.All).Prepend(this);
}

public abstract class ActionComponent<T> : ActionComponent
    where T : ActionTask
{
    public sealed override ActionTask Create(OverridesContainer? overrides) => CreateTask(overrides);

    protected abstract T CreateTask(OverridesContainer? overrides);
}

[Kind(Suffix = "Condition")]
public abstract class ConditionComponent : TaskComponent<ConditionTask>;

public abstract class ConditionComponent<T> : ConditionComponent
    where T : ConditionTask
{
    public sealed override ConditionTask Create(OverridesContainer? overrides) => CreateTask(overrides);

    protected abstract T CreateTask(OverridesContainer? overrides);
}

[Kind(Suffix = "TriggerComponent")]
public abstract class TriggerComponent : TaskComponent<TriggerTask>;

public abstract class TriggerComponent<T> : TriggerComponent
    where T : TriggerTask
{
    public sealed override TriggerTask Create(OverridesContainer? overrides) => CreateTask(overrides);

    protected abstract T CreateTask(OverridesContainer? overrides);
}

public sealed class ActionBlueprintData : BlueprintData<ActionComponent>;

public sealed class MoveBlueprintData : BlueprintData<ActionComponent>;

public sealed class ConditionBlueprintData : BlueprintData<ConditionComponent>;

public sealed class TriggerBlueprintData : BlueprintData<TriggerComponent>;

public abstract class TaskBlueprint<TData, TComponent, TTask, TContainer>(
    TData data,
    OverridesContainer? otherOverrides
) : Blueprint<TData, TComponent>(data, otherOverrides)
    where TData : BlueprintData<TComponent>
    where TComponent : TaskComponent<TTask>
    where TTask : Task
    where TContainer : TasksContainer<TTask>, new()
{
    /// <summary>New tasks at every call.</summary>
    public TContainer CreateTasksContainer()
    {
        var container = new TContainer();
        foreach (var component in Components)
            container.Add(component.Create(Overrides));
        return container;
    }
}

public sealed class ActionBlueprint(ActionBlueprintData data, OverridesContainer? otherOverrides)
    : TaskBlueprint<ActionBlueprintData, ActionComponent, ActionTask, ActionTasksContainer>(data, otherOverrides);

public sealed class MoveBlueprint(MoveBlueprintData data, OverridesContainer? otherOverrides)
    : TaskBlueprint<MoveBlueprintData, ActionComponent, ActionTask, MoveTasksContainer>(data, otherOverrides);

public sealed class ConditionBlueprint(ConditionBlueprintData data, OverridesContainer? otherOverrides)
    : TaskBlueprint<ConditionBlueprintData, ConditionComponent, ConditionTask, ConditionTasksContainer>(
        data,
        otherOverrides
    );

public sealed class TriggerBlueprint(TriggerBlueprintData data, OverridesContainer? otherOverrides)
    : TaskBlueprint<TriggerBlueprintData, TriggerComponent, TriggerTask, TriggerTasksContainer>(data, otherOverrides);
