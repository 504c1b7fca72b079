using System.Text.Json.Nodes;
using Vendral.Clans.Core;

namespace Vendral.Clans.Events;

/// <summary>
/// The module of the clan events: it makes, saves and starts them, and tells the screens which one has a card.
/// <para>
/// To add an event, give <see cref="EventType"/> a value and derive a class from <see cref="ClanEvent"/> whose constructor
/// takes the <see cref="ClanCore"/>. It is found by itself, and <see cref="Get{T}"/> answers it. Its switch and its card's
/// template belong to <see cref="ClanEventsSettings"/>.
/// </para>
/// </summary>
public sealed class EventsCore : ClanModule
{
    readonly List<ClanEvent> events;

    EventsCore(ClanCore core)
    {
        EventSettings = core.Configuration.ClanEvents;
        var types = typeof(EventsCore).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(ClanEvent)));
        events =
        [
            .. types
                .Where(type => !type.IsAbstract)
                .Select(type => (ClanEvent)Activator.CreateInstance(type, core).Needed())
                .OrderBy(clanEvent => clanEvent.EventType),
        ];
        foreach (var clanEvent in events)
        {
            clanEvent.OnEventStateChanged += EventStateChanged;
            clanEvent.OnInvalidate += _ => core.Validate().Forget();
        }
    }

    /// <summary>Only of the events that are supported.</summary>
    public event Block<EventType>? OnEventStateChanged;

    public override string SaveKey => "evntsCr";

    public ClanEventsSettings EventSettings { get; }

    /// <summary>So many events have something for the player to take.</summary>
    public int PrizeCount => events.Count(clanEvent => clanEvent.HasPrize);

    public T Get<T>()
        where T : ClanEvent => events.OfType<T>().Single();

    /// <summary>The one that the landing tells of now.</summary>
    public ClanEvent? GetEventWithCard() =>
        events.Find(e => IsEventSupported(e.EventType) && e.EventInProccess && GetCardTemplateForEvent(e) != null);

    public string? GetCardTemplateForEvent(ClanEvent? clanEvent) => EventSettings.CardOf(clanEvent?.EventType);

    /// <inheritdoc cref="ClanEventsSettings.IsEventSupported"/>
    public bool IsEventSupported(EventType type) => EventSettings.IsEventSupported(type);

    public override void OnGameConnected() => events.ForEach(clanEvent => clanEvent.OnGameConnected());

    public override JsonNode ToJson()
    {
        var json = new JsonObject();
        events.ForEach(clanEvent => json[clanEvent.SaveKey] = clanEvent.ToJson());
        return json;
    }

    public override void FromJson(JsonNode data)
    {
        if (data is JsonObject)
            events.ForEach(clanEvent => clanEvent.FromJson(data.Get(clanEvent.SaveKey)));
    }

    void EventStateChanged(ClanEvent clanEvent)
    {
        if (!IsEventSupported(clanEvent.EventType))
            return;
        OnEventStateChanged.SafeInvoke(clanEvent.EventType);
        if (clanEvent.EventInProccess)
            clanEvent.CheckEventStatus();
    }

    sealed class Factory : IClanModuleFactory
    {
        public ClanModuleKind Kind => ClanModuleKind.Events;

        public ClanModule Create(ClanCore core) => new EventsCore(core);
    }
}

public static class EventsExtensions
{
    extension(State state)
    {
        /// <summary>Null where the module is switched off.</summary>
        public EventsCore? EventsCore => state.ClanModules.Get<EventsCore>();
    }
}
