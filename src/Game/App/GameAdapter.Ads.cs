using Vendral.GameCore.Core;

namespace Vendral.Game.App;

// Advertisements on behalf of the framework, which asks for none.
public sealed partial class GameAdapter
{
    public void ShowRewarded(Block<AdsShowResult>? onSuccess, FailBlock? onFail) => throw Missing();

    public void ShowInterstitial(Block<AdsShowResult>? onSuccess, FailBlock? onFail) => throw Missing();
}
