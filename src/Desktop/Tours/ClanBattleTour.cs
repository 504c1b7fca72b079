using Vendral.Clans.Core;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tours;

/// <summary>A member's wins lift his clan in its battle, and when that is over he takes his rewards.</summary>
sealed class ClanBattleTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks => new() { ["clans-battle"] = Fight };

    /// <summary>From the hub to the hub.</summary>
    public static void WinABattle(Visit visit)
    {
        visit.EnterBattle();
        visit.Decide(BattleResult.Win);
        visit.Stage.Run(2);
        visit.Stage.Click("continueButton");
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        HubTour.DismissPopups(visit);
    }

    /// <summary>As if so many more battles were won.</summary>
    public static void Win(Visit visit, int battles)
    {
        visit.State.PlayerState.Spheres += battles;
        var report = ClanCore.Current.UpdateScore(UpdateImportance.Force);
        visit.Stage.Until(() => report.IsCompleted);
    }

    static void Fight(Visit visit)
    {
        visit.OpenHub();
        visit.JoinClan();
        ClansTour.Enter(visit);
        visit.Shoot("clan-battle-card-before");
        Step(visit, "battleCard");
        visit.Stage.Run(1);
        visit.Shoot("clan-battle-before");
        visit.Pass(TimeSpan.FromHours(37));
        visit.Stage.Run(4);
        visit.Shoot("clan-battle-begun");
        MembersTour.Back(visit);
        visit.Shoot("clan-battle-card-begun");
        MembersTour.Back(visit);

        WinABattle(visit);
        visit.Pass(TimeSpan.FromHours(24));
        HubTour.DismissPopups(visit);
        ClansTour.Enter(visit);
        Step(visit, "battleCard");
        visit.Stage.Run(1);
        visit.Shoot("clan-battle-won");
        Win(visit, 30);
        MembersTour.Back(visit);
        Step(visit, "battleCard");
        visit.Shoot("clan-battle-rising");
        visit.Stage.Run(2);
        visit.Shoot("clan-battle-leading");

        visit.Pass(TimeSpan.FromHours(22.5));
        visit.Stage.Run(2);
        visit.Shoot("clan-battle-last-hour");

        visit.Restart(TimeSpan.FromHours(1.5));
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        HubTour.DismissPopups(visit);
        ClansTour.Enter(visit);
        visit.Stage.Run(2);
        visit.Shoot("clan-battle-card-over");
        Step(visit, "battleCard");
        visit.Stage.Run(1);
        visit.Shoot("clan-battle-over");
        Step(visit, "rewards/takeButton", "clan-battle-taking");
        visit.Stage.Run(3);
        visit.Shoot("clan-battle-taken");
        Step(visit, "alertsRoot/acceptButton");
        MembersTour.Back(visit);
        visit.Shoot("clan-battle-card-after");
    }
}
