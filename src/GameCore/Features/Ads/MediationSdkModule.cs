using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Ads;

/// <summary>A service that brings advertisements. A unit is one place for them, as the service knows it.</summary>
public interface IMediationSdk
{
    void Start(string sdkKey);

    bool IsReady(string unitId);

    Task<AsyncResult> Load(string unitId);

    /// <summary>Uses up what was loaded, and answers whether the player stayed for his reward.</summary>
    Task<AsyncResult<bool>> Show(string unitId, AdKind kind, Block onClick);
}

/// <summary>Keeps one advertisement of each kind loaded: after each show, and again and again after a failure.</summary>
public sealed class MediationSdkModule(MediationSdkSettings settings, IMediationSdk sdk)
    : AdsNetModule(Constants.MediationSdk, settings)
{
    const string LogTag = "MediationSdkProcessor";
    const float ReloadDelay = 3;

    /// <summary>A service that is silent for longer is asked again.</summary>
    const float LoadTimeout = 10;

    /// <summary>A failure to load that statistics do not want to hear of.</summary>
    const long UnreportedError = -103;

    readonly Unit rewarded = new(AdKind.Rewarded, settings.RewardedUnitId, "Rewarded ad");
    readonly Unit interstitial = new(AdKind.Interstitial, settings.InterstitialUnitId, "Interstitial");

    /// <summary>Failures that came before statistics did.</summary>
    readonly Queue<long> errorsCache = [];
    readonly string sdkKey = settings.SdkKey;
    IAnalyticsAdapter? analytics;
    bool isActivated;

    public override bool IsAvailable(AdKind kind) => UnitOf(kind) is { } unit && sdk.IsReady(unit.Id);

    public override void Activate(bool loadAdsOnActivation)
    {
        sdk.Start(sdkKey);
        isActivated = true;
        if (!loadAdsOnActivation)
            return;
        TryToLoad(AdKind.Interstitial).Forget();
        TryToLoad(AdKind.Rewarded).Forget();
    }

    public override async Task<bool> TryToLoad(AdKind kind)
    {
        if (UnitOf(kind) is not { } unit)
            return false;
        if (IsAvailable(kind))
            return true;
        if (unit.Loading is not { IsCompleted: false })
            unit.Loading = Load(unit);
        await unit.Loading;
        return IsAvailable(kind);
    }

    public override async Task<AsyncResult<bool>> Show(AdKind kind, Block onClick)
    {
        if (UnitOf(kind) is not { } unit || !IsAvailable(kind))
            return kind == AdKind.Rewarded ? new(false) : AsyncResult<bool>.Failure(-1, null);
        var isRewarded = unit == rewarded;
        var shown = await sdk.Show(unit.Id, kind, isRewarded ? onClick : () => { });
        TryToLoad(kind).Forget();
        if (!shown.Success)
        {
            Logger.Log(LogTag, $"{unit.Name} failed to display with error code: {shown.ErrorCode}.");
            return new(
                shown.ErrorCodeOrDefault,
                isRewarded ? "Fail display event rewarded" : "Error display interstitial"
            );
        }
        Logger.Log(LogTag, isRewarded && shown.Result ? "Rewarded ad received reward." : $"{unit.Name} dismissed.");
        // an interstitial has no reward to miss, so it counts however soon it was closed
        return new(shown.Result || !isRewarded);
    }

    public override void InjectAnalyticsAdapter(IAnalyticsAdapter? adapter)
    {
        analytics = adapter;
        ReportErrors();
    }

    Unit? UnitOf(AdKind kind) =>
        kind switch
        {
            AdKind.Rewarded when isActivated => rewarded,
            AdKind.Interstitial when isActivated && interstitial.Id.Length > 0 => interstitial,
            _ => null,
        };

    async Task Load(Unit unit)
    {
        unit.Reload?.Stop();
        TellAvailability(unit.Kind);
        var load = sdk.Load(unit.Id);
        ResourceUnloadManager.BlockUnload(unit);
        await Task.WhenAny(load, Wait.Seconds(LoadTimeout, Loop.Real));
        ResourceUnloadManager.UnblockUnload(unit);
        var loaded = load.IsCompleted ? await load : AsyncResult.Failure(-1, "It did not answer.");
        if (loaded.Success)
        {
            Logger.Log(LogTag, $"{unit.Name} loaded");
            TellAvailability(unit.Kind);
            return;
        }
        Logger.Log(LogTag, $"{unit.Name} failed to load with error code: {loaded.ErrorCode}. {loaded.ErrorMessage}");
        if (unit == rewarded && loaded.ErrorCode != UnreportedError)
            errorsCache.Enqueue(loaded.ErrorCodeOrDefault);
        ReportErrors();
        unit.Reload = Tween.Later(this, ReloadDelay, Reload).On(Loop.Real);

        void Reload()
        {
            // a late answer may have come after all
            TellAvailability(unit.Kind);
            TryToLoad(unit.Kind).Forget();
        }
    }

    void ReportErrors()
    {
        while (analytics != null && errorsCache.TryDequeue(out var code))
            analytics.PostWithCountry("mediation_sdk_fail_load", ("adUnitId", rewarded.Id), ("errorCode", (int)code));
    }

    sealed class Unit(AdKind kind, string id, string name)
    {
        public AdKind Kind => kind;
        public string Id => id;
        public string Name => name;
        public Task? Loading { get; set; }
        public Tween? Reload { get; set; }
    }
}
