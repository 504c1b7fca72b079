using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Shared;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Currency;

/// <summary>The game's button with a price on it. It only draws: paying is for its owner.</summary>
public class PriceTag : UIButton, ITutorialTarget
{
    PriceView View => Node.Need<PriceView>();

    /// <summary>A price for the player's own wallet, and whether he can pay it now. Without one the button hides.</summary>
    public void Show(Price? price)
    {
        Node.Active = price != null;
        if (price == null)
            return;
        SetPrice(price);
        SetAffordable(DI.Need<Purchases>().CanPay(price));
    }

    public void SetPrice(Price price) =>
        SetPrice(UiConfig.Current.CurrenciesConfig.GetCurrencyView(price.Currency).Needed(), price.Value);

    public void SetPrice(CurrencyView currency, double amount) =>
        View.Show(currency.Icon, AmountUtils.ToExactString(amount));

    public void SetPrice(string text) => View.Show(null, text);

    public void SetPrice(LocalizeKey key) => View.ShowKey($"{key}");

    /// <inheritdoc cref="PriceView.SetAffordable"/>
    public void SetAffordable(bool canPay) => View.SetAffordable(canPay);

    public UIButton GetTriggerTarget(TutorialTriggerKey key) => this;
}
