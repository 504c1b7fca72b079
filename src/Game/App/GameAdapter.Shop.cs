using Vendral.GameCore.Core;

namespace Vendral.Game.App;

// The subscription, and other things for money.
public sealed partial class GameAdapter
{
    /// <summary>No store sells one yet.</summary>
    public string? SubscriptionId => null;

    public void PurchaseSubscription(Block? onSuccess, FailBlock? onFail) => throw Missing();

    public void PurchaseShopItem(Block<TRZAPurchaseResult>? onSuccess, FailBlock? onFail) => throw Missing();
}
