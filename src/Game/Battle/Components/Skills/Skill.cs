using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>
/// What a battle entity can do, as an entity of its own: when it is ready, whether it may begin, what it does and how
/// that is undone. The battle's systems call its steps, each with the owner, the skill's entity and the world.
/// </summary>
public struct Skill
{
    /// <summary>
    /// How often a skill looks for targets in vain before it goes on without. An attack waits for them, as nothing
    /// stands behind it, unless it comes only once.
    /// </summary>
    const int MostAttempts = 10;

    TriggerTasksContainer activationTriggerTasks;
    ConditionTasksContainer executionConditionTasks;
    ActionTasksContainer actionsOnExecuteTasks;
    ActionTasksContainer actionsOnCancelTasks;

    /// <summary>One of the two lists of actions: the one that runs, or will run next.</summary>
    ActionTasksContainer? currentActions;
    bool isExecuting;
    bool isCompleted;
    int actionTaskIndex;
    int numberAttempts;

    public SkillBlueprint Blueprint { get; set; }
    public SkillType Type { get; set; }

    /// <summary>A run has come to its end and the next one is not prepared yet.</summary>
    public readonly bool IsCompleted => isCompleted;

    readonly bool IsInstant => activationTriggerTasks.Find<InstantTriggerTask>() != null;

    public void Init(
        SkillBlueprint blueprint,
        SkillType skillType,
        TriggerTasksContainer activationTriggerTasks,
        ConditionTasksContainer executionConditionTasks,
        ActionTasksContainer actionsOnExecuteTasks,
        ActionTasksContainer actionsOnCancelTasks
    )
    {
        Blueprint = blueprint;
        Type = skillType;
        this.activationTriggerTasks = activationTriggerTasks;
        this.executionConditionTasks = executionConditionTasks;
        this.actionsOnExecuteTasks = actionsOnExecuteTasks;
        this.actionsOnCancelTasks = actionsOnCancelTasks;
        numberAttempts = 0;
    }

    public readonly void CreateActivationTriggers(Entity invoker, Entity skill, World world)
    {
        foreach (var trigger in activationTriggerTasks)
            trigger.Create(invoker, skill, world);
    }

    /// <summary>
    /// Whether the skill is ready: every trigger agrees. They are asked in their order up to the first that does not,
    /// so one with a side effect stands behind those that must agree before.
    /// </summary>
    public readonly bool StartActivationTriggersProcess(Entity invoker, Entity skill, World world)
    {
        foreach (var trigger in activationTriggerTasks)
        {
            switch (trigger.Check(invoker, skill, world))
            {
                case TriggerTaskResult.Skip:
                    return false;
                case TriggerTaskResult.Reset:
                    skill.Tag<ResetTriggersTag>();
                    return false;
            }
        }
        return true;
    }

    public readonly void ResetActivationTriggers(Entity invoker, Entity skill, World world) =>
        activationTriggerTasks.Reset(invoker, skill, world);

    /// <summary>Prepares a run.</summary>
    public void PreExecute(Entity invoker, Entity skill, World world) =>
        Prepare(actionsOnExecuteTasks, invoker, skill, world);

    /// <summary>Begins the run once its conditions hold, or goes on with it.</summary>
    public void StartActionProcess(Entity invoker, Entity skill, World world)
    {
        if (!isExecuting && !skill.Has<SkipConditionsTag>() && !DoConditionsHold(invoker, skill, world))
            return;
        isExecuting = true;
        RunActions(invoker, skill, world);
    }

    /// <summary>
    /// Undoes what was begun, the last first, and runs the actions for that case. The skill stays ready, although its
    /// triggers begin again.
    /// </summary>
    public void StartCancelProcess(Entity invoker, Entity skill, World world)
    {
        if (currentActions is { Count: > 0 })
            for (var i = actionTaskIndex; i >= 0; i--)
                currentActions[i].Cancel(invoker, skill, world);
        Prepare(actionsOnCancelTasks, invoker, skill, world);
        RunActions(invoker, skill, world);
        skill.Remove<ManualActivation>();
        ResetActivationTriggers(invoker, skill, world);
    }

