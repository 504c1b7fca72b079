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
    public const float DoubleClickTime = .3f;

    /// <summary>
    /// Buys, or leads a player who has too little to where there is more. A double click buys once, but for levels: those
    /// cost gold, and players click fast to get many.
    /// </summary>
    public static async Task<bool> Buy(Purchase? purchase, Node tapped)
    {
        var (last, purchases) = (Context.Current.Part<LastPurchase>(), DI.Need<Purchases>());
        if (purchase is not { Price: var price })
            return false;
        if (IsDoubleClick(tapped) && !(price.Currency == CurrencyType.Soft && purchases.CanPay(price)))
            return false;
        if (purchases.IsAsked(purchase))
        {
            (last.Tapped, last.Time) = (tapped, Loop.Real.Now);
            if (!(await VNGC.Features.Alerts().ConfirmPurchase(price.Value)).Success)
                return false;
        }
        var result = purchases.Buy(purchase);
        if (result == PurchaseResult.TooExpensive)
            DI.Need<IRouter>().OfferCurrency(price, tapped);
        else if (result == PurchaseResult.Bought)
            (last.Tapped, last.Time) = (tapped, Loop.Real.Now);
        return result == PurchaseResult.Bought;
    }

    /// <summary>It has bought something a moment ago.</summary>
    public static bool IsDoubleClick(Node tapped) =>
        Context.Current.Part<LastPurchase>() is var last
        && last.Tapped == tapped
        && Loop.Real.Now - last.Time < DoubleClickTime;

    sealed class LastPurchase
    {
        public Node? Tapped { get; set; }
        public double Time { get; set; }
    }
}
