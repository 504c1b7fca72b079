using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Currency;

public static class Shortfall
{
    /// <summary>
    /// Answers a tap on a price that the player cannot pay: with the alert that sells what he lacks, or where there is
    /// none by telling him how much it is.
    /// </summary>
    public static void OfferCurrency(this IRouter router, Price price, Node tapped)
    {
        double missing = price.Value - DI.Need<ShoppingManager>().GetCurrencyValue(price.Currency);
        if (Alert(price.Currency) is var (alert, amount) && router.Has(alert))
        {
            router.GoTo(alert, LoadingScreenKeys.loading, routArgs: (amount, missing));
            return;
        }
        var views = UiConfig.Current.CurrenciesConfig;
        string[] data =
        [
            views.GetCurrencyView(price.Currency).Needed().Name,
            AmountUtils.ToPrettyString(Math.Ceiling(missing)),
        ];
        Feedback.Refuse(tapped, VNGC.Localization.Get("CURRENCY_MISSING", data));
    }

    static (RoutKey Alert, RoutArgKey Amount)? Alert(CurrencyType currency) =>
        currency switch
        {
            CurrencyType.Soft => (
                RoutKeys.Alerts.addPurchaseSoftAlert,
                RoutArgKeys.Alerts.AddPurchaseSoftAlert.currencyData
            ),
            CurrencyType.Hard => (
                RoutKeys.Alerts.addPurchaseHardAlert,
                RoutArgKeys.Alerts.AddPurchaseHardAlert.currencyData
            ),
            CurrencyType.Keys => (
                RoutKeys.Alerts.addPurchaseKeysAlert,
                RoutArgKeys.Alerts.AddPurchaseKeysAlert.currencyData
            ),
            _ => null,
        };
}
