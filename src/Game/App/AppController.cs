/*
 * Takes the game from its start to the first screen, then hands frames and fixed steps to the game
 * controller. Started makes the core root, Configure the router, InitGame the game controller and
 * the adapter, and LaunchGame loads the battle scene and opens the hub or the first battle. Later
 * stages use the fields that earlier ones set, so their order matters. InitGame and LaunchGame can
 * be repeated: what they find already made, they keep. Progress is told through
 * RecentInitializationEvent.
 */
using R3;
using Vendral.Clans.Badges;
using Vendral.Clans.Core;
using Vendral.Clans.Donations;
using Vendral.Clans.Landing;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Views;
using Vendral.Game.Checks;
using Vendral.Game.Data;
using Vendral.Game.Meta;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Seasonal;
using Vendral.Game.State;
using Vendral.Game.UI;
using Vendral.Game.UI.Shared;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.DebugMode;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.Persistence;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.App;

/// <summary>Starts the game up to its first screen, and drives it from then on.</summary>
public sealed class AppController : GameCore.Shell.AppController, IInitializationProgress
{
    CompositionRoot core = null!;
    CompositionRoot? game;
    Router router = null!;
    GameController? gameController;
    GameAdapter? adapter;

    public Live<InitializationEvent?> RecentInitializationEvent { get; } = new(null);

    static ICoreScreensSystem Screens => VNGC.Features.Need<ScreensFeature>().CoreScreensSystem;

    public void OpenClans() => Screens.OpenClans();

    public void ShowClans() => Screens.ShowClans();

    public void HideClans() => Screens.HideClans();

    public void CloseClans() => Screens.CloseClans();

    protected override void Started()
    {
        UpdateInitEvent(InitializationEvent.StartingInit);
        core = DInjector.CreateCompositionRoot("core").Needed();
        // Added before the base starts, so that the controller is already registered for whatever
        // runs from there.
        core.Add(this);
        base.Started();
    }

    protected override Task CheckDownloadedFiles(IReadOnlyDictionary<string, string> texts) =>
        BalanceCheck.CheckDownloaded(texts);

    protected override void Configure(DataSet config)
    {
        var routes = config.Get<RouterConfig>() ?? throw new ContentException("config", 0, "there is no RouterConfig");
        router = new(routes);
        // a newcomer's first screen is a battle
        router
            .CurrentRout.Where(screen =>
                screen?.Is(RoutKeys.Hub.hubBattlePage) == true || screen?.Is(RoutKeys.Battle.main) == true
            )
            .Subscribe(_ => Arrive().Forget());
        // Neither task is awaited: Configure returns while the loading screen may still be coming
        // up and Firebase may still be initialising.
        router.ShowLoadingScreen(routes.StartAppLoadingKey).Forget();
        PostStart().Forget();
    }

    protected override async Task<AsyncResult<IGameAdapter>> InitGame()
    {
        DebugUtils.Log(nameof(AppController), "Init Game: Begin");
        UpdateInitEvent(InitializationEvent.StartingGameInit);
        // what a start brings is told when it is over
        VNGC.Features.Alerts().AddBlocker(this, AlertKinds.Badge | AlertKinds.News);
        InitDebugMode();
        // a newcomer's first screen is a battle, whose rehearsal takes longest of all
        if (Device.HasWindow && VNGC.Features.GetFeature<SaveFeature>()?.SaveManager is { IsFirstLaunch: true })
            Context.Current.Part<CodePreloader>().Preload().Forget();
        // Balance, audio and controller are made once. The field is set last, so an attempt that
        // throws in here leaves it null and the next one loads again.
        if (gameController == null)
        {
            // the settings are read while other threads read the balance
            var balance = BalanceLoader.Load(VNGC.Features);
            _ = new ConfigsProvider(new("config", "blueprints"));
            foreach (var (type, model) in await balance)
                core.Add(type, model);
            Templates.Build("views/Audio", Node);
            UpdateInitEvent(InitializationEvent.LoadConfig);
            gameController = new();
        }
        // Runs at each attempt, also on a controller kept from an earlier one, so Init must bear
        // being repeated.
        gameController.Init();
        Programme.HandOver(VNGC.Features);
        UpdateInitEvent(InitializationEvent.CreateGameController);
        adapter ??= new();
        // A refused player ends the attempt with a returned code and message, not an exception.
        // The alert blocker stays, since only the end of LaunchGame lifts it.
        if (await adapter.ValidateLocalPlayer() is { Success: false } failure)
        {
            var (code, message) = (failure.ErrorCodeOrDefault, failure.ErrorMessage);
            DebugUtils.LogMsg(this, $"ValidateLocalPlayer error. Code - \"{code}\"; Message - \"{message}\"");
            return new(code, message);
        }
        UpdateInitEvent(InitializationEvent.InitPlayer);
        NewcomerNews.Hold(DI.Need<GameState>().TutorialState);
        DebugUtils.Log(nameof(AppController), "Init Game: End");
        return new(adapter);
    }

