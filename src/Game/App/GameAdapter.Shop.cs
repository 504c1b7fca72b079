using Vendral.Game.Meta.Shop;
using Vendral.GameCore.Core;

namespace Vendral.Game.App;

// The subscription, and other things for money.
public sealed partial class GameAdapter
{
    readonly ShoppingManager shoppingManager = DI.Need<ShoppingManager>();

    public string? SubscriptionId => shoppingManager.IsHaveSubscription ? shoppingManager.SubscriptionIAP : null;

    public void PurchaseSubscription(Block? onSuccess, FailBlock? onFail)
    {
        Buy().Forget();

        async Task Buy()
        {
            var result = await shoppingManager.BuySubscription();
            if (result.Success)
                onSuccess.SafeInvoke();
            else
                onFail.SafeInvoke(result);
        }
    }

    public void PurchaseShopItem(Block<TRZAPurchaseResult>? onSuccess, FailBlock? onFail) =>
        onFail.SafeInvoke(errorMessage: "The game sells nothing without being told what.");
}
