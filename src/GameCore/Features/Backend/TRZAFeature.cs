using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.Sessions;

namespace Vendral.GameCore.Features.Backend;

/// <summary>The client of the backend: checks in at the start, gets newer files, and leads to the store.</summary>
public sealed class TRZAFeature(TRZAFeatureConfig config, IAppEvents appEvents)
    : SaveableFeature<PurchaseRecord>(FeatureDependencyType.TRZA, "trzaft", "TRZA Feature"),
        IAppPauseListener,
        IAppResumeListener,
        IAppQuitListener
{
    const string NotStarted = "TRZA is not started yet. Call Start() before any other TRZA calls.";

    PurchaserSegments segments = new();
    ChronometerFeature? chronometer;

    public int Priority => (int)AppEventPriority.Backend;

    /// <summary>Null until the client has started, as <see cref="PurchaseModules"/> is.</summary>
    public Manager? Manager { get; private set; }
    public PurchaseModules? PurchaseModules { get; private set; }
    public bool IsStarted => Manager != null;

    public bool NeedForceUpdate => Manager?.State.NeedForceUpdate ?? false;
    public bool RatingEnabled => Manager?.State.RatingEnabled ?? false;
    public long DayXTimestamp => Manager?.State.DayXTimestamp ?? 0;

    /// <summary>The game runs although the backend could not be reached.</summary>
    public bool NoInternetConnection =>
        Manager?.State is { NoInternetConnection: true, Configuration.WorkWithoutInternet: true };

    /// <summary>The player's country in two small letters.</summary>
    public string CurrentLocale => NativeUtils.GetLocaleRegion().ToLowerInvariant();
    public float StoreTax => segments.StoreTax;
    public int LoadedPurchaseModules => PurchaseModules?.All.Count ?? 0;

    long Now => chronometer?.TotalTime ?? 0;

    AsyncResult NoStore =>
        IsStarted
            ? FailCode.PurchasesModuleNotInitialized.With("There is no purchases module.")
            : FailCode.NotInitializedProperly.With(NotStarted);

    protected override async Task<AsyncResult> InitProcess(
        FeaturesInitOptions initOptions,
        IFeatureStorage featureStorage
    )
    {
        var result = await Start(initOptions, featureStorage).OrFailure();
        if (result.Success)
            return result;
        var reason = $"{result.ErrorCode}: {result.ErrorMessage}";
        if (Manager?.State.Configuration.WorkWithoutInternet != true)
            return result with { ErrorMessage = reason };
        Logger.Warning(LogTag, $"The files stay as they are. {reason}");
        return default;
    }

    /// <summary>The first module of this class, if the client has started and has one.</summary>
    public T? Module<T>()
        where T : Module => Manager?.State.Modules.OfType<T>().FirstOrDefault();

    public async Task<AsyncResult<GDPRStatus>> SignUpPrivacyPolicy(string playerId, string? countryCode) =>
        Manager == null
            ? new((long)FailCode.Common, NotStarted)
            : await Manager.PrivacyModule.ProcessPrivacyPolicySignUp(playerId, countryCode);

    public PurchaserType GetPurchaserType() => segments.GetPurchaserType(State, Now);

    /// <summary>Lowers the segment of a player who has bought nothing for long.</summary>
    public void CheckSleepMode() => segments.CheckSleepMode(State, Now);

    public async Task<AsyncResult> InitializePurchases(IReadOnlyList<PurchaseTRZAItem> items, string playerId) =>
        PurchaseModules == null ? NoStore : await PurchaseModules.Initialize(items, playerId);

    public async Task<AsyncResult<IReadOnlyList<PurchaseTRZAItem>>> GetPurchaseItemsPrices(string playerId) =>
        PurchaseModules?.Selected is { } module
            ? await module.GetProductsInfo(playerId)
            : new(NoStore.ErrorCodeOrDefault, NoStore.ErrorMessage);

    public async Task<AsyncResult<PurchaseAnswer>> BuyProduct(
        PurchaseTRZAItem item,
        string playerId,
        string? discountOfferIap = null
    )
    {
        if (PurchaseModules is not { All.Count: > 0 } modules)
            return new(NoStore.ErrorCodeOrDefault, NoStore.ErrorMessage);
        if (!await modules.OnTryToSelectPurchaseModule(force: false))
            return new(GameErrorCodes.PurchaseCanceled, null);
        var answer = await modules.Selected.Needed().PurchaseItem(item, playerId, discountOfferIap);
        if (answer.Success)
        {
            Logger.Log(LogTag, "TRZA BuyProduct success");
            State.AddPurchase(item.DollarEquivalent, Now);
        }
        return answer;
    }

    /// <inheritdoc cref="PurchasesModule.ProcessPendingProducts"/>
    public AsyncResult ProcessPendingProducts(Block<string> onPending)
    {
        if (PurchaseModules?.Selected is not { } module)
            return NoStore;
        module.ProcessPendingProducts(onPending);
        return default;
    }

    /// <inheritdoc cref="PurchasesModule.CompletePendingProduct"/>
    public async Task<AsyncResult> CompletePendingPurchase(PurchaseTRZAItem item) =>
        PurchaseModules?.Selected is { } module ? await module.CompletePendingProduct(item) : NoStore;

    public async Task<AsyncResult> RestorePurchases() =>
        PurchaseModules?.Selected is { } module ? await module.RestorePurchases() : NoStore;

    public void ShowSelectPurchaseModule() => PurchaseModules?.OnTryToSelectPurchaseModule(force: true).Forget();

    public void OnAppPaused() => Manager?.OnPauseApplication();

    public void OnAppResumed() => Manager?.OnResumeApplication();

    public void OnAppQuit() => OnAppPaused();

    protected override void Restored()
    {
        if (State is { LastPurchaseTimestamp: 0, MaxPurchasedPrice: > 0 })
            State.LastPurchaseTimestamp = Now;
    }

    async Task<AsyncResult> Start(FeaturesInitOptions options, IFeatureStorage features)
    {
        if (config.TrzaConfiguration is not { } configuration)
            return FailCode.ConfigurationNotProvided.With("There is no configuration provided at.");
        if (configuration.ApiKey == null)
            return FailCode.ApiKeyNotProvided.With("There is no apiKey provided at.");

        var log = new ClientLog(configuration.VerboseLogging);
        log.LogMessage("Manager initializing...");
        var stateFile = await StateFile.Load(log);
        await Wait.Until(() => features.CheckFeatureInitialized(FeatureDependencyType.Sessions));
        Manager = new(configuration, log, stateFile, features.Sessions(), options);
        PurchaseModules = new(Manager.State, () => AskForPurchaseModule(features.Alerts()));
        chronometer = features.Chronometer();
        features.GetFeature<TRZAFilesFeature>()?.Downloaded = Manager.FilesModule;
        appEvents.AddAppPauseListener(this);
        appEvents.AddAppResumeListener(this);
        appEvents.AddAppQuitListener(this);

        var result = await Manager.VersionCheck();
        segments = features.LoadParams<PurchaserSegments>(configuration.ConfigName);
        return result;
    }

    /// <summary>In front, since the purchase may have begun in a popup.</summary>
    static Task<PurchaseModuleType?> AskForPurchaseModule(AlertsFeature alerts) =>
        alerts.Ask<PurchaseModuleType?>(answer => new PurchaseModuleSelectAlert(answer), isForeground: true);
}

public sealed class TRZAFeatureConfig : FeatureConfig
{
    public Configuration? TrzaConfiguration { get; init; }

    public override IEnumerable<ParamsFile> ParamsFiles =>
        TrzaConfiguration == null ? [] : [ParamsFile.Of<PurchaserSegments>(TrzaConfiguration.ConfigName)];

    public override Feature CreateFeature(IAppEvents appEvents) => new TRZAFeature(this, appEvents);
}

public static class TRZAFeatureExtensions
{
    public static TRZAFeature? TRZA(this IFeatureStorage features) => features.GetFeature<TRZAFeature>();
}
