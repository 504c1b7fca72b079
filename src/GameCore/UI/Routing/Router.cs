using R3;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.BackPress;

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
    Task opening = Task.CompletedTask;
    AlertsFeature? alerts;
    BackPressFeature? backPress;
    bool exitAlertOpen;
    bool backPressOn;
    bool isBackPressLocked;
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
        alerts = features.GetFeature<AlertsFeature>();
        backPress = features.GetFeature<BackPressFeature>();
    }

    public bool Has(RoutKey routKey) => Assets.Exists(config.GetRout(routKey)?.Asset);

    public void GoTo(
        RoutKey? routKey,
        LoadingScreenKey? loadingScreenKey = null,
        bool isFirstRout = false,
        params (RoutArgKey Key, object? Value)[] routArgs
    ) => GoToAsync(routKey, loadingScreenKey, isFirstRout, routArgs).Forget();

    public async Task<RoutContainer?> GoToAsync(
        RoutKey? routKey,
        LoadingScreenKey? loadingScreenKey = null,
        bool isFirstRout = false,
        params (RoutArgKey Key, object? Value)[] routArgs
    )
    {
        var before = opening;
        var done = new TaskCompletionSource();
        opening = done.Task;
        try
        {
            await before;
            return await Open(routKey, loadingScreenKey, isFirstRout, routArgs);
        }
        finally
        {
            done.SetResult();
        }
    }

    public void GoBack() => GoBackAsync().Forget();

    public async Task<bool> LoadScene(SceneKey sceneKey, LoadingScreenKey? loadingScreenKey, bool additive)
    {
        await ShowLoadingScreen(loadingScreenKey);
        try
        {
            if (!LoadScene(sceneKey, additive))
                return false;
            await GoToAsync(config.GetScene(sceneKey)!.StartRoutKey, null, true);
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
            routerModule.UnloadRouts();
        return scenesModule.LoadScene(sceneKey, additive);
    }

    public async Task ReloadScene(SceneKey sceneKey, LoadingScreenKey? loadingScreenKey, bool additive)
    {
        await ShowLoadingScreen(loadingScreenKey);
        scenesModule.UnloadScene(sceneKey);
        scenesModule.LoadScene(sceneKey, additive);
        await HideLoadingScreen();
    }

    public async Task UnloadScene(SceneKey sceneKey, LoadingScreenKey? loadingScreenKey)
    {
        await ShowLoadingScreen(loadingScreenKey);
        routerModule.UnloadRouts();
        CurrentRout.Value = null;
        scenesModule.UnloadScene(sceneKey);
        await HideLoadingScreen();
    }

    public Task ShowLoadingScreen(LoadingScreenKey? screenKey) => loadingScreensModule.Show(screenKey);

    public Task HideLoadingScreen() => loadingScreensModule.Hide();

    public Task CancelLoadingScreen() => loadingScreensModule.Cancel();

    public T? GetRoutArgData<T>(RoutArgKey argKey) => routArgsModule.GetRoutArgData<T>(argKey);

    public void SetUserControlState(bool state) => routerModule.SetUserControlState(state);

    public void SetBackPressState(bool state) => backPressOn = state;

    public void LockBackPress(bool isLocked) => isBackPressLocked = isLocked;

    public void SetTutorialBackPressState(bool state) => tutorialBackPressOn = state;

    public void SetRoutsViewState(bool state) => routerModule.SetRoutsViewState(state);

    /// <summary>Hears what no alert or fragment took, and lets nobody else hear it.</summary>
    public bool OnBackPress()
    {
        if (!tutorialBackPressOn || isBackPressLocked || exitAlertOpen)
            return true;
        if (backPressOn && routerModule.RoutsDepth > 1)
            GoBack();
        else if (CurrentRout.Value?.Data.Id == (string?)RoutKeys.Battle.main)
            GoTo(RoutKeys.Battle.pause);
        else if (alerts != null)
        {
            exitAlertOpen = true;
            alerts.AddExitAlert(VNGC.Quit, () => exitAlertOpen = false);
        }
        return true;
    }

    public void Dispose()
    {
        backPress?.RemoveListener(this);
        routerModule.Dispose();
        scenesModule.Dispose();
        loadingScreensModule.Dispose();
    }

    async Task<RoutContainer?> Open(
        RoutKey? routKey,
        LoadingScreenKey? loadingScreenKey,
        bool isFirstRout,
        (RoutArgKey Key, object? Value)[] routArgs
    )
    {
        SetBackPressState(false);
        try
        {
            await ShowLoadingScreen(loadingScreenKey);
            if (routKey is null || !isFirstRout && routerModule.IsOpen(routKey))
                return null;
            routArgsModule.AddArgData(routKey, routArgs);
            var container = await routerModule.GoToAsync(routKey, isFirstRout);
            if (container == null)
                routArgsModule.RemoveArgData(routKey);
            else
                Publish(container);
            return container;
        }
        finally
        {
            await HideLoadingScreen();
            // in front of every listener that came since
            backPress?.RemoveListener(this);
            backPress?.AddListener(this);
            SetBackPressState(true);
        }
    }

    async Task GoBackAsync()
    {
        // a closing screen answers with a request to be closed
        if (isGoingBack || routerModule.RoutsDepth < 2)
            return;
        isGoingBack = true;
        try
        {
            routArgsModule.RemoveArgData(routerModule.CurrentRout!.Data.Id);
            Publish(await routerModule.GoBack());
            onBack.OnNext(default);
        }
        finally
        {
            isGoingBack = false;
        }
    }

    void Publish(RoutContainer container)
    {
        if (CurrentRout.Value == container)
            CurrentRout.ForceNotify();
        else
            CurrentRout.Value = container;
    }
}
