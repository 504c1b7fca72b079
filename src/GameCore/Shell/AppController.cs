using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Ads;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Analytics;
using Vendral.GameCore.Features.AppTracking;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.BackPress;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.GDPR;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.Features.Settings;
using Vendral.GameCore.Features.SplitTesting;
using Vendral.GameCore.Persistence;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Scaling;

namespace Vendral.GameCore.Shell;

/// <summary>The steps of the start, in their order.</summary>
public enum StartUpStep
{
    Configuration,
    Storage,
    OneWindow,
    Save,
    Services,
    Features,
    Bundles,
    InitGame,
    Language,
    Consent,
    Clock,
    Tracking,
    Launch,
}

/// <summary>
/// Starts the whole program step by step and hands it over to the game, which derives its own controller. A step that
/// fails is told to the player, whose button repeats it.
/// </summary>
public abstract class AppController : Component, IAppPauseListener, IAppResumeListener, IAppQuitListener
{
    /// <summary>Tells of failures before there are any features; then it is theirs.</summary>
    AlertsFeature alerts = new();
    bool isStartInitialized;
    bool isStartReported;
    SaveFeature? saveFeature;
    AnalyticsFeature? analytics;
    IGameAdapter? gameAdapter;

    /// <summary>Off: the start waits for <see cref="StartInitialize"/>.</summary>
    public bool InitOnStart { get; set; } = true;

    /// <summary>The framework is ready, and the game is connected to it.</summary>
    public bool IsInitialized { get; private set; }

    public event Block? OnInitializeComplete;

    public int Priority => (int)AppEventPriority.Game;

    /// <summary>Makes a step fail once, to see what the player gets then.</summary>
    public static void FailOnce(StartUpStep step) => Context.Current.Part<Trial>().Step = step;

    /// <summary>Only the first call counts.</summary>
    public void StartInitialize(AppInitializationOptions? options = null)
    {
        if (isStartInitialized)
            return;
        isStartInitialized = true;
        StartUp(options ?? new()).Forget();
    }

    /// <summary>Begins the program anew after everyone saved.</summary>
    public void TryToRestartGame() => Device.Restart();

    public void OnAppPaused()
    {
        saveFeature?.Save(new() { OnExit = true });
        AppPaused();
    }

    public void OnAppResumed() => AppResumed();

    public void OnAppQuit() => saveFeature?.Save(new() { OnExit = true });

    /// <summary>The game's own first step, before any feature starts. After a failure it is called again.</summary>
    protected virtual void Configure(DataSet config) { }

    /// <inheritdoc cref="FeaturesInitOptions.CheckDownloadedFiles"/>
    protected virtual Task CheckDownloadedFiles(IReadOnlyDictionary<string, string> texts) => Task.CompletedTask;

    /// <summary>Builds the game. After a failure it is called again, so it reuses what is there by then.</summary>
    protected abstract Task<AsyncResult<IGameAdapter>> InitGame();

    /// <summary>Takes over. It is called again after a failure, too.</summary>
    protected abstract Task<AsyncResult> LaunchGame();

    protected virtual void AppPaused() { }

    protected virtual void AppResumed() { }

    /// <summary>The features did not start; the player knows.</summary>
    protected virtual void OnErrorInitializeCore(long code, string? message) { }

    protected BundlerManager Bundler => Node.Get<BundlerManager>() ?? Node.Add<BundlerManager>();

    static IFeatureStorage Features => VNGC.Features;

    protected override void Started()
    {
        if (InitOnStart)
            StartInitialize();
    }

    protected override void Update()
    {
        saveFeature?.Tick(Loop.Real.Delta);
        TrySendFirstTouch();
    }

    async Task StartUp(AppInitializationOptions options)
    {
        var canvas = Node.Below<CoreCanvasController>(true).First();
        alerts.Root = canvas.AlertsRoot;
        Network.BeginStart();
        // nothing in the folder may be read while another window can still change it
        var claim = await SaveFolder.Claim();
        await Do(StartUpStep.Configuration, () => ReadConfiguration(canvas));
        await Do(StartUpStep.Storage, SaveFolder.CheckRoom);
        await Do(StartUpStep.OneWindow, () => Task.FromResult(claim));
        Device.KeepFullScreen();
        await Do(StartUpStep.Save, OpenSave);
        if (!options.SkipFirebaseInitialization)
            await Do(StartUpStep.Services, FirebaseService.Instance.Initialize, isOptional: true);
        await Do(StartUpStep.Features, () => InitializeGameCore(canvas, options));
        await Do(StartUpStep.Bundles, Bundler.PrepareCache);
        await Do(StartUpStep.InitGame, GameFullInitialize);
        await Do(StartUpStep.Language, CheckLocalizationSelection);
        await Do(StartUpStep.Consent, CheckGDRP);
        await Do(StartUpStep.Clock, CheckOffline);
        await Do(StartUpStep.Tracking, ProcessAppTracking, isOptional: true);
        await Do(StartUpStep.Launch, PreLaunchGame);
        Network.EndStart();
    }

