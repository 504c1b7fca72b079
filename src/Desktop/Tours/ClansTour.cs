using Vendral.Clans.Core;
using Vendral.Clans.Landing;
using Vendral.Clans.Stickers;
using Vendral.Clans.Tops;
using Vendral.Game.Clans;
using static Vendral.Desktop.Tours.MembersTour;
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tours;

/// <summary>A player joins a clan and leaves it, and loses others in every way.</summary>
sealed class ClansTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks =>
        new() { ["clans"] = JoinAndLeave, ["clans-landing"] = LoseClans };

    public override Dictionary<string, Action<Visit>> WalksWithEverything =>
        new() { ["clans-everything-landing"] = LookAtExtras };

    /// <summary>From the hub to the loaded landing, without what a newcomer is shown once.</summary>
    public static void Enter(Visit visit)
    {
        ClanCore.Current.IntroduceClans();
        ChatMentionAlert.WasShowed = true;
        ClanCore.Current.State.StickersStorage?.SetStickerBought(ClanStickers.Welcome);
        ClickClans(visit);
    }

    static void ClickClans(Visit visit)
    {
        // the first time its button drops in
        visit.Stage.Until(() => visit.Stage.Find("clansButton")?.Parent?.Scale.X == 1, what: "The clans' button");
        visit.Stage.Run(.7f);
        Step(visit, "clansButton");
        visit.Stage.Run(.5f);
    }

    /// <summary>As a newcomer meets it all.</summary>
    static void JoinAndLeave(Visit visit)
    {
        visit.OpenHub();
        ClickClans(visit);
        visit.Stage.Run(.7f);
        visit.Shoot("clans-introduced");
        ClickRow<ClanCellController>(visit, cell => cell.ViewController.Clan?.Id == "1");
        Step(visit, "joinButtonController");
        visit.Stage.Run(1);
        visit.Shoot("clans-mention");
        Step(visit, "mentionAlert/okButton");
        visit.Stage.Run(1);
        visit.Shoot("clans-greeted");
        foreach (var shortcut in new[] { "placeBlock", "playerTopButton", "profileButton", "profileEditButton" })
        {
            Step(visit, shortcut);
            Back(visit);
        }
        Step(visit, "clanButtons");
        Step(visit, "bottomEdgeMark", "clans-own-row");
        Step(visit, "exitButton", "clans-leave");
        Step(visit, "alertsRoot/okButton");
        visit.Stage.Until(() => visit.Stage.Find("newbiePanel") != null, what: "The way to another clan");
        visit.Stage.Run(.5f);
        visit.Shoot("clans-left");
    }

    static void LoseClans(Visit visit)
    {
        visit.OpenHub();
        visit.Server.Fail(ServerFault.Unreachable);
        Enter(visit);
        visit.Shoot("clans-landing-unreachable");
        visit.Server.Mend();
        Step(visit, "error/repeatButton", "clans-landing-newcomer");
        Step(visit, "supportCard", "clans-support");
        Back(visit);

        var ann = visit.AddPlayer("Ann");
        var clan = ann.Found("Understudies", isPublic: false);
        var me = ("player_id", (object)ClanCore.Current.Game.PlayerId);
        Apply();
        visit.Shoot("clans-landing-applied");
        Step(visit, "cancelClanRequestButton");

        Apply();
        ann.Ask("clan-user/promote-user", me);
        Step(visit, "refreshButton");
        visit.Stage.Run(.5f);
        visit.Shoot("clans-landing-member");
        ann.Ask("clan-user/kick-user", me);
        ComeAgain(visit);
        visit.Shoot("clans-landing-kicked");

        var bob = visit.AddPlayer("Bob");
        visit.JoinClan(bob.Found("Short Run"));
        bob.Ask("clan/delete");
        ComeAgain(visit);
        visit.Shoot("clans-landing-disbanded");

        void Apply()
        {
            visit.JoinClan(clan);
            ComeAgain(visit);
        }
    }

    static void LookAtExtras(Visit visit)
    {
        visit.OpenHub();
        Enter(visit);
        visit.Shoot("clans-landing-extras");
        Step(visit, "supportCard", "clans-support-addresses");
        Back(visit);
        Input.Feed(new InputEvent.Wheeled(visit.Stage["cardsList"].WorldRect.Centre, new(0, -4)));
        visit.Stage.Run(.5f);
        Step(visit, "achievementsCard", "clans-store-cards");
        Step(visit, "moveNextButton", "clans-game-cards");
        Step(visit, "gameCard");
        Step(visit, "gamesTab", "clans-games");
        Step(visit, "devButton");
    }

    static void ComeAgain(Visit visit)
    {
        Back(visit);
        Enter(visit);
    }
}
