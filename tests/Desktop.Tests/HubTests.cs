/*
 * Tests the main menu: its counters, settings, popups and entries, and above all what Escape and
 * quick clicks do while pages open and close. A test opens the hub, at times with a prepared
 * state, and acts through the local Click and Escape, which let a second pass so that the page has
 * come to rest. Where the moment itself matters, tests go to the stage or feed the input directly
 * instead. Alerts lie above the router's pages, so both have to be asked to know what the player
 * sees.
 */
using R3;
using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.Game.Meta;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Shop;
using Vendral.Game.UI.Hub;
using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Desktop.Tests;

public sealed class HubTests : IDisposable
{
    readonly Visit visit = new();

    Stage Stage => visit.Stage;

    public void Dispose() => visit.Dispose();

    [Theory]
    [InlineData(20, "Paper", "20/150", 20 / 150f)]
    [InlineData(575, "Tin", "575/750", .5f)]
    [InlineData(5400, "Legend", "5400", 1)]
    public void The_league_box_shows_the_way_through_the_league(int points, string name, string text, float share)
    {
        // The bar counts from the beginning of the league: 575 is half way to 750 if Tin begins at
        // 400, as 175 / 350 = .5. The last league has no end, so it shows the points alone and a
        // full bar.
        visit.OpenHub(state => state.PlayerState.ArenaPoints = points);

        Assert.Equal((name, text), (Text("arenaContainer/title"), Text("arenaContainer/points")));
        Assert.Equal(share, Stage["pointsSlider"].Get<Panel>()!.Share, .001f);
    }

    /// <summary>Such as that of the calendar, which opens over the menu.</summary>
    [Fact]
    public void Gold_that_comes_in_the_main_menu_tells_how_many_heroes_can_rise()
    {
        visit.OpenHub();
        var money = Visit.Get<ShoppingManager>();
        // Takes all the gold there is, so that the 50 cards alone raise nobody and the counter
        // stays away until gold comes.
        money.TakeCurrency(CurrencyType.Soft, Fight.Owned(CurrencyType.Soft));
        Visit.Get<HeroesManager>().AddCards("dawn", 50);
        Assert.Null(Stage.Find("heroesButton/counter"));

        money.AddCurrency(CurrencyType.Soft, 5000);

        Assert.Equal("1", Text("heroesButton/counter/counter"));
    }

    [Fact]
    public void Who_becomes_a_patron_in_the_main_menu_sees_one_more_gift_in_the_shop()
    {
        visit.OpenHub();
        Assert.Equal("2", Text("shopButton/counter/counter"));

        // Done without leaving the menu, so the counter has to follow the change by itself.
        Visit.Get<ShoppingManager>().GiveSubscription(days: 1);

        Assert.Equal("3", Text("shopButton/counter/counter"));
    }

    [Fact]
    public void Sound_music_and_language_switch_at_once()
    {
        visit.OpenHub(isRegistered: false);
        // Opens the shop once while the language is still the old one, so that its page exists
        // before the change and has to be translated afterwards.
        Click("shopButton");
        Escape();
        foreach (var path in new[] { "settingsButton", "sfxSwitch/toggle", "musicSwitch/toggle" })
            Click(path);
        Assert.Equal((Mixer.Silence, Mixer.Silence), (Mixer.Get(Mixer.Sounds), Mixer.Get(Mixer.Music)));

        Click("openLanguagesPanel");
        Click("ru/button");
        // Without the second that the local Click adds, since the words have to change at once.
        Stage.Click("ru/selectButton");

        // The name of the language itself is the one text that stays as it is.
        Assert.Equal(["English"], English());
        // An unregistered player bears a translated name with a number after the sign, which is
        // cut off here.
        Assert.Equal("Гость", Text("playerNameText").Split('#')[0]);

        // a page that was seen before the change
        while (!visit.IsAt(RoutKeys.Hub.hubBattlePage) || Stage.Find("sfxSwitch") != null)
            Escape();
        Click("shopButton");
        // The page that was built before the change must not have kept its old words.
        Assert.Empty(English());

        // A text counts as English if it has a small Latin letter, so numbers and abbreviations in
        // capitals do not disturb the check.
        static IEnumerable<string> English() =>
            Scenes
                .All.SelectMany(scene => scene.Below<Label>())
                .Select(label => label.Text)
                .Where(text => text.Any(char.IsAsciiLetterLower))
                .Distinct();
    }

