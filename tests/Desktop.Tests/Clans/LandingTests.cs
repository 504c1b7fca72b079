/*
 * Plays the clan landing page through as a player would and checks what it shows as his standing
 * in a clan changes. A Visit supplies the stage, the server and the saved state; tests that begin
 * on the landing get theirs from AtTheLanding, while the rest open the hub themselves because
 * something must happen before the clans are entered. Other players such as Ann act directly on
 * the server, so the client has to learn of their deeds by reloading or in its own time. Time
 * moves through Stage.Run and Stage.Until, so an assertion made right after a click needs one of
 * them in between.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Landing;
using Vendral.Clans.Members;
using Vendral.Clans.Wire;
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Tests;
using Vendral.GameCore.UI.Fragments;
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tests.Clans;

public sealed class LandingTests
{
    /// <summary>
    /// Core, Panels and Landing are properties and not fields, so each use reads Current again. The
    /// battle test relies on that when it asks Core for the score after a restart.
    /// </summary>
    static ClanCore Core => ClanCore.Current;
    static ClanPanelsController Panels => ClanPanelsController.Current;
    static LandingClanPanel Landing => Panels.Find<LandingClanPanel>().Needed();

    /// <summary>
    /// A node that is missing and one that is inactive both count as not shown, so a negated check
    /// cannot tell the two apart.
    /// </summary>
    static bool Shows(Visit visit, string path) => visit.Stage.Find(path) is { ActiveInTree: true };

    /// <summary>
    /// The caller owns the visit and has to dispose it, hence the using at each call.
    /// </summary>
    static Visit AtTheLanding()
    {
        var visit = new Visit();
        visit.OpenHub();
        ClansTour.Enter(visit);
        return visit;
    }

    [Fact]
    public void The_game_does_without_its_clans()
    {
        // The spoilt folder has to exist before the visit that reads it. Using declarations are
        // disposed in reverse order, so the visit ends before its content does.
        using var content = new SpoiltContent("config/features/clans.json", "\"enabled\": true", "\"enabled\": false");
        using var visit = new Visit(content: content.Folder);
        visit.OpenHub();

        OpenEdit(visit);

        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void The_landing_follows_an_application_from_asking_to_being_kicked()
    {
        using var visit = AtTheLanding();
        var ann = visit.AddPlayer("Ann");
        var me = ("player_id", (object)Core.Game.PlayerId);
        Assert.True(Shows(visit, "newbiePanel") && Shows(visit, "findClanButton"));

        // The flag is reached through the type and not through the visit, so the test clears it
        // itself before it looks for the alert.
        ChatMentionAlert.WasShowed = false;
        visit.JoinClan(ann.Found("Understudies", isPublic: false));
        // The landing is already open, and showing it once more must not put a second panel beside
        // it under the same parent.
        Core.Show();
        Assert.Single(Landing.Node.Parent!.Children.ToArray());
        Assert.True(Shows(visit, "clanRequestPanel") && !Shows(visit, "findClanButton"));
        visit.Stage.Run(1);
        Assert.False(Shows(visit, "mentionAlert/sticker"));
        visit.Stage.Click("mentionAlert/okButton");
        visit.Stage.Run(1);

        // In a clan that is not public, joining only makes him an applicant; the first promotion
        // turns him into a member.
        ann.Ask("clan-user/promote-user", me);
        // ReloadClanInfo is not called here, unlike after the kick below. These wheel turns and
        // one second of running are all that lies between the promotion and the clan view.
        for (var step = 0; step < 3; step++)
            Input.Feed(new InputEvent.Wheeled(visit.Stage["clanRequestPanel"].WorldRect.Centre, new(0, -1)));
        visit.Stage.Run(1);
        Assert.True(Shows(visit, "clanObjects") && !Shows(visit, "noClan"));
        Assert.Equal("2", visit.Stage["playerPlaceText"].Need<Label>().Text);

        // Ann kicks him on the server alone, so the landing is told to reload before it can name
        // her as the one who did it.
        ann.Ask("clan-user/kick-user", me);
        Landing.ReloadClanInfo();
        visit.Stage.Run(1);
        Assert.Equal("Ann", visit.Stage["kickedPanel/nicknameText"].Need<Label>().Text);
        Assert.False(Shows(visit, "clanTab"));

        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(.5f);
        Assert.False(Panels.IsShowed);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_is_let_into_a_clan_hears_of_it_in_the_main_menu_and_on_the_landing(bool isOnLanding)
    {
        // AtTheLanding would not do here, since the first case has to stay in the main menu
        // throughout.
        using var visit = new Visit();
        visit.OpenHub();
        var ann = visit.AddPlayer("Ann");
        visit.JoinClan(ann.Found("Understudies", isPublic: false));
        if (isOnLanding)
            ClansTour.Enter(visit);
        ann.Ask("clan-user/promote-user", ("player_id", Core.Game.PlayerId));
        // Nothing is reloaded by hand, so the new role has to reach the client by itself within
        // the limit.
        visit.Stage.Until(() => Core.State.Role.IsClanMember(), atMost: 65);
    }

    [Theory]
    [InlineData(false, "clanRequestBlock/requestCountText", "+1")]
    [InlineData(true, "playerPlaceText", "3")]
    public void Who_leads_a_clan_hears_on_the_landing_who_comes(bool isPublic, string count, string shown)
    {
        using var visit = new Visit();
        visit.OpenHub();
        var (ann, bob) = (visit.AddPlayer("Ann"), visit.AddPlayer("Bob"));
        visit.JoinClan(ann.Found("Understudies", isPublic));
        // The player must be a moderator to hear of newcomers. In a public clan he joins as a
        // member and needs one step; in a private one he is an applicant and needs two.
        for (var steps = isPublic ? 1 : 2; steps > 0; steps--)
            ann.Ask("clan-user/promote-user", ("player_id", Core.Game.PlayerId));
        ClansTour.Enter(visit);
        // Bob's joining follows the same rule: in the private clan he becomes a request, shown as
        // +1, and in the public one a third member, which moves the player's place to 3.
        bob.Join(ann.ClanId);
        // The node may not be there yet. The null-conditional call then gives null, which differs
        // from the awaited text, so the wait goes on instead of throwing.
        visit.Stage.Until(() => visit.Stage.Find(count)?.Need<Label>().Text == shown, atMost: 65);
    }

    [Fact]
    public void A_player_who_does_not_wait_for_his_joining_finds_his_clan_all_the_same()
    {
        using var visit = AtTheLanding();
        ((ILanding)Landing).FragmentsSystem.ShowClanInfo(Core.ClanCache.GetClan("1"));
        visit.Stage.Run(1);
        visit.Stage.Click("joinButtonController");
        // Waits only until the request has reached the server. Escape then closes the page without
        // the test having waited for the answer, and the landing must still turn to the clan view.
        visit.Stage.Until(() => visit.Server.Asked.Contains("clan/clan-user/join-clan"));
        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(2);
        Assert.True(Shows(visit, "clanObjects") && !Shows(visit, "noClan"));
    }

    [Fact]
    public void A_player_without_a_name_is_asked_for_one_and_finds_the_landing_again_after_the_shop()
    {
        using var visit = new Visit();
        visit.OpenHub(isRegistered: false);
        ClansTour.Enter(visit);
        // Without a name the clan panels stay closed and the prompt comes first; saving the name
        // leads on to the landing without entering again.
        Assert.False(Panels.IsShowed);
        Step(visit, "saveButton");
        visit.Stage.Until(() => Shows(visit, "newbiePanel"));
        visit.Stage.Run(.5f);

        Step(visit, "landing/toStoreButton");
        visit.WaitFor(RoutKeys.Hub.hubShopPage);
        // While the shop page is open no clan panel is in sight. Escape alone has to bring the
        // landing back, as nothing enters the clans a second time.
        Assert.False(Panels.HasPanelInSight);
        visit.Stage.Press(Key.Escape);
        visit.Stage.Until(() => Panels.HasPanelInSight);
    }

    /// <summary>
    /// In the first case the second click falls on the page just opened, which must stay. In the
    /// second it falls where the close button was, so the page is gone but the landing beneath must
    /// remain.
    /// </summary>
    [Theory]
    [InlineData(null, "profileButton", .4f, true)]
    [InlineData("findClanButton", "container/topBar/closeButton", .2f, false)]
    public void The_second_click_of_a_double_one_closes_neither_the_page_that_the_first_opened_nor_the_one_below(
        string? page,
        string button,
        float apart,
        bool isPageOpen
    )
    {
        using var visit = AtTheLanding();
        if (page != null)
            Step(visit, page);
        visit.Stage.Run(1);

        // The place is taken before the first click, because the button may have gone by the time
        // of the second.
        var place = visit.Stage[button].WorldRect.Centre;
        visit.Stage.Click(button);
        visit.Stage.Run(apart);
        visit.Stage.ClickAt(place);
        visit.Stage.Run(1);

        Assert.True(Panels.HasPanelInSight);
        Assert.Equal(isPageOpen, Landing.Node.Below<FragmentsController>(true).First().CurrentFragment != null);
    }

    [Fact]
    public void A_drop_down_marks_only_what_its_handler_has_reported()
    {
        using var visit = AtTheLanding();
        var settings = Templates.Build<UniversalCustomDropdownSettings>("ui/clans/kit/Dropdown", Landing.Node);
        var handler = new SlowHandler();
        UniversalCustomDropdownOption<PushType>[] options =
        [
            new() { Index = PushType.Disabled, OptionKey = new("CANCEL") },
            new() { Index = PushType.OnlyAnswers, OptionKey = new("OK") },
        ];
        // SlowHandler is both the check handler and the dropdown check, so it is passed twice. The
        // object itself is dropped, as the test works only through the settings' nodes.
        _ = new UniversalCustomDropdown<PushType>(handler, settings, handler, options);
        visit.Stage.Run(.1f);
        // The button gets a name of its own so that Step can find it by path.
        settings.DropdownButton.Node.Name = "bell";

        Step(visit, "bell");
        Step(visit, "OK/button");
        Assert.True(Shows(visit, "CANCEL/checkObjects") && !Shows(visit, "OK/checkObjects"));
        // Choosing OK has left the mark on CANCEL; it moves only with this report.
        handler.Report();
        Assert.True(!Shows(visit, "CANCEL/checkObjects") && Shows(visit, "OK/checkObjects"));

        // A click outside closes the list and does nothing else: the card beneath must not react
        // by showing the player's id.
        visit.Stage.ClickAt(visit.Stage["supportCard"].WorldRect.Centre);
        visit.Stage.Run(.5f);
        Assert.False(Shows(visit, "OK/button") || Shows(visit, "playerIdText"));
    }

    /// <summary>
    /// Takes the chosen status without reporting it, so the gap between choice and report lasts
    /// until the test calls Report.
    /// </summary>
    sealed class SlowHandler : BaseCheckHandler, ICustomDropdownCheck
    {
        public override int Status { get; set; }

        public bool CheckDropDownButton() => true;

        public void Report() => ReportStatus();
    }

    [Fact]
    public void A_menu_stays_on_the_screen_and_takes_escape_before_the_panel()
    {
        using var visit = AtTheLanding();
        var context = Landing.ContextController;
        var chosen = new List<string>();
        var builder = new Menu.Builder(context.Preferences);
        builder.AddAnswerItem(() => chosen.Add("answer")).AddKickItem(() => chosen.Add("kick"));
        builder.AddPlayerMenuItem(Core.Game.PlayerId, null);

        // The point lies 50 beyond the screen in both directions, so the menu has to be moved back
        // inside; the check allows one unit of overhang.
        context.ShowContextMenu(builder.Build(), Screen.Size + new Vector2(50));
        visit.Stage.Run(.3f);
        var plate = visit.Stage["contextController/content"].WorldRect;
        Assert.True(plate.Right < Screen.Size.X + 1 && plate.Top < Screen.Size.Y + 1);
        visit.Stage.Resize(1920, 1080);
        Assert.True(context.IsOpen);
        visit.Stage.Press(Key.Escape);
        // So short a run shows that IsOpen falls at the start of the fade and not at its end.
        visit.Stage.Run(.05f);
        Assert.False(context.IsOpen);

        // while the first one still fades away
        context.ShowContextMenu(builder.Reset().AddKickItem(() => chosen.Add("second")).Build(), Screen.Size / 2);
        visit.Stage.Run(.5f);
        Assert.False(Shows(visit, "CLANS_MENU_ANSWER"));
        Step(visit, "CLANS_MENU_KICK");
        // Only the second builder's action has run, so neither the fading menu nor the items
        // dropped by Reset took the click.
        Assert.Equal(["second"], chosen);

        // another shape moves all that it was about
        context.ShowContextMenu(builder.Build(), Screen.Size / 2);
        visit.Stage.Resize(1024, 768);
        visit.Stage.Run(.5f);
        Assert.True(Panels.IsShowed && !context.Node.Active);
    }

    [Fact]
    public void The_loader_stays_for_the_last_requester_and_never_comes_for_one_who_has_withdrawn()
    {
        using var visit = AtTheLanding();
        var (loader, a, b) = (Landing.Loader, new object(), new object());
        loader.ShowAfterDelay(a, .2f);
        loader.Hide(a);
        // The delay of a would have ended at .2, but a has withdrawn; b's ends at 1. The loader is
        // therefore hidden at .5 and shown at 1.1.
        loader.ShowAfterDelay(b, 1);
        visit.Stage.Run(.5f);
        Assert.False(loader.Node.Active);
        visit.Stage.Run(.6f);
        // With the loader already visible, a keeps it so as soon as b withdraws, although a's own
        // delay of 5 is far from over.
        loader.ShowAfterDelay(a, 5);
        loader.Hide(b);
        visit.Stage.Run(.5f);
        Assert.True(loader.Node.Active);
        loader.Hide(a);
        visit.Stage.Run(.5f);
        Assert.False(loader.Node.Active);
    }

    [Theory]
    [InlineData(BattleResult.Win, 1)]
    [InlineData(BattleResult.Defeat, 0)]
    public void A_win_counts_in_the_clan_battle_and_outlasts_a_kill(BattleResult result, int wins)
    {
        using var visit = new Visit();
        visit.OpenHub();
        visit.JoinClan();
        visit.Pass(TimeSpan.FromHours(37));
        // Read after the joining and the passed hours, so that only the battle can make a
        // difference to it.
        var before = visit.State.PlayerState.Spheres;
        visit.EnterBattle();
        visit.Decide(result);
        visit.Stage.Run(2);
        // A killed game gets no orderly end, so the win must already have been kept by then.
        visit.Restart(isKilled: true);
        visit.WaitForGame();
        // User is read below without a null check, which holds only once the state is initialized.
        visit.Stage.Until(() => Core.State.Initialized);
        Assert.Equal(before + wins, visit.State.PlayerState.Spheres);
        Assert.Equal(wins, Core.State.User!.BattleScore);
    }
}
