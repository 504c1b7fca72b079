namespace Vendral.Game.Battle.Flow;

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
