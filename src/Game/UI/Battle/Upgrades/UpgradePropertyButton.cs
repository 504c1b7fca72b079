using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;

namespace Vendral.Game.UI.Battle.Upgrades;

/// <summary>Shows a price and whether it can be paid. Its owner takes the money, from whichever wallet.</summary>
public sealed class UpgradePropertyButton : UIButton
{
    readonly CurrencyItem currencyItem = null!;

    /// <summary>Stands in place of the price when there is nothing more to buy.</summary>
    readonly Node maxState = null!;

    public void SetPrice(Price price)
    {
        var views = UiConfig.Current.CurrenciesConfig;
        currencyItem.Init(views.GetCurrencyView(price.Currency).Needed(), price.Value);
    }

    /// <summary>A price that is too high only looks different: its owner answers the tap.</summary>
    public void SetActive(bool canPay) => SwitchState(canPay, isMax: false);

    public void SetMaxLevelState() => SwitchState(false, isMax: true);

    void SwitchState(bool canPay, bool isMax)
    {
        Node.Need<Panel>().Style = Styles.Get(canPay ? "button.buy" : "button.off");
        currencyItem.TextStyle = Styles.Text(canPay ? "button.buy" : "button.short");
        (currencyItem.Node.Active, maxState.Active, Interactable) = (!isMax, isMax, !isMax);
    }
}
