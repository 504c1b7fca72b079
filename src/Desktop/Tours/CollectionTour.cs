/*
 * Two walks go through the hub with a prepared player, one opening chests and the other moving,
 * raising and looking at cards. Each fills the GameState in OpenHub, then strings together clicks
 * through the delegate that Steps returns, which also names the pictures. The steps depend on one
 * another: a path can be clicked only once the step before has brought up its panel or closed the
 * last one.
 */
using Vendral.Game.Data;
using Vendral.Game.State;

namespace Vendral.Desktop.Tours;

/// <summary>What lies between two battles: chests are opened, their cards raise a hero, the deck is changed.</summary>
sealed class CollectionTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks => new() { ["chests"] = Chests, ["heroes"] = Heroes };

    static void Chests(Visit visit)
    {
        visit.OpenHub(state =>
        {
            // The order matters below: the third chest is the opened one, reached as Chests[2] in
            // the state and as slots[2] on the screen.
            state.ChestsState.Chests.AddRange([
                new(3, ChestStatus.Locked, false, 0),
                new(1, ChestStatus.Locked, false, 0),
                new(5, ChestStatus.Opened, false, 0),
                new(4, ChestStatus.Locked, false, 0),
            ]);
            state.ChestsState.Progress.WinCount = 2;
            state.ChestsState.FreeChestReceivedTime = 1;
        });
        var step = Steps(visit, "chests");
        step("slots[0]", .2f, null);
        step("slots[1]", .3f, "hub");
        step("slots[0]", .5f, "unlock");
        step("infoButton", .5f, "info");
        step("chestInfoAlert/closeButton", .2f, null);
        step("closeButton", 2, null);
        var open = visit.State.ChestsState.Chests[2];
        // Locked for the length of one click, so that startBattleButton finds no opened chest
        // among the four and the picture shows them full. The status goes back before slots[2] is
        // clicked, or there would be nothing to open.
        open.Status = ChestStatus.Locked;
        step("startBattleButton", .5f, "full");
        open.Status = ChestStatus.Opened;
        step("maxChestsAlert/slots[2]", 1, "shut");
        step("openChestButton", 1.2f, "burst");
        visit.Stage.Run(1.5f);
        step("prize", .6f, "backs");
        step("openAllCardsButton", 1.3f, "faces");
        step("openAllCardsButton", 1.25f, "coins");
        visit.Stage.Run(3);
        visit.Shoot("chests-room");
    }

    static void Heroes(Visit visit)
    {
        visit.OpenHub(Collect);
        var step = Steps(visit, "heroes");
        visit.Stage.Click("heroesButton");
        visit.WaitFor(RoutKeys.Hub.hubHeroesPage);
        visit.Shoot("heroes");
        // A drag is fed in as raw input, since a click would press and release at one place. The
        // picture is taken between the move and the release, while the card still hangs over the
        // slot.
        Input.Feed(new InputEvent.Pressed(visit.Stage["openContent/rime"].WorldRect.Centre));
        Input.Feed(new InputEvent.Moved(visit.Stage["teamContainer/slots[5]"].WorldRect.Centre + new Vector2(0, -30)));
        visit.Stage.Run(.3f);
        visit.Shoot("heroes-drag");
        Input.Feed(new InputEvent.Released(default));
        visit.Stage.Run(.3f);
        step("openContent/rime", .5f, "panel");
        step("chooseButton", .3f, "choose");
        step("teamContainer/slots[1]", .5f, null);
        step("teamContainer/slots[2]", .5f, "deck");
        step("teamContainer/selectPanel/item", .5f, null);
        step("openContent/rime", .5f, null);
        step("infoButton", 1.5f, "info");
        step("upgradeButton", .4f, "risen");
        step("heroInfo/closeButton", .5f, null);
        ScrollToLocked();
        step("lockedContent/blade", .5f, "locked");
        step("infoButton", 1.5f, "to-come");
        step("heroInfo/closeButton", .5f, null);
        ScrollToLocked();
        step("lockedContent/dawn", .5f, null);
        step("buyButton", 1.5f, null);
        // No seconds here, as the wait for the route that follows takes as long as the alert
        // needs.
        step("heroInfo/buyButton", 0, null);
        visit.WaitFor(RoutKeys.Alerts.addPurchaseHardAlert);
        visit.Shoot("heroes-buy");
        step("window/closeButton", .2f, null);
        step("heroInfo/closeButton", 3, null);
        step("filterContainer/buttons[7]", .6f, "towers");
        step("openContent/box", .5f, null);
        step("infoButton", 1.5f, "tower-info");

        // Sets the list halfway down, to bring the locked cards into view. It is called again
        // after heroInfo has been closed, before the next locked card is clicked.
        void ScrollToLocked() => visit.Stage["scrollView"].Need<Scroll>().At = new(0, .5f);
    }

    /// <summary>The cards of a player on his third day.</summary>
    static void Collect(GameState state)
    {
        // Money and three cards of rime, whose upgradeButton the walk clicks later.
        state.CurrenciesState.SetCurrency(CurrencyType.Soft, 1250);
        state.CurrenciesState.SetCurrency(CurrencyType.Hard, 10);
        state.HeroesState.AddCards(CardKeys.Finch, 4);
        foreach (var (key, cards) in new[] { ("brann", 1), ("rime", 3), ("keg", 1), ("box", 1) })
            state.HeroesState.AddCards(key, cards);
    }

    /// <summary>Clicks, waits some seconds, and takes a picture where it has a name for it.</summary>
    public static Action<string, float, string?> Steps(Visit visit, string name) =>
        (path, seconds, picture) =>
        {
            // With the name "chests", the step ("infoButton", .5f, "info") clicks, runs half a
            // second and shoots "chests-info". A null picture leaves only the click and the wait.
            visit.Stage.Click(path);
            visit.Stage.Run(seconds);
            if (picture != null)
                visit.Shoot($"{name}-{picture}");
        };
}
