using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Ads;

/// <summary>A service that brings advertisements. A unit is one place for them, as the service knows it.</summary>
public interface IMediationSdk
{
    void Start(string sdkKey);

    bool IsReady(string unitId);

    Task<AsyncResult> Load(string unitId);

    /// <summary>Uses up what was loaded, and answers whether the player stayed for his reward.</summary>
    Task<AsyncResult<bool>> Show(string unitId, Block onClick);
}

/// <summary>Keeps one advertisement of the service loaded: after each show, and again and again after a failure.</summary>
public sealed class MediationSdkModule(MediationSdkSettings settings, IMediationSdk sdk)
    : AdsNetModule(Key, settings.ManualFirstLoading)
{
    public const string Key = "mediation_sdk";

    const string LogTag = "MediationSdkProcessor";
    const float ReloadDelay = 3;

    /// <summary>Whoever waits for a load waits no longer than this.</summary>
    const float LoadTimeout = 10;

    /// <summary>A failure to load that statistics do not want to hear of.</summary>
    const long UnreportedError = -103;

    /// <summary>Failures that came before statistics did.</summary>
    readonly Queue<long> errorsCache = [];
    IAnalyticsAdapter? analytics;
    Task? loading;
    Tween? reload;
    bool isActivated;

    public override bool IsRewardedAvailable => isActivated && sdk.IsReady(settings.RewardedUnitId);

    public override void Activate(bool loadAdsOnActivation)
    {
        sdk.Start(settings.SdkKey);
        isActivated = true;
        if (loadAdsOnActivation)
            Reload();
    }

    public override async Task<bool> TryToLoadRewardedAdsAsync()
    {
        if (!isActivated || IsRewardedAvailable)
            return isActivated;
        if (loading is not { IsCompleted: false })
            loading = Load();
        await Task.WhenAny(loading, Wait.Seconds(LoadTimeout, Loop.Real));
        return IsRewardedAvailable;
    }

    public override void ShowRewarded(Block onSuccess, Block onSkip, Block onClick, FailBlock onFail)
    {
        if (IsRewardedAvailable)
            Show().Forget();
        else
            onSkip();

        async Task Show()
        {
            var shown = await sdk.Show(settings.RewardedUnitId, onClick);
            Reload();
            if (!shown.Success)
            {
                Logger.Log(LogTag, $"Rewarded ad failed to display with error code: {shown.ErrorCode}.");
                onFail(shown.ErrorCodeOrDefault, "Fail display event rewarded");
                return;
            }
            Logger.Log(LogTag, shown.Result ? "Rewarded ad received reward." : "Rewarded ad dismissed.");
            (shown.Result ? onSuccess : onSkip)();
        }
    }

    public override void InjectAnalyticsAdapter(IAnalyticsAdapter? adapter)
    {
        analytics = adapter;
        ReportErrors();
    }

    void Reload() => TryToLoadRewardedAdsAsync().Forget();

    async Task Load()
    {
        reload?.Stop();
        var loaded = await sdk.Load(settings.RewardedUnitId);
        if (loaded.Success)
        {
            Logger.Log(LogTag, "Rewarded ad loaded");
            return;
        }
        Logger.Log(LogTag, $"Rewarded ad failed to load with error code: {loaded.ErrorCode}. {loaded.ErrorMessage}");
        if (loaded.ErrorCode != UnreportedError)
            errorsCache.Enqueue(loaded.ErrorCodeOrDefault);
        ReportErrors();
        reload = Tween.Later(this, ReloadDelay, Reload).On(Loop.Real);
    }

    void ReportErrors()
    {
        while (analytics != null && errorsCache.TryDequeue(out var code))
            analytics.PostWithCountry(
                "mediation_sdk_fail_load",
                ("adUnitId", settings.RewardedUnitId),
                ("errorCode", (int)code)
            );
    }
}
