namespace Vendral.GameCore.Features.Offers;

/// <summary>A bundle that is on sale for a while, as the offers file describes it. The game derives its own kinds.</summary>
public class Offer
{
    readonly List<OfferTrigger> triggers = [];
    readonly List<OfferRegion> regions = [];
    readonly List<FallbackOffer> fallbacks = [];
    readonly OfferItemContainer itemContainer = new();

    public string Id { get; set; } = "";
    public OfferType OfferType { get; set; }

    /// <summary>The key of a text, as is the description.</summary>
    public string Name { get; set; } = "";
    public string Description { get; set; } = "";
    public bool DurationOn { get; set; } = true;

    /// <summary>Seconds, unless a season says how long it lasts.</summary>
    public long DefaultDuration { get; set; }

    /// <summary>More than this must have passed since it last ended.</summary>
    public long? AwaitSecondsFromPrevious { get; set; }
    public OfferPlatformTypes PlatformTypes { get; set; } = OfferPlatformTypes.All;
    public bool EndOnClose { get; set; }
    public bool OneTimeActivation { get; set; }
    public bool OneTimePurchase { get; set; }

    /// <summary>Any one of them starts it.</summary>
    public IReadOnlyList<OfferTrigger> Triggers => triggers;

    /// <summary>None stands for all.</summary>
    public IReadOnlyList<OfferRegion> Regions => regions;
    public IReadOnlyList<FallbackOffer> Fallbacks => fallbacks;
    public IReadOnlyList<OfferItem> Items => itemContainer.Items;

    public OfferItem? GetItemByUserType(OfferUserType userType) => itemContainer.GetByTypeOrDefault(userType);

    public FallbackOffer? GetFallbackForReason(string reason) =>
        fallbacks.Find(f => f.ContainsReason(reason)) ?? fallbacks.Find(f => f.IsAnyReason);

    public long CalculateOfferDuration(long actualTime) =>
        triggers.OfType<SeasonalOfferTrigger>().FirstOrDefault() is { } season
            ? Math.Min(season.EndTime - actualTime, season.Duration)
            : DefaultDuration;

    public void AddTrigger(OfferTrigger? trigger)
    {
        if (trigger != null && !triggers.Contains(trigger))
            triggers.Add(trigger);
    }

    public void AddRegion(OfferRegion region)
    {
        if (!regions.Contains(region))
            regions.Add(region);
    }

    public void AddItem(OfferItem? item) => itemContainer.Add(item);

    public void AddFallback(FallbackOffer fallback) => fallbacks.Add(fallback);
}

/// <summary>An offer to try in place of one that may not start.</summary>
/// <param name="Reasons">Names of <see cref="FallbackOfferReason"/>, or the game's own words.</param>
public sealed record FallbackOffer(string OfferId, IReadOnlyList<string> Reasons)
{
    public bool IsAnyReason => Reasons is [] or [nameof(FallbackOfferReason.Any)];

    public bool ContainsReason(string reason) => Reasons.Contains(reason);
}

/// <param name="Region">Two capitals, as the computer tells them.</param>
public readonly record struct OfferRegion(string Region);

public enum OfferType
{
    Mixed = 1,
    SubWithBonus = 2,
    DiscountSub = 3,
    PrepaySub = 4,
    TrialSub = 5,
    SubByHardCurrency = 6,
    SubRenew = 7,
    Custom = 15,
}

[Flags]
public enum OfferPlatformTypes
{
    None = 0,
    Android = 1,
    IOS = 2,
    Standalone = 4,
    All = 7,
}

public enum FallbackOfferReason
{
    Undefined = 0,
    Any = 1,
    WrongPlatform = 2,
    WrongUserType = 3,
    WrongRegion = 4,
    NoLocalization = 5,
    AlreadyActivated = 6,
    PreviouslyActivated = 7,
    RecentlyActivated = 8,
    PreviouslyPurchased = 9,
    Custom = 20,
}
