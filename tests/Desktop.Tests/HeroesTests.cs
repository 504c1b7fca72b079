/*
 * Plays through the heroes' page, the screen of one card and the price buttons of the shop, and
 * compares what is on the screen with the saved state. A test first opens the hub with a prepared
 * state, mostly through OpenHeroes, then clicks or drags by path and lets the stage run until the
 * effects have come. Deck, Has, Cards and Texts read the result afresh at each call. xUnit makes a
 * new instance for each case, so the visit and its money are not shared between tests, and Dispose
 * fails a case that left errors on the stage.
 */
using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.State;
using Vendral.Game.UI.Collections;
using Vendral.Game.UI.Currency;

namespace Vendral.Desktop.Tests;

/// <summary>The collection, the deck and the screen of one card, driven by clicks.</summary>
public sealed class HeroesTests : IDisposable
{
    const string Finch = CardKeys.Finch;

    readonly Visit visit = new();

    Stage Stage => visit.Stage;
    /// <summary>
    /// A new array at each call, read through the visit's present state. A deck that a test has put
    /// aside therefore stays as it was and can be compared with a later one.
    /// </summary>
    string[] Deck => [.. visit.State.SlotsState.HeroesSlots.Select(s => s.Key)];

    public void Dispose()
    {
        // The errors are taken before the visit is disposed of and checked only afterwards, so
        // that a failure here still leaves nothing open.
        var errors = Stage.Errors.ToList();
        visit.Dispose();
        Assert.Empty(errors);
    }

    [Theory]
    [InlineData(100, 2, 80, "Health 385 412")]
    [InlineData(19, 1, 19, "Health 360 385")]
    public void Cards_and_gold_raise_a_hero(double gold, int level, double left, string health)
    {
        // Level 2 costs 20 gold: 100 leaves 80, while 19 is one too few and leaves level and gold
        // as they were. Health shows the value now and the one after the next rise, so 360 385
        // becomes 385 412.
        OpenHeroes(state =>
        {
            state.HeroesState.AddCards(Finch, 4);
            state.CurrenciesState.SetCurrency(CurrencyType.Soft, gold);
        });
        // The sign on the card depends on gold as well as on cards: both cases have the four
        // cards, but only the one with enough gold shows it.
        Assert.Equal(level == 2, Stage.Find("openContent/finch/upgradeTierIcon") != null);
        OpenInfo("openContent/finch", "infoButton");

        Stage.Click("heroInfo/upgradeButton");
        // the gain has to reach the number first
        Stage.Run(1);

        Assert.Equal(health, Texts("statsContent/stat"));
        Assert.Equal(left, Has(CurrencyType.Soft));
        // Without the gold the click opens an offer to buy some, which has to be closed before the
        // hero's own close button can be reached.
        if (level == 1)
        {
            visit.WaitFor(RoutKeys.Alerts.addPurchaseSoftAlert);
            Stage.Click("window/closeButton");
        }
        Stage.Click("heroInfo/closeButton");
        Assert.Equal($"Lv {level}", Texts("teamContainer/slots[2]/level"));
        Assert.Null(Stage.Find("openContent/finch/upgradeTierIcon"));
    }

    [Fact]
    public void Levels_are_bought_as_fast_as_the_player_clicks_and_one_click_too_many_opens_nothing()
    {
        OpenHeroes(state =>
        {
            state.HeroesState.AddCards(Finch, 50);
            state.CurrenciesState.SetCurrency(CurrencyType.Soft, 500);
        });
        OpenInfo("openContent/finch", "infoButton");
        // Taken once, before the first click, so that the later ones fall on the same spot
        // whatever the screen shows there by then.
        var place = Stage["heroInfo/upgradeButton"].WorldRect.Centre;
        // Three clicks buy levels 2, 3 and 4. The fourth must change nothing.
        foreach (var level in new[] { 2, 3, 4, 4 })
        {
            Stage.ClickAt(place);
            // Only a tenth of a second between two clicks, so a purchase must not wait for the
            // effects of the one before.
            Stage.Run(.1f);
            Assert.Equal(level, visit.State.HeroesState.GetSaveData(Finch)!.Level);
        }
        // An alert called up by the surplus click would have a second to appear and would then be
        // the current page in place of the hero's screen.
        Stage.Run(1);
        Assert.True(visit.IsAt(RoutKeys.Hub.heroInfo));
    }

