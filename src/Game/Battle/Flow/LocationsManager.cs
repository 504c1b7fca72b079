namespace Vendral.Game.Battle.Flow;

/// <summary>Has no duties: <see cref="LocationsController"/> does all that concerns locations.</summary>
public sealed class LocationsManager;

/// <summary>Nothing of locations is saved, so the game's state has none of these.</summary>
public sealed class LocationsState
{
    public LocationController? Location { get; set; }
}