    [Fact]
    public void Escape_goes_to_a_question_that_is_older_than_the_screen_and_works_after_questions_were_swept_away()
    {
        visit.OpenHub();
        var alerts = VNGC.Features.Alerts();
        Escape();
        // The question is still open when the page changes beneath it, and is thus older than the
        // page. The next Escape has to close the question and leave the page.
        visit.Router.GoTo(RoutKeys.Hub.hubHeroesPage);
        visit.WaitFor(RoutKeys.Hub.hubHeroesPage);
        Escape();
        Assert.True(!alerts.IsHasAnyAlert && visit.IsAt(RoutKeys.Hub.hubHeroesPage));

        // The first goes back to the hub and the second asks again. The question is then swept
        // away in code, and the Escape after it must be able to ask anew.
        Escape();
        Escape();
        alerts.CloseAllAlerts();
        Escape();

        Assert.Equal("Leave the theatre?", Text("alertsRoot/title"));
        Assert.Empty(Stage.Errors);
    }

    [Fact]
    public void Who_clicks_a_sign_again_while_its_panel_still_sinks_gets_it_back()
    {
        visit.OpenHub(CalendarAndCarouselTour.FightEightBattles);
        var sign = Stage["calendarButton"].WorldRect.Centre;
        // the second one falls on the panel, and keeps the row of clicks going
        Click(.28f);
        Click(.28f);
        Stage.Press(Key.Escape);
        Stage.Run(.1f);
        // The panel is still on its way down. Were it gone already, the click below would only
        // open a new one.
        Assert.NotNull(Stage.Find("calendar"));

        Click(1);

        Assert.NotNull(Stage.Find("calendar"));

        void Click(float pause)
        {
            Stage.ClickAt(sign);
            Stage.Run(pause);
        }
    }

    [Fact]
    public void The_second_click_of_a_double_one_does_not_reach_what_the_first_one_opened()
    {
        visit.OpenHub(state =>
        {
            EarningsTour.WinNineBattles(state);
            CalendarAndCarouselTour.FightEightBattles(state);
        });
        Stage.Resize(1024, 768);
        // Lets earnings pile up, so that there are takings to open.
        visit.Pass(TimeSpan.FromHours(4));

        DoubleClick("calendarButton");
        Assert.NotNull(Stage.Find("calendar"));
        Escape();
        Assert.Null(Stage.Find("calendar"));

        DoubleClick("openTakings");
        Assert.True(visit.IsAt(RoutKeys.Alerts.offlineAlert));
        Escape();
        Click("castleButton");
        DoubleClick("closeButton");
        // The first click closes the castle's page. The second must not reach the settings in the
        // menu, which the next check proves.
        Assert.True(visit.IsAt(RoutKeys.Hub.hubBattlePage));
        Assert.Null(Stage.Find("sfxSwitch"));
        DoubleClick("settingsButton");
        Assert.NotNull(Stage.Find("sfxSwitch"));
        // What can be read with only the settings open. Close goes back to this state, and it has
        // to be reached before the next button is tried.
        var settings = Seen();
        string[] buttons = ["profileEdit", "openLanguagesPanel", "couponButton", "aboutButton", "actionButton"];
        foreach (var path in buttons)
        {
            Click(path);
            var opened = Seen();
            Close();
            DoubleClick(path);
            // One click and a double one have to lead to the same texts. The path stands in both
            // pairs so that a failure names the button.
            Assert.Equal((path, opened), (path, Seen()));
            Close();
        }

        void Close()
        {
            // the first one leaves a field
            while (Seen() != settings)
                Escape();
        }

        string Seen() => string.Join(' ', Stage["alertsRoot"].Parent.Needed().Below<Label>().Select(l => l.Text));

        void DoubleClick(string path)
        {
            // Read before the first click, as the button may be covered or gone by the time of the
            // later ones.
            var place = Stage[path].WorldRect.Centre;
            // two of them while a slow frame is drawn
            for (var click = 0; click < 2; click++)
            {
                // Both clicks are fed without a frame in between, so they arrive together. Another
                // one follows .4 seconds later, when the new panel may already lie under the
                // pointer.
                Input.Feed(new InputEvent.Pressed(place));
                Input.Feed(new InputEvent.Released(place));
            }
            Stage.Run(.4f);
            Stage.ClickAt(place);
            Stage.Run(1);
        }
    }

