using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.PVPArena;
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tours;

/// <summary>A player with points from before the arena climbs a league, sees a season end and drops again.</summary>
sealed class ArenaTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks => new() { ["arena"] = Climb };

    public override Dictionary<string, Action<Visit>> WalksWithEverything =>
        new() { ["arena-energy"] = RunOutOfEnergy };

    public static PVPArenaFeature Arena => VNGC.Features.Need<PVPArenaFeature>();

    /// <summary>From the hub through a battle and back.</summary>
    public static void Fight(Visit visit, BattleResult result)
    {
        visit.EnterBattle();
        Finish(visit, result);
    }

    /// <summary>From a battle back to the hub, with room for the next chest.</summary>
    public static void Finish(Visit visit, BattleResult result)
    {
        visit.Decide(result);
        visit.State.ChestsState.Chests.Clear();
        Visit.Get<BattleManager>().EndBattle();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
    }

    /// <summary>Spends it as battles would, without fighting them.</summary>
    public static void DrainEnergy(Visit visit)
    {
        while (Await(visit, Arena.StartBattleAsync(isClansVersusEvent: false)).Success)
            Await(visit, Arena.EndBattleWithInfiniteEnergyAsync(win: false, Arena.ActualState.Needed().PlayerPoints));
        Await(visit, Arena.SynchronizeStateAsync(isCut: false, force: true));
    }

    public static T Await<T>(Visit visit, Task<T> work)
    {
        visit.Stage.Until(() => work.IsCompleted, 2 * ServerLine.Patience);
        return work.Result;
    }

    static void Climb(Visit visit)
    {
        visit.Server.Fail(ServerFault.Unreachable, "game/pvp-arena");
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 730);
        Step(visit, "startBattleButton", "arena-silent");
        // with energy it is a toast
        if (Arena.InfiniteEnergy)
            Step(visit, "cancelButton");
        visit.Server.Mend();
        visit.EnterArena();
        GoBack(visit);
        visit.Server.Fail(ServerFault.Unreachable, "game/pvp-arena");
        Step(visit, "startBattleButton", "arena-unreachable");
        visit.Server.Mend();
        visit.Stage.Run(2);
        Step(visit, "repeatButton", "arena");
        Step(visit, "leaguesDropdown", "arena-dropdown");
        Step(visit, "leaguesDropdown/option[4]", "arena-other-league");
        Step(visit, "place/button", "arena-rival");
        GoBack(visit);
        Step(visit, "mainLeaguesButton", "arena-leagues");
        GoBack(visit);
        visit.Attack();
        Finish(visit, BattleResult.Win);

        visit.EnterArena();
        visit.Stage.Run(2);
        visit.Shoot("arena-promotion");
        Step(visit, "leagueChanged/okButton", "arena-promoted");
        Step(visit, "arena/closeButton");

        visit.Pass(TimeSpan.FromDays(7));
        visit.EnterArena();
        visit.Stage.Run(1);
        visit.Shoot("arena-season-ended");
        Step(visit, "seasonEnded/okButton", "arena-next-season");

        // rivals who attacked him meanwhile may have lost, which gave him points
        for (var battles = 0; battles < 3 && visit.Stage.Find("leagueChanged") == null; battles++)
        {
            visit.Attack();
            Finish(visit, BattleResult.Defeat);
            visit.EnterArena();
            visit.Stage.Run(2);
        }
        visit.Shoot("arena-relegation");
        Step(visit, "leagueChanged/okButton");
    }

    static void RunOutOfEnergy(Visit visit)
    {
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 3130);
        Fight(visit, BattleResult.Win);
        Step(visit, "startBattleButton");
        visit.Stage.Run(1.5f);
        visit.Shoot("arena-energy-promotion");
        Step(visit, "leagueChanged/okButton");
        visit.Stage.Run(1);
        visit.Shoot("arena-energy");
        Step(visit, "secondLeaguesButton", "arena-energy-leagues");
        Step(visit, "league7/button");
        Step(visit, "league7/badgeButton", "arena-energy-badge");
        Step(visit, "leagueBadge/okButton");
        GoBack(visit);

        DrainEnergy(visit);
        visit.Stage.Run(.5f);
        visit.Shoot("arena-energy-out");
        Step(visit, "buyEnergyButton", "arena-energy-offers");
        Step(visit, "currencyItem/button");
        visit.Attack();
        Finish(visit, BattleResult.Win);
        Fight(visit, BattleResult.Win);
        Step(visit, "startBattleButton", "arena-energy-overtaking");
        visit.Stage.Run(.5f);
        visit.Shoot("arena-energy-chest");
        Step(visit, "historyButton", "arena-energy-history");
        GoBack(visit);
        Step(visit, "takeRewardButton");
        visit.WaitFor(RoutKeys.Hub.chestRewards);
        visit.Restart(TimeSpan.FromMinutes(10));
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Step(visit, "startBattleButton", "arena-energy-resting");
        GoBack(visit);

        visit.Pass(TimeSpan.FromDays(1));
        Step(visit, "startBattleButton", "arena-energy-offline");
        GoBack(visit);
        // the page closes with its season
        visit.Pass(TimeSpan.FromDays(6));
        visit.Stage.Until(() => visit.Stage.Find("seasonEnded") != null, what: "The end of the season");
        visit.Stage.Run(.5f);
        visit.Shoot("arena-energy-season-badge");
        Step(visit, "seasonEnded/okButton");
    }

    static void GoBack(Visit visit)
    {
        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(.7f);
    }
}
