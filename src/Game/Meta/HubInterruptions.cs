using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Ads;
using Vendral.GameCore.Features.Rate;

namespace Vendral.Game.Meta;

/// <summary>The two popups that bring the player nothing, and so come last: an advertisement, and the question for a rating.</summary>
public sealed class HubInterruptions
{
    readonly StorylineState storyline;
    readonly ShoppingManager shopping = DI.Need<ShoppingManager>();
    readonly int interstitialEvery = DI.Need<IConfigsProvider>().GetConfig<ExtrasConfig>().Needed().InterstitialEvery;

    /// <summary>Counted from the start, so that no sitting begins with an advertisement.</summary>
    int battlesAtLastInterstitial;

    public HubInterruptions(HubPopups popups, StorylineState storyline)
    {
        (this.storyline, battlesAtLastInterstitial) = (storyline, storyline.BattleCount);
        if (interstitialEvery > 0 && VNGC.Features.Ads() is { } ads)
            popups.Set(HubPopup.Interstitial, () => IsInterstitialDue(ads), () => ShowInterstitial(ads));
        if (VNGC.Features.GetFeature<RateFeature>() is { } rate)
            popups.Set(HubPopup.Rating, () => rate.IsDue, () => Task.FromResult(rate.TryToOpenRate()));
    }

    bool IsInterstitialDue(AdsFeature ads) =>
        storyline.BattleCount - battlesAtLastInterstitial >= interstitialEvery
        && !shopping.IsHaveSubscription
        && ads.IsInterstitialAdsAvailable;

    Task ShowInterstitial(AdsFeature ads)
    {
        battlesAtLastInterstitial = storyline.BattleCount;
        return ads.ShowInterstitial(null, null, null, null, source: "interval");
    }
}
