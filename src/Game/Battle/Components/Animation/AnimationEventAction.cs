using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>
/// Waits for moments of the animation that a <see cref="PlayAnimationAction"/> plays, and runs actions at each of them.
/// They run once and are not asked again, so they begin with a selection of their own.
/// </summary>
public abstract class BaseAnimationEventAction : ActionComponent<AnimationEventActionTask>
{
    /// <summary>What the name of the moment contains.</summary>
    public string EventKey { get; init; } = "";

    /// <summary>Waits for key-start, and for key-end, which undoes what the start did.</summary>
    public bool StartEndMode { get; init; }

    /// <summary>More than one are told apart as key-0, key-1 and so on.</summary>
    public int Count { get; init; } = 1;

    protected sealed override AnimationEventActionTask CreateTask(OverridesContainer? overrides) =>
        new(
            overrides.GetValue(this, EventKey),
            overrides.GetValue(this, StartEndMode),
            overrides.GetValue(this, Count),
            CreateActions(overrides)
        );

    protected abstract IActionTasksContainer CreateActions(OverridesContainer? overrides);
}

public sealed class AnimationEventAction : BaseAnimationEventAction
{
    public IReadOnlyList<ActionComponent> ActionsOnEvent { get; init; } = [];

    public override IEnumerable<ActionComponent> Inner => ActionsOnEvent;

    protected override IActionTasksContainer CreateActions(OverridesContainer? overrides) =>
        new ActionTasksContainer(ActionsOnEvent, overrides);
}

/// <summary>One of the three lists, by chance.</summary>
public sealed class AnimationEventRandomAction : BaseAnimationEventAction
{
    public IReadOnlyList<ActionComponent> Actions1 { get; init; } = [];
    public IReadOnlyList<ActionComponent> Actions2 { get; init; } = [];
    public IReadOnlyList<ActionComponent> Actions3 { get; init; } = [];

    public override IEnumerable<ActionComponent> Inner => [.. Actions1, .. Actions2, .. Actions3];

    protected override IActionTasksContainer CreateActions(OverridesContainer? overrides) =>
        new RandomActionTasksContainer(Actions1, Actions2, Actions3, overrides);
}

public sealed class AnimationEventActionTask(
    string eventKey,
    bool startEndMode,
    int count,
    IActionTasksContainer actionsContainer
) : ActionTask
{
    /// <summary>Made at first use.</summary>
    EventTask[] startTasks = [];
    EventTask[] endTasks = [];

    /// <summary>What each start ran, for its end to undo.</summary>
    readonly IReadOnlyList<ActionTask>?[] running = new IReadOnlyList<ActionTask>?[count];
    AnimationType aniKey;
    bool subscribed;

    /// <summary>In which animation the moments count.</summary>
    public void SetAnimation(AnimationType aniKey) => this.aniKey = aniKey;

    public override void Reset(Entity invoker, Entity skill, World world)
    {
        EventTaskListener.Clear(startTasks);
        EventTaskListener.Clear(endTasks);
        subscribed = false;
        Array.Clear(running);
        actionsContainer.Reset(invoker, skill, world);
    }

    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        if (!invoker.Try<UnitController>(out var unit))
            return true;
        if (!subscribed)
        {
            subscribed = true;
            // what the figure will not play would be waited for for ever
            if (unit.Animation?.CheckCurrentAnimation(aniKey, true) == true)
                Subscribe(invoker);
            return false;
        }
        var isDone = true;
        for (var i = 0; i < startTasks.Length; i++)
            if (IsOver(startTasks[i], ref isDone) && startTasks[i].Event is { } moment)
                ExecuteActionsOnEvent(moment, invoker, skill, world);
        for (var i = 0; i < endTasks.Length; i++)
            if (IsOver(endTasks[i], ref isDone) && endTasks[i].Event != null)
                CancelActionsOnEvent(i, invoker, skill, world);
        return isDone;
    }

    public override void Cancel(Entity invoker, Entity skill, World world)
    {
        for (var i = 0; i < count; i++)
            CancelActionsOnEvent(i, invoker, skill, world);
        Reset(invoker, skill, world);
    }

    void Subscribe(Entity invoker)
    {
        if (startTasks.Length == 0)
        {
            startTasks = CreateWaits(invoker, startEndMode ? eventKey + "-start" : eventKey);
            endTasks = startEndMode ? CreateWaits(invoker, eventKey + "-end") : [];
        }
        foreach (var wait in startTasks)
            wait.Begin();
        foreach (var wait in endTasks)
            wait.Begin();
    }

    EventTask[] CreateWaits(Entity invoker, string key) =>
        [.. Enumerable.Range(0, count).Select(i => new EventTask(invoker, aniKey, key, count == 1 ? null : i))];

    /// <summary>Whether the wait ends in this frame.</summary>
    static bool IsOver(EventTask wait, ref bool isDone)
    {
        if (!wait.IsAwaited)
            return false;
        if (wait.Event == null && !wait.IsCanceled)
        {
            isDone = false;
            return false;
        }
        wait.End();
        return true;
    }

    void ExecuteActionsOnEvent(in AniEventInfo moment, Entity invoker, Entity skill, World world)
    {
        invoker.Set(moment);
        running[moment.Id] = actionsContainer.GetTasks();
        for (var i = 0; i < running[moment.Id]!.Count; i++)
            running[moment.Id]![i].Execute(invoker, skill, world);
        invoker.Remove<AniEventInfo>();
    }

    void CancelActionsOnEvent(int id, Entity invoker, Entity skill, World world)
    {
        for (var i = 0; i < running[id]?.Count; i++)
            running[id]![i].Cancel(invoker, skill, world);
        running[id] = null;
    }
}
