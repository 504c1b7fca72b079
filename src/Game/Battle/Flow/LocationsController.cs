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

/// <summary>What the ground is like.</summary>
public enum LocationType
{
    Green = 0,
    Gloomy = 1,
    Snow = 2,
    Desert = 3,
    Ruins = 4,
}

/// <summary>The scenery of one location and its lanes, the upper one first.</summary>
public sealed class LocationController : Component
{
    readonly LocationLineController[] lineControllers = [];
    readonly Node cameraPoint = null!;
    readonly Box ground = null!;
    readonly float fadeDuration = 1;
    Tween? fade;

    public LocationType Type { get; set; }

    public IReadOnlyList<LocationLineController> LineControllers => lineControllers;
    public Node CameraPoint => cameraPoint;

    /// <summary>Where one can walk.</summary>
    public Box Ground => ground;

    Fade Scenery => field ??= Node.Get<Fade>() ?? Node.Add<Fade>();

    /// <summary>How many building points each lane has, without showing any.</summary>
    public static IReadOnlyList<int> CountPoints(string asset)
    {
        var stage = new Node(active: false);
        var lanes = Templates.Build<LocationController>(asset, stage).lineControllers;
        stage.Destroy();
        return [.. lanes.Select(lane => lane.BuildingPoints.Count)];
    }

    /// <summary>A location that fades away lies over the next one meanwhile.</summary>
    public void SetActive(bool value, bool useFade)
    {
        fade?.Stop();
        Node.Depth = useFade ? 0 : 1;
        if (useFade && !value)
        {
            fade = Tween
                .To(this, () => Scenery.Alpha, a => Scenery.Alpha = a, 0, fadeDuration)
                .OnEnd(() => Node.Active = false);
            return;
        }
        Scenery.Alpha = 1;
        Node.Active = value;
    }

    public void SetBuildLinesVisible(bool value, int lockCount)
    {
        foreach (var line in lineControllers)
        {
            line.Node.Active = value;
            line.SetBuildingPointsVisible(lockCount);
        }
    }
}

/// <summary>
/// One lane. The two castle points are named from where they lead: the player's castle stands at that of the enemy, on
/// the left, and the enemy's at that of the player.
/// </summary>
public sealed class LocationLineController : Component
{
    readonly Node playerCastlePoint = null!;
    readonly Node enemyCastlePoint = null!;
    readonly Box enemySpawnArea = null!;
    readonly Box playerSpawnArea = null!;
    readonly Node[] buildingPoints = [];
    readonly Box lineCollider = null!;
    readonly HeldGround heldGround = null!;

    public Node PlayerCastlePoint => playerCastlePoint;
    public Node EnemyCastlePoint => enemyCastlePoint;

    /// <summary>Where units begin of which nobody said where.</summary>
    public Box EnemySpawnArea => enemySpawnArea;
    public Box PlayerSpawnArea => playerSpawnArea;

    /// <summary>Where cards are placed and obstacles lie, the one next to the player's castle first.</summary>
    public IReadOnlyList<Node> BuildingPoints => buildingPoints;

    /// <summary>All that counts as the lane for a tap.</summary>
    public Box LineCollider => lineCollider;
    public HeldGround HeldGround => heldGround;

    /// <summary>An enemy nears the player's castle, and no figure stands in his way, at most a tower.</summary>
    public bool IsOpen { get; set; }

    /// <summary>Brings the enemy's castle nearer by so much, and the building points closer together.</summary>
    public void Shorten(float by)
    {
        playerCastlePoint.Place -= new Vector2(by, 0);
        enemySpawnArea.Node.Place -= new Vector2(by, 0);
        foreach (var (i, point) in buildingPoints.Index())
            point.Place -= new Vector2(by * i / (buildingPoints.Length - 1), 0);
    }

    /// <summary>Hides so many, from the enemy's end. They keep their places.</summary>
    public void SetBuildingPointsVisible(int lockCount)
    {
        for (var i = 0; i < buildingPoints.Length; i++)
            buildingPoints[i].Active = i < buildingPoints.Length - lockCount;
    }
}
