using Vendral.GameCore.UI;

namespace Vendral.GameCore.Features.Alerts;

sealed class AlertScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Alert<YesNoAlert, YesNoAlertController>("ui/alerts/YesNoAlert");
        tables.Alert<ErrorAlert, ErrorAlertController>("ui/alerts/ErrorAlert");
        tables.Alert<SaveSelectAlert, SaveSelectAlertController>("ui/alerts/SaveSelectAlert");
        tables.Alert<SaveRestoreAlert, SaveRestoreAlertController>("ui/alerts/SaveRestoreAlert");
        tables.Alert<GDPRAlert, GDPRAlertController>("ui/alerts/GDPRAlert");
        tables.Alert<AppTrackingAlert, AppTrackingAlertController>("ui/alerts/AppTrackingAlert");
    }
}
