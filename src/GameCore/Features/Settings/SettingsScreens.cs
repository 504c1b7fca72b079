using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.GameCore.Features.Settings;

sealed class SettingsScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Fragment<SettingsFragment>(CoreFragmentKind.Settings, "ui/settings/SettingsFragment");
        tables.Alert<AdditionalInformationAlert, AdditionalInformationAlertController>("ui/settings/About");
        tables.Fragment<LanguagesFragment>(CoreFragmentKind.Languages, "ui/settings/LanguagesFragment");
    }
}
