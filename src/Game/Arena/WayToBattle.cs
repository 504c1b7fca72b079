using Vendral.Game.Data;
using Vendral.Game.Meta.Chests;
using Vendral.Game.Meta.Player;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.Arena;

/// <summary>What every button that leads into the arena does on the way.</summary>
public static class WayToBattle
{
    /// <summary>Who declines to register may fight all the same; who has no room for a chest is told so first.</summary>
    public static async Task Go()
    {
        if (!await DI.Need<PlayerManager>().RequestRegistration())
            return;
        if (!DI.Need<ChestsManager>().HasFreePlace)
            DI.Need<IRouter>().GoTo(RoutKeys.Alerts.maxChestsAlert);
        else
            await DI.Need<ArenaManager>().GoToArenaScreen();
    }
}
