using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Currency;

/// <summary>A button that names a price and leaves the paying to its owner.</summary>
public sealed class PriceTag : UIButton
{
    readonly CurrencyItem currencyItem = null!;

    /// <summary>Seen behind a price that the player cannot pay.</summary>
    readonly Node priceBackground = null!;

    /// <summary>Without a price it hides.</summary>
    public void Show(Price? price)
    {
        Node.Active = price != null;
        if (price == null)
            return;
        var views = UiConfig.Current.CurrenciesConfig;
        currencyItem.Init(views.GetCurrencyView(price.Currency).Needed(), price.Value);
        priceBackground.Active = !DI.Need<Purchases>().CanPay(price);
    }
}
