using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Shop;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.Offers;
using Vendral.GameCore.Features.Store;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.Meta.Offers;

/// <summary>
/// Keeps offers to what the player can use, presents each new one in the main menu, and pays out those that he buys.
/// Found in the root "core".
/// </summary>
public sealed class OffersManager : IOfferActivationVerifier, IOfferLifetimeManager
{
    /// <summary>Of several running offers a start presents the first of these.</summary>
    static readonly string[] favourites = ["1", "2", "6", "11", "12", "16"];

    readonly OffersFeature feature = VNGC.Features.Need<OffersFeature>();
    readonly ChronometerFeature chronometer = VNGC.Features.Need<ChronometerFeature>();
    readonly RewardsManager rewardsManager = DI.Need<RewardsManager>();
    readonly Granter granter = DI.Need<Granter>();
    readonly LazyInject<IRouter> router = new();
    readonly Subject<string> onActivatedOffer = new();
    readonly Subject onRemovedOffer = new();
    readonly OffersState state;

    /// <summary>Offers that wait for the main menu to be free.</summary>
    readonly List<string> toPresent = [];

    /// <summary>Comes after the granter, and before the store opens.</summary>
    public OffersManager(GameState gameState)
    {
        state = gameState.OffersState;
        feature.Initialize(new(new OfferFactory(state), this) { ActivationVerifier = this });
        // those of a save that has no old prices yet
        foreach (var offer in ActiveOffers.Where(offer => !state.OldPrices.ContainsKey(offer.Id)))
            KeepOldPrice(offer);
        feature.OfferActivated.Subscribe(offer => OnActivated(offer.Activation.Id));
        Observable
            .Merge(feature.OfferExpired, feature.OfferPurchased, feature.OfferStopped)
            .Subscribe(offer => OnRemoved(offer.Activation.Id));
        // without its offer a product has no goods, and who has paid for it waits until a later file has them
        var sold = Sold.Select(sold => sold.Item.ShopItemName).ToHashSet();
        DI.Need<ShoppingManager>().Sell(Storage.ShopItems.Where(item => sold.Contains(item.Name)), OfferItemPurchased);
        DI.Need<HubPopups>().Set(HubPopup.Offer, IsDue, () => ShowOffer(toPresent[0]));
        TryShowOffer();
        DI.Add(this, "core");
        DebugUtils.Log(nameof(OffersManager), "Initialized");
    }

    public Observable<string> OnActivatedOffer => onActivatedOffer;

    /// <summary>One ran out, was bought, or is of no use any more.</summary>
    public Observable<Unit> OnRemovedOffer => onRemovedOffer;
    public Observable<Unit> OnChanged => OnActivatedOffer.AsUnitObservable().Merge(OnRemovedOffer);

    /// <summary>In the order in which they began.</summary>
    public List<ActiveOffer> ActiveOffers => [.. Storage.Activations.Select(a => Find(a.Id)).OfType<ActiveOffer>()];

    IOfferStorage Storage => feature.Storage;
    IEnumerable<(Offer Offer, MixedOfferItem Item)> Sold =>
        from offer in Storage.Offers
        from item in offer.Items.OfType<MixedOfferItem>()
        where item.IsWhole
        select (offer, item);

    /// <summary>Null unless it is running.</summary>
    public ActiveOffer? Find(string id) =>
        Storage.FindActivationById(id) is { } activation
        && Storage.FindOfferById(id) is MixedOffer offer
        && Storage.FindShopItemByActivation(activation) is { } shopItem
            ? new(
                activation,
                offer,
                RewardsOf(offer.GetItemByUserType(activation.UserType)),
                shopItem,
                state.OldPrices.GetValueOrDefault(id),
                () => activation.EndTime - chronometer.TotalTime
            )
            : null;

    /// <summary>Ends when its screen is up.</summary>
    public Task ShowOffer(string id, LoadingScreenKey? loading = null)
    {
        toPresent.Remove(id);
        return router.Value.GoToAsync(RoutKeys.Hub.offer, loading, routArgs: (RoutArgKeys.Hub.Offer.offerId, id));
    }

    public void MarkViewed(string id)
    {
        state.SetOfferViewed(id);
        state.SaveSoon();
        feature.RegisterLifetimeEvent(new ViewOfferLifetimeEvent(id));
    }

    public void MarkClosed(string id) => feature.RegisterLifetimeEvent(new CloseOfferLifetimeEvent(id));

