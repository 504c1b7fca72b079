using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Analytics;
using Vendral.GameCore.Features.Chronometer;
using Outcome = Vendral.GameCore.Features.AppTracking.AppTrackingAlertRequestStatus;

namespace Vendral.GameCore.Features.AppTracking;

/// <summary>
/// Asks the player whether others may follow him for advertisements: first in the game's own words, then as the system
/// does it. Trackers are switched by his answer.
/// </summary>
public sealed class AppTrackingFeature(AppTrackingFeatureConfig config, AppTrackingProvider provider)
    : SaveableFeature<AppTrackingState>(FeatureDependencyType.AppTracking, "app_trckng", "AppTracking Feature"),
        IAppTrackingStatusProvider
{
    const string HasIdKey = "has_idfa";
    const string PreviousAlertKey = "prvs_alrt_tm";
    const string SystemAlertKey = "sstm_alrt_shwn";
    const float SettingsTime = .4f;

    readonly InstallTrackingManager installTrackingManager = new(
        [new AttributionRegistrarMock()],
        [],
        [new AppMetricaTrackingService()]
    );
    IFeatureStorage features = null!;
    ChronometerFeature chronometer = null!;
    IAnalyticsAdapter? analytics;
    AppTrackingParameters parameters = new();

    public override FeatureDependencyType[] DependencyMask =>
        [
            FeatureDependencyType.Alerts,
            FeatureDependencyType.Analytics,
            FeatureDependencyType.Chronometer,
            FeatureDependencyType.CoreDefaults,
            FeatureDependencyType.TRZA,
            FeatureDependencyType.TRZAFiles,
        ];

    public List<IAppTracker> Trackers { get; } = [];

    /// <summary>The name of the trial that changes the parameters.</summary>
    public string PatchName => config.PatchName;

    public bool Enabled => parameters.Enabled;

    public bool AuthorizationRequestedEarlier => PreviousAlertTime > 0;

    /// <summary>The system has asked at least once, and was answered.</summary>
    public bool SystemAlertShown
    {
        get => Prefs.Get(SystemAlertKey, 0) == 1;
        private set => Prefs.Set(SystemAlertKey, value ? 1 : 0);
    }

    /// <summary>A tester may call up the game's own question until he has agreed to it once.</summary>
    public bool CanShowInTestMode => !State.AllowedEarlierInAlert;

    /// <summary>In play time. It is also kept beside the save, so that a new game does not ask at once again.</summary>
    long PreviousAlertTime
    {
        get => Math.Max(State.PreviousAlertTime, Prefs.Get(PreviousAlertKey, 0L));
        set
        {
            State.PreviousAlertTime = value;
            Prefs.Set(PreviousAlertKey, value);
        }
    }

    /// <summary>In play time. A game begins at its first second, since 0 would say that nobody was asked.</summary>
    long Now => Math.Max(1, chronometer.TotalTime);

    bool OnlineLongEnough => chronometer.OnlineTime >= parameters.MinOnlineTime;
    bool OfflineLongEnough => chronometer.TotalTime >= parameters.MinOfflineTime;
    bool InSessionLongEnough => chronometer.SessionTime >= parameters.MinSessionTime;

    bool LongEnoughFromPreviousView =>
        !AuthorizationRequestedEarlier || Now - PreviousAlertTime >= parameters.TimeBetweenAlerts;

    /// <summary>At the start: asks if that is wanted, and lets the trackers follow who agreed.</summary>
    public async Task TryToStartInitRequest()
    {
        // a new game begins to count anew, and has to wait as long as any
        PreviousAlertTime = Deadline.Within(PreviousAlertTime, Now, 0);
        var status = await provider.GetAppTrackingStatusAsync();
        if (!status.Success)
            return;
        var authorized = status.Result == AppTrackingStatus.Authorized;
        if (parameters.RequestAuthorizationOnInit && status.Result.ShouldRequestAuthorization())
            authorized |= (await Request(onInit: true)).IsTrackingAuthorized();
        if (authorized)
            UpdateTrackersStatus(true);
    }

    /// <summary>Asks the player if it is time for it.</summary>
    public Task<Outcome> TryToRequestAppTrackingAuthorization() => Request(onInit: false);

    public Task<AsyncResult<AppTrackingStatus>> GetAppTrackingStatus() => provider.GetAppTrackingStatusAsync();

    public Task<AsyncResult<string>> GetAdvertisingId() => provider.GetAdvertisingIdAsync();

    public async Task<AppTrackingStatus> GetStatusAsync() => (await GetAppTrackingStatus()).Result;

    public void OpenSystemSettings() => provider.RequestAppTrackingSystemSettings();

    /// <summary>The time until the next question begins anew.</summary>
    public void ResetRequestTimer() => PreviousAlertTime = Now;

    /// <summary>Changes the parameters for a part of the players; a patch that does not fit changes nothing.</summary>
    public bool ApplyConfigurationPatch(JsonNode? patch)
    {
        Json.TryParse(features.GetFeature<TRZAFilesFeature>()?.TextByName(config.ParamsFileName), out var document);
        var patched = JsonPatcher.ApplyTo(document, patch);
        var isWhole = patched.IsSuccess;
        var read = isWhole
            ? RemoteParameters.Read<AppTrackingParameters>(PatchName, patched.StringResult, _ => isWhole = false)
            : parameters;
        if (isWhole)
            parameters = read;
        else
            Logger.Error(LogTag, "Failed to apply configuration patch.");
        return isWhole;
    }

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        features = featureStorage;
        chronometer = featureStorage.Need<ChronometerFeature>();
        analytics = featureStorage.Analytics();
        parameters = featureStorage.LoadParams<AppTrackingParameters>(config.ParamsFileName);
        installTrackingManager.ProcessAttribution();
        UpdateAppTrackingStatus().Forget();
    }

    async Task<Outcome> Request(bool onInit)
    {
        if (!Enabled)
            return Outcome.Disabled;
        if (!onInit && !OnlineLongEnough)
            return Outcome.NotEnoughOnlineTime;
        if (!onInit && !OfflineLongEnough)
            return Outcome.NotEnoughOfflineTime;
        if (!onInit && !InSessionLongEnough)
            return Outcome.NotEnoughSessionTime;
        if (!LongEnoughFromPreviousView)
            return Outcome.NotEnoughTimePassedFromPreviousAttempt;
        var status = await provider.GetAppTrackingStatusAsync();
        if (!status.Success)
            return Outcome.StatusRequestFailed;
        switch (status.Result)
        {
            case AppTrackingStatus.Undefined when parameters.SkipGameAlert:
                ResetRequestTimer();
                return await RequestAppTrackingAuthorization();
            case AppTrackingStatus.Undefined:
                return await ShowAlert(RequestAppTrackingAuthorization);
            case AppTrackingStatus.Denied:
                return await ShowAlert(ShowSystemSettings);
            case AppTrackingStatus.Restricted:
                return Outcome.AppTrackingRestricted;
            default:
                return Outcome.AppTrackingAuthorized;
        }
    }

    /// <summary>Explains in the game's words why, and goes on only with who is willing.</summary>
    async Task<Outcome> ShowAlert(Func<Task<Outcome>> goOn)
    {
        ResetRequestTimer();
        State.AlertViewCount++;
        Report("app_tracking_alert_view");
        var isAllowed = await features
            .Alerts()
            .Ask<bool>(answer => new AppTrackingAlert(() => answer(true), () => answer(false)));
        if (!isAllowed)
        {
            Report("app_tracking_alert_delayed");
            return Outcome.AppTrackingDecisionDelayed;
        }
        State.AllowedEarlierInAlert = true;
        Report("app_tracking_alert_allowed");
        return await goOn();
    }

    async Task<Outcome> RequestAppTrackingAuthorization()
    {
        var answer = await provider.RequestAppTrackingAuthorizationAsync();
        UpdateAppTrackingStatus().Forget();
        if (!answer.Success)
            return Outcome.AuthorizationRequestFailed;
        SystemAlertShown = true;
        switch (answer.Result)
        {
            case AppTrackingStatus.Authorized:
                OnAppTrackingApproved("app_tracking_system_alert_allowed");
                return Outcome.AppTrackingAuthorized;
            case AppTrackingStatus.Denied:
                OnAppTrackingDenied("app_tracking_system_alert_denied");
                return Outcome.AppTrackingDenied;
            case AppTrackingStatus.Restricted:
                return Outcome.AppTrackingRestricted;
            default:
                return Outcome.Undefined;
        }
    }

    /// <summary>Who refused the system once is never asked by it again, so he has to change it himself.</summary>
    async Task<Outcome> ShowSystemSettings()
    {
        OpenSystemSettings();
        // no time passes while the settings cover the game
        await Wait.Seconds(SettingsTime, Loop.Real);
        var status = await provider.GetAppTrackingStatusAsync();
        if (!status.Success)
            return Outcome.StatusRequestFailedAfterSettings;
        switch (status.Result)
        {
            case AppTrackingStatus.Authorized:
                OnAppTrackingApproved("app_tracking_settings_allowed");
                return Outcome.AppTrackingAuthorizedAfterSettings;
            case AppTrackingStatus.Denied:
                OnAppTrackingDenied("app_tracking_settings_denied");
                return Outcome.AppTrackingDeniedAfterSettings;
            case AppTrackingStatus.Restricted:
                return Outcome.AppTrackingRestrictedAfterSettings;
            default:
                return Outcome.Undefined;
        }
    }

    void OnAppTrackingApproved(string eventName)
    {
        Report(eventName);
        UpdateTrackersStatus(true);
        if (parameters.RepeatAttributionCheckOnApprovedTracking)
            installTrackingManager.SendAttributionToTrackingServices();
    }

    void OnAppTrackingDenied(string eventName)
    {
        Report(eventName);
        UpdateTrackersStatus(false);
    }

    void UpdateTrackersStatus(bool status)
    {
        foreach (var tracker in Trackers)
            tracker.SetTrackingStatus(status);
    }

    async Task UpdateAppTrackingStatus()
    {
        var before = Prefs.Get(HasIdKey, -1);
        var hasId = await provider.GetAdvertisingIdAvailability() is { Success: true, Result: true };
        var now = hasId ? 1 : 0;
        Prefs.Set(HasIdKey, now);
        var status = await provider.GetAppTrackingStatusAsync();
        if (status.Success)
            analytics?.AddStringToUserProfile("att_status", $"{status.Result}");
        if (before != now && (hasId || !status.Success || status.Result != AppTrackingStatus.Undefined))
            Report("has_advertising_id", ("has_idfa", hasId));
    }

    void Report(string eventName, params (string Key, object Value)[] extra)
    {
        var data = new Dictionary<string, object?>
        {
            ["alert_version"] = parameters.Version,
            ["try_count"] = State.AlertViewCount,
            ["online_time"] = DateUtils.SecondsToFullDays(chronometer.OnlineTime),
            ["offline_time"] = DateUtils.SecondsToFullDays(chronometer.TotalTime),
        };
        foreach (var (key, value) in extra)
            data[key] = value;
        analytics?.PostEvent(eventName, data, new(Day: false, CurrentSession: true, Country: false));
    }
}

public sealed class AppTrackingState
{
    [JsonPropertyName("prvs_alrt_tm")]
    public long PreviousAlertTime { get; set; }

    [JsonPropertyName("alrt_vw_cnt")]
    public int AlertViewCount { get; set; }

    /// <summary>The player once agreed to the game's own question.</summary>
    [JsonPropertyName("allwd_earlr_in_alrt")]
    public bool AllowedEarlierInAlert { get; set; }
}

public sealed class AppTrackingFeatureConfig : AlwaysOnFeatureConfig
{
    public string PatchName { get; init; } = "att_patch";
    public string ParamsFileName { get; init; } = "app_tracking_defaults.json";

    public override IEnumerable<ParamsFile> ParamsFiles => [ParamsFile.Of<AppTrackingParameters>(ParamsFileName)];

    public override Feature CreateFeature(IAppEvents appEvents) =>
        new AppTrackingFeature(this, new AppTrackingEditorProvider());
}

public static class AppTrackingFeatureExtensions
{
    public static AppTrackingFeature AppTracking(this IFeatureStorage features) => features.Need<AppTrackingFeature>();
}
