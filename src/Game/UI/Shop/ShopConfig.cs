using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Shop;

/// <summary>What the shop's goods look like. What they cost stands in the balance file of the same name.</summary>
public sealed class ShopConfig
{
    public enum ItemType
    {
        Shop = 0,
    }

    /// <summary>Those of the running game.</summary>
    public static ItemsConfig Looks => UiConfig.Current.ShopConfig.GetInstance(ItemType.Shop).Needed();

    Task? preload;

    public IReadOnlyList<ItemsConfig> Items { get; init; } = [];

    public ItemsConfig? GetInstance(ItemType itemType) => Items.FirstOrDefault(items => items.ItemType == itemType);

    /// <summary>Bakes the pictures on the cards of packs, once, so that the first window that sells them waits for none.</summary>
    public Task Preload() =>
        preload ??= Task.WhenAll(Items.SelectMany(items => items.IconConfigs).Select(step => step.Icon.LoadAsync()));
}

public sealed class ItemsConfig : ScriptableEntity
{
    public ShopConfig.ItemType ItemType { get; init; }
    public IReadOnlyList<ItemCurrencyConfig> CurrencyConfigs { get; init; } = [];
    public IReadOnlyList<OfferStyleConfig> OfferStyleConfigs { get; init; } = [];
    public IReadOnlyList<MiniOfferStyleConfig> MiniOfferStyleConfigs { get; init; } = [];
    public IReadOnlyList<FreeItemConfig> FreeItemShopConfigs { get; init; } = [];
    public IReadOnlyList<IconConfig> IconConfigs { get; init; } = [];

    /// <summary>The card of all chests.</summary>
    public AddressableGameObject ChestItem { get; init; } = new("");

    public ItemCurrencyConfig? GetCurrencyConfig(CurrencyType currencyType) =>
        CurrencyConfigs.FirstOrDefault(config => config.CurrencyType == currencyType);

    /// <summary>A new card for a pack. Null, with a line in the log, where there is no template for it.</summary>
    public ShopCardItem? GetInstance(BaseReward? goods, Node parent)
    {
        var template = goods is ChestReward ? ChestItem : GetCurrencyConfig(goods.CurrencyOf())?.CurrencyItem;
        if (template?.Exists() == true)
            return Templates.Build<ShopCardItem>(template.AssetGUID, parent);
        DebugUtils.Error(nameof(ItemsConfig), $"not found {template?.AssetGUID ?? $"{goods.CurrencyOf()}"}");
        return null;
    }

    public FreeItemConfig? GetFreeConfig(FreeRewardType rewardType) =>
        FreeItemShopConfigs.FirstOrDefault(config => config.RewardType == rewardType);

    public OfferStyleConfig? GetOfferStyleConfig(string id) =>
        OfferStyleConfigs.FirstOrDefault(style => style.Id == id);

    public MiniOfferStyleConfig? GetMiniOfferStyleConfig(string id) =>
        MiniOfferStyleConfigs.FirstOrDefault(style => style.Id == id);

    /// <summary>The highest step that the value reaches; of two equal ones the later.</summary>
    public AddressableSprite? GetIcon(RewardType rewardType, int subType, double preferableValue) =>
        IconConfigs
            .Where(step => step.RewardType == rewardType && step.SubType == subType)
            .Where(step => step.PreferableValue <= preferableValue && step.Icon.Exists())
            .OrderBy(step => step.PreferableValue)
            .LastOrDefault()
            ?.Icon;

    /// <summary>Gold is measured by its worth in crystals, so that its heaps stay the same in all acts.</summary>
    public AddressableSprite? GetIcon(BaseReward reward) =>
        reward switch
        {
            CurrencyReward money => GetIcon(RewardType.Currency, (int)money.Currency, money.Amount),
            SoftCurrencyReward gold => GetIcon(RewardType.SoftCurrency, 0, gold.Amount),
            _ => null,
        };
}

/// <summary>The card of a currency's packs, and what is said to a player who lacks it.</summary>
public sealed class ItemCurrencyConfig : ScriptableEntity
{
    public CurrencyType CurrencyType { get; init; }
    public AddressableGameObject CurrencyItem { get; init; } = new("");
    public LocalizeKey TitleKey { get; init; } = new();

    /// <summary>Gets the name of the currency as {0}.</summary>
    public LocalizeKey DescKey { get; init; } = new();
}

public sealed class FreeItemConfig : ScriptableEntity
{
    public FreeRewardType RewardType { get; init; }
    public AddressableGameObject Go { get; init; } = new("");
}

/// <summary>The picture of a reward from some size on.</summary>
public sealed class IconConfig : ScriptableEntity
{
    readonly AddressableSprite icon = new("");

    public RewardType RewardType { get; init; }

    /// <summary>The number of the currency, for a reward of one.</summary>
    public int SubType { get; init; }
    public float PreferableValue { get; init; }
    public AddressableSprite Icon => icon.TransientInstance;
}

/// <summary>The look that an offer names by its id.</summary>
public sealed class OfferStyleConfig : ScriptableEntity
{
    public AddressableSprite? BackgroundImage { get; init; }
    public AddressableSprite? MiniBackgroundImage { get; init; }
    public AddressableSprite? OfferIcon { get; init; }
    public Colour OfferNameTextColor { get; init; } = Colour.White;
    public Colour OfferDescTextColor { get; init; } = Colour.White;
    public AddressableGameObject? AlertBackgroundContainer { get; init; }
}

public sealed class MiniOfferStyleConfig : ScriptableEntity
{
    public AddressableGameObject OfferStyleTemplate { get; init; } = new("");
}