    public OfferActivationCheckResult CanActivateOffer(Offer offer, OfferProviderCollection providerCollection)
    {
        var item = offer.GetItemByUserType(providerCollection.UserTypeProvider.CurrentUserType);
        return offer is not MixedOffer ? new("Unknown Offer Type")
            : !IsSold(item) ? new("No Product")
            : !IsCanTakeReward(item) ? new("Already Have or Can't Add")
            : OfferActivationCheckResult.CanActivate;
    }

    public LifetimeCommand CheckActivation(Offer offer, OfferActivation activation)
    {
        var item = offer.GetItemByUserType(activation.UserType);
        return StopIf(!IsSold(item) || !IsCanTakeReward(item));
    }

    public LifetimeCommand ProcessEvent(OfferLifetimeEvent? lifetimeEvent, Offer offer, OfferActivation activation) =>
        StopIf(
            lifetimeEvent is CategoryUpgradeLifetimeEvent upgrade
                && RewardsOf(offer.GetItemByUserType(activation.UserType))
                    .Any(reward => reward is CategoryUpgradeReward next && next.CategoryId == upgrade.CategoryKey)
        );

    static LifetimeCommand StopIf(bool isUseless) => isUseless ? new(LifetimeCommandType.Stop) : default;

    /// <summary>It opens by itself, and not only at its sign.</summary>
    static bool Greets(ActiveOffer offer) =>
        !DI.Need<MainConfig>().OffersGreetWhoCanPay || BoxOffice.Shared.CanPay(offer.ShopItem);

    static IReadOnlyList<BaseReward> RewardsOf(OfferItem? item) => (item as MixedOfferItem)?.Rewards ?? [];

    bool IsSold(OfferItem? item) => item != null && Storage.FindShopItemByName(item.ShopItemName) != null;

    /// <summary>Nobody pays for nothing, or for a part of what is offered.</summary>
    bool IsCanTakeReward(OfferItem? item) =>
        item is MixedOfferItem { IsWhole: true } whole && whole.Rewards.All(rewardsManager.CheckCanTakeReward);

    /// <summary>Each start presents one running offer. The sign of the others is enough.</summary>
    void TryShowOffer()
    {
        var running = ActiveOffers.Where(Greets).Select(offer => offer.Id).ToList();
        if (running.Count > 0)
            toPresent.Add(favourites.FirstOrDefault(running.Contains) ?? RandUtils.RandomItem(running).Needed());
    }

    /// <summary>The purse may have been emptied since the offer began.</summary>
    bool IsDue()
    {
        while (toPresent is [var id, ..] && (Find(id) is not { } offer || !Greets(offer)))
            toPresent.RemoveAt(0);
        return toPresent.Count > 0;
    }

    /// <summary>The product alone says what was paid for: its offer may have ended since.</summary>
    void OfferItemPurchased(OfferShopItem shopItem, string? offerId)
    {
        var (offer, item) = Sold.OrderByDescending(sold => sold.Offer.Id == offerId)
            .First(sold => sold.Item.ShopItemName == shopItem.Name);
        var rewards = item.Rewards;
        // several kinds of buyers may get different goods for one product
        if (Find(offer.Id) is { } running && running.ShopItem == shopItem)
            rewards = running.Rewards;
        // that poster comes down on which it was bought, though by now another offer may have its goods
        var seller = string.IsNullOrEmpty(offerId) ? offer.Id : offerId;
        // first, or its own upgrades would stop it as useless
        feature.RegisterLifetimeEvent(new PurchaseLifetimeEvent(seller));
        granter.Grant(RewardCause.Offer, rewards);
    }

    void KeepOldPrice(ActiveOffer offer) => state.OldPrices[offer.Id] = ShelfPrice.Of(offer.Rewards);

    void OnActivated(string id)
    {
        var offer = Find(id).Needed();
        KeepOldPrice(offer);
        if (Greets(offer))
            toPresent.Add(id);
        state.Save();
        onActivatedOffer.OnNext(id);
    }

    void OnRemoved(string id)
    {
        toPresent.Remove(id);
        state.RemoveOfferFromViewed(id);
        state.OldPrices.Remove(id);
        onRemovedOffer.OnNext();
    }
}

/// <summary>A running offer, with all that a screen shows of it.</summary>
/// <param name="OldPrice">In dollars; 0 where none is known.</param>
public sealed record ActiveOffer(
    OfferActivation Activation,
    MixedOffer Offer,
    IReadOnlyList<BaseReward> Rewards,
    OfferShopItem ShopItem,
    double OldPrice,
    Func<double> SecondsLeft
)
{
    public string Id => Offer.Id;
}
