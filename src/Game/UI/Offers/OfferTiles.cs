/*
 * Fills a tile with the icon, name and countdown of an offer, and has OffersManager show that
 * offer on a tap. The two kinds differ only in the Curtain passed along with that call, which is
 * null unless overridden.
 */
using R3;
using Vendral.Game.Meta.Offers;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Routing;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Offers;

/// <summary>A small reminder of one offer, which opens its screen.</summary>
public abstract class OfferTile : UIButton
{
    protected readonly AddressableSpriteView icon = null!;
    protected readonly Label title = null!;
    protected readonly Countdown countdown = null!;

    protected virtual LoadingScreenKey? Curtain => null;

    public void Init(ActiveOffer offer)
    {
        Node.Name = $"offer{offer.Id}";
        // An offer without a style, or with a style that has no icon, falls back on the icon of
        // its shop item.
        icon.SetSprite(offer.Style()?.OfferIcon ?? new(offer.ShopItem.Icon));
        title.Localize(offer.Offer.Name);
        countdown.Run(offer);
        Own(OnClick.Subscribe(_ => DI.Need<OffersManager>().ShowOffer(offer.Id, Curtain).Forget()));
    }
}

public sealed class OfferHubItem : OfferTile;

public sealed class MiniOfferController : OfferTile
{
    protected override LoadingScreenKey? Curtain => LoadingScreenKeys.loading;
}
