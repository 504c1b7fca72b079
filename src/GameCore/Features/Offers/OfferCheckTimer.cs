using R3;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Features.Offers;

/// <summary>Tells the offers that time passes.</summary>
public sealed class OfferCheckTimer(OfferStorage storage) : IDisposable
{
    IDisposable? ticks;

    /// <summary>The time since the last session counts as the first absence.</summary>
    public void StartTimer(ISaveProvider? saveProvider, ChronometerFeature chronometer)
    {
        ticks = chronometer.Ticked.Subscribe(OnTick);
        if (saveProvider is { IsFirstLaunch: false, TimeBetweenSessions: var away })
            OnTick(new((long)away, chronometer.ActualTime, chronometer.TotalTime, OfflineTick: true));
    }

    /// <summary>What has run out ends first, so that the same tick may start it again.</summary>
    public void OnTick(TickEventArgs tick)
    {
        var (away, now, total, wasAway) = tick;
        storage.ProcessLifetimeEvent(
            wasAway ? new OfflineTimeLifetimeEvent(away, now, total) : new TickLifetimeEvent(now, total)
        );
        storage.ProcessTriggerEvent(
            wasAway ? new OfflineTimeTriggerEvent(away, now, total) : new TickTriggerEvent(now, total)
        );
    }

    public void Dispose() => ticks?.Dispose();
}
