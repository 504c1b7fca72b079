/*
 * Tries the payment windows apart from the shop, with a button of its own on the hub. PutOnSale
 * builds that button for an item, and the walks then find it by the name "buy". Till follows a
 * subscription and a purchase in Russian with debug mode on, and Ways follows the choice between
 * ways to pay, first at a purchase and then in the settings.
 */
using Vendral.Game.UI.Currency;
using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.DebugMode;
using Vendral.GameCore.Features.Store;

namespace Vendral.Desktop.Tours;

/// <summary>Paying with stage money.</summary>
sealed class StoreTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks => new() { ["store-till"] = Till };
    public override Dictionary<string, Action<Visit>> WalksWithEverything => new() { ["store-ways"] = Ways };

    /// <summary>Puts a button named "buy" on the hub, so that the till can be tried apart from any page that sells.</summary>
    public static RealButton PutOnSale(Visit visit, TRZAShopItem item, string? additionalInfo = null)
    {
        // The earlier button goes first, so that only the new one answers to "buy" when a walk
        // sells a second item.
        visit.Stage.Find("buy")?.Destroy();
        var button = Templates.Build<RealButton>("ui/kit/RealButton", visit.Stage["hubBattlePage"]);
        button.Node.Name = "buy";
        button.Init(item, additionalInfo);
        // A short run, so that the new button has its place on the page before it is clicked.
        visit.Stage.Run(.1f);
        return button;
    }

    static void Till(Visit visit)
    {
        visit.OpenHub();
        PutOnSale(visit, visit.State.ShopState.SubscriptionItem!);
        visit.Stage.Click("buy");
        visit.Stage.Run(1);
        ShopTour.AgreeToPay(visit);
        visit.Shoot("store-till");
        Click(visit, "boxOffice/payButton", "store-till-patron");
        // The crown is the sign that the subscription has arrived; debug mode and the language
        // change only after that.
        visit.Stage.Until(() => visit.Stage.Find("playerContainer/crown") != null, what: "The crown");

        VNGC.Features.Need<DebugModeFeature>().ActivateDebugMode();
        VNGC.Localization.CurrentLanguageCode = "ru";
        PutOnSale(visit, visit.State.ShopState.ShopItems.First(item => item.IapName == "crystals_135"));
        Click(visit, "buy", "store-till-ru-empty-purse");
        visit.Stage.Click("boxOffice/cancelButton");
        visit.Pass(TimeSpan.FromDays(1));
        // A new day may bring popups over the hub, and they have to go before the same "buy"
        // button is clicked again.
        HubTour.DismissPopups(visit);
        Click(visit, "buy", "store-till-ru-debug");
        Click(visit, "boxOffice/laterButton", "store-till-ru-later");
    }

    static void Ways(Visit visit)
    {
        visit.OpenHub();
        PutOnSale(visit, visit.State.ShopState.ShopItems.First(item => item.IapName == "crystals_40"));
        visit.Stage.Click("buy");
        visit.Stage.Run(1);
        // Leaves the first question by Escape, so that the next click on "buy" shows that it is
        // asked again.
        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(1);
        Click(visit, "buy", "store-ways");
        Click(visit, "wayToPay/continueButton", "store-ways-stage-door");
        visit.Stage.Click("boxOffice/cancelButton");
        visit.Stage.Run(1);

        VNGC.Localization.CurrentLanguageCode = "ru";
        Click(visit, "settingsButton", "store-ways-ru-settings");
        visit.Stage.Click("storeModuleButton");
        visit.Stage.Run(1);
        Click(visit, "selectStoreButton", "store-ways-ru");
        visit.Stage.Click("wayToPay/continueButton");
        // A null anywhere along the chain counts as not chosen yet, so the wait simply goes on
        // until the store is selected.
        visit.Stage.Until(
            () => VNGC.Features.TRZA()?.PurchaseModules?.Selected?.Type == PurchaseModuleType.Store,
            what: "The new choice"
        );

        // The task is kept and not awaited, since it can end only through the click on okButton
        // below. The last wait wants it both completed and successful, so a refusal would not pass
        // for a confirmation.
        var answer = VNGC.Features.Alerts().ConfirmPurchase(20);
        visit.Stage.Run(1);
        visit.Shoot("store-ways-ru-confirmation");
        visit.Stage.Click("okButton");
        visit.Stage.Until(() => answer is { IsCompleted: true, Result.Success: true }, what: "The confirmation");
    }

    static void Click(Visit visit, string button, string picture)
    {
        visit.Stage.Click(button);
        visit.Stage.Run(1);
        visit.Shoot(picture);
    }
}
