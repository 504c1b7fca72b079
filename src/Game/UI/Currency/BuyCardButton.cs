using Vendral.Game.Meta.Wallet;

namespace Vendral.Game.UI.Currency;

/// <summary>The price of a card.</summary>
public sealed class BuyCardButton : PriceTag
{
    public void Init(CurrencyView view, Price price) => SetPrice(view, price.Value);
}
