using R3;
using Vendral.Game.Meta.Offers;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shop;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Offers;

/// <summary>Shows the running offers, and keeps up with them.</summary>
public abstract class OfferList : Component
{
    protected readonly Node offersParent = null!;

    protected static OffersManager Offers => DI.Need<OffersManager>();

    protected bool IsEmpty => offersParent.Children.Count == 0;

    /// <summary>Each time that its screen comes into sight.</summary>
    public void Init(CompositeDisposable disp)
    {
        Offers.OnChanged.Subscribe(_ => UpdateOffers()).AddTo(disp);
        UpdateOffers();
    }

    public virtual void UpdateOffers()
    {
        foreach (var cell in offersParent.Children.ToList())
            cell.Destroy();
        foreach (var offer in Choose(Offers.ActiveOffers))
            Add(offer);
    }

    protected virtual IEnumerable<ActiveOffer> Choose(List<ActiveOffer> running) => running;

    protected abstract void Add(ActiveOffer offer);
}

/// <summary>The signs under the valance of the main menu. Those that end first get the three strings.</summary>
public sealed class OfferHubContainer : OfferList, IHubEntry
{
    const int Strings = 3;

    readonly Node itemPrefab = null!;

    public bool IsPresent => !IsEmpty;

    public void Init(IRouter router, CompositeDisposable disp) => Init(disp);

    // the row fills from the right
    protected override IEnumerable<ActiveOffer> Choose(List<ActiveOffer> running) =>
        running.OrderBy(offer => (!offer.Activation.DurationOn, offer.Activation.EndTime)).Take(Strings).Reverse();

    protected override void Add(ActiveOffer offer) => itemPrefab.Copy(offersParent).Need<OfferHubItem>().Init(offer);
}

/// <summary>The shelf of offers in the shop.</summary>
public sealed class OfferShopContainer : OfferList, IShopSection
{
    readonly Node offerControllerPrefab = null!;

    public void Init(ShopCanvas shop, CompositeDisposable disp) => Init(disp);

    public override void UpdateOffers()
    {
        base.UpdateOffers();
        Node.Active = !IsEmpty;
    }

    protected override void Add(ActiveOffer offer) =>
        offerControllerPrefab.Copy(offersParent).Need<BaseOfferController>().Init(offer, isShopItem: true);
}

/// <summary>A row of tickets, each in the mini style of its offer.</summary>
public sealed class MiniOffersContainer : OfferList
{
    protected override void Add(ActiveOffer offer)
    {
        if (offer.MiniStyle() is { } style)
            Templates.Build<MiniOfferController>(style.OfferStyleTemplate.AssetGUID, offersParent).Init(offer);
    }
}

/// <summary>Whole posters side by side, to scroll through. It is switched off while there are none.</summary>
public sealed class OffersContainer : OfferList
{
    readonly Node baseOfferTemplate = null!;
    string onlyId = "";

    /// <param name="id">The one offer to show from now on; empty for all.</param>
    public void UpdateOffers(string id)
    {
        onlyId = id;
        UpdateOffers();
    }

    public override void UpdateOffers()
    {
        base.UpdateOffers();
        Node.Active = !IsEmpty;
    }

    protected override IEnumerable<ActiveOffer> Choose(List<ActiveOffer> running) =>
        running.Where(offer => onlyId.Length == 0 || offer.Id == onlyId);

    protected override void Add(ActiveOffer offer) =>
        baseOfferTemplate.Copy(offersParent).Need<BaseOfferController>().Init(offer, isShopItem: false);
}
