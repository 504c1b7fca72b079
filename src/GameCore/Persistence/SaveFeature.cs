using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Analytics;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.Features.Social;

namespace Vendral.GameCore.Persistence;

/// <summary>
/// Keeps the player's progress: one document with the entries of all features and of the game. It is read when the game
/// starts, and written to every place that takes it when someone asks.
/// </summary>
public sealed class SaveFeature(IAppEvents appEvents, SaveFeatureConfig config)
    : Feature(FeatureDependencyType.Save, "Save Feature"),
        IAppResumeListener
{
    const string ConnectionStatusKey = "sch";

    readonly List<ISaveService> services = [];
    CloudSaveProvider cloud = new();
    LocalSaveService? local;
    ICoreSaveable[] saveables = [];

    /// <summary>The entries that were read; those of features that are switched off are written back.</summary>
    JsonObject loaded = [];
    SaveManager? manager;
    AlertsFeature? alerts;
    NotificationsFeature? notifications;
    AnalyticsFeature? analytics;
    CoreDefaultsFeature? coreDefaults;
    SaveSelectionType selectionType;
    ChronometerFeature? chronometer;
    float cloudSaveTimer;

    /// <inheritdoc cref="SaveMetaInfo.BeganAt"/>
    long beganAt;

    /// <summary>What was written is not the present state, which must not replace it any more.</summary>
    bool isSessionBlocked;
    bool isAskedToStay;

    public override FeatureDependencyType[] DependencyMask =>
        [
            FeatureDependencyType.Ads,
            FeatureDependencyType.Alerts,
            FeatureDependencyType.Analytics,
            FeatureDependencyType.AppTracking,
            FeatureDependencyType.VNGames,
            FeatureDependencyType.Chronometer,
            FeatureDependencyType.Clans,
            FeatureDependencyType.CoreDefaults,
            FeatureDependencyType.DebugMode,
            FeatureDependencyType.Localization,
            FeatureDependencyType.LocalNotifications,
            FeatureDependencyType.Offers,
            FeatureDependencyType.Rate,
            FeatureDependencyType.RemoteNotifications,
            FeatureDependencyType.SaveExchange,
            FeatureDependencyType.Settings,
            FeatureDependencyType.Social,
            FeatureDependencyType.TRZA,
            FeatureDependencyType.Vibration,
            FeatureDependencyType.BattlePass,
            FeatureDependencyType.DailyLogin,
            FeatureDependencyType.Roulette,
        ];

    public int Priority => (int)AppEventPriority.Save;

    /// <summary>Null until the feature is ready.</summary>
    public ISaveProvider? SaveManager => manager;
    public SaveStatus SaveStatus { get; private set; }
    public bool CloudConnected => cloud.Connected;

    /// <summary>Ends when the player has read what became of a damaged save; at once for a whole one.</summary>
    public Task NewsRead { get; private set; } = Task.CompletedTask;

    /// <summary>A request to save came to nothing; the player was told.</summary>
    public event FailBlock? SaveFailed;

    public event Block? OnConnectionStatusChanged;

    /// <summary>Before and after the search for the save, whatever it finds.</summary>
    public event Block? SaveLoadStarted;
    public event Block? SaveLoadFinished;

    public SaveConnectionStatus ConnectionStatus
    {
        get => (SaveConnectionStatus)Prefs.Get(ConnectionStatusKey, (int)SaveConnectionStatus.Unknown);
        private set
        {
            if (ConnectionStatus == value)
                return;
            Prefs.Set(ConnectionStatusKey, (int)value);
            Prefs.Save();
            OnConnectionStatusChanged.SafeInvoke();
        }
    }

    /// <summary>Looks for the save on this computer; the first who touches it.</summary>
    /// <exception cref="UnreadableFileException"/>
    public void Open() => (local ??= new(config.Type, config.Salt)).Open();

    protected override async Task<AsyncResult> InitProcess(
        FeaturesInitOptions initOptions,
        IFeatureStorage featureStorage
    )
    {
        Connect(initOptions, featureStorage);
        await ConnectCloud();
        SaveLoadStarted.SafeInvoke();
        await Load();
        SaveLoadFinished.SafeInvoke();
        return default;
    }

    public void AddSaveService(ISaveService service)
    {
        var later = services.FindIndex(s => s.LoadPriority < service.LoadPriority);
        services.Insert(later < 0 ? services.Count : later, service);
    }

    /// <summary>The present state of the whole game.</summary>
    public Save GenerateSave()
    {
        var section = manager.Needed().ToJson();
        var entries = new JsonObject();
        foreach (var saveable in saveables)
            entries[saveable.SaveKey] = saveable.GenerateSaveData();
        foreach (var (key, entry) in loaded)
            if (!entries.ContainsKey(key))
                entries[key] = entry?.DeepClone();
        return new(
            section,
            entries,
            new()
            {
                SaveTime = TimeModule.TotalTime,
                CloudSaveTimer = cloudSaveTimer,
                PlayerId = coreDefaults?.PlayerId ?? "",
                BeganAt = beganAt,
            }
        );
    }

    /// <summary>Takes the state as it is now; encoding and writing go on beside the game.</summary>
    public void Save(SaveOptions? options = null) => SaveAsync(options ?? new()).Forget();

    /// <summary>Whether a save that gets damaged now falls back to one that has all that is saved so far.</summary>
    public Task<bool> KeepCopy() => Background.Run(local.Needed().KeepCopy);

    /// <summary>For developers: puts these bytes in place of the copy that a damaged save falls back to.</summary>
    public void BreakBackupSave(EncodedSave rewriteData) => local.Needed().BreakBackupSave(rewriteData);

    /// <summary>The save on this computer stays, and goes to the cloud again when its time comes.</summary>
    public Task<AsyncResult> DeleteCloudSave() => cloud.DeleteSave();

    /// <summary>
    /// Makes a document from elsewhere the player's own, for the next start; this session saves no more. What he had is
    /// kept aside, and after a failure it still counts.
    /// </summary>
    public async Task<AsyncResult> Replace(Save save)
    {
        // else a second one would be kept aside in place of what he had
        if (isSessionBlocked)
            return AsyncResult.Failure(-1, "This save has been replaced.");
        Flush();
        local.Needed().KeepReplaced();
        var written = await SaveAsync(new() { SaveOverride = save, LocationFilters = SaveLocationFilters.Local });
        if (!written.Success)
        {
            isSessionBlocked = false;
            return written;
        }
        // else the next start would offer the old game back
        local.Needed().KeepCopy();
        if (cloud.Active)
            await services.OfType<CloudSaveService>().Single().Save(save);
        return written;
    }

    /// <summary>Looks again whether the cloud answers. Signing in is left to a start, which can offer the save that it finds.</summary>
    public Task RestoreCloudConnection() => CheckConnection();

    /// <summary>Waits until everything is on disk that anybody asked for.</summary>
    public void Flush()
    {
        manager?.SaveRequested();
        local?.Flush();
    }

    /// <summary>From now on the game may be saved, by itself too.</summary>
    public void PostInit()
    {
        if (manager == null)
            return;
        manager.PostInit();
        if (SavedPart.HasUntoldLoss)
            Tell("VNGC_SAVE_PART");
        SavedPart.HasUntoldLoss = false;
        // The first time takes longer than a frame may. So it is done here, behind the loading screen, for nothing.
        _ = GenerateSave().AsString;
        if (selectionType.IsUserSelection())
            analytics?.ReportSelectedSave(selectionType == SaveSelectionType.UserSelectedService);
    }

    public void Tick(float seconds)
    {
        manager?.Tick(seconds);
        if (cloudSaveTimer > 0)
            cloudSaveTimer -= seconds;
    }

    public void OnAppResumed()
    {
        cloudSaveTimer -= manager?.TimeFromLastSave ?? 0;
        if (cloud.Active)
            CheckConnection().Forget();
    }

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        alerts = featureStorage.GetFeature<AlertsFeature>();
        notifications = featureStorage.Notifications();
        analytics = featureStorage.Analytics();
        coreDefaults = featureStorage.CoreDefaults();
        chronometer = featureStorage.Chronometer();
        saveables = [.. featureStorage.AllFeatures.OfType<ICoreSaveable>()];
        appEvents.AddAppResumeListener(this);
        if (services.Contains(local ??= new(config.Type, config.Salt)))
            return;
        Device.MayLeave = MayLeave;
        cloud =
            initOptions.CloudSaveProvider
            ?? (featureStorage.GetFeature<SocialFeature>() is { } social ? new FolderCloud(social) : cloud);
        AddSaveService(local);
        AddSaveService(new CloudSaveService(cloud, alerts));
        foreach (var service in initOptions.SaveServices)
            AddSaveService(service);
    }

    /// <summary>
    /// Progress belongs to one account. Who signed in with another one gives up the progress on this computer, or leaves.
    /// </summary>
    async Task ConnectCloud()
    {
        if (config.DoNotReconnectToTheSaveCloud && ConnectionStatus == SaveConnectionStatus.NotConnected)
            return;
        var reached = await cloud.Initialize() is { Success: true };
        Logger.Log(Name, reached ? "SaveCloudHelper Init success" : "SaveCloudHelper Init failed");
        var (last, current) = (CloudSaveService.SavedPlayerId, cloud.PlayerId ?? "");
        var isChecked = cloud.RequiresPlayerIdCheck;
        if (reached && isChecked && last.Length > 0 && current.Length > 0 && last != current)
        {
            ConnectionStatus = SaveConnectionStatus.InvalidAccount;
            await AskToBeginAnew();
            CloudSaveService.SavedPlayerId = "";
            local.Needed().ClearSaves();
        }
        ConnectionStatus =
            reached && (isChecked ? current.Length > 0 : cloud.Connected)
                ? SaveConnectionStatus.Connected
                : SaveConnectionStatus.NotConnected;
    }

    async Task CheckConnection()
    {
        await cloud.CheckConnection();
        if (!cloud.Connected)
            ConnectionStatus = SaveConnectionStatus.NotConnected;
    }

    async Task Load()
    {
        var found = await local.Needed().Load(new());
        Logger.Log(Name, found.Success ? "Local save loaded" : "Failed to load local save");
        // once each, also where the answer cannot be noted
        var asked = new HashSet<SaveMetaInfo>();
        while (local.FindAside() is { } aside && asked.Add(aside.Save.SaveMetaInfo))
            found = await AskToTakeBack(aside, found);
        var others = services.Where(s => s != local);
        (var save, SaveStatus, selectionType) = await new SaveLoader(alerts).Load(found.Result, others);
        if (SaveStatus == SaveStatus.Valid)
        {
            chronometer?.CountFrom(save.Needed().Manager.Get("time").GetPLongOrDefault());
            ReadEntries(save.Needed().Features);
            cloudSaveTimer = save.SaveMetaInfo.CloudSaveTimer;
        }
        else
            foreach (var saveable in saveables)
                saveable.SaveNotFound();
        if (save != null)
            foreach (var service in others.Where(s => s is IRequiresLoadedDataSaving))
                Export(service, save).Forget();

        var section = SaveStatus == SaveStatus.Valid ? save.Needed().Manager : null;
        var isForeign = section != null && !Persistence.SaveManager.CanRead(section);
        manager = new(isForeign ? null : section, SaveAsync);
        beganAt =
            isForeign ? TimeModule.TotalTime
            : section == null ? 0
            : save.Needed().SaveMetaInfo.BeganAt;
        cloudSaveTimer -= manager.TimeBetweenSessions;
        if (isForeign || local.IsOtherVersions && save == found.Result)
            Tell("VNGC_SAVE_VERSION");
        else if (SaveStatus == SaveStatus.Corrupted)
            Tell("VNGC_SAVE_LOST");
        else if (local.IsRestored && save == found.Result)
            Tell("VNGC_SAVE_RESTORED");
        else if (services.OfType<CloudSaveService>().Single().IsUnreadable)
            Tell("VNGC_SAVE_CLOUD");
        if (Files.Store.IsReadOnly)
            Tell("VNGC_SAVE_READ_ONLY");
    }

    /// <summary>Never by itself: he may have played on since.</summary>
    async Task<AsyncResult<Save>> AskToTakeBack(AsideGame aside, AsyncResult<Save> found)
    {
        var isWanted = await alerts
            .Needed()
            .Ask<bool>(answer => new SaveRestoreAlert(() => answer(true), () => answer(false))
            {
                AsideTime = aside.Save.SaveMetaInfo.PlayTime,
                // one that only another version can go on with is not his here
                PresentTime =
                    found.Result is { } present && Persistence.SaveManager.CanRead(present.Manager)
                        ? present.SaveMetaInfo.PlayTime
                        : 0,
            });
        if (!isWanted)
        {
            local.Needed().Leave(aside);
            return found;
        }
        local.Needed().TakeBack(aside);
        return new(aside.Save);
    }

    void ReadEntries(JsonNode? entries)
    {
        loaded = entries as JsonObject ?? [];
        foreach (var saveable in saveables)
        {
            if (entries.Has(saveable.SaveKey))
                saveable.PrepareFromSave(entries.Get(saveable.SaveKey));
            else
                saveable.SaveableSaveNotFound();
        }
    }

    async Task Export(ISaveService service, Save save)
    {
        if (await service.Save(save) is { Success: false } failure)
            Logger.Warning(Name, $"Failed to export save {failure.ErrorCode}: {failure.ErrorMessage}");
    }

    /// <summary>Answers for the file on this computer; nobody waits for the other places.</summary>
    async Task<AsyncResult> SaveAsync(SaveOptions options)
    {
        if (manager == null || isSessionBlocked || config.ForwardSaveBlockers && !manager.SaveEnabled)
            return AsyncResult.Failure(-1, "Saving is blocked.");
        if (!TimeModule.IsValid && !TimeModule.IsOffline)
            return TellFailure("The time is not known.");
        Save save;
        var failures = SavedPart.Failures;
        try
        {
            save = options.SaveOverride ?? GenerateSave();
        }
        catch (Exception e)
        {
            Logger.Exception(e);
            return TellFailure(e.Message);
        }
        // the others are kept, but whoever asked may count on just the one that is not
        var isWhole = SavedPart.Failures == failures;
        manager.SaveTime = TimeModule.TotalTime;
        isSessionBlocked = options.IsPartial;
        var written = Task.FromResult(default(AsyncResult));
        foreach (var service in services)
        {
            if (!service.Active || !options.LocationFilters.HasLocationFlag(service.LocationType))
                continue;
            if (service == local)
                written = Save(service, save, options);
            else
                Save(service, save, options).Forget();
        }
        return await written is { Success: false } failure ? TellFailure(failure.ErrorMessage)
            : isWhole ? default
            : TellFailure("A part of it could not be written.");
    }

    async Task<AsyncResult> Save(ISaveService service, Save save, SaveOptions options)
    {
        if (options.OnExit && service.SkipSavingOnExit)
            return default;
        if (service == local && options.ClearLocalSave)
        {
            local.ClearSaves();
            return default;
        }
        if (service.SaveOnTimerElapse)
        {
            if (cloudSaveTimer > 0 && !options.IgnoreSaveTimer)
                return default;
            cloudSaveTimer = coreDefaults?.Params.CloudSaveTime ?? 0;
        }
        var work =
            options.EncodedSaveOverride is { } bytes && service is ICanSaveEncodedData store
                ? store.Save(bytes)
                : service.Save(save);
        if (options.OnExit && service == local)
            local.KeepCopy();
        return await (service == local ? Background.Await(work) : work);
    }

    /// <summary>Asks when the game cannot be saved. Who tries to leave a second time does not want to be asked.</summary>
    bool MayLeave()
    {
        Save(new() { OnExit = true });
        if (isAskedToStay || alerts == null || local.Needed().IsWritten)
            return true;
        isAskedToStay = true;
        alerts.AddAlert(
            new YesNoAlert(
                AlertType.Negative,
                "VNGC_EXIT_HEADER",
                "VNGC_EXIT_UNSAVED",
                "VNGC_EXIT_CONFIRM",
                "CANCEL",
                Device.Quit,
                () => isAskedToStay = false
            )
        );
        return false;
    }

    AsyncResult TellFailure(string? reason)
    {
        Logger.Warning(Name, $"Save failed: {reason}");
        notifications?.ShowNotification(NotificationType.Warning, VNGC.Localization.Get("VNGC_SAVE_FAILED"));
        SaveFailed.SafeInvoke(-1, reason);
        return AsyncResult.Failure(-1, reason);
    }

    void Tell(string key)
    {
        if (alerts == null)
            return;
        NewsRead = alerts.Ask(read => new ErrorAlert(
            VNGC.Localization.Get($"{key}_TITLE"),
            VNGC.Localization.Get($"{key}_DESC"),
            VNGC.Localization.Get("UNDERSTANDABLY"),
            read
        )
        {
            IsNews = true,
        });
    }

    Task AskToBeginAnew() =>
        alerts
            .Needed()
            .Ask(agree => new YesNoAlert(
                AlertType.Destructive,
                "VNGC_WRONG_ACCOUNT_ALERT_HEADER",
                "VNGC_WRONG_ACCOUNT_ALERT_MESSAGE",
                "VNGC_WRONG_ACCOUNT_ALERT_ACTION",
                "VNGC_WRONG_ACCOUNT_ALERT_CLOSE",
                agree,
                VNGC.Quit
            ));
}

public sealed class SaveFeatureConfig : AlwaysOnFeatureConfig
{
    /// <summary>The key of all saves, which must never change; empty for one that each player's game makes itself.</summary>
    public string Salt { get; init; } = "";
    public SaveCodecType Type { get; init; } = SaveCodecType.Blowfish;

    /// <summary>Who played without the cloud once is not asked for it again.</summary>
    public bool DoNotReconnectToTheSaveCloud { get; init; }

    /// <summary>Those who hold saving back hold back the save at the program's end, too.</summary>
    public bool ForwardSaveBlockers { get; init; }

    public override Feature CreateFeature(IAppEvents appEvents) => new SaveFeature(appEvents, this);
}
