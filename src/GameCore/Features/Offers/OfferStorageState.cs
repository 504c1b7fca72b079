/*
 * Holds the saved record of offers as two lists tied by offer id: an activation exists only while
 * its offer runs, while its history entry stays and gathers the counts. Starting, viewing,
 * stopping and buying all go through EnsureHistoryExistence, so an entry appears on first need.
 * The JSON keys are the save format; a changed key leaves the old data unread.
 */
using System.Text.Json.Serialization;

namespace Vendral.GameCore.Features.Offers;

/// <summary>The offers that are running, and what became of all that ever ran. Times are play time.</summary>
public sealed class OfferStorageState
{
    [JsonPropertyName("actvtns")]
    public List<OfferActivation> Activations { get; init; } = [];

    [JsonPropertyName("actvtn_hstrs")]
    public List<OfferActivationHistory> ActivationHistories { get; init; } = [];

    [JsonPropertyName("vrsn")]
    public int Version { get; set; }

    public OfferActivation? GetActivationById(string id) => Activations.Find(activation => activation.Id == id);

    public OfferActivationHistory? GetHistoryById(string id) => ActivationHistories.Find(history => history.Id == id);

    public OfferActivationHistory EnsureHistoryExistence(string id)
    {
        if (GetHistoryById(id) is not { } history)
            ActivationHistories.Add(history = new() { Id = id });
        return history;
    }

    public void AddActivation(OfferActivation offerActivation)
    {
        // One activation per id at a time. The check comes before any change, so a refused one
        // leaves list and counts as they were.
        if (GetActivationById(offerActivation.Id) != null)
            throw new ArgumentException("Offer already activated", nameof(offerActivation));
        Activations.Add(offerActivation);
        EnsureHistoryExistence(offerActivation.Id).ActivationCount++;
    }

    public void AddView(OfferActivation activation) => EnsureHistoryExistence(activation.Id).ViewCount++;

    public void PurchaseOffer(OfferActivation activation, long currentTime)
    {
        // Buying also ends the offer: at time 500 the activation goes, RecentEndTime becomes 500
        // and PurchaseCount rises by one.
        StopOffer(activation, currentTime);
        EnsureHistoryExistence(activation.Id).PurchaseCount++;
    }

    /// <summary>Also for one that ran out.</summary>
    public void StopOffer(OfferActivation activation, long currentTime)
    {
        // Removes by reference, so it takes the instance from the list, not an equal copy; the end
        // time is written either way.
        Activations.Remove(activation);
        EnsureHistoryExistence(activation.Id).RecentEndTime = currentTime;
    }
}

/// <summary>An offer that is running.</summary>
public sealed class OfferActivation
{
    /// <summary>That of the offer.</summary>
    [JsonPropertyName("id")]
    public string Id { get; init; } = "";

    [JsonPropertyName("strt_tm")]
    public long StartTime { get; set; }

    [JsonPropertyName("drtn_on")]
    public bool DurationOn { get; init; }

    [JsonPropertyName("drtn")]
    public long Duration { get; init; }

    /// <summary>What the player was when it began: his item stays the same while it runs.</summary>
    [JsonPropertyName("usr_tp")]
    public OfferUserType UserType { get; init; }

    /// <summary>Only kept: views are counted in the history.</summary>
    [JsonPropertyName("vw_cnt")]
    public int ViewCount { get; init; }

    /// <summary>
    /// Caps the sum instead of letting it overflow, given a start of 0 or more: 100 with duration
    /// 50 gives 150, and 100 with long.MaxValue gives long.MaxValue. DurationOn plays no part here.
    /// </summary>
    [JsonIgnore]
    public long EndTime => StartTime + Math.Min(Duration, long.MaxValue - StartTime);
}

public sealed class OfferActivationHistory
{
    [JsonPropertyName("id")]
    public string Id { get; init; } = "";

    [JsonPropertyName("actvtn_cnt")]
    public int ActivationCount { get; set; }

    [JsonPropertyName("vw_cnt")]
    public int ViewCount { get; set; }

    /// <summary>
    /// Can exceed ActivationCount, as OfferStorage also counts purchases that arrive when the offer
    /// is not running.
    /// </summary>
    [JsonPropertyName("prchs_cnt")]
    public int PurchaseCount { get; set; }

    [JsonPropertyName("rcnt_end_tm")]
    public long RecentEndTime { get; set; }
}