    [Theory]
    [InlineData("openContent/finch")]
    [InlineData("teamContainer/slots[2]")]
    public void A_card_rises_where_its_price_stands_and_a_click_too_many_does_not_lead_away(string card)
    {
        OpenHeroes(state =>
        {
            // Two cards are enough for one rise only, so the second click at the same place has
            // nothing left to buy.
            state.HeroesState.AddCards(Finch, 2);
            state.CurrenciesState.SetCurrency(CurrencyType.Soft, 500);
        });
        Stage.Click(card);
        Stage.Run(.5f);
        var place = Stage["selectPanel/upgradeButton"].WorldRect.Centre;
        Stage.ClickAt(place);
        Stage.Run(.1f);
        Stage.ClickAt(place);
        Stage.Run(1);

        Assert.Equal(2, visit.State.HeroesState.GetSaveData(Finch)!.Level);
        Assert.True(visit.IsAt(RoutKeys.Hub.hubHeroesPage));
        // That this button can still be clicked shows that the card's panel has stayed open after
        // both clicks.
        Stage.Click("selectPanel/infoButton");
        visit.WaitFor(RoutKeys.Hub.heroInfo);
    }

    [Fact]
    public void A_card_is_bought_and_the_one_chosen_first_takes_the_tapped_place()
    {
        // Bramble is still locked here, so it has to be bought before it can be chosen for the
        // deck.
        OpenHeroes(_ => { });
        Stage.Click("filterContainer/buttons[2]");
        Assert.Equal(["finch", "bramble", "dune"], Cards());
        OpenInfo("lockedContent/bramble", "buyButton");
        Stage.Click("heroInfo/buyButton");
        Stage.Run(1);
        // The first click only asks, so the 50 crystals are still there. The price of 20 is taken
        // when the question is answered, which leaves 30.
        Assert.Equal(50, Has(CurrencyType.Hard));
        Stage.Click("confirmation/okButton");
        Assert.Equal((30, null), (Has(CurrencyType.Hard), Stage.Find("heroInfo/buyButton")));
        PassTour.SeeChests(visit, RoutKeys.Hub.heroInfo);
        Stage.Click("heroInfo/closeButton");
        // Kept as the measure for the choices that are taken back below, which must leave the deck
        // as it is.
        var deck = Deck;
        // the newcomer offers himself
        Stage.Run(.5f);
        Assert.NotNull(Stage.Find("chooseButton"));
        // A click on the card in its open panel closes the panel again, so that Choose can start
        // from a closed one.
        Stage.Click("collectionContainer/selectPanel/item");

        // a second tap on the card takes the choice back
        Choose("bramble");
        Stage.Click("collectionContainer/selectPanel/item");
        Stage.Click("teamContainer/slots[7]/heroItem");
        Assert.Equal(deck, Deck);

        // Escape does so, too, before it leaves the page
        Choose("bramble");
        Stage.Press(Key.Escape);
        Assert.Null(Stage.Find("chooseHint"));

        Stage.Click("filterContainer/buttons[0]");
        // This choice stands until the end: neither the tap on another card nor the change of the
        // filter may drop it or put finch in its place.
        Choose("bramble");
        // The click on the place in the deck above may have opened a panel there. None may be left
        // while a card waits for its place.
        Assert.Null(Stage.Find("teamContainer/selectPanel"));
        Stage.Click("openContent/finch");
        Assert.Null(Stage.Find("chooseButton"));
        Stage.Click("filterContainer/buttons[1]");
        Stage.Click("teamContainer/slots[7]/heroItem");
        Assert.Equal([.. deck[..7], "bramble"], Deck);
        Assert.Null(Stage.Find("chooseHint"));
    }

