using Vendral.Game.Data;
using Vendral.Game.UI.Shop.Keys;
using Vendral.Game.UI.Shop.Shortfalls;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Shop;

sealed class ShopScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Window<ExtraMoneyAlert>(RoutKeys.Alerts.extraMoneyAlert, "ui/alerts/ExtraMoneyAlert");
        tables.Window<AddPurchaseHardCanvas>(RoutKeys.Alerts.addPurchaseHardAlert, "ui/alerts/AddPurchaseHardAlert");
        tables.Window<AddPurchaseKeysCanvas>(RoutKeys.Alerts.addPurchaseKeysAlert, "ui/alerts/AddPurchaseKeysAlert");
        tables.Window<AddPurchaseSoftCanvas>(RoutKeys.Alerts.addPurchaseSoftAlert, "ui/alerts/AddPurchaseSoftAlert");
        tables.Page<KeysAlertCanvas>(RoutKeys.Hub.keysAlert, "ui/hub/KeysAlert", hidesPrevious: false);
        tables.Page<KeysBoxAlertCanvas>(RoutKeys.Hub.keysBoxAlert, "ui/hub/KeysBoxAlert", hidesPrevious: false);
        tables.Page<KeysBoxInfoCanvas>(RoutKeys.Hub.keysBoxInfo, "ui/hub/KeysBoxInfo", hidesPrevious: false);
        tables.Page<KeysInfoCanvas>(RoutKeys.Hub.keysInfo, "ui/hub/KeysInfo");
        tables.Page<ShopCanvas>(RoutKeys.Hub.hubShopPage, "ui/hub/HubShopPage");
        tables.Page<SubAlertCanvas>(RoutKeys.Hub.subAlert, "ui/hub/SubAlert", hidesPrevious: false);
    }
}
