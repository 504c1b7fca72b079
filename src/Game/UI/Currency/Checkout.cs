using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Store;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Currency;

/// <summary>What a tap on a price does.</summary>
public static class Checkout
{
    /// <summary>Seconds. Who goes on clicking on a price means to buy more, but not with every click.</summary>
    const float PauseOfRow = 1;

    /// <summary>
    /// Buys, or leads a player who has too little to where there is more. A double click buys once, but for levels: those
    /// cost gold, and players click fast to get many of one thing.
    /// </summary>
    public static async Task<bool> Buy(Purchase? purchase, Node tapped)
    {
        var (last, purchases) = (LastPurchase.Current, DI.Need<Purchases>());
        if (purchase is not { Price: var price })
            return false;
        if (IsDoubleClick(tapped) && (price.Currency != CurrencyType.Soft || !purchases.CanPay(price)))
            return false;
        if (purchases.IsAsked(purchase) && !await Confirm(price, tapped))
            return false;
        var result = purchases.Buy(purchase);
        if (result == PurchaseResult.TooExpensive)
            DI.Need<IRouter>().OfferCurrency(price, tapped);
        else if (result == PurchaseResult.Bought)
            last.Note(tapped);
        return result == PurchaseResult.Bought;
    }

    /// <summary>For goods that are paid elsewhere: asks the player first, if he is to be asked for such a price.</summary>
    public static async Task<bool> IsWanted(Price price, Node tapped)
    {
        var purchases = DI.Need<Purchases>();
        return !IsDoubleClick(tapped)
            && (!purchases.CanPay(price) || !purchases.IsAsked(price) || await Confirm(price, tapped));
    }

    /// <summary>It has bought something a moment ago, or the player goes on clicking on goods like those that he has bought.</summary>
    /// <param name="what">The goods, or the button that sells them.</param>
    public static bool IsDoubleClick(object what) =>
        LastPurchase.Current.IsDoubleClick(what) || Input.IsSecondClick && LastPurchase.Current.Age < PauseOfRow;

    static async Task<bool> Confirm(Price price, Node tapped)
    {
        LastPurchase.Current.Note(tapped);
        return (await VNGC.Features.Alerts().ConfirmPurchase(price.Value)).Success;
    }
}
