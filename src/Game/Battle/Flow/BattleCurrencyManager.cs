using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Flow;

/// <summary>The wallet of what is earned and spent inside one battle.</summary>
public sealed class BattleCurrencyManager : BaseCurrencyManager
{
    readonly CurrenciesConfig config = DI.Need<HubConfig>().CurrenciesConfig;
    readonly Dictionary<CurrencyType, PDouble> currencies = [];

    public BattleCurrencyManager()
    {
        DI.Add(this, "core");
        DebugUtils.Log(nameof(BattleCurrencyManager), "Initialized");
    }

    /// <summary>Each battle begins with the same amount.</summary>
    public void Init()
    {
        currencies.Clear();
        currencies[CurrencyType.Battle] = config.GetStartBattleCurrency(CurrencyType.Battle);
    }

    public override bool HasCurrency(CurrencyType type) => currencies.ContainsKey(type);

    public override PDouble GetCurrency(CurrencyType type) => currencies.GetValueOrDefault(type);

    public override PDouble GetDiffByOld(CurrencyType type) => 0;

    public override PDouble GetOldCurrency(CurrencyType type) => 0;

    public override bool Buy(Price price, string source)
    {
        if (!CanBuy(price))
            return false;
        Set(price.Currency, GetCurrency(price.Currency) - price.Value);
        return true;
    }

    public override bool AddCurrency(CurrencyType type, PDouble value)
    {
        Set(type, GetCurrency(type) + value);
        TellAdded(type, value);
        return true;
    }

    void Set(CurrencyType type, PDouble value)
    {
        currencies[type] = value;
        TellUpdated(type);
    }
}
