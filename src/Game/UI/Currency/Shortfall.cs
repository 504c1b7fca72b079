using Vendral.Game.Data;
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
    /// none by telling him how much it is. A further click of a row that has bought something only came too late.
    /// </summary>
    public static void OfferCurrency(this IRouter router, Price price, Node tapped)
    {
        if (Input.IsSecondClick)
            return;
        PDouble missing = DI.Need<Purchases>().Missing(price);
        if (Alert(price.Currency) is var (alert, amount))
        {
            var curtain = price.Currency == CurrencyType.Soft ? null : LoadingScreenKeys.loading;
            router.GoTo(alert, curtain, routArgs: (amount, missing));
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

    /// <summary>Offers what a payment lacks, and ends when the player is back.</summary>
    public static async Task OfferExtraMoney(this IRouter router, Price price)
    {
        var missing = DI.Need<Purchases>().Missing(price);
        if (missing <= 0)
            return;
        var data = new ExtraMoneyAlertData(
            [(price.Currency, missing)],
            DI.Need<MetaCurrencyManager>().GetCurrency(price.Currency)
        );
        DebugUtils.Log(nameof(Shortfall), "GotoExtraMoneyScreen");
        await router.Detour(
            RoutKeys.Alerts.extraMoneyAlert,
            LoadingScreenKeys.loading,
            (RoutArgKeys.Alerts.ExtraMoneyAlert.currencyData, data)
        );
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

/// <summary>What the extra-money alert is told.</summary>
/// <param name="DataEnough">The amounts that are still missing.</param>
/// <param name="InitCurrency">What the player had of that currency then.</param>
public sealed record ExtraMoneyAlertData(
    IReadOnlyList<(CurrencyType Currency, double Amount)> DataEnough,
    double InitCurrency
)
{
    public CurrencyType Currency => DataEnough.FirstOrDefault().Currency;
    public double Sum => DataEnough.Sum(missing => missing.Amount);
}
