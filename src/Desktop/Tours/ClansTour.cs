using Vendral.Clans.Core;
using Vendral.Clans.Landing;
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tours;

/// <summary>The clans' landing, with and without a clan.</summary>
sealed class ClansTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks => new() { ["clans-landing"] = LoseClans };

    public override Dictionary<string, Action<Visit>> WalksWithEverything =>
        new() { ["clans-landing-extras"] = LookAtExtras };

    /// <summary>From the hub to the loaded landing, without what a newcomer is shown once.</summary>
    public static void Enter(Visit visit)
    {
        ClanCore.Current.IntroduceClans();
        Prefs.Set(LandingClanPanel.MentionAlertShowedKey, 1);
        // the first time its button drops in
        visit.Stage.Until(() => visit.Stage.Find("clansButton")?.Parent?.Scale.X == 1, what: "The clans' button");
        visit.Stage.Run(.7f);
        Step(visit, "clansButton");
        visit.Stage.Run(.5f);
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

    static void Back(Visit visit)
    {
        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(.5f);
    }
}
