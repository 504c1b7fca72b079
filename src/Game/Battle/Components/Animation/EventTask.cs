using Vendral.Game.Battle.Views;

namespace Vendral.Game.Battle.Components;

/// <summary>An event of an animation, and where it happened if the figure says so.</summary>
/// <param name="Id">Which of several waits of one action it was for.</param>
public readonly record struct AniEventInfo(int Id, AnimationType Track, Vector2? Point);

/// <summary>
/// A skill waits for an event of its owner's animation. The event is noted when it comes and handled when the skill has
/// its turn, so nothing of a skill runs among the views.
/// </summary>
/// <param name="id">Tells several waits for one key apart; null when there is one.</param>
public sealed class EventTask(Entity invoker, AnimationType aniKey, string eventKey, int? id = null)
{
    bool isCanceled;

    public Entity Invoker { get; } = invoker;

    /// <summary>The animation in which the event counts.</summary>
    public AnimationType AniKey => aniKey;

    /// <summary>What the name of the event contains.</summary>
    public string EventKey { get; } = id == null ? eventKey : $"{eventKey}-{id}";

    /// <summary>The event that came; null until then.</summary>
    public AniEventInfo? Event { get; private set; }

    public bool IsCanceled => isCanceled || !Invoker.Exists;

    /// <summary>It has begun and was not ended.</summary>
    public bool IsAwaited { get; private set; }

    /// <summary>Waits from now on; what came before does not count.</summary>
    public void Begin()
    {
        End();
        (isCanceled, Event, IsAwaited) = (false, null, true);
        Invoker.Get<EventTaskListener>().Add(this);
    }

    public void End()
    {
        if (IsAwaited && Invoker.Has<EventTaskListener>())
            Invoker.Get<EventTaskListener>().Remove(this);
        IsAwaited = false;
    }

    /// <summary>The animation was interrupted: the event will never come.</summary>
    public void CancelEvent() => isCanceled = true;

    /// <summary>Only the first event counts.</summary>
    public void EventCompletedCallback(Vector2? point) => Event ??= new(id ?? 0, aniKey, point);
}

/// <summary>All that the skills of a unit wait for. Meanwhile it looks for no other target.</summary>
public struct EventTaskListener
{
    List<EventTask>? eventsTasks;

    public readonly IReadOnlyList<EventTask> Tasks => eventsTasks ?? (IReadOnlyList<EventTask>)[];

    public readonly bool IsWaitEvent() => eventsTasks is { Count: > 0 };

    public void Add(EventTask task) => (eventsTasks ??= []).Add(task);

    public readonly void Remove(EventTask task) => eventsTasks?.Remove(task);

    /// <summary>Ends several waits, whoever listens for them.</summary>
    public static void Clear(EventTask[] tasks)
    {
        foreach (var task in tasks)
            task.End();
    }
}
