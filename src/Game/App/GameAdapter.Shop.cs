using Vendral.GameCore.Core;

namespace Vendral.Game.App;

// The subscription, and other things for money.
public sealed partial class GameAdapter
{
    public string? SubscriptionId => throw Missing();

    public void PurchaseSubscription(Block? onSuccess, FailBlock? onFail) => throw Missing();

    public void PurchaseShopItem(Block<TRZAPurchaseResult>? onSuccess, FailBlock? onFail) => throw Missing();
}
