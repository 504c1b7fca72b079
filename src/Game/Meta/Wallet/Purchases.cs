using R3;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Wallet;

/// <summary>
/// The one way to pay with what the player keeps between battles. Payment and goods change within one call, and the save
/// follows at the frame's end, so no document holds one without the other. Found in the root "core".
/// </summary>
public sealed class Purchases
{
    readonly MainConfig config = DI.Need<MainConfig>();
    readonly MetaCurrencyManager wallet = DI.Need<MetaCurrencyManager>();
    readonly Subject onReservedChanged = new();

    /// <summary>Crystals that are promised to payments which wait for a server.</summary>
    double reserved;

    public Purchases() => DI.Add(this, "core");

    /// <summary>What the player can pay may have changed.</summary>
    public Observable<Unit> OnChanged => wallet.OnCurrencyUpdated.AsUnitObservable().Merge(onReservedChanged);

    public bool CanPay(Price price) => Missing(price) <= 0;

    /// <summary>How much more the player needs; 0 or less when he has enough.</summary>
    public double Missing(Price price) =>
        price.Value.Value
        + (price.Currency == CurrencyType.Hard ? reserved : 0)
        - wallet.GetCurrency(price.Currency).Value;

    /// <summary>The player is to be asked before he buys it.</summary>
    public bool IsAsked(Purchase purchase) =>
        CanPay(purchase.Price) && (purchase.IsGreat ? config.PurchaseConfirmationEnabled : IsAsked(purchase.Price));

    /// <param name="rule">Null for that of the game itself.</param>
    public bool IsAsked(Price price, IPurchaseConfirmation? rule = null)
    {
        rule ??= config;
        return rule.PurchaseConfirmationEnabled
            && price is { Currency: CurrencyType.Hard, Value.Value: > 0 }
            && (rule.PurchaseConfirmationFrom is not { } from || IsDear(price, from));
    }

    bool IsDear(Price price, DearPrice from)
    {
        var left = -Missing(price);
        return left >= 0 && price.Value >= from.Crystals && price.Value >= from.Share * (left + price.Value.Value);
    }

    /// <summary>Pays and delivers, or changes nothing. Goods that fail on their way cost nothing.</summary>
    public PurchaseResult Buy(Purchase purchase)
    {
        var price = purchase.Price;
        if (price.Value < 0 || !purchase.IsOffered())
            return PurchaseResult.NotOffered;
        if (!CanPay(price) || !wallet.Buy(price, purchase.Target))
            return PurchaseResult.TooExpensive;
        try
        {
            purchase.Deliver();
        }
        catch when (price.Value > 0)
        {
            wallet.AddCurrency(price.Currency, price.Value);
            throw;
        }
        Receipt.Write(purchase.Target, (Receipt.Money(price.Currency), -price.Value));
        return PurchaseResult.Bought;
    }

    public bool TryBuy(Purchase? purchase) => purchase != null && Buy(purchase) == PurchaseResult.Bought;

    /// <summary>Keeps crystals from all other purchases. For <see cref="CrystalPayment"/>, which releases them again.</summary>
    internal bool TryReserve(double crystals)
    {
        if (crystals < 0 || !CanPay(new(CurrencyType.Hard, crystals)))
            return false;
        reserved += crystals;
        onReservedChanged.OnNext();
        return true;
    }

    internal void Release(double crystals)
    {
        reserved = Math.Max(0, reserved - crystals);
        onReservedChanged.OnNext();
    }
}
