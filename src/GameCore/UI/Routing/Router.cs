/*
 * Lets the openings of screens run one at a time and spreads their work over modules for the open
 * screens, the scenes, the loading screens and the handed-over values. GoToAsync takes its turn by
 * isOpening and the waiting queue, raises the cover, leaves the change to Open and passes the turn
 * on through OpenNext; GoBackAsync has a flag of its own and ends in OpenNext too. CurrentRout is
 * set only in Open, Publish and UnloadRouts, so a change of the open screens has to pass through
 * one of them to be seen. Alerts, back button and layers are null until PostInit.
 */
using R3;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.BackPress;
using Vendral.GameCore.Features.Screens;

namespace Vendral.GameCore.UI.Routing;

/// <inheritdoc cref="IRouter"/>
public sealed class Router : IRouter, IBackPressListener, IDisposable
{
    readonly RouterConfig config;
    readonly LoadingScreensModule loadingScreensModule;
    readonly RouterModule routerModule;
    readonly ScenesModule scenesModule;
    readonly RoutArgsModule routArgsModule = new();
    readonly Subject<Unit> onBack = new();

    /// <summary>The openings that wait until the one before them, or a going back, has ended.</summary>
    readonly Queue<Completion<bool>> waiting = [];
    AlertsFeature? alerts;
    BackPressFeature? backPress;
    ScreensFeature? screens;
    Alert? exitAlert;
    /// <summary>
    /// Stays true through the fading of the loading screen, and from the moment OpenNext hands on
    /// the turn until that opening ends.
    /// </summary>
    bool isOpening;

    /// <summary>Among the openings that follow one another under one loading screen was a page, not only windows.</summary>
    bool hasNewPage;
    /// <summary>
    /// Every opening switches this off and on again, so a value set from outside lasts only until
    /// the next one; the lock below is not touched by openings.
    /// </summary>
    bool backPressOn;
    bool isBackPressLocked;
    /// <summary>
    /// Starts off: until it is switched on, a press that no alert or panel claims is swallowed.
    /// </summary>
    bool tutorialBackPressOn;
    bool isGoingBack;

    public Router(RouterConfig config)
    {
        this.config = config;
        loadingScreensModule = new(config);
        routerModule = new(config);
        scenesModule = new(config);
        DI.Add<IRouter>(this, "core");
    }

    public Observable<RoutData> OnStartLoadRout => routerModule.OnStartLoadRout;
    public Observable<Unit> OnBack => onBack;
    public Live<RoutContainer?> CurrentRout { get; } = new(null);
    public LiveList<RoutContainer> CurrentRouts => routerModule.CurrentRouts;
    public bool IsLoadingActive => loadingScreensModule.IsLoadingActive;

    /// <summary>Once the features are there: from now on the back button closes screens.</summary>
    public void PostInit(IFeatureStorage features)
    {
        // Only fetches the features; the router joins the back button's listeners at the end of an
        // opening.
        alerts = features.GetFeature<AlertsFeature>();
        backPress = features.GetFeature<BackPressFeature>();
        screens = features.Screens();
    }

    public void GoTo(
        RoutKey? routKey,
        LoadingScreenKey? loadingScreenKey = null,
        bool isFirstRout = false,
        params (RoutArgKey Key, object? Value)[] routArgs
    ) => OpenOrAsk(() => GoToAsync(routKey, loadingScreenKey, isFirstRout, routArgs)).Forget();

    public async Task<RoutContainer?> GoToAsync(
        RoutKey? routKey,
        LoadingScreenKey? loadingScreenKey = null,
        bool isFirstRout = false,
        params (RoutArgKey Key, object? Value)[] routArgs
    )
    {
        // Whatever the running opening awaits must not itself await a new one here: each would
        // wait for the other.
        if (isOpening || isGoingBack)
        {
            var turn = new Completion<bool>();
            waiting.Enqueue(turn);
            await turn;
        }
        isOpening = true;
        SetBackPressState(false);
        try
        {
            await ShowLoadingScreen(loadingScreenKey);
            var opened = await Open(routKey, isFirstRout, routArgs);
            hasNewPage |= opened is { Data.HidePrevRout: true };
            return opened;
        }
        finally
        {
            // a screen that asks for another one while it opens is not shown in between
            if (waiting.Count == 0)
            {
                // With others waiting the cover is left up for them. With none, isOpening still
                // holds during the fade, so a request made meanwhile queues instead of starting
                // under a fading cover.
                await HideLoadingScreen();
                if (hasNewPage)
                    screens?.CoreScreensSystem.HideLayersAside();
                hasNewPage = false;
            }
            // in front of every listener that came since
            backPress?.RemoveListener(this);
            backPress?.AddListener(this);
            SetBackPressState(true);
            isOpening = false;
            OpenNext();
        }
    }

