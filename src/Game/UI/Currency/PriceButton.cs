using R3;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Currency;

/// <summary>
/// Shows a purchase and has it bought. It can always be tapped: a price that
/// is too high only looks different, and leads to where there is more.
/// </summary>
public sealed class PriceButton : Component
{
    readonly PriceTag button = null!;

    /// <summary>Stands in place of a price of nothing.</summary>
    readonly LocalizeKey freeText = new();

    readonly LazyInject<Purchases> purchases = new();
    readonly Subject onSuccess = new();
    readonly Subject onFail = new();
    Purchase purchase = null!;
    bool isSubscribe;
    bool isActive;

    /// <summary>It is paid and delivered.</summary>
    public Observable<Unit> OnSuccess => onSuccess;
    public Observable<Unit> OnFail => onFail;

    /// <summary>Each time that it is shown, and for each new price.</summary>
    public void Init(CurrenciesViewConfig viewConfig, Purchase purchase)
    {
        (this.purchase, isActive) = (purchase, true);
        var price = purchase.Price;
        if (price.Value <= 0)
            button.SetPrice(freeText);
        else
            button.SetPrice(viewConfig.GetCurrencyView(price.Currency).Needed(), price.Value);
        UpdatePrice();
        if (isSubscribe)
            return;
        isSubscribe = true;
        Own(purchases.Value.OnChanged.Where(_ => isActive).Subscribe(_ => UpdatePrice()));
        Own(button.OnClick.Where(_ => isActive).Subscribe(_ => Pay().Forget()));
    }

    /// <summary>Shows whether a price, or its own, can be paid.</summary>
    public void UpdatePrice(Price? price = null) =>
        button.SetAffordable(purchases.Value.CanPay(price ?? purchase.Price));

    /// <summary>Deaf until the next <see cref="Init"/>.</summary>
    public void Disable() => isActive = false;

    async Task Pay() => (await Checkout.Buy(purchase, Node) ? onSuccess : onFail).OnNext();
}