    [Fact]
    public void Three_decks_are_kept_apart_and_the_chosen_one_goes_into_battle()
    {
        OpenHeroes(state => state.HeroesState.OpenHero("rime"));
        var first = Deck;
        // The same seven cards, with rime in the eighth and last place.
        string[] second = [.. first[..7], "rime"];
        Stage.Click("deckTabContainer/buttons[1]");
        // A deck that was not touched yet holds the same cards as the first one.
        Assert.Equal(first, Deck);
        Choose("rime");
        Stage.Click("teamContainer/slots[7]/heroItem");
        // Tab 2 was never changed and tab 0 must not have followed the change in tab 1. Tab 1
        // comes last because the restart below has to find it chosen.
        foreach (var (tab, deck) in new[] { (2, first), (0, first), (1, second) })
        {
            Stage.Click($"deckTabContainer/buttons[{tab}]");
            Assert.Equal(deck, Deck);
        }

        visit.Restart();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        // Checked before the heroes' page is opened, so the chosen deck must come from the save
        // and not from a click on its tab.
        Assert.Equal(second, Deck);
        Stage.Click("heroesButton");
        visit.WaitFor(RoutKeys.Hub.hubHeroesPage);
        Assert.Equal(second, Deck);
        Stage.Click("deckTabContainer/buttons[0]");
        Assert.Equal(first, Deck);
    }

    /// <param name="way">Where the pointer goes: over the place in the deck, or past it.</param>
    [Theory]
    [InlineData("openContent/rime", "up", "rime")]
    [InlineData("openContent/rime", "aside", "rime")]
    [InlineData("openContent/rime", "past", "")]
    [InlineData("openContent/guard", "up", "")]
    [InlineData("lockedContent/bramble", "up", "")]
    [InlineData("lockedTitle", "aside", "")]
    public void A_card_is_dragged_into_the_deck(string card, string way, string placed)
    {
        // Only rime can be placed. Guard, bramble and the title stand for what must not start a
        // choice, however the pointer moves.
        OpenHeroes(state => state.HeroesState.OpenHero("rime"));
        var deck = Deck;
        // The rectangles are read straight afterwards, so the layout has to be up to date first.
        Layout.Now();
        var (from, to) = (Stage[card].WorldRect.Centre, Stage["teamContainer/slots[7]"].WorldRect.Centre);
        // "aside" goes level with the card until it is under the place and then to it. The other
        // ways go straight to the height of the place first, and "past" returns from there to
        // where it began.
        var corner = way == "aside" ? new Vector2(to.X, from.Y) : new(from.X, to.Y);
        Drag(from, corner, way == "past" ? from : to);
        // The pointer is still down here. For rime the hint must show even when the way leads past
        // the place, for the others not at all.
        Assert.Equal(placed != "" || way == "past", Stage.Find("chooseHint") != null);
        Input.Feed(new InputEvent.Released(Input.Pointer));
        Stage.Run(.5f);

        // A card that was let go elsewhere leaves the eighth place as it was, and in no case does
        // a choice go on waiting after the release.
        Assert.Equal([.. deck[..7], placed == "" ? deck[7] : placed], Deck);
        Assert.Null(Stage.Find("chooseHint"));
    }

    [Theory]
    [InlineData("openContent/guard")]
    [InlineData("lockedContent/bramble")]
    public void A_card_that_cannot_go_into_the_deck_leaves_the_pull_to_its_list(string card)
    {
        OpenHeroes(_ => { });
        Layout.Now();
        var from = Stage[card].WorldRect.Centre;
        // The upper end of the visible list. Beyond it the list is pulled further than it can
        // scroll.
        var edge = Stage["scrollView"].WorldRect.High.Y;
        Drag(from, new Vector2(from.X, edge + 20));
        var place = Stage["scrollView/content"].Place;
        // The pointer is still held, so this goes on with the same pull. Of the 40 units between
        // the two places the list may follow by 15 to 20, about half, since it resists beyond its
        // end.
        Drag(new Vector2(from.X, edge + 60));

        Assert.InRange(Stage["scrollView/content"].Place.Y - place.Y, 15, 20);
    }

