using System.Text.Json.Serialization;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.AppTracking;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;

namespace Vendral.GameCore.Features.Ads;

/// <summary>The game's way to advertisements that the player watches for a reward.</summary>
public sealed class AdsFeature(IAppEvents appEvents, AdsFeatureConfig config)
    : SaveableFeature<AdsSave>(FeatureDependencyType.Ads, "ads", "Ads Feature"),
        IAppResumeListener
{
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

    public bool IsRewardedAdsAvailable => manager.IsRewardedAdsAvailable;

    /// <inheritdoc cref="AdsManager.ShowRewarded"/>
    public void ShowRewarded(
        Block<string>? onPlatformSelected,
        Block<string>? onSuccess,
        Block? onSkip,
        Block? onClick,
        FailBlock? onFail,
        string? source
    ) => manager.ShowRewarded(onPlatformSelected, onSuccess, onSkip, onClick, onFail, source);

    public Task<bool> TryToLoadRewardedAdsAsync() => manager.TryToLoadRewardedAdsAsync();

    /// <summary>What was loaded before a long absence may have run out.</summary>
    public void OnAppResumed()
    {
        if (defaults.ReloadAdsOnResume && chronometer?.TimeFromLastSave > defaults.AfterResumeAdsReloadTimer)
            TryToLoadRewardedAdsAsync().Forget();
    }

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        chronometer = featureStorage.Chronometer();
        defaults = featureStorage.LoadParams<AdsDefaults>(config.ParamsFileName);
        manager = new(
            defaults.GetRewardedDistribution(featureStorage.GetFeature<TRZAFeature>()?.CurrentLocale),
            defaults.CreateModules(new LocalAdsSdk(featureStorage.Alerts()))
        );
        manager.ActivateModules(featureStorage.GetFeature<AppTrackingFeature>().Needed()).Forget();
        var core = featureStorage.Need<CoreDefaultsFeature>();
        core.OnGameConnectedToCore += () => manager.AnalyticsAdapter = core.AnalyticsAdapter;
        appEvents.AddAppResumeListener(this);
    }

    protected override void Restored() => manager.State = State.Manager ?? new();

    protected override void Saving() => State.Manager = manager?.State;
}

public sealed class AdsSave
{
    [JsonPropertyName("ads_mngr")]
    public AdsManagerState? Manager { get; set; }
}

public sealed class AdsFeatureConfig : FeatureConfig
{
    public string ParamsFileName { get; init; } = "ads_defaults.json";

    public override IEnumerable<ParamsFile> ParamsFiles => [ParamsFile.Of<AdsDefaults>(ParamsFileName)];

    public override Feature CreateFeature(IAppEvents appEvents) => new AdsFeature(appEvents, this);
}

public static class AdsFeatureExtensions
{
    public static AdsFeature? Ads(this IFeatureStorage features) => features.GetFeature<AdsFeature>();
}
