using R3;
using Vendral.Game.UI.Shared;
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

    /// <summary>A button for more money, which is there only where a shop is.</summary>
    public static void LeadToShop(this UIButton button, IRouter router, CompositeDisposable disp)
    {
        button.Node.Active = router.Has(RoutKeys.Hub.hubShopPage);
        button.OnClick.Subscribe(_ => router.OpenShop(ScrollTarget.Resources)).AddTo(disp);
    }
}