    /// <param name="to">From the upper end of the list.</param>
    [Theory]
    [InlineData(30, false)]
    [InlineData(170, true)]
    public void The_list_goes_back_for_who_takes_a_card_to_the_deck_and_not_for_who_scrolls(float to, bool goesBack)
    {
        OpenHeroes(state => state.HeroesState.OpenHero("rime"));
        Layout.Now();
        var list = Stage["scrollView/content"];
        // The place of the list before the pull, by which both later checks tell whether it has
        // come back.
        var (from, start) = (Stage["openContent/rime"].WorldRect.Centre, list.Place.Y);
        Drag(from, new Vector2(from.X, Stage["scrollView"].WorldRect.High.Y + to));
        Assert.NotNull(Stage.Find("chooseHint"));
        // The pointer stays down meanwhile, so the list has to go back during the pull and not
        // just because of the release.
        Stage.Run(.5f);
        Assert.Equal(goesBack, Math.Abs(list.Place.Y - start) < 1);
        Input.Feed(new InputEvent.Released(Input.Pointer));
        Stage.Run(.5f);

        // With 30 units the list stays scrolled and rime stays out of the deck. With 170 the list
        // is back within one unit and the card is placed.
        Assert.Equal(goesBack, Math.Abs(list.Place.Y - start) < 1);
        Assert.Equal(goesBack, Deck.Contains("rime"));
    }

    [Fact]
    public void Who_joined_while_the_page_was_closed_waits_to_be_tapped()
    {
        OpenHeroes(_ => { });
        // Leaves the locked card selected when the page closes. If the page took that up again for
        // the newcomer, the tap at the end would close his panel instead of opening it.
        Stage.Click("lockedContent/bramble");
        Stage.Click("hubHeroesPage/closeButton");
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        visit.State.HeroesState.OpenHero("bramble");
        Stage.Click("heroesButton");
        visit.WaitFor(RoutKeys.Hub.hubHeroesPage);
        Stage.Run(.5f);

        // the tutorial points at a card, and the tap has to open its panel
        Stage.Click("openContent/bramble");
        Assert.NotNull(Stage.Find("chooseButton"));
    }

    [Fact]
    public void A_card_that_is_clicked_twice_shows_what_can_be_done_with_it()
    {
        OpenHeroes(_ => { });
        var card = Stage["openContent/guard"].WorldRect.Centre;

        Stage.ClickAt(card);
        // The second click follows at once and counts as part of a double one, so it must not
        // close the panel that the first one opened.
        Stage.ClickAt(card);
        Assert.NotNull(Stage.Find("infoButton"));
        // After this pause the next click stands alone again and closes the panel.
        Stage.Run(Input.DoubleClickTime);
        Stage.ClickAt(card);

        Assert.Null(Stage.Find("infoButton"));
    }

    [Fact]
    public void The_list_keeps_its_place_while_the_player_reads_about_a_card()
    {
        OpenHeroes(_ => { });
        // Half way down, since a list at its beginning would pass the test even if its place were
        // lost.
        Stage["scrollView"].Need<Scroll>().At = new(0, .5f);
        Loop.Frame();
        Stage.Click("lockedContent/drummer");
        Stage.Run(.5f);
        var place = Stage["hubHeroesPage/scrollView/content"].Place;
        Stage.Click("infoButton");
        visit.WaitFor(RoutKeys.Hub.heroInfo);
        Stage.Click("heroInfo/closeButton");
        Stage.Run(1);

        // Guards the next check: two places that are both zero would be equal without proving
        // anything.
        Assert.NotEqual(default, place);
        Assert.Equal(place, Stage["hubHeroesPage/scrollView/content"].Place);
    }

