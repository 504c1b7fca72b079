using Vendral.Game.Data;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Chests;

sealed class ChestsScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Window<ChestInfoCanvas>(RoutKeys.Alerts.chestInfoAlert, "ui/alerts/ChestInfoAlert");
        tables.Window<UnlockChestCanvas>(RoutKeys.Alerts.unlockChestAlert, "ui/alerts/UnlockChestAlert");
        tables.Window<MaxChestsCanvas>(RoutKeys.Alerts.maxChestsAlert, "ui/alerts/MaxChestsAlert");
        tables.Page<ChestRewardsCanvas>(RoutKeys.Hub.chestRewards, "ui/hub/ChestRewards");
    }
}
