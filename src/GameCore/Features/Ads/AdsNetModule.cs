using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Ads;

/// <summary>One network that has advertisements.</summary>
/// <param name="name">Its key in the parameters.</param>
public abstract class AdsNetModule(string name, bool manualFirstAdLoading)
{
    public string Name => name;

    /// <summary>Loads nothing by itself before the player was asked about tracking.</summary>
    public bool ManualFirstAdLoading => manualFirstAdLoading;

    public abstract bool IsRewardedAvailable { get; }

    /// <summary>Once, before all else.</summary>
    public abstract void Activate(bool loadAdsOnActivation);

    /// <summary>Answers whether one is there afterwards.</summary>
    public abstract Task<bool> TryToLoadRewardedAdsAsync();

    /// <summary>Ends in exactly one of success, skip and failure; clicks may come before.</summary>
    public abstract void ShowRewarded(Block onSuccess, Block onSkip, Block onClick, FailBlock onFail);

    public virtual void InjectAnalyticsAdapter(IAnalyticsAdapter? adapter) { }
}