    [Fact]
    public void A_closed_place_takes_no_card_until_it_is_bought()
    {
        OpenHeroes(state =>
        {
            state.HeroesState.OpenHero("rime");
            // The last place is closed again and costs 30 of the 50 crystals that a new player
            // has, which leaves the 20 at the end.
            state.SlotsState.HeroesSlots[7].IsOpened = false;
            Visit.Get<SlotsConfig>().PriceBuySlots[7] = 30;
        });
        Choose("rime");
        Stage.ClickAt(Stage["teamContainer/slots[7]"].WorldRect.Centre + new Vector2(0, 40));
        // The closed place stays empty, and the attempt also ends the choice. That is why
        // chooseButton is clicked again after the purchase.
        Assert.Equal(("", null), (Deck[7], Stage.Find("chooseHint")));

        Stage.Click("teamContainer/slots[7]/unlockButton");
        Stage.Click("chooseButton");
        Stage.Click("teamContainer/slots[7]/button");

        Assert.Equal(("rime", 20), (Deck[7], Has(CurrencyType.Hard)));
    }

    [Fact]
    public void Every_card_has_its_screen_from_before_its_first_level_to_its_last()
    {
        visit.OpenHub();
        var heroes = Visit.Get<HeroesManager>();
        // The first round takes the cards as a new player has them, open or locked. The second one
        // opens each and lifts it to the top.
        foreach (var isAtTop in new[] { false, true })
        foreach (var card in heroes.HeroesState.HeroesAvailable)
        {
            // The targets are evaluated from left to right, so OpenHero has run before GetSaveData
            // is asked and there is data to find.
            if (isAtTop)
                (heroes.HeroesState.OpenHero(card.Key).Level, heroes.GetSaveData(card.Key)!.Tier) = (15, 15);
            visit.Router.GoTo(RoutKeys.Hub.heroInfo, routArgs: (RoutArgKeys.Hub.HeroInfo.key, card.Key));

            Assert.NotEmpty(Texts("statsContent"));
            Assert.Equal(isAtTop, Texts("infoItem").StartsWith("Max Max"));
            // What the next level would bring is shown only for a card that is owned and not yet
            // at its last level.
            Assert.Equal(!isAtTop && heroes.CheckOpenHero(card.Key), Stage.Find("upgradeValueParent") != null);
            visit.Router.GoBack();
        }
    }

    [Fact]
    public void Cards_from_the_shop_are_there_when_the_player_is_back_on_their_page()
    {
        OpenHeroes(_ => { });
        OpenInfo("lockedContent/bramble", "infoButton");
        Stage.Click("heroInfo/toStoreButton");
        visit.WaitFor(RoutKeys.Hub.hubShopPage);
        // Grants the cards directly, as a purchase in the shop would, while the hero's screen
        // waits beneath the shop.
        Visit.Get<Granter>().Grant(RewardCause.Shop, new HeroReward("bramble", 3));
        PassTour.SeeChests(visit, RoutKeys.Hub.hubShopPage);
        Stage.Click("hubShopPage/closeButton");
        visit.WaitFor(RoutKeys.Hub.heroInfo);

        // Three cards against the two that the next level needs. The screen has to change from
        // buying to upgrading although it was opened for a locked card.
        Assert.Equal((null, "3/2"), (Stage.Find("heroInfo/buyButton"), Texts("heroInfo/progress")));
        Assert.NotNull(Stage.Find("heroInfo/upgradeButton"));
        Assert.NotNull(Stage.Find("upgradeValueParent"));
    }