    /// <summary>Hands an upgrade to the actions of exactly this class.</summary>
    public readonly void ApplyActionExecuteEffect<T>(Type taskType, T data) =>
        actionsOnExecuteTasks.ApplyEffect(taskType, data);

    public readonly void RemoveActionExecuteEffect<T>(Type taskType, T data) =>
        actionsOnExecuteTasks.RemoveEffect(taskType, data);

    public readonly T? GetTaskFromExecute<T>()
        where T : class => actionsOnExecuteTasks.Find<T>();

    /// <summary>What its run plays, in order.</summary>
    public readonly ReadOnlySpan<AnimationType> GetAnimationTypes() => Blueprint.AnimationTypes;

    /// <summary>Whether one of the actions of its run is such.</summary>
    public readonly bool Finds<T>()
        where T : class => GetTaskFromExecute<T>() != null;

    public readonly void ReplaceActionExecuteTask<T>(T newActionTask)
        where T : ActionTask => actionsOnExecuteTasks.Replace(newActionTask);

    /// <summary>Puts new tasks in the places of those of the same class; what is not given stays.</summary>
    public readonly void Replace(
        TriggerTasksContainer? activationTriggerTasks,
        ConditionTasksContainer? executionConditionTasks,
        ActionTasksContainer? actionsOnExecuteTasks,
        ActionTasksContainer? actionsOnCancelTasks
    )
    {
        ReplaceTasks(this.activationTriggerTasks, activationTriggerTasks);
        ReplaceTasks(this.executionConditionTasks, executionConditionTasks);
        ReplaceTasks(this.actionsOnExecuteTasks, actionsOnExecuteTasks);
        ReplaceTasks(this.actionsOnCancelTasks, actionsOnCancelTasks);
    }

    /// <summary>Whether it comes again and again by a cooldown.</summary>
    public readonly bool IsTimerActivate() => activationTriggerTasks.Find<CooldownTriggerTask>() != null;

    /// <summary>Whether a run would begin at once: its conditions hold, and who is to be selected first is there.</summary>
    public readonly bool MayBegin(Entity invoker, Entity skill, World world) =>
        DoConditionsHold(invoker, skill, world)
        && (
            actionsOnExecuteTasks is not [BaseSelectTargetsTask first, ..]
            || IsInstant
            || first.CanSelect(invoker, skill)
        );

    readonly bool DoConditionsHold(Entity invoker, Entity skill, World world)
    {
        executionConditionTasks.Reset(invoker, skill, world);
        foreach (var condition in executionConditionTasks)
            if (!condition.Check(invoker, skill, world))
                return false;
        return true;
    }

    void Prepare(ActionTasksContainer actions, Entity invoker, Entity skill, World world)
    {
        actions.Reset(invoker, skill, world);
        currentActions = actions;
        actionTaskIndex = 0;
        isExecuting = isCompleted = false;
    }

    /// <summary>Runs one action after the other until one needs another frame.</summary>
    void RunActions(Entity invoker, Entity skill, World world)
    {
        while (RunAction(invoker, skill, world) && Advance(invoker, skill, world)) { }
    }

    bool RunAction(Entity invoker, Entity skill, World world)
    {
        if (currentActions is not { Count: > 0 })
            return true;
        var action = currentActions[actionTaskIndex];
        if (action.Execute(invoker, skill, world))
            return true;
        if (action is SelectTargetsTask && (IsInstant || Type > SkillType.Base) && ++numberAttempts > MostAttempts)
            Advance(invoker, skill, world);
        return false;
    }

    /// <summary>False at the end of the list.</summary>
    bool Advance(Entity invoker, Entity skill, World world)
    {
        if (actionTaskIndex + 1 < currentActions?.Count)
        {
            actionTaskIndex++;
            return true;
        }
        isExecuting = false;
        isCompleted = true;
        skill.Remove<ManualActivation>();
        if (currentActions == actionsOnCancelTasks)
            PreExecute(invoker, skill, world);
        return false;
    }

    static void ReplaceTasks<T>(TasksContainer<T> tasks, TasksContainer<T>? newTasks)
        where T : Blueprints.Task
    {
        foreach (var task in newTasks ?? [])
            tasks.Replace(task);
    }
}
