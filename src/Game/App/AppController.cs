using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.DebugMode;
using Vendral.GameCore.Persistence;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.App;

/// <summary>Starts the game up to its first screen, and drives it from then on.</summary>
public sealed class AppController : GameCore.Core.AppController, IInitializationProgress
{
    CompositionRoot core = null!;
    Router router = null!;
    ConfigsProvider? configs;
    GameController? gameController;
    GameAdapter? adapter;

    public Live<InitializationEvent?> RecentInitializationEvent { get; } = new(null);

    protected override void Started()
    {
        UpdateInitEvent(InitializationEvent.StartingInit);
        core = DInjector.CreateCompositionRoot("core")!;
        core.Add(this);
        var config =
            new DataSet("config").Get<RouterConfig>()
            ?? throw new ContentException("config", 0, "there is no RouterConfig");
        router = new(config);
        router.ShowLoadingScreen(config.StartAppLoadingKey).Forget();
        base.Started();
        WatchServices().Forget();
    }

    protected override async Task<AsyncResult<IGameAdapter>> InitGame()
    {
        UpdateInitEvent(InitializationEvent.StartingGameInit);
        VNGC.Features!.DebugMode()?.DeactivateDebugMode();
        VNGC.Features!.DebugMode()?.DebugConsoleEnabled = false;
        if (configs == null)
        {
            await LoadBalance();
            configs = new(new("config", "blueprints"));
            Templates.Build("views/Audio", Node);
        }
        UpdateInitEvent(InitializationEvent.LoadConfig);
        gameController ??= new();
        gameController.Init();
        UpdateInitEvent(InitializationEvent.CreateGameController);
        adapter ??= new();
        if (await adapter.ValidateLocalPlayer() is { Success: false } failure)
            return new(failure.ErrorCodeOrDefault, failure.ErrorMessage);
        UpdateInitEvent(InitializationEvent.InitPlayer);
        return new(adapter);
    }

    protected override async Task<AsyncResult> LaunchGame()
    {
        UpdateInitEvent(InitializationEvent.StartPostInit);
        // an offer may want to open its screen as soon as there are managers
        router.PostInit(VNGC.Features!);
        router.SetTutorialBackPressState(true);
        gameController!.PostInit();
        UpdateInitEvent(InitializationEvent.StartLoadScene);
        if (router.LoadScene(SceneKeys.game, additive: true))
        {
            Node.Find<BattleController>()!.Init();
            Node.Find<BattleSequences>()!.Init();
            Node.Find<TutorialController>()!.Init();
        }
        UpdateInitEvent(InitializationEvent.GameInitialized);
        await router.GoToAsync(RoutKeys.Hub.hubBattlePage);
        return default;
    }

    protected override void FixedStep() => gameController?.FixedTick();

    protected override void Update()
    {
        base.Update();
        gameController?.Tick(Loop.Scaled.Delta);
    }

    protected override void Destroyed()
    {
        router.Dispose();
        DInjector.DestroyCompositionRoot(core);
    }

    /// <summary>Earlier steps than the present one do not count: a repeated start runs through them again.</summary>
    void UpdateInitEvent(InitializationEvent step)
    {
        if (!(RecentInitializationEvent.Value >= step))
            RecentInitializationEvent.Value = step;
    }

    async Task WatchServices()
    {
        UpdateInitEvent(InitializationEvent.StartingServicesInit);
        await Until(() => FirebaseService.Instance.Initialized);
        UpdateInitEvent(InitializationEvent.ServicesInitialized);
        UpdateInitEvent(InitializationEvent.StartingFeaturesInit);
    }

    /// <summary>Reads all balance files at once, each on a thread of its own.</summary>
    async Task LoadBalance()
    {
        var files = VNGC.Features!.GetFeature<TRZAFilesFeature>()!;
        var models = await Task.WhenAll(
            BalanceFile.All.Select(file =>
            {
                // the main one goes by its bare name among the files that a server sends
                var text = files.TextByName(file.Model == typeof(MainConfig) ? file.Name : $"{file.Name}.json");
                return Task.Run(() => (file.Model, Read: file.Parse(text)));
            })
        );
        foreach (var (type, model) in models)
            core.Add(type, model);
    }
}
