using Vendral.Game.Data;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.Meta;

static class HubPages
{
    static readonly string?[] pages =
    [
        RoutKeys.Hub.hubBattlePage,
        RoutKeys.Hub.hubCastlePage,
        RoutKeys.Hub.hubShopPage,
        RoutKeys.Hub.hubHeroesPage,
        RoutKeys.Hub.hubTowersPage,
    ];

    /// <summary>The player is at home and nothing lies over the page, so something can be shown to him.</summary>
    public static bool IsHubPage(this IRouter router) => pages.Contains(router.CurrentRout.Value?.Data.Id);
}
