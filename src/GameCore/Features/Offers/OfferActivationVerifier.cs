using static Vendral.GameCore.Features.Offers.FallbackOfferReason;

namespace Vendral.GameCore.Features.Offers;

/// <summary>Says whether an offer may start for this player now, and which one may in its place.</summary>
public sealed class OfferActivationVerifier(
    IOfferStorage storage,
    IOfferActivationVerifier? gameVerifier,
    OfferProviderCollection providers,
    Func<string, bool> hasTranslation
)
{
    const string NoTimeLeft = "NoTimeLeft";

    OfferUserType CurrentUserType => providers.UserTypeProvider.CurrentUserType;

    /// <summary>Why it may not; null when it may. Of several reasons the last one counts.</summary>
    public string? CanActivateOffer(Offer offer)
    {
        var history = storage.FindHistoryById(offer.Id);
        var time = providers.TimeProvider;
        (FallbackOfferReason Reason, bool Holds)[] obstacles =
        [
            (WrongPlatform, (offer.PlatformTypes & providers.PlatformProvider.CurrentPlatformTypes) == 0),
            (WrongUserType, offer.GetItemByUserType(CurrentUserType) == null),
            (WrongRegion, offer.Regions.Count > 0 && !offer.Regions.Contains(providers.RegionProvider.CurrentRegion)),
            (NoLocalization, !hasTranslation(offer.Name) || !hasTranslation(offer.Description)),
            (AlreadyActivated, storage.FindActivationById(offer.Id) != null),
            (PreviouslyActivated, offer.OneTimeActivation && history?.ActivationCount > 0),
            (RecentlyActivated, offer.AwaitSecondsFromPrevious >= time.CurrentTime - history?.RecentEndTime),
            (PreviouslyPurchased, offer.OneTimePurchase && history?.PurchaseCount > 0),
        ];
        if (obstacles.LastOrDefault(obstacle => obstacle.Holds) is { Holds: true } last)
            return $"{last.Reason}";
        // after its season it would begin and run out again in every second
        if (offer.DurationOn && offer.CalculateOfferDuration(time.ActualTime) <= 0)
            return NoTimeLeft;
        return gameVerifier?.CanActivateOffer(offer, providers) is { CanActivateOffer: false } refusal
            ? refusal.FailReason
            : null;
    }

    public Offer? FindFallbackOffer(Offer offer, string reason) =>
        offer.GetFallbackForReason(reason) is { } fallback ? storage.FindOfferById(fallback.OfferId) : null;

    /// <summary>Follows the fallbacks up to the first offer that may start. None is tried twice.</summary>
    public bool CanActivateOfferOrFallback(Offer offer, out Offer? offerToActivate, out OfferUserType userType)
    {
        HashSet<Offer> tried = [];
        (offerToActivate, userType) = (offer, CurrentUserType);
        while (offerToActivate != null && CanActivateOffer(offerToActivate) is { } reason)
            offerToActivate = tried.Add(offerToActivate) ? FindFallbackOffer(offerToActivate, reason) : null;
        return offerToActivate != null;
    }
}

/// <summary>The game's own conditions. It is asked last.</summary>
public interface IOfferActivationVerifier
{
    OfferActivationCheckResult CanActivateOffer(Offer offer, OfferProviderCollection providerCollection);
}

public readonly record struct OfferActivationCheckResult(string? FailReason)
{
    public static OfferActivationCheckResult CanActivate => default;

    public bool CanActivateOffer => string.IsNullOrEmpty(FailReason);
}
