using Vendral.Clans.Badges;
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Tops;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using static Vendral.Desktop.Tours.MembersTour;
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tours;

/// <summary>A player earns a badge, becomes a patron to wear it, and buys another.</summary>
sealed class BadgesTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks =>
        new() { ["clans-badges"] = EarnAndWear, ["clans-badges-clan"] = LookAtClan };

    public override Dictionary<string, Action<Visit>> WalksWithEverything =>
        new() { ["clans-everything-arena"] = EndASeasonOnTop, ["clans-everything-badges"] = WinForTheClan };

    /// <summary>Waits until the badge has tumbled in.</summary>
    public static void SeeNewBadge(Visit visit, string? picture = null)
    {
        visit.Stage.Until(() => visit.Stage.Find("newBadgeAlert") != null, what: "The new badge");
        visit.Stage.Run(1.6f);
        if (picture != null)
            visit.Shoot(picture);
    }

    public static void ClickBadge(Visit visit, string id, int level, string? picture = null) =>
        ClickRow<BadgeController>(visit, view => view.Shown.Badge.Id == id && view.Shown.Level == level, picture);

    /// <summary>A clan of the troupe, whose members wear badges, too.</summary>
    static void LookAtClan(Visit visit)
    {
        visit.SeesBadges = true;
        visit.OpenHub();
        var ann = visit.AddPlayer("Ann");
        visit.JoinClan(ann.Found("Understudies"));
        ClansTour.Enter(visit);
        foreach (var i in Enumerable.Range(1, 8))
            visit.AddPlayer($"Extra {i}").Join(ann.ClanId);
        Back(visit);
        ClansTour.Enter(visit);
        visit.Stage.Run(1.6f);
        visit.Shoot("badges-clan-new");
        Step(visit, "badgeAlert/confirmButton");
        Step(visit, "clansCard");
        Step(visit, "worldTop");
        ClickRow<ClanCellController>(visit, cell => cell.ViewController.Clan?.Id == "1");
        Step(visit, "tabBadges", "badges-clan-gained");
        ClickRow<BadgeController>(visit, view => view.Shown.IsGained);
        visit.Stage.Run(1);
        visit.Shoot("badges-about");
        Step(visit, "badgeAlert/confirmButton");
        Step(visit, "tabUsers", "badges-members");
        ClickRow<PersonBlock>(visit, person => person.Profile?.ActiveBadge?.Id != null, "badges-profile-figure");
    }

    /// <summary>A battle and a clan battle each earn badges, which are announced once they are over.</summary>
    static void WinForTheClan(Visit visit)
    {
        visit.SeesBadges = true;
        visit.OpenHub();
        visit.JoinClan();
        ClanCore.Current.State.PlayerBadgesStorage!.UpdateBadgeProgress(PlayerBadgeIds.PerksXpGain, 49);
        visit.Pass(TimeSpan.FromHours(37));
        HubTour.DismissPopups(visit);
        visit.EnterBattle();
        visit.Decide(BattleResult.Win);
        visit.Stage.Run(2);
        visit.Shoot("badges-battle-won");
        visit.Stage.Click("continueButton");
        SeeNewBadge(visit, "badges-battle-hub");
        Step(visit, "newBadgeAlert/laterButton");
        HubTour.DismissPopups(visit);

        ClanBattleTour.Win(visit, 40);
        visit.Restart(TimeSpan.FromDays(2));
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        HubTour.DismissPopups(visit);
        ClansTour.Enter(visit);
        Step(visit, "battleCard");
        visit.Stage.Run(2);
        Step(visit, "rewards/takeButton");
        SeeNewBadge(visit, "badges-clan-battle");
        Step(visit, "newBadgeAlert/laterButton");
    }

    static void EndASeasonOnTop(Visit visit)
    {
        visit.SeesBadges = true;
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 5500);
        visit.EnterArena();
        visit.Pass(TimeSpan.FromDays(7));
        visit.Stage.Until(() => visit.Stage.Find("seasonEnded") != null, what: "The end of the season");
        visit.Stage.Run(1);
        Step(visit, "seasonEnded/okButton");
        SeeNewBadge(visit, "badges-arena-season");
        Step(visit, "newBadgeAlert/laterButton");
        visit.Stage.Run(.5f);
        visit.Shoot("badges-arena-top");
        Step(visit, "alertsRoot/okButton");
        SeeNewBadge(visit);
    }

    static void EarnAndWear(Visit visit)
    {
        visit.SeesBadges = true;
        visit.OpenHub(state => state.CurrenciesState.SetCurrency(CurrencyType.Hard, 100));
        var ann = visit.AddPlayer("Ann");
        visit.JoinClan(ann.Found("Understudies"));
        ClansTour.Enter(visit);
        foreach (var line in Enumerable.Range(1, 10))
            ChatTour.Write(visit, $"Line {line}, once more with feeling.");
        SeeNewBadge(visit, "badges-new");
        Step(visit, "newBadgeAlert/laterButton", "badges-chat");

        Step(visit, "badgesButton", "badges-page");
        ClickBadge(visit, PlayerBadgeIds.TotalMessages, 1, "badges-subscription");
        ShopTour.AgreeToPay(visit);
        Step(visit, "boxOffice/payButton");
        SeeNewBadge(visit, "badges-season-ticket");
        Step(visit, "newBadgeAlert/laterButton", "badges-worn");
        Step(visit, "getTabToggle", "badges-to-earn");
        Step(visit, "buyTabToggle", "badges-for-sale");
        Step(visit, "buyButton");
        ShopTour.AgreeToPay(visit);
        SeeNewBadge(visit, "badges-bought");
        Step(visit, "newBadgeAlert/confirmButton");
        Back(visit);
        ChatTour.Write(visit, "Look at my coat!");
        visit.Shoot("badges-chat-worn");
        Step(visit, "profileButton", "badges-profile");
        Step(visit, "editButton", "badges-edit");
        Back(visit);
        Back(visit);
        Step(visit, "clanTab");
        Step(visit, "tabBadges", "badges-clan");
    }
}
