using R3;
using Vendral.Game.App;
using Vendral.Game.Meta.Shop;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.Store;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Currency;

/// <summary>Buys something for money. The goods are granted before it tells, so its owner only animates.</summary>
public sealed class RealButton : Component
{
    const char RoubleSign = '₽';

    readonly UIButton button = null!;
    readonly Label valueText = null!;
    readonly Node loadingState = null!;

    /// <summary>The price before the sale, struck through.</summary>
    readonly Node oldPrice = null!;
    readonly Label oldPriceText = null!;
    readonly Subject onPurchased = new();
    readonly Subject onPurchaseFailed = new();
    readonly PurchaseFlow flow;
    TRZAShopItem? shopItem;
    string? additionalInfo;
    float sale;

    public RealButton() => flow = new(ShowLoading);

    public Observable<Unit> OnPurchased => onPurchased;

    /// <summary>Also when the player cancelled.</summary>
    public Observable<Unit> OnPurchaseFailed => onPurchaseFailed;

    /// <summary>Each time that it is shown.</summary>
    /// <param name="additionalInfo">Comes back with the delivery.</param>
    /// <param name="sale">The old price is so many times the present one.</param>
    public void Init(TRZAShopItem shopItem, string? additionalInfo = null, float sale = 1)
    {
        this.shopItem?.OnUpdated -= ShowPrice;
        (this.shopItem, this.additionalInfo, this.sale) = (shopItem, additionalInfo, sale);
        shopItem.OnUpdated += ShowPrice;
        Node.Need<MoneyPrice>().Item = shopItem;
        ShowPrice();
    }

    protected override void Created()
    {
        Own(button.OnClick.Subscribe(() => Buy().Forget()));
        LocalizationFeature.OnLocalizeEvent += ShowPrice;
    }

    protected override void Destroyed()
    {
        shopItem?.OnUpdated -= ShowPrice;
        LocalizationFeature.OnLocalizeEvent -= ShowPrice;
    }

    /// <summary>A price in roubles is written with their letters, "RUB".</summary>
    static string Printable(string price) =>
        price.Contains(RoubleSign)
            ? $"{string.Concat(price.Where(c => char.IsNumber(c) || c is '.' or ','))} RUB"
            : price;

    void ShowPrice()
    {
        if (shopItem == null)
            return;
        var price = Printable(shopItem.LocalizedPrice);
        valueText.Text =
            shopItem.Type == ProductType.Subscription
                ? $"{price} {VNGC.Localization.Get(LocalizeKeys.perMonth)}"
                : price;
        oldPrice.Active = sale > 1;
        oldPriceText.Text = Printable(shopItem.ReplaceLocalizedPriceWithMultiplier(sale));
    }

    async Task Buy()
    {
        if (shopItem is not { } item || flow.IsLoading)
            return;
        var result = await flow.Run(() => DI.Need<ShoppingManager>().BuyShopItem(item, additionalInfo));
        if (!Gone)
            (result.Success ? onPurchased : onPurchaseFailed).OnNext();
    }

    /// <summary>The cover goes even when the delivery has taken the button away.</summary>
    void ShowLoading(bool isLoading)
    {
        var router = DI.Need<IRouter>();
        (isLoading ? router.ShowLoadingScreen(LoadingScreenKeys.shop) : router.CancelLoadingScreen()).Forget();
        if (!Gone)
            (valueText.Node.Active, loadingState.Active) = (!isLoading, isLoading);
    }
}
