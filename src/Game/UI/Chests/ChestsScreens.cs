/*
 * Enters the chest screens in the given tables, each under its route key with the canvas type and
 * the ui path that belong to it: three alerts as windows, the rewards as a page.
 */
using Vendral.Game.Data;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Chests;

sealed class ChestsScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Window<ChestInfoCanvas>(RoutKeys.Alerts.chestInfoAlert, "ui/chests/ChestInfoAlert");
        tables.Window<UnlockChestCanvas>(RoutKeys.Alerts.unlockChestAlert, "ui/chests/UnlockChestAlert");
        tables.Window<MaxChestsCanvas>(RoutKeys.Alerts.maxChestsAlert, "ui/chests/MaxChestsAlert");
        tables.Page<ChestRewardsCanvas>(RoutKeys.Hub.chestRewards, "ui/chests/ChestRewards");
    }
}
