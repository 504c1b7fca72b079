using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Backend;

/// <summary>A product of the store.</summary>
public class PurchaseTRZAItem
{
    public PurchaseTRZAItem() { }

    public PurchaseTRZAItem(JsonNode json)
    {
        Type = json.Kind<ProductType>("product_type");
        IapName = json.Text("iap");
        InternalIosIapName = json.Text("iap_ios");
        InternalAndroidIapName = json.Text("iap_android");
        DollarEquivalent = json.Double("equivalent");
        DefaultPrice = json.Text("default_price");
        OfferId = json.Get("offer_id").Scalar();
    }

    /// <summary>The store has told its price and title.</summary>
    public event Block? OnUpdated;

    public ProductType Type { get; init; }
    public string IapName { get; init; } = "";

    /// <summary>Empty where that store knows it by <see cref="IapName"/>, too.</summary>
    public string InternalIosIapName { get; init; } = "";

    /// <inheritdoc cref="InternalIosIapName"/>
    public string InternalAndroidIapName { get; init; } = "";

    /// <summary>Its price for statistics.</summary>
    public double DollarEquivalent { get; init; }

    /// <summary>Shown until the store has answered.</summary>
    public string DefaultPrice { get; init; } = "";
    public string? OfferId { get; init; }

    /// <summary>The key of the text that names the goods at the till.</summary>
    public string TitleKey
    {
        get => field ?? $"STORE_ITEM_{IapName.ToUpperInvariant()}";
        init;
    }

    /// <summary>The picture beside that name.</summary>
    public string Icon { get; init; } = "art/icons#gift";

    public string LocalizedTitle { get; private set; } = "";
    public string LocalizedCurrency { get; private set; } = "";
    public string InternalLocalizedPrice { get; private set; } = "";
    public SubscriptionAdditionalInfo? SubInfo { get; private set; }

    public string LocalizedPrice => InternalLocalizedPrice.Length > 0 ? InternalLocalizedPrice : DefaultPrice;

    public void Update(ProductMetadata metadata, SubscriptionAdditionalInfo? subInfo = null)
    {
        (LocalizedCurrency, InternalLocalizedPrice, LocalizedTitle) = metadata;
        SubInfo = subInfo;
        OnUpdated.SafeInvoke();
    }
}

/// <summary>A product that the game sells. All of them share one range of ids.</summary>
public class TRZAShopItem : PurchaseTRZAItem
{
    public TRZAShopItem() { }

    public TRZAShopItem(JsonNode json)
        : base(json) => (Id, Name) = (json.Int("id"), json.Text("name"));

    public int Id { get; init; }
    public string Name { get; init; } = "";
}

public enum ProductType
{
    Consumable = 0,
    NonConsumable = 1,
    Subscription = 2,
}

public readonly record struct ProductMetadata(
    string IsoCurrencyCode,
    string LocalizedPriceString,
    string LocalizedTitle
);
