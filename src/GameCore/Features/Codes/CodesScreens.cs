/*
 * Registers the coupon panel and the two bonus alerts in the screen tables, the alerts with their
 * controllers, and gives the screens system a call that opens the panel.
 */
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Panels;

namespace Vendral.GameCore.Features.Codes;

sealed class CodesScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Panel<CouponPanel>("ui/codes/CouponPanel", ShownFlag.Untouched);
        tables.Alert<BonusAlert, AwardAlertController>("ui/codes/BonusAlert");
        tables.Alert<BonusRestartAlert, BonusRestartAlertController>("ui/codes/BonusRestartAlert");
    }
}

public static class CodesOpenings
{
    public static bool OpenCouponPanel(this ICoreScreensSystem screens) => screens.OpenPanel<CouponPanel>();
}
