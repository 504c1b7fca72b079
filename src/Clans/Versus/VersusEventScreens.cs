using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.Clans.Versus;

public sealed class VersusEventScreens : ISubjectScreens
{
    static bool CanOpen => VersusEvent.Current is { IsVersusEnabled: true };

    public static bool OpenMap() =>
        VNGC.Features.Need<ScreensFeature>().CoreScreensSystem.OpenFragment(ClanFragmentKind.VersusEventMap);

    public void AddTo(ScreenTables tables)
    {
        tables.Fragment<VersusEventMapFragment>(
            ClanFragmentKind.VersusEventMap,
            "ui/clans/versus/Map",
            opensByKind: _ => CanOpen
        );
        tables.Fragment<VersusEventFragment>(
            ClanFragmentKind.VersusEvent,
            "ui/clans/versus/Standings",
            opensByKind: _ => CanOpen
        );
        tables.Alert<VersusEventTutorialAlert, VersusEventTutorialAlertController>("ui/clans/versus/Tutorial");
        tables.Alert<VersusEventChestAlert, VersusEventChestAlertController>("ui/clans/versus/Chest");
        tables.Alert<VersusEventChestsAlert, VersusEventChestsAlertController>("ui/clans/versus/Chests");
        tables.Alert<VersusEventEnergyPurchaseAlert, VersusEventEnergyPurchaseAlertController>(
            "ui/clans/versus/Energy"
        );
    }
}
