using System.Globalization;
using System.Text.Json.Serialization;
using Vendral.GameCore.Features.Backend;

namespace Vendral.Game.Data;

public sealed class ShopConfig : Config<ShopConfig>
{
    [JsonPropertyName("shopItems")]
    public List<ShopItemData> ShopItems { get; set; } = [];

    /// <summary>No longer on any shelf, but who has paid for them still gets them.</summary>
    public List<ShopItemData> Withdrawn { get; set; } = [];
    public FreeShopConfig FreeShopItems { get; set; } = new();
}

public enum ShopItemType
{
    Pack = 0,
    Offer = 1,
    Subscription = 2,
}

/// <summary>Something on sale. It awards either chests, and then for game currency, or other things.</summary>
public sealed class ShopItemData
{
    public int id { get; set; } = -1;
    public ProductType ProductType { get; set; }

    [JsonPropertyName("type")]
    public ShopItemType ItemType { get; set; }

    /// <summary>The store's name of the product.</summary>
    public string? Iap { get; set; }

    [JsonPropertyName("iap_ios")]
    public string? IosIap { get; set; }

    [JsonPropertyName("iap_android")]
    public string? AndroidIap { get; set; }
    public string? Name { get; set; }

    /// <summary>Bought with real money.</summary>
    [JsonPropertyName("real_on")]
    public bool RealPurchaseOn { get; set; }

    /// <summary>Its picture at the till.</summary>
    public string? Icon { get; set; }

    /// <summary>Its worth in dollars.</summary>
    public double Equivalent { get; set; }

    /// <summary>Dollars, until the store tells its own price.</summary>
    public double DefaultPrice { get; set; }
    public CurrencyType CurrencyType { get; set; } = CurrencyType.Hard;
    public int Price { get; set; }
    public List<BaseReward?> Awards { get; set; } = [];

    /// <summary>False for what gives nothing, or something of a kind that only a newer version of the game has.</summary>
    public bool IsWhole =>
        ItemType == ShopItemType.Subscription
        || ItemType == ShopItemType.Pack && Awards.Count > 0 && !Awards.Contains(null);

    /// <param name="icon">At the till, for goods that are not the shop's.</param>
    public ShopItem GetTRZAItem(string? icon = null) =>
        new(this)
        {
            Id = id,
            Name = Name ?? "",
            Type = ProductType,
            DollarEquivalent = Equivalent,
            DefaultPrice = string.Create(CultureInfo.InvariantCulture, $"${DefaultPrice}"),
            IapName = Iap ?? "",
            InternalIosIapName = IosIap ?? "",
            InternalAndroidIapName = AndroidIap ?? "",
            Icon = icon ?? Icon ?? (ItemType == ShopItemType.Subscription ? "art/icons#crown" : "art/icons#crystal"),
        };
}

/// <summary>What the player gives for a reward of the shop: an advertisement's time, nothing, or his subscription.</summary>
public enum FreeRewardType
{
    Ads = 0,
    Free = 1,
    Pro = 2,
}

/// <summary>What the shop gives away, one reward of each list at a time.</summary>
public sealed class FreeShopConfig
{
    /// <summary>Seconds until the next one.</summary>
    public long TimeReset { get; set; }

    /// <summary>Star cards come only when the watch posts are open, and for heroes that the player has.</summary>
    public bool OnlyUseful { get; set; }

    /// <summary>For watching an advertisement.</summary>
    public List<FreeShopItemConfig> AdsItems { get; set; } = [];
    public List<FreeShopItemConfig> Items { get; set; } = [];

    /// <summary>For subscribers.</summary>
    public List<FreeShopItemConfig> SubItems { get; set; } = [];

    public IEnumerable<FreeShopItemConfig> GetConfigs(FreeRewardType kind) =>
        (
            kind switch
            {
                FreeRewardType.Ads => AdsItems,
                FreeRewardType.Free => Items,
                _ => SubItems,
            }
        ).OfType<FreeShopItemConfig>();
}

public sealed class FreeShopItemConfig
{
    public string Id { get; set; } = "";
    public BaseReward? Award { get; set; }

    /// <summary>How likely it is among the others.</summary>
    public float Weights { get; set; }
}
