namespace Vendral.GameCore.Features.Offers;

/// <summary>Something that may end running offers. The game derives its own.</summary>
public abstract record OfferLifetimeEvent
{
    /// <summary>Further fields for statistics.</summary>
    public Dictionary<string, string>? EventData { get; private set; }

    public void AddEventProperty(string key, string value) => (EventData ??= [])[key] = value;
}

/// <summary>Reaches only the offer that it names.</summary>
public abstract record SingleOfferLifetimeEvent(string OfferId) : OfferLifetimeEvent;

public sealed record ViewOfferLifetimeEvent(string OfferId) : SingleOfferLifetimeEvent(OfferId);

public sealed record CloseOfferLifetimeEvent(string OfferId) : SingleOfferLifetimeEvent(OfferId);

public sealed record PurchaseLifetimeEvent(string OfferId) : SingleOfferLifetimeEvent(OfferId);

/// <inheritdoc cref="TickTriggerEvent"/>
public record TickLifetimeEvent(long CurrentTime, long TotalTime) : OfferLifetimeEvent;

/// <inheritdoc cref="OfflineTimeTriggerEvent"/>
public sealed record OfflineTimeLifetimeEvent(long OfflineTime, long CurrentTime, long TotalTime)
    : TickLifetimeEvent(CurrentTime, TotalTime);

/// <summary>What is to happen to a running offer; by default nothing.</summary>
public readonly record struct LifetimeCommand(
    LifetimeCommandType CommandType,
    IReadOnlyDictionary<string, string>? Data = null
);

public enum LifetimeCommandType
{
    None = 0,
    View = 1,
    Close = 2,
    Purchase = 3,
    Expire = 4,
    Stop = 5,
}
