/*
 * Ties the store's alerts to their controllers and layout paths, so a new alert of this subject
 * needs its own entry in AddTo to be found through the tables.
 */
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.UI;

namespace Vendral.GameCore.Features.Store;

sealed class StoreScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Alert<BoxOfficeAlert, BoxOfficeAlertController>("ui/store/BoxOffice");
        tables.Alert<PurchaseModuleSelectAlert, PurchaseModuleSelectAlertController>("ui/store/ModuleSelect");
        tables.Alert<PurchaseConfirmationAlert, PurchaseConfirmationAlertController>("ui/store/Confirmation");
    }
}
