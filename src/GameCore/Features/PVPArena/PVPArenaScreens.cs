/*
 * Registers the arena's screens with the screen tables and offers the call that opens its leagues
 * panel. AddTo ties each fragment, panel or alert type to the path of its template, and an alert
 * also to the controller that fills it.
 */
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Panels;

namespace Vendral.GameCore.Features.PVPArena;

sealed class PVPArenaScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Fragment<PVPArenaFragment>(CoreFragmentKind.PVPArena, "ui/arena/Arena");
        tables.Panel<PVPArenaLeaguesPanel>("ui/arena/Leagues", ShownFlag.Untouched);
        tables.Alert<PVPArenaLeagueChangedAlert, PVPArenaLeagueChangedAlertController>("ui/arena/LeagueChanged");
        // Both season endings have a registration and a template of their own, although one alert
        // type derives from the other.
        tables.Alert<PVPArenaSeasonEndedWithBadgeAlert, PVPArenaSeasonEndedWithBadgeAlertController>(
            "ui/arena/SeasonWithBadge"
        );
        tables.Alert<PVPArenaSeasonEndedWithoutBadgeAlert, PVPArenaSeasonEndedWithoutBadgeAlertController>(
            "ui/arena/SeasonWithoutBadge"
        );
        tables.Alert<PVPArenaBadgeAlert, PVPArenaBadgeAlertController>("ui/arena/Badge");
        tables.Alert<PVPArenaTopLeagueBadgeAlert, TopArenaLeagueBadgeAlertController>("ui/arena/TopLeagueBadge");
        tables.Alert<PVPArenaEnergyPurchaseAlert, PVPArenaEnergyPurchaseAlertController>("ui/arena/Energy");
    }
}

public static class PVPArenaOpenings
{
    /// <summary>
    /// Null options become a new default object, so the panel's InjectOptions never receives null
    /// from here.
    /// </summary>
    public static bool OpenPVPArenaLeaguesPanel(
        this ICoreScreensSystem screens,
        PVPArenaLeaguesPanelOptions? options
    ) => screens.OpenPanel<PVPArenaLeaguesPanel>(panel => panel.InjectOptions(options ?? new()));
}
