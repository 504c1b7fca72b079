using System.Text.Json.Nodes;

namespace Vendral.GameCore.Features.Backend;

/// <summary>The terms of a subscription. Periods are in the store's own code.</summary>
public sealed record SubscriptionAdditionalInfo(
    string SubscriptionPeriod,
    string TrialSubPeriod,
    int IntroductoryPriceNumberOfPeriods,
    double IntroductoryPrice,
    string IntroductoryPriceLocale
)
{
    /// <summary>The period as so many of <see cref="UnitType"/>, from a store that tells it this way; else -1.</summary>
    public int NumberOfUnits { get; init; } = -1;
    public IOSUnitType UnitType { get; init; } = IOSUnitType.None;

    public static SubscriptionAdditionalInfo Read(JsonNode details) =>
        new(
            details.Text("subscriptionPeriod"),
            details.Text("freeTrialPeriod"),
            details.Int("introductoryPriceCycles"),
            details.Double("introductoryPriceAmountMicros") / 1_000_000,
            details.Text("price_currency_code")
        );
}

/// <summary>Days, weeks, months or years.</summary>
public enum IOSUnitType
{
    None = -1,
    D = 0,
    W = 1,
    M = 2,
    Y = 3,
}

/// <summary>A lower price for the first periods of a subscription.</summary>
/// <param name="ParentIAP">The subscription.</param>
/// <param name="IAP">The name by which a purchase asks for this price.</param>
/// <param name="SignedDiscount">The proof for the store that the player may have it.</param>
public sealed record DiscountInfo(
    string ParentIAP,
    string IAP,
    double NumberOfPeriods,
    SubscriptionPeriod SubscriptionPeriod,
    double Price,
    PaymentMode PaymentMode,
    JsonNode? SignedDiscount
);

public enum SubscriptionPeriod
{
    Day = 0,
    Week = 1,
    Month = 2,
    Year = 3,
}

public enum PaymentMode
{
    PayAsYouGo = 0,
    PayUpFront = 1,
    FreeTrial = 2,
}
