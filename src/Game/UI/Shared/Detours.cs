using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Shared;

static class Detours
{
    /// <summary>
    /// Opens a screen of the game and ends when it has closed. The framework's windows and alerts, which would lie over
    /// it, stand aside meanwhile.
    /// </summary>
    public static async Task Detour(
        this IRouter router,
        RoutKey rout,
        LoadingScreenKey? loadingScreen,
        (RoutArgKey Key, object? Value) argument
    )
    {
        var (screens, alerts) = (VNGC.Features.Screens()?.CoreScreensSystem, VNGC.Features.Alerts());
        screens?.HideFragments();
        alerts.HideAlerts();
        try
        {
            if (await router.GoToAsync(rout, loadingScreen, routArgs: argument) is { } screen)
                await Wait.Until(() => screen.IsDeactive || !screen.Node.Active);
        }
        finally
        {
            screens?.ShowFragments();
            alerts.ShowAlerts();
        }
    }
}
