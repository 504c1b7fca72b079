using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Currency;

/// <summary>A row of currencies that follows one or more wallets.</summary>
public class CurrencyContainer : Component
{
    readonly Node currencyItemTemplate = null!;
    readonly Subject onChangeValue = new();
    CurrencyType[] currencyTypes = [];
    BaseCurrencyManager[] currencyManagers = [];

    /// <summary>Raised after amounts changed.</summary>
    public Observable<Unit> OnChangeValue => onChangeValue;

    /// <summary>What is shown, in this order.</summary>
    public IReadOnlyList<CurrencyType> CurrencyTypes => currencyTypes;

    /// <summary>One for each shown currency, and spare ones behind them.</summary>
    protected List<CurrencyItem> CurrencyItems { get; } = [];
    protected CurrenciesViewConfig Config { get; private set; } = null!;

    protected bool IsInitialized => currencyManagers.Length > 0;

    /// <summary>What one <see cref="Init"/> follows.</summary>
    protected CompositeDisposable Disp { get; private set; } = new();

    /// <summary>Each time that the screen is opened. A currency is read from the first wallet that has it.</summary>
    public virtual void Init(CurrenciesViewConfig config, params BaseCurrencyManager[] currencyManagers)
    {
        Disp.Dispose();
        Disp = new();
        Config = config;
        this.currencyManagers = currencyManagers;
        SetCurrenciesTypes(currencyTypes);
        foreach (var manager in currencyManagers)
            Disp.Add(manager.OnCurrencyUpdated.Subscribe(UpdateCurrency));
    }

    public virtual void SetCurrenciesTypes(params CurrencyType[] currencyTypes)
    {
        this.currencyTypes = currencyTypes;
        while (CurrencyItems.Count < currencyTypes.Length)
            CurrencyItems.Add(AddItem());
        for (var i = 0; i < CurrencyItems.Count; i++)
        {
            var isShown = i < currencyTypes.Length;
            CurrencyItems[i].Node.Active = isShown;
            if (isShown)
                CurrencyItems[i].Init(Config.GetCurrencyView(currencyTypes[i]).Needed(), GetCurrency(currencyTypes[i]));
        }
        onChangeValue.OnNext();
    }

    public virtual void UpdateCurrency(CurrencyType type)
    {
        if (FindItem(type) is not { } item)
            return;
        item.Value = GetCurrency(type);
        onChangeValue.OnNext();
    }

    /// <summary>The screen hides.</summary>
    public virtual void Disable() { }

    protected virtual CurrencyItem? FindItem(CurrencyType type) =>
        CurrencyItems.Find(i => i.Type == type && i.Node.Active);

    protected BaseCurrencyManager? FindCurrencyManager(CurrencyType type) =>
        Array.Find(currencyManagers, m => m.HasCurrency(type));

    /// <summary>0 where no wallet has it.</summary>
    protected PDouble GetCurrency(CurrencyType type) => FindCurrencyManager(type)?.GetCurrency(type) ?? 0;

    protected CurrencyItem AddItem()
    {
        var item = currencyItemTemplate.Copy(Node).Need<CurrencyItem>();
        item.IsBalance = true;
        return item;
    }

    protected override void Destroyed() => Disp.Dispose();
}
