using R3;
using SkiaSharp;
using Vendral.Game.App;
using Vendral.Game.Battle.Flow;
using Vendral.Game.State;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Shell;
using Vendral.GameCore.UI.Routing;
using AppController = Vendral.Game.App.AppController;

namespace Vendral.Desktop.Tours;

/// <summary>The whole program on a stage without a window, and the ways that a player takes through it.</summary>
sealed class Visit : IDisposable
{
    /// <param name="user">The folder of the player's files; null keeps them in memory.</param>
    /// <param name="content">A folder in place of the shipped content.</param>
    /// <param name="profile">One of <see cref="Profiles"/>; null for the game as shipped.</param>
    public Visit(
        Vector2? size = null,
        int seed = 1,
        string? user = null,
        string? content = null,
        string? profile = null
    )
    {
        Stage = new(seed, size, content, user, profile);
        Modules.Add();
        Servers.Open();
    }

    /// <summary>A picture was taken under this name.</summary>
    public event Action<string, SKBitmap>? Shot;

    public Stage Stage { get; }
    public GameState State => Get<GameState>();
    public IRouter Router => Get<IRouter>();

    public static T Get<T>()
        where T : class => DI.Need<T>();

    /// <summary>Starts the program and returns at once. A new player is led into his first battle.</summary>
    /// <param name="prepare">Changes the player's state before the first screen opens.</param>
    public void Start(Action<GameState>? prepare = null)
    {
        var app = Templates.Build<AppController>("ui/App", Scenes.Persistent);
        app.RecentInitializationEvent.Where(step => step == InitializationEvent.InitPlayer)
            .Subscribe(_ => prepare?.Invoke(State));
    }

    /// <summary>Starts the program for a player who has the tutorial behind him.</summary>
    /// <param name="prepare">Changes his state before the first screen opens.</param>
    public void OpenHub(Action<GameState>? prepare = null)
    {
        Start(state =>
        {
            state.TutorialState.Complete();
            prepare?.Invoke(state);
        });
        WaitFor(RoutKeys.Hub.hubBattlePage);
        Stage.Run(1);
    }

    /// <summary>From the hub to the moment at which the curtain has risen.</summary>
    public void EnterBattle()
    {
        Stage.Click("startBattleButton");
        WaitFor(RoutKeys.Battle.main);
    }

    /// <summary>Decides the battle without fighting it out, and waits for the end screen.</summary>
    public void Decide(BattleResult result)
    {
        Get<BattleController>().SetBattleResult(result);
        WaitFor(RoutKeys.Battle.endBattle);
    }

    public bool IsAt(RoutKey screen) =>
        DInjector.HasRootWithTag("core")
        && DI.Get<IRouter>("core") is { IsLoadingActive: false } router
        && router.CurrentRout.Value?.Is(screen) == true;

    /// <summary>Runs until a screen is on top and no curtain hides it.</summary>
    public void WaitFor(RoutKey screen, float atMost = 30) =>
        Stage.Until(() => IsAt(screen), atMost, $"The opening of the screen {screen}");

    /// <summary>Takes a picture, if anybody wants one.</summary>
    public void Shoot(string name)
    {
        if (Shot == null)
            return;
        using var picture = Stage.Picture();
        Shot(name, picture);
    }

    public void Dispose() => Stage.Dispose();
}
