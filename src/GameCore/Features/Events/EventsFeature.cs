using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Events;

/// <summary>Brings the calendar its list of events, and knows who answers for each type of them.</summary>
public sealed class EventsFeature(EventsFeatureConfig config) : Feature(FeatureDependencyType.Events, "Events Feature")
{
    readonly List<IEventHandler> handlers = [];
    EventsMock mock = new();

    public override FeatureDependencyType[] DependencyMask =>
        [FeatureDependencyType.TRZA, FeatureDependencyType.TRZAFiles];

    public EventsFeatureConfig Config => config;

    public void AddHandler(IEventHandler handler) => handlers.Add(handler);

    public T? GetHandler<T>(EventsItemData item)
        where T : class, IEventHandler => GetHandlers<T>(item).LastOrDefault();

    /// <summary>The way to the event that is open now; null without one.</summary>
    public IEventRouteHandler? GetRoute(EventsItemData item) =>
        GetHandlers<IEventRouteHandler>(item).LastOrDefault(route => route.IsRouteAvailable);

    public EventContainer? GetContainer(EventsItemData item) =>
        config.EventContainerList.Find(container => container.EventId == item.EventId);

    /// <summary>No server has such a list, so without the mock it holds only what handlers know.</summary>
    public EventsData GetEvents()
    {
        var now = Device.Clock.GetLocalNow();
        // on the day on which summer time begins, midnight has another offset than now
        var midnight = new DateTimeOffset(now.Date, Device.Clock.LocalTimeZone.GetUtcOffset(now.Date));
        var today = midnight.ToUnixTimeSeconds();
        var known = handlers.OfType<IEventDatesHandler>().Select(handler => handler.PresentEvent).OfType<JsonObject>();
        var (running, over) = (new JsonArray(), new JsonArray());
        foreach (var item in known)
        {
            item["start_date"] ??= Math.Min(today, item.Long("end_date"));
            (item.Long("end_date") > now.ToUnixTimeSeconds() ? running : over).Add(item);
        }
        // who knows of one that is over leaves the next one to the list
        var (runningTypes, overTypes) = (TypesOf(running), TypesOf(over));
        return new(
            new JsonObject
            {
                ["history"] = Join(over, mock.History, [.. runningTypes, .. overTypes], isOver: true),
                ["future_events"] = Join([], mock.FutureEvents, runningTypes),
                ["current_event"] = Join(running, mock.CurrentEvent, runningTypes),
            }
        );

        static int[] TypesOf(JsonArray items) => [.. items.Select(item => item.Int("event_type"))];

        JsonArray Join(JsonArray own, List<JsonObject> listed, int[] known, bool isOver = false)
        {
            foreach (var item in listed.Where(item => !known.Contains(item.Int("event_type"))))
                own.Add(From(StartOf(item), item, notBefore: isOver ? 0 : today));
            return own;

            long StartOf(JsonObject item)
            {
                var every = item.Long("every");
                if (every <= 0)
                    return today;
                var last = (now.ToUnixTimeSeconds() - item.Long("end_date")) / every;
                return every * (isOver ? last : last + 1);
            }
        }
    }

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        if (config.UseNetworkMock)
            mock = featureStorage.LoadParams<EventsMock>(EventsFeatureConfig.MockFileName);
    }

    IEnumerable<T> GetHandlers<T>(EventsItemData item)
        where T : class, IEventHandler => handlers.OfType<T>().Where(h => h.EventTypeId == item.EventType);

    /// <param name="notBefore">What has begun already stands among the events of today.</param>
    static JsonNode From(long start, JsonObject item, long notBefore)
    {
        var dated = item.DeepClone();
        dated["start_date"] = Math.Max(notBefore, start + item.Long("start_date"));
        dated["end_date"] = start + item.Long("end_date", or: item.Long("start_date"));
        return dated;
    }
}

/// <summary>
/// Stands in for a server's list. Its dates are seconds from the start of today or, for an event that comes again "every"
/// so many of them, from the start of its round; rounds are counted from 1970.
/// </summary>
public sealed class EventsMock
{
    public List<JsonObject> History { get; init; } = [];
    public List<JsonObject> FutureEvents { get; init; } = [];
    public List<JsonObject> CurrentEvent { get; init; } = [];
}

public sealed class EventsFeatureConfig : FeatureConfig
{
    public const string MockFileName = "events.json";

    public bool UseNetworkMock { get; init; }
    public AddressableSprite? BgSprite { get; init; }
    public AddressableSprite? GameSprite { get; init; }
    public List<EventContainer> EventContainerList { get; init; } = [];

    public override IEnumerable<ParamsFile> ParamsFiles =>
        UseNetworkMock ? [ParamsFile.Of<EventsMock>(MockFileName)] : [];

    public override Feature CreateFeature(IAppEvents appEvents) => new EventsFeature(this);
}

/// <summary>The name and the picture of an event.</summary>
public sealed class EventContainer
{
    public int EventId { get; init; }
    public bool IsRare { get; init; }
    public LocalizeKey NameLoc { get; init; } = new();
    public AddressableSprite? Sprite { get; init; }
}

public static class EventsFeatureExtensions
{
    public static EventsFeature? Events(this IFeatureStorage features) => features.GetFeature<EventsFeature>();
}
