/*
 * Loading only notes the unit's id; Show uses that note up, puts a PlaybillAlert in the foreground
 * and hands back the task of its Outcome, which ends when the alert sets a result.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;

namespace Vendral.GameCore.Features.Ads;

/// <summary>Stands in for a service: its advertisements are playbills of our own theatre, and always at hand.</summary>
public sealed class LocalAdsSdk(AlertsFeature alerts) : IMediationSdk
{
    readonly HashSet<string> loaded = [];

    public void Start(string sdkKey) { }

    public bool IsReady(string unitId) => loaded.Contains(unitId);

    public Task<AsyncResult> Load(string unitId)
    {
        loaded.Add(unitId);
        return Task.FromResult(default(AsyncResult));
    }

    public Task<AsyncResult<bool>> Show(string unitId, AdKind kind, Block onClick)
    {
        loaded.Remove(unitId);
        var playbill = new PlaybillAlert(onClick) { IsRewarded = kind == AdKind.Rewarded };
        // Subscribed before the alert is added, so that a playbill that cannot appear still ends
        // the wait with a failure.
        playbill.NotShown += reason => playbill.Outcome.TrySetResult(new(-1, reason.Message));
        alerts.AddForegroundAlert(playbill);
        return playbill.Outcome.Task;
    }
}
