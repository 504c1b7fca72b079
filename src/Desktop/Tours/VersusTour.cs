using Vendral.Clans.Core;
using Vendral.Clans.Versus;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using static Vendral.Desktop.Tours.MembersTour;
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tours;

/// <summary>A member looks at the map of the versus event, fights for its points, buys energy and takes the chest at the end.</summary>
sealed class VersusTour : Tour
{
    public override Dictionary<string, Action<Visit>> WalksWithEverything =>
        new() { ["clans-everything-versus"] = FightForTheTheatre, ["clans-everything-calendar"] = TakeFromCalendar };

    /// <summary>From the landing, whose strip is there once the standings are.</summary>
    public static void EnterMap(Visit visit)
    {
        visit.Stage.Until(() => visit.Stage.Find("versusSection") != null, what: "The strip on the landing");
        Step(visit, "versusSection");
        visit.Stage.Until(() => visit.Stage.Find("mapControllerRoot") != null, what: "The map");
        visit.Stage.Run(.6f);
    }

    /// <summary>From the map until the player is back on it.</summary>
    public static void Fight(Visit visit, int point, BattleResult result)
    {
        Step(visit, $"point_{point}");
        Step(visit, "startBattleButton");
        visit.WaitFor(RoutKeys.Battle.main);
        visit.Decide(result);
        Visit.Get<BattleManager>().EndBattle();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        visit.Stage.Until(() => visit.Stage.Find("mapControllerRoot") != null, what: "The way back to the map");
    }

    static void FightForTheTheatre(Visit visit)
    {
        visit.OpenHub(PassTour.ActsWon(2));
        visit.JoinClan();
        ClansTour.Enter(visit);
        visit.Shoot("versus-landing");
        EnterMap(visit);
        visit.Shoot("versus-tutorial");
        Step(visit, "versusTutorial/okButton", "versus-map");
        visit.Stage.Drag("mainScrollView", new(-220, 0));
        visit.Stage.Run(1);
        visit.Shoot("versus-map-dragged");
        Step(visit, "point_9", "versus-point");
        visit.Stage.Drag("spectateArea", new(800, 0));
        Step(visit, "expandController/button", "versus-point-list");
        Back(visit);
        Back(visit);
        Fight(visit, 9, BattleResult.Win);
        visit.Stage.Run(.9f);
        visit.Shoot("versus-stars");
        visit.Stage.Run(2);
        visit.Shoot("versus-won");
        Step(visit, "point_9", "versus-resting");
        Back(visit);
        visit.Server.Fail(ServerFault.Unreachable, "clan/battle/start");
        Step(visit, "point_4");
        Step(visit, "startBattleButton", "versus-unreachable");
        visit.Server.Mend();
        Back(visit);
        Fight(visit, 4, BattleResult.Defeat);
        visit.Stage.Run(.9f);
        visit.Shoot("versus-lost");
        Step(visit, "refreshButton");

        Step(visit, "point_4");
        for (var purchase = 1; purchase <= 2; purchase++)
        {
            while (VersusEvent.Current.Needed().HasEnergy)
                FightAtOnce(visit, point: 1, win: false);
            Step(visit, "buyEnergyButton", $"versus-energy-{purchase}");
            Step(visit, $"energyItem_{purchase}/button");
        }
        visit.Shoot("versus-energy-bought");
        Back(visit);
        Step(visit, "statisticsButton", "versus-standings");
        Step(visit, "additionalInfoButton", "versus-chests");
        Step(visit, "chest_1", "versus-chest");
        Step(visit, "versusChest/okButton");
        Step(visit, "versusChests/okButton");
        Back(visit);
        Back(visit);

        visit.Pass(TimeSpan.FromHours(13));
        HubTour.DismissPopups(visit);
        ClansTour.Enter(visit);
        visit.Shoot("versus-landing-ended");
        EnterMap(visit);
        visit.Shoot("versus-ended");
        Step(visit, "afterEndTakeRewardButton", "versus-podium");
        Step(visit, "takeRewardButton", "versus-chest-taken");
        Step(visit, "versusChest/okButton", "versus-rewards");
        visit.Stage.Until(() => visit.Stage.Find("mapControllerRoot") == null, what: "The end of the event's pages");

        ClansTour.Enter(visit);
        EnterMap(visit);
        Step(visit, "statisticsButton", "versus-chest-gone");
    }

    static void TakeFromCalendar(Visit visit)
    {
        visit.OpenHub(PassTour.ActsWon(2));
        visit.JoinClan();
        FightAtOnce(visit, point: 9, win: true);
        Step(visit, "eventsButton", "versus-calendar-running");
        Step(visit, "event_0");
        Step(visit, "versusTutorial/okButton");
        Back(visit);
        Step(visit, "event_0");
        Fight(visit, 4, BattleResult.Defeat);
        Back(visit);
        visit.Shoot("versus-calendar-back");

        visit.Pass(TimeSpan.FromHours(13));
        HubTour.DismissPopups(visit);
        FightAtOnce(visit, point: 9, win: false);
        Step(visit, "eventsButton");
        visit.Stage.Drag("events/scroll", new(0, 500));
        visit.Stage.Run(1);
        visit.Shoot("versus-calendar-over");
        Step(visit, "event_0/takeButton", "versus-calendar-chest");
        Step(visit, "versusChest/okButton");
    }

    /// <summary>Spends one energy without a battle.</summary>
    static void FightAtOnce(Visit visit, int point, bool win)
    {
        var (core, player) = (ClanCore.Current, ClanCore.Current.Game.PlayerId);
        Await(core.Connection.VersusEventBattleStart(player, canDecreaseEnergy: true));
        Await(core.Connection.VersusEventBattleFinish(player, win, point, score: -1));
        Await(VersusEvent.Current.Needed().GetMainInfo());

        void Await(Task step) => visit.Stage.Until(() => step.IsCompleted);
    }
}
