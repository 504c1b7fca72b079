using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Currency;

/// <summary>
/// Shows a purchase and has it bought. It can always be tapped: a price that
/// is too high only looks different, and leads to where there is more.
/// </summary>
public sealed class PriceButton : Component
{
    readonly UIButton button = null!;
    readonly CurrencyItem currencyItem = null!;

    /// <summary>Stands in place of a price of nothing.</summary>
    readonly UIText? freeText;
    readonly Panel? background;
    readonly List<PriceButtonParam> buttonParam = [];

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
        var isFree = freeText != null && price.Value <= 0;
        freeText?.Node.Active = isFree;
        currencyItem.Node.Active = !isFree;
        if (!isFree)
            currencyItem.Init(viewConfig.GetCurrencyView(price.Currency).Needed(), price.Value);
        UpdatePrice();
        if (isSubscribe)
            return;
        isSubscribe = true;
        Own(purchases.Value.OnChanged.Where(_ => isActive).Subscribe(_ => UpdatePrice()));
        Own(button.OnClick.Where(_ => isActive).Subscribe(_ => Pay()));
    }

    /// <summary>Shows whether a price, or its own, can be paid.</summary>
    public void UpdatePrice(Price? price = null) =>
        SetState(purchases.Value.CanPay(price ?? purchase.Price) ? PriceButtonState.Enable : PriceButtonState.Disable);

    /// <summary>Deaf until the next <see cref="Init"/>.</summary>
    public void Disable() => isActive = false;

    void Pay() => (Checkout.Buy(purchase, Node) ? onSuccess : onFail).OnNext();

    void SetState(PriceButtonState state)
    {
        if (buttonParam.Find(p => p.State == state) is not { } look)
        {
            DebugUtils.Log(nameof(PriceButton), $"EXCEPTION. SetState param is null. Scene stack trace: {Node.Path}");
            return;
        }
        background?.Style = look.Background;
        currencyItem.TextStyle = look.Text;
    }
}

public enum PriceButtonState
{
    /// <summary>The player cannot pay.</summary>
    Disable = 0,
    Enable = 1,
}

/// <summary>The look of a price button in one state.</summary>
public sealed class PriceButtonParam
{
    public PriceButtonState State { get; init; }
    public Style Background { get; init; } = null!;
    public TextStyle Text { get; init; } = null!;
}
