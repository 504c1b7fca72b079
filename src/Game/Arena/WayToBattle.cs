using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.Game.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.Arena;

/// <summary>What every button that leads into the arena does on the way.</summary>
public static class WayToBattle
{
    const int MostChests = 3;

    /// <summary>Who declines to register may fight all the same; who has no room for a chest is told so first.</summary>
    public static async Task Go()
    {
        if (!await DI.Need<PlayerManager>().RequestRegistration())
            return;
        if (DI.Need<GameState>().ChestsState.Chests.Count > MostChests)
            DI.Need<IRouter>().GoTo(RoutKeys.Alerts.maxChestsAlert);
        else
            await DI.Need<ArenaManager>().GoToArenaScreen();
    }
}
