/*
 * The shopping manager answers for the subscription and sells it, and ShowAds asks the same
 * manager.
 */
using Vendral.Game.Meta.Shop;
using Vendral.GameCore.Core;

namespace Vendral.Game.App;

// The subscription, and other things for money.
public sealed partial class GameAdapter
{
    /// <summary>
    /// Set before the constructor's body runs, which subscribes to its events; the manager must
    /// therefore be registered before the adapter is created.
    /// </summary>
    readonly ShoppingManager shoppingManager = DI.Need<ShoppingManager>();

    public string? SubscriptionId => shoppingManager.IsHaveSubscription ? shoppingManager.SubscriptionIAP : null;

    public void PurchaseSubscription(Block? onSuccess, FailBlock? onFail) =>
        shoppingManager.BuySubscription().ReportTo(onSuccess, onFail);

    public void PurchaseShopItem(Block<TRZAPurchaseResult>? onSuccess, FailBlock? onFail) =>
        onFail.SafeInvoke(errorMessage: "The game sells nothing without being told what.");
}
