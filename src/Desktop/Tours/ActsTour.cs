using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.UI.Acts;
using Vendral.GameCore;

namespace Vendral.Desktop.Tours;

/// <summary>Through the acts over their places, and into an old wave.</summary>
sealed class ActsTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks => new() { ["acts"] = Walk, ["acts-first"] = FirstLook };

    /// <summary>Opens the hub at wave 7 of act 3, with nothing over it.</summary>
    public static void OpenHub(Visit visit)
    {
        visit.OpenHub(state =>
        {
            PassTour.ActsWon(2)(state);
            state.ActivitiesState.Storyline.SetLocationState(2, 6);
            state.ActivitiesState.Storyline.BattleCount = 3;
        });
        HubTour.FillEntries();
        HubTour.DismissPopups(visit);
    }

    public static void Enter(Visit visit)
    {
        visit.Stage.Click("actsButton");
        visit.WaitFor(ActsCanvas.Route);
    }

    /// <summary>With one battle won.</summary>
    static void FirstLook(Visit visit)
    {
        visit.OpenHub(state =>
        {
            state.ActivitiesState.Storyline.SetLocationState(0, 1);
            state.ActivitiesState.Storyline.BattleCount = 1;
        });
        visit.Shoot("acts-first-hub");
        Enter(visit);
        visit.Stage.Run(1);
        visit.Shoot("acts-first");
        visit.Stage.Click("rightButton");
        visit.Stage.Run(1.2f);
        visit.Shoot("acts-first-next");
        visit.Stage.Click("leftButton");
        visit.Stage.Click("startButton");
        visit.Stage.Run(1.2f);
        visit.Shoot("acts-first-arena");
        visit.Stage.Click("attackButton");
        visit.WaitFor(RoutKeys.Battle.main);
    }

    static void Walk(Visit visit)
    {
        var stage = visit.Stage;
        OpenHub(visit);
        visit.Shoot("acts-hub");
        Enter(visit);
        Click("rightButton", "acts-to-come", 1.2f);
        stage.Click("leftButton");
        Click("wave6", "acts");
        Click("leftButton", "acts-fading", .4f);
        Click("offersTab", "acts-offers");
        stage.Click("actsTab");
        Click("speedBox", "acts-speed");
        stage.Press(Key.Escape);
        stage.Run(.5f);
        Click("keysInfoButton", "acts-keys");
        VNGC.Localization.CurrentLanguageCode = "ru";
        stage.Press(Key.Escape);
        visit.WaitFor(ActsCanvas.Route);
        Click("leftButton", "acts-ru", 1.2f);
        stage.Click("startButton");
        visit.WaitFor(RoutKeys.Battle.main);
        visit.Shoot("acts-battle");
        visit.Decide(BattleResult.Win);
        stage.Run(2);
        visit.Shoot("acts-rehearsed");

        void Click(string path, string shot, float seconds = .7f)
        {
            stage.Click(path);
            stage.Run(seconds);
            visit.Shoot(shot);
        }
    }
}
