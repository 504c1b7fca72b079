using Vendral.Game.App;
using Vendral.Game.State;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.Shell;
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
            ["hub-veteran"] = visit => visit.OpenHub(PlayForAWeek),
            ["hub-start"] = visit =>
            {
                // a real start is over before a tip has come
                new Node().Add<HalfStarted>();
                Templates.Build("ui/loading/Start").Active = true;
                visit.Stage.Run(1);
            },
            ["start-failed"] = visit =>
            {
                AppController.FailOnce(StartUpStep.Launch);
                visit.Start();
                visit.ExpectError("It was made to fail.");
                visit.Stage.Until(() => visit.Stage.Find("acceptButton") != null);
            },
            ["loading"] = visit =>
            {
                visit.OpenHub();
                visit.Router.ShowLoadingScreen(LoadingScreenKeys.loading).Forget();
            },
            ["alert-tracking"] = visit => Ask(visit, new AppTrackingAlert(() => { }, () => { })),
            ["alert-consent"] = visit => Ask(visit, new GDPRAlert(() => Task.FromResult(default(AsyncResult)))),
        };

    /// <summary>Through the settings into Russian, and with Escape all the way out.</summary>
    static void Walk(Visit visit)
    {
        var stage = visit.Stage;
        visit.OpenHub();
        visit.Shoot("hub");
        Click("settingsButton", "hub-settings");
        stage.Click("musicSwitch/toggle");
        Click("openLanguagesPanel", "hub-languages");
        Click("ru/button", "hub-languages-marked");
        Click("ru/selectButton", "hub-ru-languages");
        GoBack("hub-ru-settings");
        stage.Click("devModeController");
        stage.Click("devModeController");
        Click("devModeController", "hub-ru-debug");
        stage.Press(Key.Escape);
        stage.Run(.5f);
        stage.Click("closeButton");
        Shoot("hub-ru");
        VNGC.Features.Need<NotificationsFeature>()
            .ShowNotification(NotificationType.Warning, VNGC.Localization.Get("VNGC_SAVE_FAILED"));
        Shoot("hub-ru-toast");
        stage.Run(1);
        GoBack("hub-ru-exit");

        void Click(string path, string shot)
        {
            stage.Click(path);
            Shoot(shot);
        }

        void GoBack(string shot)
        {
            stage.Press(Key.Escape);
            Shoot(shot);
        }

        void Shoot(string shot)
        {
            stage.Run(1);
            visit.Shoot(shot);
        }
    }

    static void PlayForAWeek(GameState state)
    {
        var storyline = state.ActivitiesState.Storyline;
        storyline.SetPassedLocation(3, isCode: true);
        storyline.CurrentLocation.SetCurrentWave(22);
        state.PlayerState.ArenaPoints = 2140;
    }

    static void Ask(Visit visit, Alert alert)
    {
        visit.OpenHub();
        VNGC.Features.Alerts().AddAlert(alert);
    }

    sealed class HalfStarted : Component, IInitializationProgress
    {
        public Live<InitializationEvent?> RecentInitializationEvent { get; } = new(InitializationEvent.LoadConfig);
    }
}
