/*
 * Walks through founding, editing, joining, leaving and managing a clan by pressing the buttons of
 * its pages. The constructor enters the clans on a new Visit before each test, and Dispose fails
 * the test if the visit has gathered errors. Other players change the clan directly on the server,
 * which lets a test leave an open page out of date or have an answer arrive while the page is
 * being read. The helpers at the end open a clan's page and read nodes from the stage, while Own
 * and Me read the present state of the core.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Landing;
using Vendral.Clans.Members;
using Vendral.Clans.Wire;
using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.GameCore.UI.Fragments;
using static Vendral.Desktop.Tours.MembersTour;
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tests.Clans;

public sealed class MembersTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each test, so no test shares its visit with another.
    /// </summary>
    readonly Visit visit = new();

    public MembersTests() => Enter(visit);

    static ClanCore Core => ClanCore.Current;
    /// <summary>
    /// This is also set while he is only an applicant: the clan is then the one he applied to and
    /// his role is None. Having Own is therefore no proof of membership.
    /// </summary>
    static Clan Own => Core.State.Clan.Needed();
    static (string, object) Me => ("player_id", Core.Game.PlayerId);

    public void Dispose()
    {
        // The using ends the visit even when the assertion throws.
        using (visit)
            Assert.Empty(visit.Errors);
    }

    [Fact]
    public void A_clan_is_founded_changed_and_disbanded_and_only_what_happened_is_paid()
    {
        Step(visit, "createClanButton");
        // Without the spaces around it the name has only two letters, which is too short to
        // submit.
        TypeName(visit, " ab ");
        Assert.False(CanPress("submitButton"));
        TypeName(visit, "Fifteen letters");
        Assert.Equal("15/25", Text("nameCounter"));

        // Nothing may be paid while the server is out of reach, so the 100 must still be there,
        // and going back must find the typed name in its field.
        visit.Server.Fail(ServerFault.Unreachable, "clan/");
        Step(visit, "submitButton");
        // it is more than half of what he has
        Step(visit, "confirmation/okButton");
        Assert.Equal("100", Core.Game.CurrencyAmount);
        Back(visit);
        Assert.Equal("Fifteen letters", visit.Stage["nameError/inputField"].Need<Field>().Text);
        Step(visit, "submitButton");
        visit.Server.Mend();
        visit.Stage.Run(3);
        Step(visit, "fragmentsRoot/repeatButton");
        Step(visit, "confirmation/okButton");
        // Founding costs 60 of the 100, which leaves 40 and explains the confirmation for more
        // than half. The later edit costs 10, less than half of 40, and is not confirmed.
        Assert.Equal(("Fifteen letters", "40"), (Own.Title, Core.Game.CurrencyAmount));

        Step(visit, "clanTab");
        Step(visit, "controllerLandscape/editButton");
        Step(visit, "nextScoreButton");
        Step(visit, "prevScoreButton");
        // One step up and one down restore the old requirement. Nothing has changed, so there is
        // nothing to submit, and the lowest value allows no step further down.
        Assert.False(CanPress("submitButton") || CanPress("prevScoreButton"));
        Step(visit, "nextScoreButton");
        Step(visit, "clanPrivateToggle");
        Step(visit, "submitButton");
        Assert.Equal((100, false, "30"), (Own.JoinRequirement, Own.IsPublic, Core.Game.CurrencyAmount));
        Assert.True(Shows("controllerLandscape/privacyMarker"));

        Step(visit, "controllerLandscape/editButton");
        Step(visit, "disbandClanButton");
        Step(visit, "alertsRoot/okButton");
        Assert.Equal(UserStatus.ClanDisbanded, Core.State.UserStatus);
        Assert.False(Shows("controllerLandscape") || Shows("submitButton"));
    }

    /// <summary>
    /// The names are parsed into ServerFault values, so each must match one exactly.
    /// </summary>
    [Theory]
    [InlineData("Silent")]
    [InlineData("Garbled")]
    [InlineData("Nonsense")]
    [InlineData("Refusing")]
    public void Each_page_offers_another_try_to_a_server_that_fails(string fault)
    {
        Found(visit);
        // Her joining leaves a request in the founder's clan, without which the second page would
        // have no accept button.
        visit.AddPlayer("Ann").Join(Own.Id);
        Step(visit, "clanTab");
        Back(visit);
        (string Command, Action Open, string Content)[] pages =
        [
            ("clan/clan/view", () => Step(visit, "clanTab"), "tabRequests"),
            ("clan/clan/incoming-players", () => Step(visit, "clanRequestBlock"), "acceptButton"),
            ("game/player/getByIds", () => Pages.ShowPlayerInfo("7"), "countryContainer"),
        ];
        foreach (var (command, open, content) in pages)
        {
            visit.Server.Fail(Enum.Parse<ServerFault>(fault), command);
            open();
            // A silent server is noticed only when the client's patience ends, hence a limit of
            // twice that.
            visit.Stage.Until(
                () => Shows("fragmentsRoot/repeatButton"),
                atMost: 2 * ServerLine.Patience,
                what: command
            );
            visit.Server.Mend();
            visit.Stage.Run(.5f);
            Step(visit, "fragmentsRoot/repeatButton");
            visit.Stage.Run(.5f);
            Assert.True(Shows(content), command);
            // Each page is opened from the landing, so the loop has to return there before the
            // next one.
            Back(visit);
        }
    }

    [Fact]
    public void A_moderator_edits_little_and_cannot_kick_a_member_by_a_stale_request()
    {
        var (ann, bob) = (visit.AddPlayer("Ann"), visit.AddPlayer("Bob"));
        visit.JoinClan(ann.Found("Understudies", isPublic: false));
        // The first promotion accepts his application and the second makes him a moderator. Bob,
        // who joins after that, remains an applicant.
        ann.Ask("clan-user/promote-user", Me);
        ann.Ask("clan-user/promote-user", Me);
        bob.Join(ann.ClanId);
        Core.Show();
        visit.Stage.Run(.5f);
        // The promotions happened on the server, so the landing is refreshed before its pages are
        // opened with the new role.
        Step(visit, "refreshButton");
        Step(visit, "clanTab");

        Step(visit, "controllerLandscape/editButton");
        Assert.True(Shows("iconEdit") && Shows("scoreEdit"));
        Assert.False(Shows("nameError") || Shows("clanPublicToggle") || Shows("disbandClanButton"));
        Back(visit);

        Step(visit, "tabRequests");
        // Bob becomes a member while the open page still lists his request. A kick-user sent by
        // the decline button would now throw out a member, so none may be sent and the entry just
        // goes.
        ann.Ask("clan-user/promote-user", ("player_id", bob.Id));
        Step(visit, "declineButton");
        Assert.DoesNotContain("clan/clan-user/kick-user", visit.Server.Asked);
        Assert.False(Shows("declineButton"));
    }

    [Fact]
    public void The_profile_follows_the_role_and_remembers_a_ping_over_a_restart()
    {
        Found(visit);
        var ann = visit.AddPlayer("Ann");
        ann.Join(Own.Id);
        Step(visit, "clanTab");
        Step(visit, "tabRequests");
        Step(visit, "acceptButton");
        Step(visit, "tabUsers");
        ClickMember(visit, ann.Id);
        Step(visit, "CLANS_MENU_PROFILE");
        // An accepted member can only go up, and a moderator only down, so the two buttons swap
        // after the promotion.
        Assert.Equal((true, false), (CanPress("promoteButton"), CanPress("demoteButton")));
        Step(visit, "promoteButton");
        Assert.Equal((false, true), (CanPress("promoteButton"), CanPress("demoteButton")));

        Step(visit, "pingButton");
        Assert.False(CanPress("pingButton"));
        Assert.Equal(PingAvailability.Unavailable, Core.State.PingManager.CanPingPlayer(Core.Game.PlayerId, Own));
        visit.Restart(TimeSpan.FromMinutes(30));
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        ClansTour.Enter(visit);
        Step(visit, "clanTab");
        ClickMember(visit, ann.Id);
        Step(visit, "CLANS_MENU_PROFILE");
        // Half an hour has passed and a little under half an hour is left, so the wait lasts about
        // an hour and went on while the game was closed. Another 30 minutes end it.
        Assert.StartsWith("00:29:", Text("pingButton/timerText"));
        visit.Pass(TimeSpan.FromMinutes(30));
        visit.Stage.Run(.1f);
        Assert.True(CanPress("pingButton"));

        Step(visit, "kickButton");
        Step(visit, "alertsRoot/okButton");
        Assert.False(Shows("clanContainer") || Shows("actionsController"));
    }

    [Fact]
    public void A_member_who_applies_elsewhere_leaves_first_and_may_take_it_back()
    {
        var ann = visit.AddPlayer("Ann", 900);
        Open(
            ann.Ask(
                    "clan/create",
                    ("clan[title]", "Stars only"),
                    ("clan[is_public]", 1),
                    ("clan[join_requirement]", 800)
                )
                .Text("id")
        );
        // The clan asks for more than he has, so the page shows the required score in place of the
        // join button.
        Assert.True(Shows("engagedButton/scoreContainer") && !Shows("joinButtonController"));
        Back(visit);

        visit.JoinClan();
        var other = visit.AddPlayer("Bob").Found("Understudies", isPublic: false);
        Open(other);
        Assert.Equal("Apply", Text("joinButtonController/title"));
        // Declining the question keeps him in clan 1 and leaves the button usable for the second
        // try, which he confirms.
        Join("cancelButton");
        Assert.Equal("1", Own.Id);
        Assert.True(CanPress("joinButtonController"));
        Join("okButton");
        Assert.Equal((other, ClanRole.None), (Own.Id, Core.State.Role));
        Assert.False(Shows("controllerLandscape"));

        Open(other);
        // An application is withdrawn with leave-clan too. Its answer is lost, and the page must
        // close all the same.
        visit.Server.Fail(ServerFault.AnswerLost, "clan/clan-user/leave-clan");
        Step(visit, "joinCancelButton");
        Step(visit, "alertsRoot/okButton");
        visit.Stage.Until(() => !Shows("controllerLandscape"), atMost: 30);
        Assert.False(Core.State.IsUserInClan);

        void Join(string answer)
        {
            Step(visit, "joinButtonController");
            // Gives the alert time to appear before its button is pressed.
            visit.Stage.Run(.5f);
            Step(visit, $"alertsRoot/{answer}");
            visit.Stage.Run(1);
        }
    }

    [Fact]
    public void Who_moves_to_another_clan_and_leaves_its_page_before_the_answer_ends_in_that_clan()
    {
        visit.JoinClan();
        var other = visit.AddPlayer("Bob").Found("Understudies");
        Open(other);
        Step(visit, "joinButtonController");
        visit.Stage.Run(.5f);
        // A move leaves the old clan first and then joins the new one. Losing the first answer
        // puts the closing of the page between the two, and the join must still follow.
        visit.Server.LoseNext("clan/clan-user/leave-clan");
        visit.Stage.Click("alertsRoot/okButton");
        visit.Stage.Run(.5f);
        Back(visit);
        visit.Stage.Run(ServerLine.Patience + 1);
        Assert.Equal((other, ClanRole.Member), (Own.Id, Core.State.Role));
    }

    [Fact]
    public void Who_wants_to_move_to_a_clan_that_has_ended_meanwhile_keeps_his_own()
    {
        visit.JoinClan();
        var bob = visit.AddPlayer("Bob");
        Open(bob.Found("Understudies"));
        // The open page does not know that the clan has ended. The move must find out before he
        // leaves his own clan, or he would end up in none.
        bob.Ask("clan/delete");
        Step(visit, "joinButtonController");
        visit.Stage.Run(.5f);
        Step(visit, "alertsRoot/okButton");
        visit.Stage.Run(1);
        Assert.Equal(("1", ClanRole.Member), (Own.Id, Core.State.Role));
        Assert.False(Shows("joinButtonController"));
        Assert.Equal("The clan has disbanded", Text("engagedButton/reason"));
    }

    /// <summary>
    /// An applicant who is promoted becomes a member and may leave, one who is kicked has been
    /// refused and may apply again, and a deleted clan leaves only the button that states the
    /// reason.
    /// </summary>
    [Theory]
    [InlineData("clan-user/promote-user", "exitButton")]
    [InlineData("clan-user/kick-user", "joinButtonController")]
    [InlineData("clan/delete", "engagedButton")]
    public void Who_reads_the_page_of_a_clan_while_it_answers_him_finds_the_buttons_that_fit(
        string answer,
        string button
    )
    {
        var ann = visit.AddPlayer("Ann");
        visit.JoinClan(ann.Found("Understudies", isPublic: false));
        Open(ann.ClanId);
        Assert.True(Shows("joinCancelButton"));
        ann.Ask(answer, Me);
        visit.Stage.Until(() => Shows(button) && !Shows("joinCancelButton"), atMost: 65);
    }

    [Fact]
    public void The_page_closes_for_who_leaves_though_he_hears_of_it_before_the_answer_comes()
    {
        visit.JoinClan(visit.AddPlayer("Ann").Found("Understudies"));
        Open(Own.Id);
        visit.Server.LoseNext("clan/clan-user/leave-clan");
        Step(visit, "exitButton");
        Step(visit, "alertsRoot/okButton");
        // The validation tells the client that he has left while the leave call still waits for
        // its lost answer. The page must close even though the state changed before that call
        // ended.
        Core.Validate().Forget();
        visit.Stage.Run(2 * ServerLine.Patience);
        Assert.Equal(UserStatus.Left, Core.State.UserStatus);
        Assert.False(Shows("controllerLandscape"));
    }

    static FragmentsSystem Pages => ClanPanelsController.Current.CurrentPanel.Needed().FragmentsSystem.Needed();

    void Open(string clanId)
    {
        Pages.ShowClanInfo(Core.ClanCache.GetClan(clanId));
        visit.Stage.Run(1);
    }

    /// <summary>
    /// Asks only whether the node is found and does not itself check that it is active.
    /// </summary>
    bool Shows(string path) => visit.Stage.Find(path) != null;

    /// <summary>
    /// The indexer is used in place of Find, so the button is expected on the stage even where the
    /// test wants it unusable.
    /// </summary>
    bool CanPress(string path) => visit.Stage[path].Need<Button>().Usable;

    string Text(string path) => visit.Stage[path].Need<Label>().Text;
}
