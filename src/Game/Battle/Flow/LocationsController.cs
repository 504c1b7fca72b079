using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.Game.Scenery;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Flow;

/// <summary>
/// Shows the place of the battle, one at a time, and knows where on it units begin. In another wave, with its own hour, it
/// is another place, so the one fades into the other.
/// </summary>
public sealed class LocationsController : BaseController
{
    readonly Dictionary<(string ViewId, int Wave), LocationController> locations = [];
    MapsDataConfig mapsDataConfig = null!;
    LocationController? lastOpenLocation;

    public LocationController CurrentLocation { get; private set; } = null!;
    public IReadOnlyList<LocationLineController> Lines => CurrentLocation.LineControllers;

    public override void Init()
    {
        mapsDataConfig = DI.Need<MapsDataConfig>();
        DI.Add(this, "core");
    }

    /// <param name="wave">From 0.</param>
    public void ShowLocation(int locationIndex, int wave = 0) =>
        ShowLocation(mapsDataConfig.Locations[locationIndex].ViewId, wave);

    public void ShowLocation(string viewId, int wave = 0)
    {
        var location = GetLocation(viewId, wave);
        if (CurrentLocation is { Node.Active: true })
        {
            if (CurrentLocation == location)
                return;
            if (lastOpenLocation != CurrentLocation)
                lastOpenLocation?.SetActive(false, false);
            lastOpenLocation = CurrentLocation;
            lastOpenLocation.SetActive(false, true);
        }
        CurrentLocation = location;
        location.SetActive(true, false);
        DI.Get<CamerasController>("core")?.SetTarget(location.CameraPoint);
        Grid.Current = new(location.Ground.Bounds);
    }

    /// <summary>So that nothing is drawn behind the hub.</summary>
    public void HideLocation()
    {
        CurrentLocation?.SetActive(false, false);
        lastOpenLocation?.SetActive(false, false);
    }

    /// <summary>Gives the pictures of all other locations back; they are large.</summary>
    public void KeepOnly(LocationController kept)
    {
        foreach (var location in locations.Values.Where(l => l != kept && !l.Node.Active))
        foreach (var scenery in location.Node.Below<SceneryView>(true))
            scenery.Release();
    }

    /// <summary>Builds it, if need be, without showing it.</summary>
    public LocationController GetLocation(string viewId, int wave)
    {
        if (locations.TryGetValue((viewId, wave), out var location))
            return location;
        var view = LocationsViewConfig.Get(viewId);
        location = Templates.Build<LocationController>(view.Asset, Node);
        location.Type = view.Type;
        foreach (var scenery in location.Node.Below<SceneryView>(true))
            scenery.Scene = scenery.Scene with { Wave = wave };
        if (mapsDataConfig.Locations.Find(act => act.ViewId == viewId)?.Waves.ElementAtOrDefault(wave) is { } data)
            foreach (var (line, by) in location.LineControllers.Zip(data.ShorterLines))
                line.Shorten(by);
        location.SetActive(false, false);
        return locations[(viewId, wave)] = location;
    }

    public Vector2 GetSpawnPositionPlayerUnit(int line) => Within(line, l => l.PlayerSpawnArea);

    public Vector2 GetSpawnPositionEnemyUnit(int line) => Within(line, l => l.EnemySpawnArea);

    /// <summary>Any point of the area; the origin, and a line in the log, for a lane that is not there.</summary>
    Vector2 Within(int line, Func<LocationLineController, Box> area)
    {
        if (line < 0 || line >= Lines.Count)
        {
            DebugUtils.Error(nameof(LocationsController), "Не предусмотрено");
            return default;
        }
        var bounds = area(Lines[line]).Bounds;
        return new(
            BattleRandom.Rng.Range(bounds.Left, bounds.Right),
            BattleRandom.Rng.Range(bounds.Bottom, bounds.Top)
        );
    }
}