    protected override async Task<AsyncResult> LaunchGame()
    {
        DebugUtils.Log(nameof(AppController), "Launch Game: Begin");
        UpdateInitEvent(InitializationEvent.StartPostInit);
        // an offer may want to open its screen as soon as there are managers
        router.PostInit(VNGC.Features);
        router.SetTutorialBackPressState(true);
        await gameController.Needed().PostInit();
        UpdateInitEvent(InitializationEvent.StartLoadScene);
        await LoadGameScene();
        UpdateInitEvent(InitializationEvent.GameInitialized);
        // Made at the first launch that gets this far, tied to core by name, and kept for later
        // ones. It comes after the scene has loaded, so a failed load leaves no game root behind.
        if (game == null)
            DInjector.SetRootDependency(game = DInjector.CreateCompositionRoot("game").Needed(), "core");
        DI.Need<HeroesManager>().SetStartHeroes();
        VNGC.Features.Need<CoreDefaultsFeature>().StartPaying();
        VNGC.Features.Clans()?.Core.StartPlaying();
        VNGC.Features.Clans()?.Core.State.Warehouse?.RepeatGifts();
        VNGC.Features.Clans()?.Core.State.PlayerBadgesStorage?.UnblockPeriodicCheck();
        // Before the first battle the hub is passed over and battle 0 starts at once. Otherwise
        // the launch waits for the hub, so alerts are held back until the route there is done.
        if (DI.Need<TutorialController>().IsBeforeFirstBattle)
            DI.Need<BattleManager>().StartBattle(0);
        else
            await router.GoToAsync(RoutKeys.Hub.hubBattlePage);
        VNGC.Features.Alerts().RemoveBlocker(this);
        DebugUtils.Log(nameof(AppController), "Launch Game: End");
        return default;
    }

    /// <summary>
    /// Steps can come before InitGame has made the controller; they are then dropped.
    /// </summary>
    protected override void FixedStep() => gameController?.FixedTick();

    protected override void Update()
    {
        base.Update();
        gameController?.Tick(Loop.Scaled.Delta);
    }

    protected override void Destroyed()
    {
        // The router is still null if the start ended before Configure, whatever its type says.
        // The game root goes before core, on which it depends.
        router?.Dispose();
        DInjector.DestroyCompositionRoot(game);
        DInjector.DestroyCompositionRoot(core);
    }

    /// <summary>The first pictures of a screen may well be its last.</summary>
    static async Task Arrive()
    {
        // Runs whenever the route turns to the hub or the main battle, not just the first time, so
        // what follows must bear repetition. The battle is asked about after the wait, because one
        // may have begun in that second.
        await Wait.Seconds(1, Loop.Real);
        WayBack.Current.Arrive();
        // while the player looks round; a battle needs all the time that there is
        if (!DI.Need<BattleManager>().IsBattle)
            await UiConfig.Current.ShopConfig.Preload();
    }

    /// <summary>A scene that fails half way is taken down, so that the next attempt builds it anew.</summary>
    async Task LoadGameScene()
    {
        // On false the three Init calls are skipped, so they run only for a scene that this call
        // has loaded.
        if (!router.LoadScene(SceneKeys.game, additive: true))
            return;
        try
        {
            Node.Find<BattleController>().Needed().Init();
            Node.Find<BattleSequences>().Needed().Init();
            Node.Find<TutorialController>().Needed().Init();
        }
        catch
        {
            // Awaited before the throw, so the scene has been unloaded by the time the caller
            // learns of the failure. The bare throw passes on the same exception with its stack.
            await router.UnloadScene(SceneKeys.game, null);
            throw;
        }
    }

    /// <summary>Earlier steps than the present one do not count: a repeated start runs through them again.</summary>
    void UpdateInitEvent(InitializationEvent step)
    {
        // The value is null at first, and a comparison with null is false, so the negation lets
        // the first step through. Written as a plain "less than", it would let none through. A
        // step equal to the present one is not told again.
        if (!(RecentInitializationEvent.Value >= step))
            RecentInitializationEvent.Value = step;
    }

    /// <summary>
    /// Runs beside the start and only reports: InitGame does not wait for Firebase here. These
    /// steps can therefore come late, and UpdateInitEvent drops those that rank below one already
    /// told.
    /// </summary>
    async Task PostStart()
    {
        UpdateInitEvent(InitializationEvent.StartingServicesInit);
        await Until(() => FirebaseService.Instance.Initialized);
        UpdateInitEvent(InitializationEvent.ServicesInitialized);
        UpdateInitEvent(InitializationEvent.StartingFeaturesInit);
    }

    /// <summary>Whoever had it on in the last session does not have it now.</summary>
    static void InitDebugMode()
    {
        var debugMode = VNGC.Features.DebugMode();
        debugMode?.DeactivateDebugMode();
        debugMode?.DebugConsoleEnabled = false;
    }
}
