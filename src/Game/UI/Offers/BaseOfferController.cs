using Vendral.Game.Meta.Offers;
using Vendral.Game.UI.Currency;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Offers;

/// <summary>The poster of one offer, large or as a strip in the shop: what it is called, holds and costs.</summary>
public sealed class BaseOfferController : Component
{
    const float OldPriceFactor = 1.3f;

    readonly AddressableSpriteView backgroundImage = null!;
    readonly Label offerNameText = null!;
    readonly Label offerDescText = null!;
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
        realBuyButton.Init(active.ShopItem, offer.Id, OldPriceFactor);
        rewardFactory.Show(active.Rewards);
        offerNameText.Localize(offer.Name, Modificator.ToUpper);
        offerDescText.Localize(offer.Description);
        offerDescText.Node.Active = offer.Description != offer.Name;
        saleText.Localize("7_Offers/SALE", Modificator.ToUpper, $"{100 - 100 / OldPriceFactor:0}");
        countdown.Run(active);
        if (active.Style() is not { } style)
            return;
        if (!isAlert)
            offerNameText.Colour = style.OfferNameTextColor;
        offerDescText.Colour = style.OfferDescTextColor;
        backgroundImage.SetSprite(isShopItem ? style.MiniBackgroundImage : style.BackgroundImage);
    }
}
