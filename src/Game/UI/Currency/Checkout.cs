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

    /// <summary>So many crystals are never gone with a single tap, if they are also such a share of what he has.</summary>
    const double DearPrice = 50;
    const double DearShare = 1 / 3.0;

    /// <summary>Buys, or leads a player who has too little to where there is more. A double click buys once.</summary>
    public static async Task<bool> Buy(Purchase? purchase, Node tapped)
    {
        var last = Context.Current.Part<LastPurchase>();
        if (purchase == null || IsDoubleClick(tapped))
            return false;
        if (IsDear(purchase.Price))
        {
            (last.Tapped, last.Time) = (tapped, Loop.Real.Now);
            if (!(await VNGC.Features.Alerts().ConfirmPurchase(purchase.Price.Value)).Success)
                return false;
        }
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

    static bool IsDear(Price price)
    {
        var left = -DI.Need<Purchases>().Missing(price);
        return price.Currency == CurrencyType.Hard
            && left >= 0
            && price.Value >= DearPrice
            && price.Value >= DearShare * (left + price.Value.Value);
    }

    sealed class LastPurchase
    {
        public Node? Tapped { get; set; }
        public double Time { get; set; }
    }
}
