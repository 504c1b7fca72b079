using System.Text.Json.Nodes;
using R3;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Features.Offers;

/// <summary>
/// Bundles that triggers put on sale for a while. It rests until the game has brought its factories; events before that
/// concern no offer.
/// </summary>
public sealed class OffersFeature(OffersFeatureConfig config)
    : SaveableFeature<OfferStorageState>(FeatureDependencyType.Offers, "offrs", "Offers Feature")
{
    IFeatureStorage features = null!;
    OfferStorage? storage;
    OfferCheckTimer? timer;
    string? patchedConfig;

    public IOfferStorage Storage => storage.Needed();
    public string TextConfig => patchedConfig ?? features.Need<TRZAFilesFeature>().TextByName(config.ParamsFileName);

    public Observable<OfferEventArgs> OfferActivated => Lifetime.OfferActivated;
    public Observable<OfferEventArgs> OfferPurchased => Lifetime.OfferPurchased;
    public Observable<OfferEventArgs> OfferExpired => Lifetime.OfferExpired;
    public Observable<OfferEventArgs> OfferStopped => Lifetime.OfferStopped;

    OfferLifetimeManager Lifetime => storage.Needed().Lifetime;

    /// <summary>Before <see cref="Initialize(OfferServiceCollection)"/>. Only the first patch that fits counts.</summary>
    public void ApplyConfigurationPatch(string patch)
    {
        if (patchedConfig == null && JsonPatcher.ApplyTo(TextConfig, patch) is { IsSuccess: true } patched)
            patchedConfig = patched.StringResult;
    }

    /// <summary>Once the save is read. Nobody hears of what begins or ends during this call.</summary>
    public void Initialize(OfferServiceCollection services)
    {
        var core = features.Need<CoreDefaultsFeature>();
        var chronometer = features.Need<ChronometerFeature>();
        var time = new TimeHelper(chronometer);
        storage = new(
            OffersFile.Read(
                TextConfig,
                services.OfferFactory,
                services.ShopItemFactory,
                why => Logger.Error(Name, why)
            ),
            State,
            services,
            new(new OfferUserTypeHelper(features.TRZA()), new PlatformTypeHelper(), new RegionHelper(), time),
            new AnalyticsHelper(() => core.SessionsCount, core.AnalyticsAdapter, time),
            features.Need<LocalizationFeature>().HasTranslation
        );
        timer?.Dispose();
        timer = new(storage);
        timer.StartTimer(features.GetFeature<SaveFeature>()?.SaveManager, chronometer);
        RefreshActivations();
    }

    public void RegisterTriggerEvent(OfferTriggerEvent triggerEvent) => storage?.ProcessTriggerEvent(triggerEvent);

    public void RegisterLifetimeEvent(OfferLifetimeEvent lifetimeEvent) => storage?.ProcessLifetimeEvent(lifetimeEvent);

    /// <summary>Asks the game of each running offer whether it is still of use.</summary>
    public void RefreshActivations() => storage?.RefreshActivations();

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage) =>
        features = featureStorage;
}

public sealed class OffersFeatureConfig : FeatureConfig
{
    public const string DefaultFileName = "offers_defaults.json";

    public string ParamsFileName { get; init; } = DefaultFileName;

    /// <summary>What stands in the entries only the game can check.</summary>
    public override IEnumerable<ParamsFile> ParamsFiles => [ParamsFile.Of<Outline>(ParamsFileName)];

    public override Feature CreateFeature(IAppEvents appEvents) => new OffersFeature(this);

    sealed class Outline
    {
        public JsonArray? Offers { get; init; }
        public JsonArray? Iaps { get; init; }
    }
}

public static class OffersFeatureExtensions
{
    /// <summary>Null when it is switched off, and in a battle without the framework.</summary>
    public static OffersFeature? Offers(this IFeatureStorage features) => features.GetFeature<OffersFeature>();
}
