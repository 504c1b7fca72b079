/*
 * Gives the game rewarded and interstitial advertisements and leaves the work to an AdsManager.
 * Connect reads the parameters, builds the manager with its networks, wires the events and starts
 * activation without waiting for it; it has to run before Restored or a show, as these use the
 * manager. Each show wraps the caller's success callback to note the time, from which the
 * TimeSince properties are worked out. Pausing and resuming are passed to the networks, and a
 * resume after a long absence can also reload rewarded advertisements.
 */
using System.Text.Json.Serialization;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.AppTracking;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;

namespace Vendral.GameCore.Features.Ads;

/// <summary>The game's way to advertisements.</summary>
public sealed class AdsFeature(IAppEvents appEvents, AdsFeatureConfig config)
    : SaveableFeature<AdsSave>(FeatureDependencyType.Ads, "ads", "Ads Feature"),
        IAppPauseListener,
        IAppResumeListener
{
    const long MaximumTimeBetweenAds = DateUtils.SecondsInWeek;

    /// <summary>
    /// Chronometer seconds of the last successful show of each kind. It is no part of AdsSave, so a
    /// restart begins with no shows noted.
    /// </summary>
    readonly Dictionary<AdKind, long> lastShows = [];
    AdsDefaults defaults = null!;
    AdsManager manager = null!;
    ChronometerFeature? chronometer;

    public override FeatureDependencyType[] DependencyMask =>
        [
            FeatureDependencyType.AppTracking,
            FeatureDependencyType.Chronometer,
            FeatureDependencyType.CoreDefaults,
            FeatureDependencyType.TRZA,
            FeatureDependencyType.TRZAFiles,
        ];

    public int Priority => 3;

    public event Block<bool>? OnRewardedAdIsReady;
    public event Block? OnAfterResumeAdsReloadStart;
    public event Block? OnAfterResumeAdsReloadEnd;

    /// <summary>Also keeps the offer wall and its credits.</summary>
    public AdsManager Manager => manager;

    public bool IsRewardedAdsAvailable => manager.IsAvailable(AdKind.Rewarded);
    public bool IsInterstitialAdsAvailable => manager.IsAvailable(AdKind.Interstitial);

    // Seconds, for callers who want a pause between two: nothing here holds an advertisement back.
    public long TimeSinceLastRewardedAdsShow => TimeSince(AdKind.Rewarded);
    public long TimeSinceLastInterstitialAdsShow => TimeSince(AdKind.Interstitial);

    long TotalTime => chronometer?.TotalTime ?? 0;

    /// <inheritdoc cref="AdsManager.Show"/>
    public void ShowRewarded(
        Block<string>? onPlatformSelected,
        Block<string>? onSuccess,
        Block? onSkip,
        Block? onClick,
        FailBlock? onFail,
        string? source
    ) =>
        manager
            .Show(
                AdKind.Rewarded,
                onPlatformSelected,
                Noting(AdKind.Rewarded, onSuccess),
                onSkip,
                onClick,
                onFail,
                source
            )
            .Forget();

    /// <summary>Ends when it is closed, or could not be shown.</summary>
    public Task ShowInterstitial(
        Block<string>? onPlatformSelected,
        Block<string>? onSuccess,
        Block? onClick,
        FailBlock? onFail,
        string? source
    ) =>
        manager.Show(
            AdKind.Interstitial,
            onPlatformSelected,
            Noting(AdKind.Interstitial, onSuccess),
            null,
            onClick,
            onFail,
            source
        );

    public Task<bool> TryToLoadRewardedAdsAsync() => manager.TryToLoad(AdKind.Rewarded);

    public void OnAppPaused()
    {
        foreach (var module in manager.Modules)
            module.OnAppPaused();
    }

    /// <summary>What was loaded before a long absence may have run out.</summary>
    public void OnAppResumed()
    {
        foreach (var module in manager.Modules)
            module.OnAppResumed();
        // The last save serves as the start of the absence. With the default of 1800 seconds,
        // exactly 1800 does not reload, and without a chronometer the comparison with null is
        // false.
        if (defaults.ReloadAdsOnResume && chronometer?.TimeFromLastSave > defaults.AfterResumeAdsReloadTimer)
            Reload().Forget();
    }

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        chronometer = featureStorage.Chronometer();
        defaults = featureStorage.LoadParams<AdsDefaults>(config.ParamsFileName);
        manager = new(
            defaults,
            featureStorage.TRZA()?.CurrentLocale,
            defaults.CreateModules(new LocalAdsSdk(featureStorage.Alerts()))
        );
        // Subscribed before activation, because a network may tell its availability while it is
        // being activated, and that would be missed.
        manager.RewardedAdsAvailabilityChanged += isReady => OnRewardedAdIsReady?.Invoke(isReady);
        manager.ActivateModules(featureStorage.GetFeature<AppTrackingFeature>().Needed()).Forget();
        var core = featureStorage.Need<CoreDefaultsFeature>();
        // Until the game is connected to the core the manager has no adapter, and its own events
        // are dropped.
        core.OnGameConnectedToCore += () => manager.AnalyticsAdapter = core.AnalyticsAdapter;
        appEvents.AddAppPauseListener(this);
        appEvents.AddAppResumeListener(this);
    }

    /// <summary>
    /// A first start has no saved manager; the empty state then adds no credits and sets the view
    /// counter to 0.
    /// </summary>
    protected override void Restored() => manager.Restore(State.Manager ?? new());

    /// <summary>
    /// The manager is null until Connect, hence the check. The save holds the manager's own state
    /// object, not a copy.
    /// </summary>
    protected override void Saving() => State.Manager = manager?.State;

    /// <summary>
    /// A kind not yet shown counts as shown at -1: at total time 500 that gives 501, while a show
    /// at 450 gives 50. More than a week is cut to a week.
    /// </summary>
    long TimeSince(AdKind kind) => Math.Min(TotalTime - lastShows.GetValueOrDefault(kind, -1), MaximumTimeBetweenAds);

    Block<string> Noting(AdKind kind, Block<string>? onSuccess) =>
        network =>
        {
            // Noted before the callback, so a caller who asks for the time since the last show in
            // there already sees this one. Skips and failures leave the old time.
            lastShows[kind] = TotalTime;
            onSuccess.SafeInvoke(network);
        };

    async Task Reload()
    {
        OnAfterResumeAdsReloadStart.SafeInvoke();
        await TryToLoadRewardedAdsAsync();
        OnAfterResumeAdsReloadEnd.SafeInvoke();
    }
}

public sealed class AdsSave
{
    [JsonPropertyName("ads_mngr")]
    public AdsManagerState? Manager { get; set; }
}

public sealed class AdsFeatureConfig : FeatureConfig
{
    public string ParamsFileName { get; init; } = "ads_defaults.json";

    /// <summary>
    /// Connect loads the file by the same property, so the two must stay in step.
    /// </summary>
    public override IEnumerable<ParamsFile> ParamsFiles => [ParamsFile.Of<AdsDefaults>(ParamsFileName)];

    public override Feature CreateFeature(IAppEvents appEvents) => new AdsFeature(appEvents, this);
}

public static class AdsFeatureExtensions
{
    public static AdsFeature? Ads(this IFeatureStorage features) => features.GetFeature<AdsFeature>();
}
