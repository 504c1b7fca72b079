using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.UI.Shared;
using Vendral.Game.UI.Shop;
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
    /// <summary>Also from the framework's panels, which come back when it closes, and from what lies over the shop.</summary>
    public static void OpenShop(this IRouter router, ScrollTarget target)
    {
        if (Scenes.Persistent.Below<ShopCanvas>().FirstOrDefault(shop => !shop.IsDeactive) is { } open)
            ReturnTo(router, open, target).Forget();
        else
            router
                .Detour(
                    RoutKeys.Hub.hubShopPage,
                    LoadingScreenKeys.loading,
                    (RoutArgKeys.Hub.HubShopPage.scrollTarget, (int)target)
                )
                .Forget();
    }

    /// <summary>A button for more money. It is away in a battle, which no page may cover.</summary>
    public static void LeadToShop(this UIButton button, IRouter router, CompositeDisposable disp)
    {
        button.Node.Active = !DI.Need<BattleManager>().IsBattle;
        button.OnClick.Subscribe(_ => router.OpenShop(ScrollTarget.Resources)).AddTo(disp);
    }

    static async Task ReturnTo(IRouter router, ShopCanvas shop, ScrollTarget target)
    {
        while (router.CurrentRout.Value != shop)
            if (router.IsLoadingActive || !await router.GoBackAsync())
                return;
        shop.ScrollTo(target);
    }
}
