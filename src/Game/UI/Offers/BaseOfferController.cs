using Vendral.Game.Meta.Offers;
using Vendral.Game.UI.Currency;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Offers;

/// <summary>The poster of one offer, large or as a strip in the shop: what it is called, holds and costs.</summary>
public sealed class BaseOfferController : Component
{
    readonly AddressableSpriteView backgroundImage = null!;
    readonly Label offerNameText = null!;
    readonly Label offerDescText = null!;

    /// <summary>Seen where the goods cost more one by one.</summary>
    readonly Node sale = null!;
    readonly Label saleText = null!;
    readonly Countdown countdown = null!;
    readonly OfferRewardFactory rewardFactory = null!;
    readonly RealButton realBuyButton = null!;

    /// <summary>The name keeps the colour of its template.</summary>
    readonly bool isAlert;

    public void Init(ActiveOffer active, bool isShopItem)
    {
        var offer = active.Offer;
        Node.Name = $"offer{offer.Id}";
        var timesPrice = (float)(active.OldPrice / active.ShopItem.DollarEquivalent);
        var percent = MathF.Round(100 - 100 / timesPrice);
        // a product may name no price, and less than this is nothing to shout about
        sale.Active = percent is >= 5 and < 100;
        saleText.Localize("7_Offers/SALE", data: $"{percent}");
        realBuyButton.Init(active.ShopItem, offer.Id, sale.Active ? timesPrice : 1);
        rewardFactory.Show(active.Rewards);
        offerNameText.Localize(offer.Name);
        offerDescText.Localize(offer.Description);
        offerDescText.Node.Active = offer.Description != offer.Name;
        countdown.Run(active);
        if (active.Style() is not { } style)
            return;
        if (!isAlert)
            offerNameText.Colour = style.OfferNameTextColor;
        offerDescText.Colour = style.OfferDescTextColor;
        backgroundImage.SetSprite(isShopItem ? style.MiniBackgroundImage : style.BackgroundImage);
    }
}
