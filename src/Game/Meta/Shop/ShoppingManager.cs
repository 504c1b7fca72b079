using System.Globalization;
using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Analytics;

namespace Vendral.Game.Meta.Shop;

/// <summary>The player's purse. Screens only read it: they pay through the purchases and are paid by the granter.</summary>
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
        Statistics(type)?.AddCurrency($"{type}", Whole(GetCurrencyValue(type)), Whole(amount));
        // a battle earns in every other frame
        currencies.SaveSoon();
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
        Statistics(type)?.SpendCurrency($"{type}", Whole(GetCurrencyValue(type)), Whole(amount));
        currencies.ForceSave();
        Set(type, GetCurrencyValue(type) - amount);
        return true;
    }

    /// <summary>Takes all that there is, and adds the amount.</summary>
    public void ReplaceCurrency(CurrencyType type, PDouble amount)
    {
        TakeCurrency(type, GetCurrencyValue(type));
        AddCurrency(type, amount);
    }

    /// <summary>An item of the shop that costs game currency, one or several at once.</summary>
    public Purchase Offer(ShopItemData item, int count = 1) =>
        new(
            new(item.CurrencyType, item.Price * count),
            item.Name?.ToLowerInvariant() ?? "",
            () =>
            {
                for (var i = 0; i < count; i++)
                    ShopItemPurchased(item);
            }
        );

    /// <summary>Grants what is in a pack that is paid for.</summary>
    public void ShopItemPurchased(ShopItemData item)
    {
        if (item.ItemType == ShopItemType.Pack)
            DI.Need<Granter>().Grant(RewardCause.Shop, item.Awards);
    }

    /// <summary>Only crystals are followed change by change.</summary>
    static AnalyticsFeature? Statistics(CurrencyType type) =>
        type == CurrencyType.Hard ? VNGC.Features.Analytics() : null;

    static string Whole(double amount) => amount.ToString("N0", CultureInfo.InvariantCulture);

    void Set(CurrencyType type, PDouble value)
    {
        currencies.SetCurrency(type, value);
        onCurrencyUpdate.OnNext(type);
    }
}