    [Theory]
    [InlineData("heroesButton")]
    [InlineData("castleButton")]
    [InlineData("shopButton")]
    public void Escape_while_a_page_opens_does_not_ask_whether_to_leave(string path)
    {
        visit.OpenHub();
        // Tries Escape at eight moments, from at once to about .7 seconds after the click, as the
        // answer could depend on how far the page has opened.
        for (var delay = 0f; delay < .8f; delay += .1f)
        {
            Stage.Click(path);
            Stage.Run(delay);
            Escape();
            Assert.False(VNGC.Features.Alerts().IsHasAnyAlert, $"after {delay} s");
            // Escape may have come too early to close the page, and then a second one does. Each
            // round thus ends at the hub, from where the next one starts.
            if (!visit.IsAt(RoutKeys.Hub.hubBattlePage))
                Escape();
            Assert.True(visit.IsAt(RoutKeys.Hub.hubBattlePage));
        }
    }

    [Fact]
    public void A_pull_moves_only_the_page_on_which_it_began()
    {
        visit.OpenHub();
        Click("settingsButton");
        Click("openLanguagesPanel");

        Input.Feed(new InputEvent.Pressed(new(300, 700)));
        Input.Feed(new InputEvent.Moved(new(600, 700)));
        Stage.Run(.1f);
        Input.Feed(new InputEvent.Moved(new(1200, 700)));
        // Closes the languages while the pointer is still held and well on its way. The rest of
        // the pull now lies over the settings, which must not take it for their own and close.
        Escape();
        Input.Feed(new InputEvent.Moved(new(1210, 700)));
        Input.Feed(new InputEvent.Released(new(1210, 700)));
        Stage.Run(1);

        Assert.NotNull(Stage.Find("openLanguagesPanel"));
    }

    [Theory]
    [InlineData(1024, 768)]
    [InlineData(1280, 720)]
    [InlineData(2560, 1080)]
    public void No_place_lies_on_another_or_on_a_button(int width, int height)
    {
        visit.OpenHub();
        Stage.Resize(width, height);
        Stage.Run(.1f);

        var page = visit.Router.CurrentRout.Value!.Node;
        var places = page.Below<HubPlace>().Select(p => p.Node).ToList();
        // A button inside a place lies on it by its nature, so only those outside of places are
        // compared.
        var all = places.Concat(page.Below<Button>().Select(b => b.Node).Where(n => n.Above<HubPlace>() == null));
        // Yields the names of both, so that a failure tells which two overlap. For two places the
        // pair comes up twice, once from each side.
        Assert.Empty(
            from place in places
            from other in all
            where other != place && place.WorldRect.Overlaps(other.WorldRect)
            select $"{place.Name} {other.Name}"
        );
    }

    [Fact]
    public void An_entry_is_absent_until_its_time_and_drops_in_once()
    {
        visit.OpenHub(state => state.ActivitiesState.Storyline.SetPassedLocation(0, isCode: true));
        var place = Stage["takingsPlace"];
        // Clears the place, so that the entry added below is the only one in it.
        foreach (var child in place.Children.ToList())
            child.Destroy();
        var entry = new Node("entry", place).Add<Entry>().Node;

        // The order matters: the entry is absent first, drops in at the first return after wave 4
        // was reached, and at the second return is simply there.
        Assert.Equal((false, false), Return());
        visit.State.ActivitiesState.Storyline.CurrentLocation.SetCurrentWave(4);
        Assert.Equal((true, true), Return());
        Assert.Equal((true, false), Return());

        (bool IsThere, bool Dropped) Return()
        {
            Click("castleButton");
            visit.WaitFor(RoutKeys.Hub.hubCastlePage);
            Stage.Press(Key.Escape);
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
            Stage.Run(.1f);
            // A tenth of a second after the return an entry that drops in is still away from its
            // place. A second later it has to rest there at full size.
            var dropped = entry.Place != default;
            Stage.Run(1);
            Assert.Equal((default, Vector2.One), (entry.Place, entry.Scale));
            return (entry.Active, dropped);
        }
    }

