using System.Diagnostics;
using R3;
using Vendral.Desktop;
using Vendral.Desktop.Tours;
using Vendral.Game.Arena;
using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.UI.Routing;
using AppController = Vendral.Game.App.AppController;

namespace Vendral.Benchmarks;

/// <summary>The whole game in a real window, with nothing baked yet, and what each of its pictures costs.</summary>
sealed class Sitting
{
    readonly List<Cost> pictures = new(20_000);

    /// <summary>Ends when <paramref name="play"/> does.</summary>
    /// <param name="user">The folder of the player's files.</param>
    public static void Run(string user, Func<Sitting, Task> play)
    {
        var sitting = new Sitting();
        var played = Task.CompletedTask;
        var last = Cost.Now;
        using var window = new Window("Benchmark");
        window.Drawn += () =>
        {
            sitting.pictures.Add(Cost.Now - last);
            if (played.IsCompleted)
                Device.Quit();
            last = Cost.Now;
        };
        window.Run(
            () => new() { User = user },
            () =>
            {
                Modules.Add();
                Servers.Open();
                played = play(sitting);
            }
        );
        played.GetAwaiter().GetResult();
    }

    public static T Get<T>()
        where T : class => DI.Need<T>();

    public static bool IsAt(RoutKey screen) =>
        DInjector.HasRootWithTag("core")
        && DI.Get<IRouter>("core") is { IsLoadingActive: false } router
        && router.CurrentRout.Value?.Data.Id == (string?)screen;

    /// <summary>Starts the game for a player who has the tutorial behind him.</summary>
    public static Task OpenHub() => OpenHub(_ => { });

    /// <param name="prepare">Changes his state before the first screen opens.</param>
    public static Task OpenHub(Action<GameState> prepare)
    {
        Templates
            .Build<AppController>("ui/App", Scenes.Persistent)
            .RecentInitializationEvent.Where(step => step == InitializationEvent.InitPlayer)
            .Subscribe(_ =>
            {
                Get<GameState>().TutorialState.Complete();
                prepare(Get<GameState>());
            });
        return Wait.Until(() => IsAt(RoutKeys.Hub.hubBattlePage));
    }

    /// <summary>With all its entries, and nothing that opens over it by itself.</summary>
    public static async Task OpenFullHub()
    {
        await OpenHub(state =>
        {
            HubTour.PlayForAWeek(state);
            (state.PlayerState.Nick, state.PlayerState.Country) = ("Tin Tom", "gb");
            VNGC.Features.PlayerCore().SynchronizeRegistration(true);
        });
        Scenes.Persistent.Below<HubPopupsHost>().Single().Remove();
        HubTour.FillEntries();
    }

    /// <summary>Answers the seconds from the press of Battle until the curtain has risen.</summary>
    public static async Task<double> EnterBattle()
    {
        var time = Stopwatch.StartNew();
        Get<ArenaManager>().StartBattle();
        await Wait.Until(() => IsAt(RoutKeys.Battle.main));
        return time.Elapsed.TotalSeconds;
    }

    /// <summary>The main thread's cost of each picture that is drawn meanwhile.</summary>
    public async Task<Costs> Measure(Func<Task> meanwhile)
    {
        // the picture that this frame leads to began before
        await Wait.NextFrame();
        pictures.Clear();
        await meanwhile();
        return new([.. pictures]);
    }
}