    void ReadConfiguration(CoreCanvasController canvas)
    {
        var config = new DataSet("config");
        if (!VNGC.IsInternalInitiated)
        {
            var core = GCConfig.Read(config);
            VNGC.InternalInit(new FeatureStorageBuilder(core, VNGC.AppEvents).Build(), core.ApplicationSettings);
        }
        alerts = Features.Alerts();
        alerts.Root = canvas.AlertsRoot;
        Configure(config);
    }

    /// <summary>Before anything else is written: what cannot be read now may be whole.</summary>
    void OpenSave()
    {
        // the settings were read by now
        if (Files.Store.Unreadable is { } unreadable)
            throw unreadable;
        Features.GetFeature<SaveFeature>()?.Open();
    }

    async Task InitializeGameCore(CoreCanvasController canvas, AppInitializationOptions options)
    {
        await VNGC.Initialize(
            new()
            {
                AlertsRoot = canvas.AlertsRoot,
                DropItemSystemsRoot = canvas.DropItemSystemsRoot,
                ScreensFeatureInitOptions = new(canvas.ClansRoot, canvas.CoreRoot, canvas.GameRoot),
                AlertControllerFactories = options.AlertControllerFactories,
                SaveServices = options.SaveServices,
                PurchaseDataProviders = options.PurchaseDataProviders,
                CheckDownloadedFiles = CheckDownloadedFiles,
                OnError = OnErrorInitializeCore,
            },
            [.. Node.Below<ResourceCache>(true)]
        );
        Features.Need<NotificationsFeature>().Inject(canvas.Toast);
        saveFeature = Features.GetFeature<SaveFeature>();
        analytics = Features.Analytics();
        await AnswerTo(saveFeature?.NewsRead ?? Task.CompletedTask);
    }

    async Task<AsyncResult> GameFullInitialize()
    {
        var result = await InitGame();
        if (!result.Success)
            Logger.Log(
                nameof(AppController),
                $"GameFullInitialize error. Code - \"{result.ErrorCode}\"; Message - \"{result.ErrorMessage}\""
            );
        gameAdapter = result.Result;
        return new(result.ErrorCode, result.ErrorMessage);
    }

    /// <summary>In some countries the player chooses before the game begins.</summary>
    static async Task CheckLocalizationSelection()
    {
        if (!VNGC.Localization.IsChangeLanguageRequiredOnStartup(Features.GetFeature<TRZAFeature>()?.CurrentLocale))
            return;
        var chosen = new TaskCompletionSource();
        var options = new LanguagesFragmentOptions { OnCloseAction = chosen.SetResult };
        if (Features.Screens()?.CoreScreensSystem.OpenFragment(CoreFragmentKind.Languages, options) == true)
            await AnswerTo(chosen.Task);
    }

    /// <summary>While the player is asked, Escape answers, too; else it does nothing before the game is there.</summary>
    static async Task AnswerTo(Task question)
    {
        Features.BackPress()?.Enable();
        await question;
        Features.BackPress()?.Disable();
    }

    Task CheckGDRP() => Features.GetFeature<GDPRFeature>().Needed().CheckForGDPR(gameAdapter?.PlayerId ?? "");

    Task CheckOffline()
    {
        saveFeature?.PostInit();
        return Features.Chronometer()?.CheckOffline() ?? Task.CompletedTask;
    }

    static async Task ProcessAppTracking()
    {
        var tracking = Features.AppTracking();
        if (Features.SplitTesting()?.GetPatch(tracking.PatchName) is { } patch)
            tracking.ApplyConfigurationPatch(patch);
        await AnswerTo(tracking.TryToStartInitRequest());
        if ((await tracking.GetStatusAsync()).CanLoadAds())
            PreloadAds();
    }

    static void PreloadAds()
    {
        if (Features.Ads() is { IsRewardedAdsAvailable: false } ads)
            ads.TryToLoadRewardedAdsAsync().Forget();
    }

