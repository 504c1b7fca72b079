namespace Vendral.GameCore.Features.Offers;

/// <summary>Decides whether an event is the moment for its offer.</summary>
/// <param name="type">The game's own kinds have numbers beyond the enumeration.</param>
public abstract class OfferTrigger(int type)
{
    public OfferTriggerType TriggerType { get; } = (OfferTriggerType)type;

    /// <summary>A trigger may count what it is asked, so it is asked once for each event.</summary>
    public abstract bool TriggersOnEvent(OfferTriggerEvent? triggerEvent);
}

public enum OfferTriggerType
{
    Seasonal = 1,
    OfflineTime = 2,
    TotalTime = 3,
    Composite = 10,
    Custom = 11,
}

public abstract record OfferTriggerEvent;

/// <param name="CurrentTime">Unix seconds.</param>
/// <param name="TotalTime">Seconds since the first launch.</param>
public record TickTriggerEvent(long CurrentTime, long TotalTime) : OfferTriggerEvent;

/// <param name="OfflineTime">Seconds that the player was away.</param>
public sealed record OfflineTimeTriggerEvent(long OfflineTime, long CurrentTime, long TotalTime)
    : TickTriggerEvent(CurrentTime, TotalTime);

/// <summary>Fires between two dates, both included, in unix seconds. Its offer ends with the season.</summary>
public sealed class SeasonalOfferTrigger(long startTime, long endTime) : OfferTrigger((int)OfferTriggerType.Seasonal)
{
    public long StartTime => startTime;
    public long EndTime => endTime;
    public long Duration => EndTime - StartTime;

    public bool InTimeInterval(long timestamp) => StartTime <= timestamp && timestamp <= EndTime;

    public override bool TriggersOnEvent(OfferTriggerEvent? triggerEvent) =>
        triggerEvent is TickTriggerEvent tick && InTimeInterval(tick.CurrentTime);
}

public sealed class OfflineTimeOfferTrigger(long offlineThreshold) : OfferTrigger((int)OfferTriggerType.OfflineTime)
{
    public override bool TriggersOnEvent(OfferTriggerEvent? triggerEvent) =>
        triggerEvent is OfflineTimeTriggerEvent away && away.OfflineTime >= offlineThreshold;
}

public sealed class TotalTimeOfferTrigger(long timeThreshold) : OfferTrigger((int)OfferTriggerType.TotalTime)
{
    public override bool TriggersOnEvent(OfferTriggerEvent? triggerEvent) =>
        triggerEvent is TickTriggerEvent tick && tick.TotalTime >= timeThreshold;
}

/// <summary>Fires when all of its triggers fire on the same event.</summary>
public sealed class CompositeOfferTrigger(IEnumerable<OfferTrigger> inner)
    : OfferTrigger((int)OfferTriggerType.Composite)
{
    public IReadOnlyList<OfferTrigger> InnerTriggers { get; } = [.. inner];

    // every one is asked, also after a no: some of them count
    public override bool TriggersOnEvent(OfferTriggerEvent? triggerEvent) =>
        InnerTriggers.Aggregate(InnerTriggers.Count > 0, (all, trigger) => trigger.TriggersOnEvent(triggerEvent) & all);
}
