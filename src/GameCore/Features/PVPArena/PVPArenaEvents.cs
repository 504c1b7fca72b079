/*
 * Declares the delegates and argument records of the arena's events, and the record that compares
 * a league and its points before and after a change.
 */
using Vendral.GameCore.Features.GameServer;

namespace Vendral.GameCore.Features.PVPArena;

public delegate void PVPArenaSynchronizedEventHandler(object sender, PVPArenaSynchronizedEventArgs args);

public sealed record PVPArenaSynchronizedEventArgs(PVPArenaState State);

public delegate void PVPArenaEnergyUpdatedEventHandler(object sender, PVPArenaEnergyUpdatedEventArgs args);

public sealed record PVPArenaEnergyUpdatedEventArgs(PVPArenaEnergyState State);

public delegate void PVPArenaLeagueChangedEventHandler(object sender, PVPArenaLeagueChangedEventArgs args);

public sealed record PVPArenaLeagueChangedEventArgs(PVPArenaLeagueChange Change);

public delegate void PVPArenaLeagueRewardAvailableEventHandler(
    object sender,
    PVPArenaLeagueRewardAvailableEventArgs args
);

/// <summary>
/// One is raised for each league newly offered: a jump from league 1 to 3 can give two, for 2 and
/// for 3.
/// </summary>
public sealed record PVPArenaLeagueRewardAvailableEventArgs(int League);

public delegate void PVPArenaScreenClosedEventHandler(object sender, PVPArenaScreenClosedEventArgs args);

public sealed record PVPArenaScreenClosedEventArgs;

/// <summary>
/// The current pair comes before the previous one. All four are int, so swapped arguments compile
/// and turn a rise into a drop.
/// </summary>
public sealed record PVPArenaLeagueChange(int CurrentLeague, int CurrentPoints, int PreviousLeague, int PreviousPoints)
{
    public bool RisenUp => CurrentLeague > PreviousLeague;
    public bool DroppedDown => CurrentLeague < PreviousLeague;
}