    [Fact]
    public void Popups_share_one_turn_which_a_start_and_a_battle_give_and_an_offer_takes_away()
    {
        visit.OpenHub();
        var (popups, storyline) = (Visit.Get<HubPopups>(), visit.State.ActivitiesState.Storyline);
        List<HubPopup> due = [];
        List<HubPopup> opened = [];
        // Each popup only reports: it is due while it is in the list, and opening it moves it from
        // one list to the other. The lists are looked up at each call, so the test can replace
        // them later.
        foreach (var popup in new[] { HubPopup.Rating, HubPopup.Offer, HubPopup.Calendar })
            popups.Set(
                popup,
                () => due.Contains(popup),
                async () => (due, opened) = ([.. due.Except([popup])], [.. opened, popup])
            );

        due = [HubPopup.Rating, HubPopup.Calendar];
        // Two are due, but without a new battle there is no turn to open one.
        Assert.Equal([], After(battles: 0));
        Assert.Equal([HubPopup.Calendar], After(battles: 1));
        due.Add(HubPopup.Offer);
        // One battle opens one popup. The offer takes the turn, and the rating, which is due as
        // well, goes on waiting.
        Assert.Equal([HubPopup.Offer], After(battles: 1));
        Click("settingsButton");
        // Open settings hold the popup back but do not use up the turn, so closing them brings the
        // rating without another battle.
        Assert.Equal([], After(battles: 1));
        Stage.Press(Key.Escape);
        Assert.Equal([HubPopup.Rating], After(battles: 0));

        List<HubPopup> After(int battles)
        {
            opened = [];
            storyline.BattleCount += battles;
            Stage.Run(2);
            return opened;
        }
    }

    [Fact]
    public void A_popup_waits_while_the_pointer_is_on_its_way_to_a_page_but_not_for_a_hand_that_trembles()
    {
        visit.OpenHub();
        var isDue = false;
        // Opening the popup ends its being due, so isDue also tells whether it has opened.
        Visit.Get<HubPopups>().Set(HubPopup.Calendar, () => isDue, async () => isDue = false);

        FallDue();
        // Moves on by 5 units every .02 seconds for about two seconds, in which the popup must not
        // open and catch the click on the shop.
        Move(x => 5 * x);
        Click("shopButton");
        Assert.True(isDue && visit.IsAt(RoutKeys.Hub.hubShopPage));
        Escape();
        Stage.Run(1);
        Assert.False(isDue);

        FallDue();
        // Back and forth by a single unit, for just as long, which must count as a pointer at
        // rest.
        Move(x => x % 2);
        Assert.False(isDue);

        void FallDue()
        {
            isDue = true;
            visit.State.ActivitiesState.Storyline.BattleCount++;
        }

        void Move(Func<int, float> way)
        {
            for (var x = 1; x < 100; x++)
            {
                Input.Feed(new InputEvent.Moved(new(way(x), 0)));
                Stage.Run(.02f);
            }
        }
    }

    /// <summary>
    /// Does nothing by itself, so whether it is shown and how it drops in is the hub's doing alone.
    /// </summary>
    sealed class Entry : Component, IHubEntry
    {
        public void Init(IRouter router, CompositeDisposable disp) { }
    }

    string Text(string path) => Stage[path].Get<Label>()!.Text;

    void Click(string path)
    {
        Stage.Click(path);
        Stage.Run(1);
    }

    void Escape()
    {
        Stage.Press(Key.Escape);
        Stage.Run(1);
    }
}
