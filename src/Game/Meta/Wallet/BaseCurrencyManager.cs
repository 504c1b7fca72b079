using R3;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Wallet;

/// <summary>A wallet: what is in it, and what it can pay.</summary>
public abstract class BaseCurrencyManager
{
    readonly Subject<CurrencyType> onCurrencyUpdated = new();
    readonly Subject<(CurrencyType Type, double Amount)> onAddCurrency = new();

    public Observable<CurrencyType> OnCurrencyUpdated => onCurrencyUpdated;
    public Observable<(CurrencyType Type, double Amount)> OnAddCurrency => onAddCurrency;

    public abstract bool HasCurrency(CurrencyType type);

    /// <summary>0 for what the wallet does not hold.</summary>
    public abstract PDouble GetCurrency(CurrencyType type);

    /// <summary>What the last change added.</summary>
    public abstract PDouble GetDiffByOld(CurrencyType type);

    public abstract PDouble GetOldCurrency(CurrencyType type);

    public virtual bool CanBuy(Price price) =>
        HasCurrency(price.Currency) && price.Value <= GetCurrency(price.Currency);

    /// <summary>Pays, or answers false and changes nothing.</summary>
    /// <param name="source">What the money is for, as statistics call it.</param>
    public abstract bool Buy(Price price, string source);

    public abstract bool AddCurrency(CurrencyType type, PDouble value);

    protected void TellUpdated(CurrencyType type) => onCurrencyUpdated.OnNext(type);

    protected void TellAdded(CurrencyType type, double amount) => onAddCurrency.OnNext((type, amount));
}
