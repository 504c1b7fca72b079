using Vendral.Game.App;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI.Routing;
using AppController = Vendral.Game.App.AppController;

namespace Vendral.Desktop.Tours;

/// <summary>The start, the main menu, and what the framework asks on the way.</summary>
sealed class HubTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks =>
        new()
        {
            ["hub"] = Walk,
            ["start-failed"] = visit =>
            {
                AppController.FailOnce(StartUpStep.InitGame);
                visit.Start();
                visit.Stage.Until(() => visit.Stage.Find("acceptButton") != null);
            },
            ["loading-start"] = visit =>
            {
                new Node().Add<HalfStarted>();
                Cover("ui/loading/Start");
                visit.Stage.Run(1);
            },
            ["loading"] = _ => Cover("ui/loading/Loading"),
            ["alert-tracking"] = _ => Alerts().AddAlert(new AppTrackingAlert(() => { }, () => { })),
            ["alert-consent"] = _ => Alerts().AddAlert(new GDPRAlert(() => Task.FromResult(default(AsyncResult)))),
        };

    static void Walk(Visit visit)
    {
        var stage = visit.Stage;
        visit.OpenHub();
        visit.Shoot("hub");
        stage.Click("settingsButton");
        stage.Run(1);
        visit.Shoot("hub-settings");
        stage.Click("openLanguagesPanel");
        stage.Run(1);
        visit.Shoot("hub-languages");
        for (var steps = 0; steps < 3; steps++)
        {
            stage.Press(Key.Escape);
            stage.Run(1);
        }
        visit.Shoot("hub-exit");
    }

    static AlertsFeature Alerts() =>
        new() { Root = Templates.Build<CoreCanvasController>("ui/core/CoreCanvas").AlertsRoot };

    static void Cover(string template)
    {
        var screen = Templates.Build<LoadingScreenContainer>(template);
        screen.Node.Active = true;
        screen.Fade(1, cancel: true).Forget();
    }

    sealed class HalfStarted : Component, IInitializationProgress
    {
        public Live<InitializationEvent?> RecentInitializationEvent { get; } = new(InitializationEvent.LoadConfig);
    }
}
