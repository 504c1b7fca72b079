using Vendral.GameCore.Features.Ads;
using Vendral.GameCore.Features.Analytics;
using Vendral.GameCore.Features.AppTracking;

namespace Vendral.Toolkit.Features;

/// <summary>For a game that asks about tracking in its settings, and says why an advertisement was not seen.</summary>
public static class AdsExtensions
{
    public static bool CanRequestAdvertisingId(this AppTrackingStatus status) => status == AppTrackingStatus.Authorized;

    /// <summary>There is an answer or no question; all else is worth another try later.</summary>
    public static bool DisabledOrUserDecision(this AppTrackingAlertRequestStatus status) =>
        status
            is AppTrackingAlertRequestStatus.Disabled
                or (
                    >= AppTrackingAlertRequestStatus.AppTrackingRestricted
                    and not AppTrackingAlertRequestStatus.StatusRequestFailedAfterSettings
                );

    /// <summary>Whether the settings offer to change a refusal.</summary>
    public static async Task<bool> GetSettingsControlEnableStatus(this AppTrackingFeature tracking) =>
        tracking.Enabled && await tracking.GetStatusAsync() == AppTrackingStatus.Denied;

    public static Task<bool> TryToLoadInterstitialAdsAsync(this AdsFeature ads) =>
        ads.Manager.TryToLoad(AdKind.Interstitial);

    public static void AdsRewNo5SecLonger(this AnalyticsFeature analytics) =>
        analytics.Send("ads_rew_no_5_sec_longer", new() { ["country"] = analytics.Country });

    public static void AdsRewNoNotWait(this AnalyticsFeature analytics) =>
        analytics.Send("ads_rew_no_not_wait", new() { ["country"] = analytics.Country });
}
