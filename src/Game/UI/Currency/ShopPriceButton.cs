using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Currency;

/// <summary>Buys something of the shop that costs game currency, one or several at once.</summary>
public sealed class ShopPriceButton : Component
{
    readonly PriceTag button = null!;
    readonly LazyInject<ShoppingManager> shoppingManager = new();
    readonly LazyInject<MetaCurrencyManager> currencyManager = new();
    readonly LazyInject<IRouter> router = new();
    readonly Subject onPurchased = new();
    ShopItemData shopItem = null!;
    int multiplier;

    public Price Price => new(shopItem.CurrencyType, shopItem.Price * multiplier);

    /// <summary>Once for all that one tap bought. Chests are for its owner to make and open.</summary>
    public Observable<Unit> OnPurchased => onPurchased;

    public void Init(ShopItemData shopItem, CompositeDisposable disp, int multiplier = 1)
    {
        (this.shopItem, this.multiplier) = (shopItem, multiplier);
        button.OnClick.Subscribe(_ => Buy()).AddTo(disp);
        currencyManager.Value.OnCurrencyUpdated.Subscribe(_ => button.Show(Price)).AddTo(disp);
        button.Show(Price);
    }

    void Buy()
    {
        if (!currencyManager.Value.Buy(Price, shopItem.Name?.ToLowerInvariant() ?? ""))
        {
            router.Value.OfferCurrency(Price, Node);
            return;
        }
        for (var i = 0; i < multiplier; i++)
            shoppingManager.Value.ShopItemPurchased(shopItem);
        onPurchased.OnNext();
    }
}
