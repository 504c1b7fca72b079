/*
 * Walks through the shop, from plain purchases to a player who lacks the currency for what he
 * wants. Enter, ScrollTo, AgreeToPay and PayAtTheTill are the steps the walks share, and other
 * tours use some of them. Click serves where a tap changes something on the screen and a picture
 * follows, Open where the tap must lead to a certain route. Payments go from a price through
 * optional questions to the till, and end when the till is gone and the router is idle.
 */
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Currency;
using Vendral.GameCore;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Desktop.Tours;

/// <summary>The shop, the keys, and what a player meets who has too little.</summary>
sealed class ShopTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks =>
        new()
        {
            ["shop"] = Shelves,
            ["shop-short"] = TooLittle,
            ["shop-keys"] = Keys,
        };

    public override Dictionary<string, Action<Visit>> WalksWithEverything => new() { ["shop-everything"] = Extras };

    public static void Enter(Visit visit)
    {
        visit.Stage.Click("shopButton");
        visit.WaitFor(RoutKeys.Hub.hubShopPage);
        visit.Stage.Run(.4f);
    }

    /// <summary>Scrolls the shop until something is in the middle of the screen.</summary>
    public static void ScrollTo(Visit visit, string path)
    {
        var scroll = visit.Stage["scrollRect"].Need<Scroll>();
        var (window, content) = (scroll.Node, scroll.Content);
        // Adds to the content's place the distance from the target to the window's middle. With
        // the content at 100, the middle at 300 and the target at -200, y is 100 + 300 + 200 =
        // 600, which brings the target to 300.
        var y = content.Place.Y + window.Rect.Centre.Y - window.ToLocal(visit.Stage[path].WorldRect.Centre).Y;
        // Keeps the content from being pulled past its ends: 2000 high in a window of 600, it can
        // go from 0 to 1400. The content has to be at least as high as the window, since
        // Math.Clamp throws when the upper limit is below the lower.
        content.Place = content.Place with { Y = Math.Clamp(y, 0, content.Size.Y - window.Size.Y) };
        visit.Stage.Run(.05f);
    }

    /// <summary>Says yes to what the profile asks before a payment.</summary>
    public static void AgreeToPay(Visit visit)
    {
        // Each question is looked for only when its turn comes, so the second is found even if the
        // first answer brought it up. If neither is there, nothing is clicked, and callers need
        // not know whether the profile asks.
        foreach (var question in (string[])["confirmation/okButton", "wayToPay/continueButton"])
            if (visit.Stage.Find(question) != null)
                PlayerTour.Step(visit, question);
    }

    /// <summary>From a tap on a price in stage money to the moment at which the till is gone.</summary>
    public static void PayAtTheTill(Visit visit)
    {
        // Either the till itself or the choice of a way to pay may come first, so both end the
        // wait; AgreeToPay then clears the choice away before the pay button is clicked.
        visit.Stage.Until(
            () => (visit.Stage.Find("boxOffice/payButton") ?? visit.Stage.Find("wayToPay/continueButton")) != null,
            what: "The till"
        );
        visit.Stage.Run(.4f);
        AgreeToPay(visit);
        visit.Stage.Click("boxOffice/payButton");
        // The till closing is not enough: while the router is still loading, the next click could
        // miss the screen that the delivery opens.
        visit.Stage.Until(
            () => visit.Stage.Find("boxOffice") == null && !visit.Router.IsLoadingActive,
            what: "The delivery"
        );
    }

    static void Shelves(Visit visit)
    {
        visit.OpenHub(state => state.ActivitiesState.Storyline.SetPassedLocation(0, isCode: true));
        Enter(visit);
        visit.Shoot("shop");
        Click(visit, "chest_5/infoButton", "shop-royal-chest");
        visit.Stage.Click("chestInfoAlert/closeButton");
        visit.Stage.Run(.5f);
        Click(visit, "resourcesButton", "shop-riches");
        Click(visit, "SOFT_1/button", "shop-bought", .7f);
        ScrollTo(visit, "keysBox");
        visit.Shoot("shop-shelf-of-keys");
        Click(visit, "freeButton", "shop-gifts");
        Click(visit, "freeGift/takeButton", "shop-gift-taken", .7f);
        // Tapped before there is a subscription, so it leads to the offer with buySubButton and
        // not to a gift.
        visit.Stage.Click("proGift/takeButton");
        visit.Stage.Run(.5f);
        visit.Stage.Click("buySubButton");
        PayAtTheTill(visit);
        visit.WaitFor(RoutKeys.Hub.subAlert);
        visit.Stage.Run(1.5f);
        visit.Shoot("shop-thanks");
        Click(visit, "understandButton", "shop-patron");
    }

    /// <summary>The profile has small print under the patron's box, and speed for an advertisement.</summary>
    static void Extras(Visit visit)
    {
        visit.OpenHub(state => state.ActivitiesState.Storyline.SetPassedLocation(0, isCode: true));
        Enter(visit);
        visit.Shoot("shop-everything");
        ScrollTo(visit, "speed_2");
        LabsTour.WatchAdvertisement(visit, "speed_2/adsButton");
        // Waits for the state and not for a fixed time, and only a timer of exactly 300 ends the
        // wait. The picture comes 1.2 seconds later.
        visit.Stage.Until(() => visit.State.MetaState.BattleSpeedInfo.Timer == 300, what: "The speed");
        visit.Stage.Run(1.2f);
        visit.Shoot("shop-everything-speed");
    }

    static void TooLittle(Visit visit)
    {
        visit.OpenHub(state => state.CurrenciesState.SetCurrency(CurrencyType.Hard, 50));
        Enter(visit);
        visit.Stage.Click("chestsButton");
        visit.Stage.Run(.4f);
        // Each shortage opens the next: the chest lacks keys, 50 crystals are too few for the
        // keys, and the crystals cost stage money. After the payment the walk goes the same way
        // back, through the alert for keys and the shop to the chest.
        Open(visit, "chest_3/priceButton", RoutKeys.Alerts.addPurchaseKeysAlert, "shop-short-keys");
        Open(visit, "itemContainer/keys_20/button", RoutKeys.Alerts.addPurchaseHardAlert, "shop-short-crystals");
        visit.Stage.Click("itemContainer/crystals_250/realButton");
        PayAtTheTill(visit);
        visit.Stage.Run(.5f);
        visit.Shoot("shop-short-paid");
        visit.WaitFor(RoutKeys.Alerts.addPurchaseKeysAlert);
        visit.Stage.Click("itemContainer/keys_20/button");
        visit.WaitFor(RoutKeys.Hub.hubShopPage);
        visit.Stage.Click("chest_3/priceButton");
        visit.WaitFor(RoutKeys.Hub.chestRewards);

        visit.Router.GoBack();
        visit.WaitFor(RoutKeys.Hub.hubShopPage);
        VNGC.Localization.CurrentLanguageCode = "ru";
        // Not awaited, because the walk itself has to go on to see the alert and shoot it.
        visit.Router.OfferExtraMoney(new Price(CurrencyType.Soft, 1600)).Forget();
        visit.WaitFor(RoutKeys.Alerts.extraMoneyAlert);
        visit.Shoot("shop-short-ru-gold");
    }

    static void Keys(Visit visit)
    {
        // One key short of a full box, so that the battle won below fills it. If the box held 10,
        // it would start with 9.
        visit.OpenHub(state => state.ShopState.KeysBoxInfo.Add(new KeysBox().MaxKeys - 1));
        Enter(visit);
        ScrollTo(visit, "keysBox");
        Open(visit, "keysBox", RoutKeys.Hub.keysBoxInfo, "shop-keys-box-info");
        Open(visit, "continueButton", RoutKeys.Hub.hubShopPage);
        Open(visit, "keysStorage/infoButton", RoutKeys.Hub.keysAlert, "shop-keys-today");
        Open(visit, "continueButton", RoutKeys.Hub.hubShopPage);
        Open(visit, "hubShopPage/closeButton", RoutKeys.Hub.hubBattlePage);

        visit.EnterBattle();
        visit.Decide(BattleResult.Win);
        visit.Stage.Run(3);
        Open(visit, "takeButton", RoutKeys.Hub.hubBattlePage);
        // Open has already run .4 seconds on the hub, so the two pictures come about 1 and 2
        // seconds after the page is reached, before and while the box fills.
        visit.Stage.Run(.6f);
        visit.Shoot("shop-keys-won");
        visit.Stage.Run(1);
        visit.Shoot("shop-keys-box-fills");
        visit.WaitFor(RoutKeys.Hub.keysBoxAlert);
        visit.Stage.Run(.4f);
        visit.Shoot("shop-keys-box-full");
        Open(visit, "keysBoxAlert/closeButton", RoutKeys.Hub.hubBattlePage);

        VNGC.Localization.CurrentLanguageCode = "ru";
        Enter(visit);
        ScrollTo(visit, "keysBox");
        visit.Shoot("shop-keys-ru-on-sale");
        // The box stays unsold for a day, and its alert is then expected without any click.
        visit.Pass(TimeSpan.FromDays(1));
        visit.WaitFor(RoutKeys.Hub.keysBoxAlert);
        visit.Stage.Run(.4f);
        visit.Shoot("shop-keys-ru-last-chance");
        // Closing leads to one more question this time, and only its exitButton goes back to the
        // shop. Earlier in the walk the same button led straight to the hub.
        Click(visit, "keysBoxAlert/closeButton", "shop-keys-ru-give-up");
        Open(visit, "exitButton", RoutKeys.Hub.hubShopPage);

        visit.Router.GoTo(RoutKeys.Hub.keysInfo);
        visit.WaitFor(RoutKeys.Hub.keysInfo);
        visit.Stage.Run(.4f);
        visit.Shoot("shop-keys-ru-info");
        Open(visit, "keysInfo/addCurrency", RoutKeys.Hub.hubShopPage);
        // Given directly, without the till, so that the page of keys just shot can be shot again
        // as a patron sees it.
        Visit.Get<ShoppingManager>().GiveSubscription(days: 1);
        visit.Router.GoTo(RoutKeys.Hub.keysInfo);
        visit.Stage.Run(.4f);
        visit.Shoot("shop-keys-ru-patron");
    }

    static void Click(Visit visit, string path, string picture, float seconds = .5f)
    {
        visit.Stage.Click(path);
        visit.Stage.Run(seconds);
        visit.Shoot(picture);
    }

    /// <summary>
    /// Waits for the route before the short run, so a tap that leads elsewhere stops the walk here
    /// and not at some later click.
    /// </summary>
    static void Open(Visit visit, string path, RoutKey screen, string? picture = null)
    {
        visit.Stage.Click(path);
        visit.WaitFor(screen);
        visit.Stage.Run(.4f);
        if (picture != null)
            visit.Shoot(picture);
    }
}
