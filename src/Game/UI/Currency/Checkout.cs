using Vendral.Game.Meta.Wallet;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Currency;

/// <summary>What a tap on a price does.</summary>
public static class Checkout
{
    public const float DoubleClickTime = .3f;

    /// <summary>Buys, or leads a player who has too little to where there is more. A double click buys once.</summary>
    public static bool Buy(Purchase? purchase, Node tapped)
    {
        var last = Context.Current.Part<LastPurchase>();
        if (purchase == null || IsDoubleClick(tapped))
            return false;
        var result = DI.Need<Purchases>().Buy(purchase);
        if (result == PurchaseResult.TooExpensive)
            DI.Need<IRouter>().OfferCurrency(purchase.Price, tapped);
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
