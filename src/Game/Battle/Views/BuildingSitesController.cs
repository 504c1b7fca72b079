using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Views;

/// <summary>Shows the sites on which a tower can be built in this battle, as long as nothing stands there.</summary>
public sealed class BuildingSitesController : BaseController
{
    static readonly Type[] placed = [typeof(UnitController), typeof(Position)];

    readonly LazyInject<BattleState> state = new();
    readonly LazyInject<LocationsController> locations = new();
    readonly List<Vector2> buildings = [];
    Filter units = null!;
    CardPlacement placement = null!;
    bool isStale;

    public override void Init()
    {
        var world = DI.Need<GameSystems>().World;
        (units, placement) = (world.Filter(placed), new(world));
        units.Entered += _ => isStale = true;
        units.Left += _ => isStale = true;
    }

    protected override void LateUpdate()
    {
        // the castles stand there as soon as the place is shown
        if (state.Value.BattleInfo is not { } battle || units.Count == 0)
            return;
        var lines = locations.Value.Lines;
        if (isStale)
            ShowFreeSites(battle, lines);
        for (var line = 0; line < lines.Count; line++)
        {
            var reached = placement.ReachedPoints(line);
            for (var i = 0; i < lines[line].BuildingPoints.Count; i++)
                lines[line].BuildingPoints[i].Get<BuildingSite>()?.SetReached(i < reached);
        }
    }

    void ShowFreeSites(StorylineBattleInfo battle, IReadOnlyList<LocationLineController> lines)
    {
        isStale = false;
        buildings.Clear();
        foreach (var unit in units)
            if (unit.Get<UnitController>().View is CastleController or ObstacleController)
                buildings.Add(unit.Get<Position>());
        var lockCount = lines[0].BuildingPoints.Count - battle.Location.Data.UnlockedSlots;
        locations.Value.CurrentLocation.SetBuildLinesVisible(true, lockCount);
        for (var line = 0; line < lines.Count; line++)
        for (var i = 0; i < lines[line].BuildingPoints.Count; i++)
        {
            var point = lines[line].BuildingPoints[i];
            point.Get<BuildingSite>()?.Show(!IsTaken(point.World));
        }
    }

    bool IsTaken(Vector2 place) => buildings.Exists(building => Vector2.Distance(building, place) < 0.5f);
}

/// <summary>
/// A building point that can carry a tower. A hammer stands there as long as figures can begin at it, too, and falls over
/// when that ground is lost.
/// </summary>
public sealed class BuildingSite : Component
{
    const float HammerTime = .35f;

    /// <summary>Of a hammer that has fallen over: in degrees, and for how many seconds it lies there.</summary>
    const float Fallen = -70;
    const float FallenTime = 1.2f;

    readonly Node site = null!;
    readonly SkeletonView ground = null!;
    readonly Node hammer = null!;
    readonly string groundLook = "";
    readonly string hammerLook = "";
    readonly string fallSound = "";
    readonly LazyInject<ISfxManager> sfxManager = new();
    bool isReached;

    public void Show(bool isFree) => site.Active = isFree;

    public void SetReached(bool value)
    {
        if (isReached == value)
            return;
        isReached = value;
        if (!value)
        {
            Fall();
            return;
        }
        Tween.Stop(hammer);
        (hammer.Active, hammer.Scale, hammer.Angle) = (true, default, 0);
        hammer.Grow(1, HammerTime).Ease(Ease.OutBack);
    }

    /// <summary>The next battle begins without it.</summary>
    protected override void Disabled()
    {
        Tween.Stop(hammer);
        hammer.Active = isReached = false;
    }

    void Fall()
    {
        if (site.Active)
            sfxManager.OrNull?.Play(SfxSource.World, fallSound);
        new Sequence(hammer)
            .Then(hammer.Turn(Fallen, HammerTime).Ease(Ease.OutBounce))
            .Then(FallenTime)
            .Then(hammer.Grow(0, HammerTime))
            .OnEnd(() => hammer.Active = false);
    }

    protected override void Created()
    {
        ground.Skeleton.Set(Assets.Load<Look>(groundLook));
        hammer.Children[0].Need<SkeletonView>().Skeleton.Set(Assets.Load<Look>(hammerLook));
    }
}
