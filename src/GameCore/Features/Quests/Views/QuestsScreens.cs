/*
 * Enters the quests page and the reset alert in the screen tables with their templates; the page
 * opens by its kind only while the quests feature is there.
 */
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.GameCore.Features.Quests.Views;

sealed class QuestsScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Fragment<QuestsFragment>(
            CoreFragmentKind.Quests,
            "ui/programme/Programme",
            opensByKind: _ => VNGC.Features.Quests() != null
        );
        tables.Alert<QuestsResetAlert, QuestsResetAlertController>("ui/programme/ResetAlert");
    }
}
