using Vendral.Game.Meta.Offers;
using Vendral.Game.UI.Shop;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Offers;

/// <summary>What all views of an offer share. A server may name a style that this version lacks; that is null.</summary>
static class OfferLooks
{
    public static OfferStyleConfig? Style(this ActiveOffer offer) =>
        ShopConfig.Looks.GetOfferStyleConfig(offer.Offer.StyleId ?? "");

    public static MiniOfferStyleConfig? MiniStyle(this ActiveOffer offer) =>
        ShopConfig.Looks.GetMiniOfferStyleConfig(offer.Offer.MiniStyleId ?? "");

    /// <summary>An offer that never runs out shows no time.</summary>
    public static void Run(this Countdown countdown, ActiveOffer offer)
    {
        countdown.Node.Active = offer.Activation.DurationOn;
        countdown.Form = CountdownForm.Hours;
        countdown.Run(offer.SecondsLeft);
    }
}
