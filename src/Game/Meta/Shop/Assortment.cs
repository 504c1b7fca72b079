using Vendral.Game.Data;

namespace Vendral.Game.Meta.Shop;

/// <summary>Sorts the shop's items by their first award. All keep the order of the balance file.</summary>
public static class Assortment
{
    public static List<ShopItem> Packs(this IEnumerable<ShopItem> items, CurrencyType currency) =>
        [.. items.Where(item => item.Goods().CurrencyOf() == currency)];

    public static List<ShopItem> Chests(this IEnumerable<ShopItem> items) =>
        [.. items.Where(item => item.Goods() is ChestReward)];

    /// <summary>Null for what is no pack.</summary>
    public static BaseReward? Goods(this ShopItem item) =>
        item.Data.ItemType == ShopItemType.Pack ? item.Data.Awards.FirstOrDefault() : null;

    public static CurrencyType CurrencyOf(this BaseReward? reward) =>
        reward switch
        {
            CurrencyReward money => money.Currency,
            SoftCurrencyReward => CurrencyType.Soft,
            _ => CurrencyType.None,
        };
}
