using Vendral.Clans.Core;
using Vendral.Clans.Members;
using Vendral.Clans.Tops;
using Vendral.Game.Data;
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tours;

/// <summary>A player looks for a clan and joins it; another founds one and runs it.</summary>
sealed class MembersTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks =>
        new() { ["clans-tops"] = FindAClan, ["clans-members"] = RunAClan };

    /// <summary>The landing of a player who can pay for a clan.</summary>
    public static void Enter(Visit visit)
    {
        visit.OpenHub(state => state.CurrenciesState.SetCurrency(CurrencyType.Hard, 100));
        ClansTour.Enter(visit);
    }

    /// <summary>The first in sight of those that fit.</summary>
    public static void ClickRow<T>(Visit visit, Func<T, bool> fits, string? picture = null)
        where T : Component
    {
        var row = Scenes.Persistent.Below<T>().Where(fits).MaxBy(row => row.Node.World.Y).Needed();
        visit.Stage.ClickAt(row.Node.WorldRect.Centre);
        visit.Stage.Run(.7f);
        if (picture != null)
            visit.Shoot(picture);
    }

    public static void ClickMember(Visit visit, string playerId, string? picture = null) =>
        ClickRow<UserCellController>(visit, cell => cell.User.Id == playerId, picture);

    public static void Back(Visit visit)
    {
        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(.5f);
    }

    /// <summary>From the landing and back to it. It is entered by request.</summary>
    public static void Found(Visit visit)
    {
        Step(visit, "createClanButton");
        Step(visit, "submitButton", "clans-found-nameless");
        TypeName(visit, "The Grand Understudies");
        visit.Stage.Run(.1f);
        visit.Stage.Type("We know <b>every</b> part, and one day somebody will fall ill.");
        visit.Stage.Click("iconEdit/nextButton");
        Step(visit, "clanPrivateToggle", "clans-found");
        Step(visit, "submitButton");
        ShopTour.AgreeToPay(visit);
        visit.Stage.Run(.5f);
    }

    static void FindAClan(Visit visit)
    {
        Enter(visit);
        Step(visit, "findClanButton", "clans-tops-recommended");
        Step(visit, "worldTop", "clans-tops-world");
        ClickRow<ClanCellController>(visit, cell => cell.ViewController.Clan?.IsPublic == false, "clans-info-barred");
        Back(visit);
        Step(visit, "playersTop", "clans-tops-players");
        ClickRow<TopUserCellController>(visit, _ => true, "clans-profile-stranger");
        Back(visit);
        Step(visit, "clansTop");
        Step(visit, "clanNameInputField");
        visit.Stage.Type("nobody");
        Step(visit, "searchButton", "clans-search-nothing");
        Step(visit, "closeSearchButton");
        ClickRow<ClanCellController>(visit, cell => cell.ViewController.Clan?.Id == "1", "clans-info");
        Step(visit, "tabUsers", "clans-info-members");
        Step(visit, "joinButtonController");
        visit.Stage.Run(1.5f);
        Step(visit, "topsTab", "clans-tops-local");
        Step(visit, "worldTop");
        Step(visit, "dateSelector", "clans-tops-period");
    }

    static void RunAClan(Visit visit)
    {
        Enter(visit);
        Found(visit);
        var (ann, bob) = (visit.AddPlayer("Ann", 340), visit.AddPlayer("WWWWWWWWWWWWWWW"));
        ann.Join(ClanCore.Current.State.Clan.Needed().Id);
        bob.Join(ann.ClanId);
        Step(visit, "clanTab");
        Step(visit, "tabRequests");
        Step(visit, "acceptButton");
        visit.Stage.Run(1);
        visit.Shoot("clans-requests");
        Step(visit, "tabUsers");
        ClickMember(visit, ann.Id, "clans-member-menu");
        Step(visit, "CLANS_MENU_PROMOTE", "clans-members");
        ClickMember(visit, ann.Id);
        Step(visit, "CLANS_MENU_PROFILE");
        Step(visit, "pingButton", "clans-profile-pinged");
        Step(visit, "kickButton", "clans-kick");
        Step(visit, "alertsRoot/okButton");
        Back(visit);
        Step(visit, "controllerLandscape/editButton");
        Step(visit, "nextScoreButton", "clans-edit");
        Step(visit, "submitButton");
        ShopTour.AgreeToPay(visit);
        Back(visit);
        Step(visit, "clanRequestBlock", "clans-requests-sheet");
    }
}
