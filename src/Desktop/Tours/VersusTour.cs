using Vendral.Clans.Core;
using Vendral.Clans.Versus;
using Vendral.Game.Battle.Flow;
using Vendral.GameCore.UI.Routing;
using static Vendral.Desktop.Tours.MembersTour;
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tours;

/// <summary>A member looks at the map of the versus event, fights for its points, buys energy and takes the chest at the end.</summary>
sealed class VersusTour : Tour
{
    public override Dictionary<string, Action<Visit>> WalksWithEverything => new() { ["versus"] = FightForTheTheatre };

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
        Step(visit, "expandController/button", "versus-point-list");
        Back(visit);
        Back(visit);
        Fight(visit, 9, BattleResult.Win);
        visit.Stage.Run(.9f);
        visit.Shoot("versus-stars");
        visit.Stage.Run(2);
        visit.Shoot("versus-won");

        SpendEnergy(visit);
        Step(visit, "point_4");
        Step(visit, "buyEnergyButton", "versus-energy");
        Step(visit, "energyItem_1/button", "versus-energy-bought");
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
        visit.Stage.Run(2);
        visit.Shoot("versus-podium-taken");
    }

    /// <summary>In fights that he loses at once.</summary>
    static void SpendEnergy(Visit visit)
    {
        var (versus, core) = (VersusEvent.Current.Needed(), ClanCore.Current);
        while (versus.State.EnergyState.CurrentEnergy > 0)
        {
            Await(core.Connection.VersusEventBattleStart(core.Game.PlayerId, canDecreaseEnergy: true));
            Await(core.Connection.VersusEventBattleFinish(core.Game.PlayerId, win: false, pointId: 1, score: -1));
            Await(versus.GetMainInfo());
        }

        void Await(Task step) => visit.Stage.Until(() => step.IsCompleted);
    }
}
