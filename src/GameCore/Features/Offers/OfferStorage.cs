/*
 * Joins the offers read from the file with the saved state of those that run. A trigger event
 * passes an offer's triggers, then the verifier, and ends in Lifetime.ActivateOffer; lifetime
 * events and refreshes go to Lifetime, one running activation at a time. Lifetime works on the
 * same state object that the lookups here read. The constructor migrates the save and adjusts its
 * times before any event can come in.
 */
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.GameCore.Features.Offers;

/// <summary>Holds the offers, and hands each event to those that it concerns.</summary>
public sealed class OfferStorage : IOfferStorage
{
    const int CurrentVersion = 1;

    readonly OffersFile file;
    readonly OfferStorageState state;
    readonly OfferActivationVerifier verifier;

    public OfferStorage(
        OffersFile file,
        OfferStorageState state,
        OfferServiceCollection services,
        OfferProviderCollection providers,
        IAnalyticsProvider analytics,
        Func<string, bool> hasTranslation
    )
    {
        (this.file, this.state) = (file, state);
        verifier = new(this, services.ActivationVerifier, providers, hasTranslation);
        Lifetime = new(state, services.LifetimeManager, providers.TimeProvider, analytics);
        // Needs Lifetime, since stopping offers goes through it, and comes before the two loops so
        // that they see the lists as the migration leaves them.
        Migrate();
        var now = providers.TimeProvider.CurrentTime;
        foreach (var activation in state.Activations)
            activation.StartTime = Deadline.Within(activation.StartTime, now, 0);
        foreach (var history in state.ActivationHistories)
            history.RecentEndTime = Deadline.Within(history.RecentEndTime, now, 0);
    }

    public OfferLifetimeManager Lifetime { get; }
    public IReadOnlyList<Offer> Offers => file.Offers;
    public IReadOnlyList<OfferShopItem> ShopItems => file.ShopItems;
    /// <summary>
    /// The live list, not a copy: a caller that starts or ends offers while looping over it makes
    /// the enumerator throw.
    /// </summary>
    public IReadOnlyList<OfferActivation> Activations => state.Activations;
    public IReadOnlyList<OfferActivationHistory> ActivationHistories => state.ActivationHistories;

    /// <summary>Safe against offers that end on the way, also by what a listener does.</summary>
    IEnumerable<OfferActivation> Running => state.Activations.ToArray().Where(state.Activations.Contains);

    /// <summary>The triggers of an offer behind the first that fires do not see the event.</summary>
    public void ProcessTriggerEvent(OfferTriggerEvent triggerEvent)
    {
        // The triggers are asked before the verifier, so those that count see the event even when
        // their offer cannot start now. What gets activated is the verifier's choice, which need
        // not be the offer whose trigger fired.
        foreach (var offer in Offers)
            if (
                offer.Triggers.Any(trigger => trigger.TriggersOnEvent(triggerEvent))
                && verifier.CanActivateOfferOrFallback(offer, out var chosen, out var userType)
            )
                Lifetime.ActivateOffer(chosen.Needed(), userType);
    }

    public void ProcessLifetimeEvent(OfferLifetimeEvent lifetimeEvent)
    {
        // the store may deliver after the offer has ended; it has been bought all the same
        if (lifetimeEvent is PurchaseLifetimeEvent { OfferId: var id } && FindActivationById(id) == null)
            state.EnsureHistoryExistence(id).PurchaseCount++;
        // The purchase check has to stay ahead of this loop. If the loop first ended a bought
        // offer through PurchaseOffer, its id would no longer be found and the one purchase would
        // count twice.
        foreach (var activation in Running)
            if (lifetimeEvent is not SingleOfferLifetimeEvent single || single.OfferId == activation.Id)
                Lifetime.ProcessEvent(lifetimeEvent, FindOfferById(activation.Id), activation);
    }

    public void RefreshActivations()
    {
        foreach (var activation in Running)
            Lifetime.CheckActivation(FindOfferById(activation.Id), activation);
    }

    public Offer? FindOfferById(string id) => Offers.FirstOrDefault(offer => offer.Id == id);

    public OfferActivation? FindActivationById(string id) => state.GetActivationById(id);

    public OfferActivationHistory? FindHistoryById(string id) => state.GetHistoryById(id);

    public OfferShopItem? FindShopItemByName(string name) => ShopItems.FirstOrDefault(item => item.Name == name);

    public OfferItem? FindOfferItemByActivation(OfferActivation activation) =>
        FindOfferById(activation.Id)?.GetItemByUserType(activation.UserType);

    /// <summary>
    /// Goes from the activation to its offer, to the item for the user type stored at activation,
    /// to the product of that name; null as soon as one step finds nothing.
    /// </summary>
    public OfferShopItem? FindShopItemByActivation(OfferActivation activation) =>
        FindOfferItemByActivation(activation) is { } item ? FindShopItemByName(item.ShopItemName) : null;

    /// <summary>The times in a save of another version cannot be trusted, so its timed offers end.</summary>
    void Migrate()
    {
        // A new state has version 0, so it passes through here too, with nothing running to stop.
        if (state.Version == CurrentVersion)
            return;
        // The offer in the file decides, not the DurationOn of the activation; an activation whose
        // offer is gone from the file is kept.
        foreach (var activation in Running)
            if (FindOfferById(activation.Id) is { DurationOn: true } offer)
                Lifetime.StopOffer(offer, activation);
        state.Version = CurrentVersion;
    }
}

/// <summary>What the game may read of the offers.</summary>
public interface IOfferStorage
{
    IReadOnlyList<Offer> Offers { get; }
    IReadOnlyList<OfferShopItem> ShopItems { get; }

    /// <summary>In the order in which they began.</summary>
    IReadOnlyList<OfferActivation> Activations { get; }
    IReadOnlyList<OfferActivationHistory> ActivationHistories { get; }

    Offer? FindOfferById(string id);

    OfferActivation? FindActivationById(string id);

    OfferActivationHistory? FindHistoryById(string id);

    OfferShopItem? FindShopItemByName(string name);

    OfferItem? FindOfferItemByActivation(OfferActivation activation);

    OfferShopItem? FindShopItemByActivation(OfferActivation activation);
}

/// <summary>What the game brings.</summary>
public sealed record OfferServiceCollection(IOfferFactory OfferFactory, IOfferLifetimeManager LifetimeManager)
{
    /// <summary>
    /// Without one, OffersFile.Read builds each shop item straight from its JSON.
    /// </summary>
    public IOfferShopItemFactory? ShopItemFactory { get; init; }
    public IOfferActivationVerifier? ActivationVerifier { get; init; }
}
