/*
 * Registers the template of the developers' page under the fragment kind that DebugModeFragment
 * reports.
 */
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.GameCore.Features.DebugMode;

sealed class DebugModeScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables) =>
        tables.Fragment<DebugModeFragment>(CoreFragmentKind.DebugMode, "ui/settings/DebugModeFragment");
}
