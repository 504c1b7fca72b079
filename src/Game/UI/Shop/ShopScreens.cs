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
        tables.Window<ExtraMoneyAlert>(RoutKeys.Alerts.extraMoneyAlert, "ui/shop/ExtraMoneyAlert");
        tables.Window<AddPurchaseHardCanvas>(RoutKeys.Alerts.addPurchaseHardAlert, "ui/shop/AddPurchaseHardAlert");
        tables.Window<AddPurchaseKeysCanvas>(RoutKeys.Alerts.addPurchaseKeysAlert, "ui/shop/AddPurchaseKeysAlert");
        tables.Window<AddPurchaseSoftCanvas>(RoutKeys.Alerts.addPurchaseSoftAlert, "ui/shop/AddPurchaseSoftAlert");
        tables.Page<KeysAlertCanvas>(RoutKeys.Hub.keysAlert, "ui/shop/KeysAlert", hidesPrevious: false);
        tables.Page<KeysBoxAlertCanvas>(RoutKeys.Hub.keysBoxAlert, "ui/shop/KeysBoxAlert", hidesPrevious: false);
        tables.Page<KeysBoxInfoCanvas>(RoutKeys.Hub.keysBoxInfo, "ui/shop/KeysBoxInfo", hidesPrevious: false);
        tables.Page<KeysInfoCanvas>(RoutKeys.Hub.keysInfo, "ui/shop/KeysInfo");
        tables.Page<ShopCanvas>(RoutKeys.Hub.hubShopPage, "ui/shop/HubShopPage");
        tables.Page<SubAlertCanvas>(RoutKeys.Hub.subAlert, "ui/shop/SubAlert", hidesPrevious: false);
    }
}
