using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.GameCore.Features.GDPR;

/// <summary>The question that the advertisers' own software asks.</summary>
public interface IConsentFlow
{
    bool IsInGDPRRegion { get; }

    Task<AsyncResult> ShowForExistingUser();
}

/// <summary>Advertisers who know of no region with such a law.</summary>
public sealed class NoConsentFlow : IConsentFlow
{
    public bool IsInGDPRRegion => false;

    public Task<AsyncResult> ShowForExistingUser() => Task.FromResult(default(AsyncResult));
}

/// <summary>Has the advertisers ask again after a long time of play. At first they do it by themselves.</summary>
sealed class ApplovinMaxGDPRModule(GDPRFeatureConfig config, IFeatureStorage features, IConsentFlow consentFlow)
    : GDPRModule
{
    const string Tag = "[GDPR]";
    const string GdprShowTime = "VNGC_GDPR_SHOW_TIME";

    public override async Task CheckForGDPR()
    {
        if (!consentFlow.IsInGDPRRegion)
        {
            Logger.Log(Tag, "Not in GDPR region");
            return;
        }
        var now = features.Chronometer()?.TotalTime ?? 0;
        if (Prefs.Get(GdprShowTime, -1L) < 0)
            Logger.Log(Tag, "First GDPR Region set Total Time");
        // a new game begins to count anew
        Prefs.Set(GdprShowTime, Deadline.Within(Prefs.Get(GdprShowTime, now), now, 0));
        var delta = now - Prefs.Get(GdprShowTime, 0L);
        if (delta <= config.TimeForGDPRAppear)
        {
            Logger.Log(
                Tag,
                $"Not enough time for GDPR Show; TimeDelta: {delta}; NeedTime: {config.TimeForGDPRAppear};"
            );
            return;
        }
        var shown = await consentFlow.ShowForExistingUser();
        if (shown.Success)
        {
            Prefs.Set(GdprShowTime, now);
            Logger.Log(Tag, "UMP Show Success; Set total time in save;");
        }
        else
            Logger.Log(Tag, $"UMP Show Error code: {shown.ErrorCode}; message: {shown.ErrorMessage};");
    }
}
