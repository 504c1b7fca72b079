using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Events;

/// <summary>The timed events of the game: those that are over, those to come and those that run.</summary>
public sealed class EventsData(JsonNode? json)
{
    public IReadOnlyList<EventsItemData> History { get; } = Read(json, "history");
    public IReadOnlyList<EventsItemData> FutureEvents { get; } = Read(json, "future_events");
    public IReadOnlyList<EventsItemData> CurrentEvents { get; } = Read(json, "current_event");

    static List<EventsItemData> Read(JsonNode? json, string key) =>
        [.. json.Get(key).Items().Select(item => new EventsItemData(item))];
}

/// <summary>One event. Its dates are Unix seconds.</summary>
public sealed class EventsItemData(JsonNode json)
{
    /// <summary>Chooses its handlers.</summary>
    public int EventType { get; } = json.Int("event_type");

    /// <summary>Chooses its name and picture.</summary>
    public int EventId { get; } = json.Int("event_id");
    public bool CanTakeReward { get; set; } = !json.Bool("got_reward", or: true);

    /// <summary>The player's; 0 for none.</summary>
    public int Place { get; } = json.Int("place");
    public long StartDate { get; } = json.Long("start_date");
    public long EndDate { get; } = json.Long("end_date", or: json.Long("start_date"));

    /// <summary>For its handlers.</summary>
    public JsonNode? AdditionalData { get; } = json.Get("additional_data");
}

/// <summary>The events that begin on one day, or all that are over.</summary>
public sealed class EventsDateData
{
    public EventsDateData(DateTime dateTime, long endDate) => (DateTime, EndDate, EventsCount) = (dateTime, endDate, 1);

    public EventsDateData(bool isHistory) => IsHistory = isHistory;

    /// <summary>In the player's time zone.</summary>
    public DateTime DateTime { get; }
    public long EndDate { get; }
    public int EventsCount { get; set; }
    public bool IsHistory { get; set; }

    public void AddEvent() => EventsCount++;
}

/// <summary>What the code of one type of event does for the calendar.</summary>
public interface IEventHandler
{
    int EventTypeId { get; }
}

/// <summary>Knows its event better than the list does.</summary>
public interface IEventDatesHandler : IEventHandler
{
    /// <summary>
    /// An item of the list, in place of all that it has of this type; null where nothing is known. Without a start it has
    /// begun already.
    /// </summary>
    JsonObject? PresentEvent { get; }

    /// <summary>For each frame in which he looks at an event that has ended, until he has his result and chest.</summary>
    void KeepFresh();
}

public interface IEventRewardHandler : IEventHandler
{
    void TakeEventReward(EventsItemData data, Block onSuccess);
}

public interface IEventRouteHandler : IEventHandler
{
    bool IsRouteAvailable { get; }

    /// <summary>The page opens over the calendar, which waits below. Else the calendar closes right after the opening.</summary>
    bool LeadsBack => false;

    void OpenEvent(EventsItemData data);
}