    public Task Detour(
        RoutKey routKey,
        LoadingScreenKey? loadingScreenKey = null,
        params (RoutArgKey Key, object? Value)[] routArgs
    ) => OpenOrAsk(() => GoThereAndBack(routKey, loadingScreenKey, routArgs));

    async Task GoThereAndBack(
        RoutKey routKey,
        LoadingScreenKey? loadingScreenKey,
        (RoutArgKey Key, object? Value)[] routArgs
    )
    {
        using var layers = screens?.CoreScreensSystem.PutAside();
        using var hiddenAlerts = alerts?.HideAlertsInSight();
        // Null means that nothing was opened, so there is no leaving to wait for; the layers and
        // alerts come back with the return.
        if (await GoToAsync(routKey, loadingScreenKey, false, routArgs) is not { } opened)
            return;
        if (!opened.Data.HidePrevRout)
            layers?.StandBehind(opened);
        // by depth, since a screen may close and open another in its place, as an alert does with the shop
        var depth = routerModule.RoutsDepth;
        // what was put aside is back in the first picture without the screen
        do
        {
            // Say the detour opened at depth 2: a screen it opens above makes 3 and the wait goes
            // on; back at 2 it still does, and at 1 it ends, unless an opening or a going back is
            // running.
            await Wait.EndOfFrame();
        } while (isOpening || isGoingBack || routerModule.RoutsDepth >= depth);
    }

    public void GoBack() => GoBackAsync().Forget();

    public async Task<bool> GoBackAsync()
    {
        // a closing screen answers with a request to be closed
        if (isGoingBack || routerModule is not { RoutsDepth: > 1, CurrentRout: { } closing })
            return false;
        isGoingBack = true;
        try
        {
            var revealed = await routerModule.GoBack();
            // Only after the closing has succeeded, so the screen can still read its values while
            // it hides, and keeps them if the closing fails.
            routArgsModule.RemoveArgData(closing.Data.Id);
            if (revealed != null)
                Publish(revealed);
            // The flag is still set here, so a listener that opens a screen at once is queued
            // until this going back has ended.
            onBack.OnNext(default);
            return true;
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            Log.Error(nameof(Router), e);
            alerts?.AddRetryQuestion(() =>
            {
                // By the time the player answers, another screen may be on top, and that one must
                // not be closed in its place.
                if (routerModule.CurrentRout == closing)
                    GoBack();
            });
            return false;
        }
        finally
        {
            isGoingBack = false;
            OpenNext();
        }
    }

    public async Task<bool> LoadScene(SceneKey sceneKey, LoadingScreenKey? loadingScreenKey, bool additive)
    {
        await ShowLoadingScreen(loadingScreenKey);
        try
        {
            if (!LoadScene(sceneKey, additive))
                return false;
            await ResourceUtils.UnloadUnusedAssets();
            // No key is passed, so the cover raised above stays up for this opening, which also
            // takes it down if none waits; the call below then finds nothing to hide. As a first
            // screen it is opened even if it is already open.
            await GoToAsync(config.GetScene(sceneKey).Needed().StartRoutKey, null, true);
            return true;
        }
        finally
        {
            await HideLoadingScreen();
        }
    }

    /// <summary>Loads a scene without opening a screen.</summary>
    public bool LoadScene(SceneKey sceneKey, bool additive)
    {
        if (!additive)
            UnloadRouts();
        return scenesModule.LoadScene(sceneKey, additive);
    }

    public async Task ReloadScene(SceneKey sceneKey, LoadingScreenKey? loadingScreenKey, bool additive)
    {
        await ShowLoadingScreen(loadingScreenKey);
        try
        {
            // Unlike the other scene methods, this one leaves the open screens alone.
            scenesModule.UnloadScene(sceneKey);
            scenesModule.LoadScene(sceneKey, additive);
            await ResourceUtils.UnloadUnusedAssets();
        }
        finally
        {
            await HideLoadingScreen();
        }
    }

    public async Task UnloadScene(SceneKey sceneKey, LoadingScreenKey? loadingScreenKey)
    {
        await ShowLoadingScreen(loadingScreenKey);
        try
        {
            // Screens go before their scene, and nothing is on top afterwards until the caller
            // opens something.
            UnloadRouts();
            scenesModule.UnloadScene(sceneKey);
            await ResourceUtils.UnloadUnusedAssets();
        }
        finally
        {
            await HideLoadingScreen();
        }
    }

    public Task ShowLoadingScreen(LoadingScreenKey? screenKey) => loadingScreensModule.Show(screenKey);

