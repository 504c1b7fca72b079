using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Shop;

/// <summary>The player's purse.</summary>
public sealed class ShoppingManager
{
    readonly CurrenciesState currencies;
    readonly Subject<CurrencyType> onCurrencyUpdate = new();

    public ShoppingManager(CurrenciesState currencies)
    {
        this.currencies = currencies;
        DI.Add(this, "core");
    }

    /// <summary>Told after every change.</summary>
    public Observable<CurrencyType> OnCurrencyUpdate => onCurrencyUpdate;

    public bool HasCurrency(CurrencyType type) => currencies.Currencies.ContainsKey(type);

    public PDouble GetCurrencyValue(CurrencyType type) => currencies.GetCurrency(type);

    public bool AvailableCurrency(CurrencyType type, PDouble amount) => amount <= GetCurrencyValue(type);

    public PDouble GetOldValue(CurrencyType type) => currencies.PrevValuesCurrencies.GetValueOrDefault(type);

    /// <summary>By how much the last change changed it.</summary>
    public PDouble GetChangeValue(CurrencyType type) =>
        currencies.PrevValuesCurrencies.ContainsKey(type) ? GetCurrencyValue(type) - GetOldValue(type) : 0;

    /// <summary>False for amounts that are none.</summary>
    public bool AddCurrency(CurrencyType type, PDouble amount)
    {
        if (!double.IsFinite(amount) || amount <= 0)
        {
            DebugUtils.Warning(nameof(ShoppingManager), $"Corrupted value on adding currency of type {type}");
            return false;
        }
        Set(type, GetCurrencyValue(type) + amount);
        return true;
    }

    /// <summary>Whoever calls has asked whether there is so much.</summary>
    public bool TakeCurrency(CurrencyType type, PDouble amount)
    {
        if (!double.IsFinite(amount) || amount < 0)
        {
            DebugUtils.Warning(nameof(ShoppingManager), $"Corrupted value on taking currency of type {type}");
            return false;
        }
        Set(type, GetCurrencyValue(type) - amount);
        return true;
    }

    /// <summary>Grants what is in a pack that is paid for, all but its chests: whoever sold those opens them.</summary>
    public void ShopItemPurchased(ShopItemData item)
    {
        if (item.ItemType == ShopItemType.Pack)
            foreach (var award in item.Awards)
                if (award is not (null or ChestReward))
                    DI.Need<RewardsManager>().TakeReward(award);
    }

    void Set(CurrencyType type, PDouble value)
    {
        currencies.SetCurrency(type, value);
        currencies.ForceSave();
        onCurrencyUpdate.OnNext(type);
    }
}
