namespace Vendral.Game.Battle.Flow;

/// <summary>Has no duties: <see cref="LocationsController"/> does all that concerns locations.</summary>
public sealed class LocationsManager;
