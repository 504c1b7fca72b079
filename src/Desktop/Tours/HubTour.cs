/*
 * Drives the game from its start to the hub and through the settings, alerts and loading screens
 * around it. Most walks open the hub through the Visit, bring the game into the state they need,
 * and then run the stage before each picture so that panels can settle. The public helpers fill a
 * saved state, fill the running game, or clear the hub of popups, and they serve other tours as
 * well. PlayForAWeek works on the state handed to it at the start, whereas FillEntries asks for
 * live managers and so needs a game that is already running.
 */
using Vendral.Game.Data;
using Vendral.Game.Meta.Chests;
using Vendral.Game.Meta.Offers;
using Vendral.Game.State;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.Shell;
using Vendral.GameCore.UI.Routing;
using AppController = Vendral.Game.App.AppController;

namespace Vendral.Desktop.Tours;

/// <summary>The start, the main menu, and what the framework asks on the way.</summary>
sealed class HubTour : Tour
{
    /// <summary>
    /// The short walks end on the screen they have brought up and take no picture themselves.
    /// </summary>
    public override Dictionary<string, Action<Visit>> Walks =>
        new()
        {
            ["hub"] = Walk,
            ["hub-full"] = ShowAllEntries,
            ["hub-abandoned"] = LeaveInBattle,
            ["hub-start"] = visit =>
            {
                // a real start is over before a tip has come
                new Node().Add<HalfStarted>();
                Templates.Build("ui/loading/Start").Active = true;
                visit.Stage.Run(1);
            },
            ["start-failed"] = visit =>
            {
                // Has to be armed before Start, which passes the Launch step. The error is then
                // declared as expected, and the walk waits for the button that accepts it.
                AppController.FailOnce(StartUpStep.Launch);
                visit.Start();
                visit.ExpectError("It was made to fail.");
                visit.Stage.Until(() => visit.Stage.Find("acceptButton") != null);
            },
            ["loading"] = visit =>
            {
                visit.OpenHub();
                // The task is not awaited, so the walk ends without waiting for the loading screen
                // to finish.
                visit.Router.ShowLoadingScreen(LoadingScreenKeys.battle).Forget();
            },
            ["alert-tracking"] = visit => Ask(visit, new AppTrackingAlert(() => { }, () => { })),
            ["alert-consent"] = visit => Ask(visit, new GDPRAlert(() => Task.FromResult(default(AsyncResult)))),
        };

    /// <summary>Closes whatever opens by itself, until the hub stays free.</summary>
    public static void DismissPopups(Visit visit)
    {
        // Each pass runs a second first, so that a popup has time to open, and tests before it
        // presses, because Escape on a free hub leads to the question about leaving, as the end of
        // Walk shows. With two popups that close on one Escape each, the third pass returns after
        // 3 seconds. The loop ends after ten presses at the latest.
        var screens = VNGC.Features.Need<ScreensFeature>().CoreScreensSystem;
        for (var presses = 0; presses < 10; presses++)
        {
            visit.Stage.Run(1);
            if (
                visit.IsAt(RoutKeys.Hub.hubBattlePage)
                && !screens.HasPanelInSight
                && !VNGC.Features.Alerts().IsHasAnyAlert
            )
                return;
            visit.Stage.Press(Key.Escape);
        }
    }

    /// <summary>A player to whom every entry has come.</summary>
    public static void PlayForAWeek(GameState state)
    {
        // CurrentLocation is read only after the location has been passed, so wave 22 goes to
        // whichever location is current from then on.
        var storyline = state.ActivitiesState.Storyline;
        storyline.SetPassedLocation(3, isCode: true);
        storyline.CurrentLocation.SetCurrentWave(22);
        storyline.BattleCount = 90;
        state.PlayerState.ArenaPoints = 2140;
    }

    /// <summary>Makes busy what time alone does not: offers, and chests in each state.</summary>
    public static void FillEntries()
    {
        // On a chest list that starts empty and grows at its end, index 1 is the locked chest
        // added second. Turning it to Opening leaves one chest opened, one opening and one locked.
        var chests = Visit.Get<ChestsManager>();
        chests.AddChest(1, ChestStatus.Opened);
        chests.AddChest(3, ChestStatus.Locked);
        chests.AddChest(2, ChestStatus.Locked);
        chests.SetChestStatus(chests.State.Chests[1], ChestStatus.Opening);
        OfferEvents.Raise(new BattleCountTriggerEvent(3));
        OfferEvents.Raise(new LocationPassedTriggerEvent(2));
        OfferEvents.Raise(new LocationPassedTriggerEvent(4));
    }

    static void ShowAllEntries(Visit visit)
    {
        visit.OpenHub(PlayForAWeek);
        FillEntries();
        // The hour passes before the popups are dismissed, so that whatever it brings up is closed
        // too and the picture shows the bare hub.
        visit.Pass(TimeSpan.FromHours(1));
        DismissPopups(visit);
        visit.Shoot("hub-full");
        VNGC.Localization.CurrentLanguageCode = "ru";
        visit.Stage.Run(1.1f);
        visit.Shoot("hub-full-ru");
    }

    static void LeaveInBattle(Visit visit)
    {
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 410);
        visit.EnterBattle();
        // No result is decided before the restart, so the game comes back with a battle still open
        // and has to tell the player about it.
        visit.Restart();
        visit.Stage.Until(() => visit.Stage.Find("acceptButton") != null, what: "The word about the lost battle");
        visit.Stage.Run(.5f);
        visit.Shoot("hub-abandoned");
        visit.Stage.Press(Key.Escape);
        visit.Stage.Until(() => !VNGC.Features.Alerts().HasAlertInSight, what: "Its end");
    }

    /// <summary>Through the settings into Russian, and with Escape all the way out.</summary>
    static void Walk(Visit visit)
    {
        var stage = visit.Stage;
        visit.OpenHub();
        visit.Shoot("hub");
        Click("settingsButton", "hub-settings");
        stage.Click("musicSwitch/toggle");
        Click("openLanguagesPanel", "hub-languages");
        // Choosing a language takes two steps: this click only marks it, and the select button
        // applies it, hence a picture of each.
        Click("ru/button", "hub-languages-marked");
        Click("ru/selectButton", "hub-ru-languages");
        GoBack("hub-ru-settings");
        // The debug panel answers to the third click, so the first two go without a picture.
        stage.Click("devModeController");
        stage.Click("devModeController");
        Click("devModeController", "hub-ru-debug");
        stage.Press(Key.Escape);
        stage.Run(.5f);
        stage.Click("closeButton");
        Shoot("hub-ru");
        // Raised directly, so the toast can be shown without making a save fail.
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

        // The second before each picture lets the panel or language change finish; Click and
        // GoBack both rely on it.
        void Shoot(string shot)
        {
            stage.Run(1);
            visit.Shoot(shot);
        }
    }

    static void Ask(Visit visit, Alert alert)
    {
        // The hub has to be open before the alert is added, so that it appears over the hub and
        // not during the start.
        visit.OpenHub();
        VNGC.Features.Alerts().AddAlert(alert);
    }

    sealed class HalfStarted : Component, IInitializationProgress
    {
        /// <summary>
        /// Stays at LoadConfig, which keeps the start screen at an early step for as long as the
        /// walk looks at it.
        /// </summary>
        public Live<InitializationEvent?> RecentInitializationEvent { get; } = new(InitializationEvent.LoadConfig);
    }
}
