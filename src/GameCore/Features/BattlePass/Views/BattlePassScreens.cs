using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.GameCore.Features.BattlePass.Views;

sealed class BattlePassScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Fragment<BattlePassFragment>(
            CoreFragmentKind.BattlePass,
            "ui/passes/Pass",
            opensByKind: options => options is BattlePassFragmentOptions
        );
        tables.Alert<BattlePassInfoAlert, BattlePassInfoAlertController>("ui/passes/InfoAlert");
        tables.Alert<BattlePassSeasonInfoAlert, BattlePassSeasonInfoAlertController>("ui/passes/SeasonInfoAlert");
        tables.Alert<StageSkipAlert, StageSkipAlertController>("ui/passes/SkipAlert");
        tables.Alert<BattlePassPurchasedAlert, BattlePassPurchasedAlertController>("ui/passes/PurchasedAlert");
    }
}
