using Vendral.Game.Quests;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Ads;

namespace Vendral.Game.App;

// Advertisements on behalf of the framework.
public sealed partial class GameAdapter
{
    /// <summary>Closing it early is a failure. A subscriber need not watch.</summary>
    public void ShowAds(Block? onSuccess, FailBlock? onFail)
    {
        if (shoppingManager.IsHaveSubscription)
            Watched();
        else
            VNGC.Features.Need<AdsFeature>()
                .ShowRewarded(
                    onPlatformSelected: null,
                    onSuccess: _ => Watched(),
                    onSkip: () => onFail.SafeInvoke(errorMessage: "The advertisement was closed early."),
                    onClick: null,
                    onFail,
                    source: "feature"
                );

        void Watched()
        {
            new ViewAdsEventModule().OnEvent();
            onSuccess.SafeInvoke();
        }
    }

    public void ShowRewarded(Block<AdsShowResult>? onSuccess, FailBlock? onFail) => throw Missing();

    public void ShowInterstitial(Block<AdsShowResult>? onSuccess, FailBlock? onFail) => throw Missing();
}
