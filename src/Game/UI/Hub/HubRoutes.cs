using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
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
    /// <summary>Also from the framework's panels, which come back when it closes.</summary>
    public static void OpenShop(this IRouter router, ScrollTarget target) =>
        router
            .Detour(
                RoutKeys.Hub.hubShopPage,
                LoadingScreenKeys.loading,
                (RoutArgKeys.Hub.HubShopPage.scrollTarget, (int)target)
            )
            .Forget();

    /// <summary>Not from the shop itself, nor from a battle, which no page may cover.</summary>
    public static bool CanOpenShop(this IRouter router) =>
        !DI.Need<BattleManager>().IsBattle && !router.CurrentRouts.Any(screen => screen.Is(RoutKeys.Hub.hubShopPage));

    /// <summary>A button for more money.</summary>
    public static void LeadToShop(this UIButton button, IRouter router, CompositeDisposable disp)
    {
        button.Node.Active = !DI.Need<BattleManager>().IsBattle;
        button.OnClick.Subscribe(_ => router.OpenShop(ScrollTarget.Resources)).AddTo(disp);
    }
}