    public Task HideLoadingScreen() => loadingScreensModule.Hide();

    public Task CancelLoadingScreen() => loadingScreensModule.Cancel();

    public async Task<AsyncResult> HoldFor(Task<AsyncResult> answer)
    {
        // Decided once, before the wait: a cover that was already up belongs to someone else and
        // is not taken down at the end.
        var isCovered = !answer.IsCompleted && !loadingScreensModule.IsStaying;
        if (isCovered)
            ShowLoadingScreen(LoadingScreenKeys.server).Forget();
        backPress?.Disable();
        try
        {
            return await answer;
        }
        finally
        {
            backPress?.Enable();
            if (isCovered)
                CancelLoadingScreen().Forget();
        }
    }

    public T? GetRoutArgData<T>(RoutArgKey argKey) => routArgsModule.GetRoutArgData<T>(argKey);

    public void SetUserControlState(bool state) => routerModule.SetUserControlState(state);

    public void SetBackPressState(bool state) => backPressOn = state;

    public void LockBackPress(bool isLocked) => isBackPressLocked = isLocked;

    public void SetTutorialBackPressState(bool state) => tutorialBackPressOn = state;

    public void SetRoutsViewState(bool state) => routerModule.SetRoutsViewState(state);

    /// <summary>Leaves the press to popups and panels, even to those that are older than the screen.</summary>
    public bool OnBackPress()
    {
        if (alerts is { HasAlertInSight: true } || screens is { CoreScreensSystem.HasPanelInSight: true })
            return false;
        if (!tutorialBackPressOn || isBackPressLocked || !routerModule.HasUserControl)
            return true;
        // At depth 2 a press that the screen does not take goes back; at depth 1 it asks about
        // leaving the game, once, as long as that alert is queued. During an opening neither
        // happens.
        var isOnlyScreen = routerModule.RoutsDepth < 2;
        // while another one opens, a screen that could close itself is not asked
        if ((backPressOn || isOnlyScreen) && CurrentRout.Value?.OnBackPress() == true)
            return true;
        if (backPressOn && !isOnlyScreen)
            GoBack();
        else if (!isOpening && !isGoingBack && alerts?.IsQueued(exitAlert) == false)
            exitAlert = alerts.AddExitAlert(VNGC.Quit, null);
        return true;
    }

    public void Dispose()
    {
        backPress?.RemoveListener(this);
        routerModule.Dispose();
        scenesModule.Dispose();
        loadingScreensModule.Dispose();
    }

    async Task<RoutContainer?> Open(RoutKey? routKey, bool isFirstRout, (RoutArgKey Key, object? Value)[] routArgs)
    {
        if (routKey is null || !isFirstRout && routerModule.IsOpen(routKey))
            return null;
        // Before the module opens the screen, so that its Init can already read them.
        routArgsModule.AddArgData(routKey, routArgs);
        RoutContainer? container = null;
        try
        {
            container = await routerModule.GoToAsync(routKey, isFirstRout);
            return container;
        }
        finally
        {
            if (container != null)
                Publish(container);
            else
            {
                // Reached when no screen came and also when the opening threw: its values go, and
                // CurrentRout is set to what the module now has on top.
                routArgsModule.RemoveArgData(routKey);
                CurrentRout.Value = routerModule.CurrentRout;
            }
        }
    }

    public async Task OpenOrAsk(Func<Task> open, Block? onCancel = null)
    {
        try
        {
            await open();
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            Log.Error(nameof(Router), e);
            // The retry is a new call that nobody awaits, so the failed task ends once the
            // question is asked. Cancellation is not asked about but reaches the caller.
            Block retry = () => OpenOrAsk(open, onCancel).Forget();
            if (routerModule.RoutsDepth == 0)
                alerts?.AddInitErrorAlert(retry);
            else
                alerts?.AddRetryQuestion(retry, onCancel);
        }
    }

    void OpenNext()
    {
        // A going back may run during an opening. Both end here, and the flags let only the later
        // one pass on the turn.
        if (isOpening || isGoingBack || !waiting.TryDequeue(out var turn))
            return;
        // Set before the waiting call wakes, so that no newcomer can slip in ahead of it.
        isOpening = true;
        turn.Set(true);
    }

    void UnloadRouts()
    {
        routerModule.UnloadRouts();
        CurrentRout.Value = null;
    }

    void Publish(RoutContainer container)
    {
        Logger.Log(nameof(Router), $"On top: {container.Data.Title}");
        // Screen objects are kept, so one opened again may be the value already held, and
        // listeners must still hear of it.
        if (CurrentRout.Value == container)
            CurrentRout.ForceNotify();
        else
            CurrentRout.Value = container;
    }
}