    async Task<AsyncResult> PreLaunchGame()
    {
        if (!IsInitialized)
        {
            IsInitialized = true;
            SubscribeAppEvents();
            OnInitializeComplete.SafeInvoke();
        }
        var core = Features.Need<CoreDefaultsFeature>();
        var connected = core.GameConnected ? core.TellOfConnection() : core.ConnectWithGame(gameAdapter, analytics);
        if (!connected.Success)
            return connected;
        if (!isStartReported)
        {
            isStartReported = true;
            ReportStartAnalytics(gameAdapter?.PlayerId ?? "");
        }
        return await LaunchGame();
    }

    void SubscribeAppEvents()
    {
        Features.BackPress()?.Enable();
        VNGC.AppEvents.AddAppPauseListener(this);
        VNGC.AppEvents.AddAppResumeListener(this);
        VNGC.AppEvents.AddAppQuitListener(this);
        Device.TurnedAway += () => saveFeature?.SaveManager?.Save(SavePriority.Important);
    }

    void ReportStartAnalytics(string playerId)
    {
        CrashReporter.Current.UserId = playerId;
        if (playerId.Length > 0)
            analytics?.SetUserProfileId(playerId);
        analytics?.ReportHardware();
        if (saveFeature?.SaveManager?.IsFirstLaunch == true)
            analytics?.ReportPostInstall();
    }

    /// <summary>Tells once in a game's life that the player did anything at all.</summary>
    void TrySendFirstTouch()
    {
        if (
            !IsInitialized
            || !(Input.Rest == 0 || Input.AnyKeyHeld)
            || saveFeature?.SaveManager is not { FirstTouched: false } save
        )
            return;
        if (analytics == null || gameAdapter is not { PlayerId: { Length: > 0 } playerId })
            return;
        save.FirstTouched = true;
        analytics.ReportFirstTouch(playerId);
    }

    Task Do(StartUpStep step, Action work) =>
        Do(
            step,
            () =>
            {
                work();
                return Task.CompletedTask;
            }
        );

    Task Do(StartUpStep step, Func<Task> work, bool isOptional = false) =>
        Do(
            step,
            async () =>
            {
                await work();
                return default(AsyncResult);
            },
            isOptional
        );

    /// <summary>Repeats a step until it succeeds, each time after the player's press. An optional one is tried once.</summary>
    async Task Do(StartUpStep step, Func<Task<AsyncResult>> work, bool isOptional = false)
    {
        while (await Try(step, work) is { Success: false } failure)
        {
            var (code, message) = failure;
            var isSecond = step == StartUpStep.OneWindow;
            // a second window is the player's slip, not the game's
            if (isSecond)
                Logger.Warning(nameof(AppController), $"Another window has this player's game: {message}");
            else
            {
                var what = step == StartUpStep.Bundles ? "loading bundles" : $"in {step}";
                Logger.Exception($"ErrorAlert. AppController. Error {what}. code:{code} message:{message}");
            }
            if (isOptional)
                return;
            if (!isSecond)
                WayBack.Current.Fail();
            var (reason, data) = Explanation(step);
            await alerts.AskToRetry(desc: reason, data: data);
            // begun anew, the game reads what the other window has left or what was mended, and does without what was sent
            // last
            if (isSecond || Files.Store.Unreadable != null || WayBack.Current.IsOnTrial)
            {
                TryToRestartGame();
                await new TaskCompletionSource().Task;
            }
            // a file may have been mended meanwhile
            Templates.Reload();
            DataSet.Reload();
        }
    }

    /// <summary>The key of the text that tells the player what he can do, and what stands in it.</summary>
    (string Key, string[] Data) Explanation(StartUpStep step) =>
        step switch
        {
            StartUpStep.Save when Files.Store.Unreadable is { } unreadable => unreadable.Owner is { } owner
                ? ("VNGC_INIT_ERROR_OWNER", [Files.Store.Folder!, owner])
                : ("VNGC_INIT_ERROR_FILE", [Path.Combine(Files.Store.Folder!, unreadable.File)]),
            StartUpStep.Storage or StartUpStep.Save => ("VNGC_INIT_ERROR_DISK", []),
            StartUpStep.OneWindow => ("VNGC_INIT_ERROR_OPEN", []),
            _ => ("VNGC_INIT_ERROR_DESC", []),
        };

    static async Task<AsyncResult> Try(StartUpStep step, Func<Task<AsyncResult>> work)
    {
        Logger.Log(nameof(AppController), $"Start: {step}");
        var trial = Context.Current.Part<Trial>();
        if (trial.Step == step)
        {
            trial.Step = null;
            return AsyncResult.Failure(-1, "It was made to fail.");
        }
        try
        {
            return await work();
        }
        catch (Exception e)
        {
            Logger.Exception(e);
            return AsyncResult.Failure(-1, e.Message);
        }
    }

    sealed class Trial
    {
        public StartUpStep? Step;
    }
}
