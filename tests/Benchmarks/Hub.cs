/*
 * Measures the idle main menu, picture by picture. Frames.InWindow calls Open, which builds the
 * app, completes the tutorial and returns once the router rests on a route; only then are pictures
 * counted. The first 600 are thrown away and the next 600 judged.
 */
using R3;
using Vendral.Game.App;
using Vendral.Game.App.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;
using AppController = Vendral.Game.App.AppController;

namespace Vendral.Benchmarks;

/// <summary>The main menu while the player does nothing.</summary>
sealed class Hub : IMeasurement
{
    public void Run(Report report)
    {
        var costs = Frames.InWindow(600, Open, warmUp: 600);
        report.AtMost("a frame", costs.Median, 2, "ms");
        // a countdown writes its label once a second
        report.AtMost("garbage of 19 frames in 20", costs.All.Select(c => c.Bytes).Order().ElementAt(570), 0, "bytes");
        report.Note("on average, with clocks and saves", costs.Garbage, "bytes");
    }

    static async Task Open()
    {
        var app = Templates.Build<AppController>("ui/App", Scenes.Persistent);
        // Subscribed before the first wait, so that the step is caught when initialization reaches
        // it.
        app.RecentInitializationEvent.Where(step => step == InitializationEvent.InitPlayer)
            .Subscribe(_ => DI.Get<GameState>("core")!.TutorialState.Complete());
        await Wait.Until(() => app.IsInitialized);
        var router = DI.Get<IRouter>("core")!;
        await Wait.Until(() => router is { CurrentRout.Value: not null, IsLoadingActive: false });
    }
}