    [Theory]
    [InlineData(49, 60, false)]
    [InlineData(50, 150, true)]
    [InlineData(50, 151, false)]
    public void Crystals_that_the_player_would_miss_are_asked_for_once(int price, int owned, bool isAsked)
    {
        // At a price of 49 nothing is asked, though it is most of the 60 owned. At 50 it depends
        // on the purse: 150, three times the price, brings the question, and 151 does not.
        visit.OpenHub(state => state.CurrenciesState.SetCurrency(CurrencyType.Hard, owned));
        var button = Templates.Build<ShopPriceButton>("ui/kit/ShopPriceButton", Stage["hubBattlePage"]);
        button.Node.Name = "pack";
        button.Init(new() { Price = price, Awards = [new CurrencyReward(CurrencyType.Keys, 2)] }, []);

        Stage.Click("pack");
        Stage.Run(1);
        // While the question is open nothing has been paid yet.
        Assert.Equal(isAsked ? owned : owned - price, Has(CurrencyType.Hard));
        if (isAsked)
            Stage.Click("confirmation/okButton");

        Assert.Equal(owned - price, Has(CurrencyType.Hard));
    }

    [Fact]
    public void A_pack_of_five_is_paid_and_granted_five_times_as_long_as_the_money_lasts()
    {
        visit.OpenHub();
        var button = Templates.Build<ShopPriceButton>("ui/kit/ShopPriceButton", Stage["hubBattlePage"]);
        button.Node.Name = "pack";
        var pack = new ShopItemData { Price = 4, Awards = [new CurrencyReward(CurrencyType.Keys, 2)] };
        button.Init(pack, [], multiplier: 5);

        // One purchase costs 5 times 4 crystals and brings 5 times 2 keys: 50 and 3 become 30 and
        // 13, then 10 and 23. The third would need 20 crystals and changes nothing.
        foreach (var left in new[] { (30, 13), (10, 23), (10, 23) })
        {
            // a double click buys once
            Stage.Click("pack");
            Stage.ClickAt(button.Node.WorldRect.Centre);
            Stage.Run(1);
            Assert.Equal(left, ((int)Has(CurrencyType.Hard), (int)Has(CurrencyType.Keys)));
        }
    }

    void OpenHeroes(Action<GameState> prepare)
    {
        visit.OpenHub(prepare);
        Stage.Click("heroesButton");
        visit.WaitFor(RoutKeys.Hub.hubHeroesPage);
    }

    void OpenInfo(string card, string button)
    {
        Stage.Click(card);
        Stage.Run(.5f);
        Stage.Click(button);
        visit.WaitFor(RoutKeys.Hub.heroInfo);
    }

    /// <summary>Presses at the first place, unless the pointer is down already, and does not let go.</summary>
    static void Drag(params Vector2[] way)
    {
        // A second call while the pointer is held goes on with the same pull, so a test can look
        // at the screen half way.
        if (!Input.AnyHeld)
        {
            Input.Feed(new InputEvent.Pressed(way[0]));
            Loop.Frame();
        }
        foreach (var place in way)
            for (var i = 1; i <= 10; i++)
            {
                // Each step starts from where the pointer is by then, not from where the stretch
                // began: of 100 units it has done 10, then 28, then 49.6. The tenth step, with a
                // share of 1, lands exactly on the place.
                Input.Feed(new InputEvent.Moved(Vector2.Lerp(Input.Pointer, place, i / 10f)));
                Loop.Frame();
            }
    }

    /// <summary>
    /// Needs an open card whose panel is closed, as a click on a card with an open panel closes it
    /// and chooseButton is gone.
    /// </summary>
    void Choose(string card)
    {
        Stage.Click($"openContent/{card}");
        Stage.Click("chooseButton");
    }

    double Has(CurrencyType type) => visit.State.CurrenciesState.GetCurrency(type);

    string[] Cards() => [.. Stage["collectionContainer"].Below<HeroCollectionItem>().Select(i => i.Node.Name)];

    string Texts(string path) => string.Join(' ', Stage[path].Below<Label>().Select(l => l.Text));
}
