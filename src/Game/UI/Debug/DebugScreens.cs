using Vendral.Game.Data;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Debug;

sealed class DebugScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Page<DebugCanvas>(RoutKeys.Battle.debug, "ui/battle/Debug", hidesPrevious: false);
        tables.Page<DebugHubCanvas>(RoutKeys.Hub.debug, "ui/debug/Debug");
    }
}
