using System.Text.Json.Nodes;
using Vendral.GameCore.Features.Backend;

namespace Vendral.GameCore.Features.Offers;

/// <summary>What an offer holds for one kind of buyer, and what sells it.</summary>
public class OfferItem(JsonNode json)
{
    public OfferUserType UserType { get; } = OfferBuilder.ReadEnum<OfferUserType>(json.Get("user_type"));

    /// <summary>The name of its <see cref="OfferShopItem"/>; empty for none.</summary>
    public string ShopItemName { get; } = json.Text("offer_name");
    public double? HardPrice { get; } = json.Get("hard_price").AsDouble();
    public IOfferReward? Reward { get; init; }
}

/// <summary>Marks the game's rewards.</summary>
public interface IOfferReward;

/// <summary>One item for each kind of buyer: the first that was added.</summary>
public sealed class OfferItemContainer
{
    readonly List<OfferItem> items = [];

    public IReadOnlyList<OfferItem> Items => items;

    public void Add(OfferItem? item)
    {
        if (item != null && GetByType(item.UserType) == null)
            items.Add(item);
    }

    public OfferItem? GetByType(OfferUserType userType) => items.Find(item => item.UserType == userType);

    public OfferItem? GetByTypeOrDefault(OfferUserType userType) =>
        GetByType(userType) ?? GetByType(OfferUserType.Default);
}

/// <summary>The store's product behind an item.</summary>
public sealed class OfferShopItem(JsonNode json) : TRZAShopItem(json)
{
    public int? MonthCount { get; } = json.Get("month_count").AsInt();
    public float? Discount { get; } = (float?)json.Get("discount").AsDouble();
    public string? ReplacedOfferName { get; } = json.Get("replaced_offer_name").Scalar();
}

/// <summary>The backend's segments by their numbers, and one that stands for all of them.</summary>
public enum OfferUserType
{
    Default = 0,
    Newbie = 1,
    Meanie = 2,
    PoorGuy = 3,
    Minnow = 4,
    Dolphin = 5,
    Whale = 6,
}

public static class OfferPurchaserTypeExtensions
{
    public static OfferUserType ToOfferPurchaserType(this PurchaserType type) => (OfferUserType)type;
}
