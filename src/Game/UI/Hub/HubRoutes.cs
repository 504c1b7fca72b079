using Vendral.Game.Meta;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Hub;

/// <summary>The tabs of the shop.</summary>
public enum ScrollTarget
{
    Subscription,
    Chests,
    Resources,
    Free,
    Offers,
}

static class HubRoutes
{
    public static void OpenShop(this IRouter router, ScrollTarget target) =>
        router.GoTo(
            RoutKeys.Hub.hubShopPage,
            LoadingScreenKeys.loading,
            routArgs: (RoutArgKeys.Hub.HubShopPage.scrollTarget, (int)target)
        );

    /// <summary>Shows what was in chests that are open already.</summary>
    public static void ShowRewards(this IRouter router, Queue<ChestTakeResult> chests) =>
        router.GoTo(RoutKeys.Hub.chestRewards, routArgs: (RoutArgKeys.Hub.ChestRewards.chests, chests));
}
