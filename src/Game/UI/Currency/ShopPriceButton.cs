using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Currency;

/// <summary>Buys something of the shop that costs game currency, one or several at once.</summary>
public sealed class ShopPriceButton : Component
{
    readonly PriceTag button = null!;
    readonly Subject onPurchased = new();
    Purchase purchase = null!;

    public Price Price => purchase.Price;

    /// <summary>Once for all that one tap bought.</summary>
    public Observable<Unit> OnPurchased => onPurchased;

    public void Init(ShopItemData shopItem, CompositeDisposable disp, int multiplier = 1)
    {
        purchase = DI.Need<ShoppingManager>().Offer(shopItem, multiplier);
        button.OnClick.Subscribe(_ => Buy().Forget()).AddTo(disp);
        DI.Need<Purchases>().OnChanged.Subscribe(_ => button.Show(Price)).AddTo(disp);
        button.Show(Price);
    }

    async Task Buy()
    {
        if (await Checkout.Buy(purchase, Node))
            onPurchased.OnNext();
    }
}
