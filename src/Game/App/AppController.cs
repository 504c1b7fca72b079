using System.Text.Json.Nodes;
using Vendral.Clans.Badges;
using Vendral.Clans.Core;
using Vendral.Clans.Donations;
using Vendral.Clans.Landing;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Checks;
using Vendral.Game.Data;
using Vendral.Game.Live;
using Vendral.Game.Meta;
using Vendral.Game.Meta.Cards;
using Vendral.Game.State;
using Vendral.Game.UI.Shared;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.DebugMode;
using Vendral.GameCore.Features.Offers;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.Features.SplitTesting;
using Vendral.GameCore.Shell;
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
        core.Add(this);
        base.Started();
    }

    protected override Task CheckDownloadedFiles(IReadOnlyDictionary<string, string> texts) =>
        BalanceCheck.CheckDownloaded(texts);

    protected override void Configure(DataSet config)
    {
        var routes = config.Get<RouterConfig>() ?? throw new ContentException("config", 0, "there is no RouterConfig");
        router = new(routes);
        router.ShowLoadingScreen(routes.StartAppLoadingKey).Forget();
        PostStart().Forget();
    }

    protected override async Task<AsyncResult<IGameAdapter>> InitGame()
    {
        UpdateInitEvent(InitializationEvent.StartingGameInit);
        // what a start brings is told when it is over
        VNGC.Features.Alerts().AddBlocker(this, AlertKinds.Badge);
        InitDebugMode();
        if (gameController == null)
        {
            if (VNGC.Features.SplitTesting()?.GetPatch("offers_patch") is { } patch)
                VNGC.Features.Offers()?.ApplyConfigurationPatch(patch.ToJsonString());
            // the settings are read while other threads read the balance
            var balance = InitGameConfigs();
            _ = new ConfigsProvider(new("config", "blueprints"));
            await balance;
            Templates.Build("views/Audio", Node);
            UpdateInitEvent(InitializationEvent.LoadConfig);
            gameController = new();
        }
        gameController.Init();
        Programme.HandOver(VNGC.Features);
        UpdateInitEvent(InitializationEvent.CreateGameController);
        adapter ??= new();
        if (await adapter.ValidateLocalPlayer() is { Success: false } failure)
            return new(failure.ErrorCodeOrDefault, failure.ErrorMessage);
        UpdateInitEvent(InitializationEvent.InitPlayer);
        NewcomerNews.Hold(DI.Need<GameState>().TutorialState);
        return new(adapter);
    }

    protected override async Task<AsyncResult> LaunchGame()
    {
        UpdateInitEvent(InitializationEvent.StartPostInit);
        // an offer may want to open its screen as soon as there are managers
        router.PostInit(VNGC.Features);
        router.SetTutorialBackPressState(true);
        await gameController.Needed().PostInit();
        UpdateInitEvent(InitializationEvent.StartLoadScene);
        await LoadGameScene();
        UpdateInitEvent(InitializationEvent.GameInitialized);
        if (game == null)
            DInjector.SetRootDependency(game = DInjector.CreateCompositionRoot("game").Needed(), "core");
        DI.Need<HeroesManager>().SetStartHeroes();
        VNGC.Features.Clans()?.Core.StartPlaying();
        VNGC.Features.Clans()?.Core.State.Warehouse?.RepeatGifts();
        VNGC.Features.Clans()?.Core.State.PlayerBadgesStorage?.UnblockPeriodicCheck();
        if (DI.Need<TutorialController>().IsBeforeFirstBattle)
            DI.Need<BattleManager>().StartBattle(0);
        else
            await router.GoToAsync(RoutKeys.Hub.hubBattlePage);
        VNGC.Features.Alerts().RemoveBlocker(this);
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
        router?.Dispose();
        DInjector.DestroyCompositionRoot(game);
        DInjector.DestroyCompositionRoot(core);
    }

    /// <summary>A scene that fails half way is taken down, so that the next attempt builds it anew.</summary>
    async Task LoadGameScene()
    {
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
            await router.UnloadScene(SceneKeys.game, null);
            throw;
        }
    }

    /// <summary>Earlier steps than the present one do not count: a repeated start runs through them again.</summary>
    void UpdateInitEvent(InitializationEvent step)
    {
        if (!(RecentInitializationEvent.Value >= step))
            RecentInitializationEvent.Value = step;
    }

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

    /// <summary>Reads all balance files at once, each on a thread of its own.</summary>
    async Task InitGameConfigs()
    {
        foreach (var (type, model) in await Task.WhenAll(BalanceFile.All.Select(InitGameConfig)))
            core.Add(type, model);
    }

    static Task<(Type, object)> InitGameConfig(BalanceFile file)
    {
        var features = VNGC.Features;
        // the main one goes by its bare name among the files that a server sends, and no trial changes it
        var isMain = file.Model == typeof(MainConfig);
        var text = features
            .GetFeature<TRZAFilesFeature>()
            .Needed()
            .TextByName(isMain ? file.Name : $"{file.Name}.json");
        var patch = isMain ? null : features.SplitTesting()?.GetPatch($"{file.Name}_patch");
        return Background.Run(() => (file.Model, ParsePatched(file, text, patch) ?? file.Parse(text)));
    }

    /// <summary>Null for a patch that does not fit, or after which the file cannot be read: it then changes nothing.</summary>
    static object? ParsePatched(BalanceFile file, string text, JsonNode? patch)
    {
        if (patch == null || !Json.TryParse(text, out var config))
            return null;
        if (JsonPatcher.ApplyTo(config, patch) is not { IsSuccess: true } patched)
            return null;
        try
        {
            return file.Parse(patched.StringResult);
        }
        catch (ContentException e)
        {
            DebugUtils.Warning(nameof(AppController), $"The patch of {file.Name} is left out: {e.Message}");
            return null;
        }
    }
}
