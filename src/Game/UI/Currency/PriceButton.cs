using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Currency;

/// <summary>
/// Takes its price from the player's purse; its owner then does what was paid for. It can always be tapped: a price that
/// is too high only looks different, and leads to where there is more.
/// </summary>
public sealed class PriceButton : Component
{
    const string UnknownTargetKey = "Unknown";

    readonly UIButton button = null!;
    readonly CurrencyItem currencyItem = null!;

    /// <summary>Stands in place of a price of nothing.</summary>
    readonly UIText? freeText;
    readonly Panel? background;
    readonly List<PriceButtonParam> buttonParam = [];

    readonly LazyInject<IRouter> router = new();
    readonly LazyInject<AnalyticsManager> analytics = new();
    readonly Subject onSuccess = new();
    readonly Subject onFail = new();
    ShoppingManager shoppingManager = null!;
    Price? price;
    string target = UnknownTargetKey;
    bool isSubscribe;
    bool isActive;

    /// <summary>It is paid.</summary>
    public Observable<Unit> OnSuccess => onSuccess;
    public Observable<Unit> OnFail => onFail;

    /// <summary>Each time that it is shown, and for each new price.</summary>
    /// <param name="target">What crystals are spent on, as statistics call it.</param>
    public void Init(ShoppingManager shoppingManager, CurrenciesViewConfig viewConfig, Price? price, string? target)
    {
        (this.shoppingManager, this.price, isActive) = (shoppingManager, price, true);
        this.target = string.IsNullOrEmpty(target) ? UnknownTargetKey : target;
        var isFree = freeText != null && (price == null || price.Value <= 0);
        freeText?.Node.Active = isFree;
        currencyItem.Node.Active = !isFree;
        if (!isFree && price != null)
            currencyItem.Init(viewConfig.GetCurrencyView(price.Currency).Needed(), price.Value);
        UpdatePrice();
        if (isSubscribe)
            return;
        isSubscribe = true;
        Own(shoppingManager.OnCurrencyUpdate.Where(_ => isActive).Subscribe(_ => UpdatePrice()));
        Own(button.OnClick.Where(_ => isActive).Subscribe(_ => Pay()));
    }

    /// <summary>Shows whether a price, or its own, can be paid.</summary>
    public void UpdatePrice(Price? price = null)
    {
        if ((price ?? this.price) is { } shown)
            SetState(CanPay(shown) ? PriceButtonState.Enable : PriceButtonState.Disable);
    }

    /// <summary>Deaf until the next <see cref="Init"/>.</summary>
    public void Disable() => isActive = false;

    bool CanPay(Price price) => shoppingManager.AvailableCurrency(price.Currency, price.Value);

    void Pay()
    {
        if (price != null && !CanPay(price))
        {
            router.Value.OfferCurrency(price, Node);
            onFail.OnNext();
            return;
        }
        if (price != null && price.Value > 0)
        {
            shoppingManager.TakeCurrency(price.Currency, price.Value);
            if (price.Currency == CurrencyType.Hard)
                analytics.Value.ReportCrystalsSpend(target);
        }
        onSuccess.OnNext();
    }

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
