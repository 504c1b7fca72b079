/*
 * Both kinds of advertisement go to the ads feature, whose answer comes back through the caller's
 * callbacks, with the network paired with the constant source. ShowAds builds on ShowRewarded and
 * tells the quests of the view before it reports success.
 */
using Vendral.Game.Quests;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Ads;

namespace Vendral.Game.App;

// Advertisements on behalf of the framework.
public sealed partial class GameAdapter
{
    const string AdsSource = "feature";

    static AdsFeature Ads => VNGC.Features.Need<AdsFeature>();

    /// <summary>Closing it early is a failure. A subscriber need not watch.</summary>
    public void ShowAds(Block? onSuccess, FailBlock? onFail)
    {
        // Here success is reported before ShowAds returns, so a caller must be ready for onSuccess
        // at once. The view event is raised for a subscriber too.
        if (shoppingManager.IsHaveSubscription)
            Watched();
        else
            ShowRewarded(_ => Watched(), onFail);

        void Watched()
        {
            new ViewAdsEventModule().OnEvent();
            onSuccess.SafeInvoke();
        }
    }

    public void ShowRewarded(Block<AdsShowResult>? onSuccess, FailBlock? onFail) =>
        Ads.ShowRewarded(
            onPlatformSelected: null,
            onSuccess: network => onSuccess.SafeInvoke(new(network, AdsSource)),
            onSkip: () => onFail.SafeInvoke(errorMessage: "The advertisement was closed early."),
            onClick: null,
            onFail,
            AdsSource
        );

    /// <summary>
    /// Nobody awaits the showing; the outcome reaches the caller through the callbacks only.
    /// </summary>
    public void ShowInterstitial(Block<AdsShowResult>? onSuccess, FailBlock? onFail) =>
        Ads.ShowInterstitial(null, network => onSuccess.SafeInvoke(new(network, AdsSource)), null, onFail, AdsSource)
            .Forget();
}
