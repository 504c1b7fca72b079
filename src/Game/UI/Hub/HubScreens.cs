using Vendral.Game.Data;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Hub;

sealed class HubScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Page<HubCanvas>(RoutKeys.Hub.hubBattlePage, "ui/hub/HubBattlePage");
        tables.Page<CastleCanvas>(RoutKeys.Hub.hubCastlePage, "ui/castle/HubCastlePage");
    }
}
