using System.Text.Json.Serialization;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Backend;

public enum PurchaserType
{
    NEWBIE = 1,
    MEANIE = 2,
    POORGUY = 3,
    MINNOW = 4,
    DOLPHIN = 5,
    WHALE = 6,
}

/// <summary>Sorts players by their largest purchase and their days of play. Times are seconds of play time.</summary>
public sealed record PurchaserSegments
{
    /// <summary>The last row that fits counts.</summary>
    public PurchaserData[] Purchasers { get; init; } = [];

    /// <summary>Those that sink by one after <see cref="DropSleepTime"/> without a purchase.</summary>
    public PurchaserType[] DropAfterSleepTypes { get; init; } = [];
    public float DropSleepTime { get; init; }

    /// <summary>The part of a price that is reported as revenue.</summary>
    public float StoreTax { get; init; }

    public PurchaserType GetPurchaserType(PurchaseRecord record, long now) =>
        Purchasers
            .LastOrDefault(row =>
                record.MaxPurchasedPrice >= row.MinPurchaseSum && DateUtils.SecondsToFullDays(now) >= row.MinDays
            )
            ?.Type
        ?? PurchaserType.NEWBIE;

    public void CheckSleepMode(PurchaseRecord record, long now)
    {
        var type = GetPurchaserType(record, now);
        if (now - record.LastPurchaseTimestamp <= DropSleepTime || !DropAfterSleepTypes.Contains(type))
            return;
        if (Array.Find(Purchasers, row => row.Type == type - 1) is { } lower)
            (record.MaxPurchasedPrice, record.LastPurchaseTimestamp) = (lower.MinPurchaseSum, now);
    }
}

public sealed record PurchaserData
{
    [JsonPropertyName("id")]
    public PurchaserType Type { get; init; }
    public string Name { get; init; } = "";

    /// <summary>As exact as prices are, so that a purchase of just this sum counts.</summary>
    [JsonPropertyName("min_purchase")]
    public double MinPurchaseSum { get; init; }
    public int MinDays { get; init; }
}

public sealed class PurchaseRecord
{
    [JsonPropertyName("max_purchased_price")]
    public double MaxPurchasedPrice { get; set; }

    /// <summary>Or that of the last drop.</summary>
    [JsonPropertyName("last_purchase_timestamp")]
    public long LastPurchaseTimestamp { get; set; }

    public void AddPurchase(double sum, long now) =>
        (MaxPurchasedPrice, LastPurchaseTimestamp) = (Math.Max(MaxPurchasedPrice, sum), now);
}
