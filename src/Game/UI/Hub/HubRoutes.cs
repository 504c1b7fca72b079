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

    /// <summary>A button for more money. It is away in the shop itself, and in a battle, which no page may cover.</summary>
    public static void LeadToShop(this UIButton button, IRouter router, CompositeDisposable disp)
    {
        button.Node.Active =
            router.Has(RoutKeys.Hub.hubShopPage)
            && !DI.Need<BattleManager>().IsBattle
            && !router.CurrentRouts.Any(IsShop);
        button.OnClick.Subscribe(_ => router.OpenShop(ScrollTarget.Resources)).AddTo(disp);
    }

    static bool IsShop(RoutContainer screen) => screen.Is(RoutKeys.Hub.hubShopPage);
}
