using R3;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Shared;

namespace Vendral.Game.UI.Currency;

/// <summary>A button with a price on it.</summary>
public sealed class BuyCardButton : Component
{
    readonly UIButton button = null!;
    readonly CurrencyItem currencyItem = null!;

    public Observable<Unit> Click => button.OnClick;

    public void Init(CurrencyView view, Price price) => currencyItem.Init(view, price.Value);
}
