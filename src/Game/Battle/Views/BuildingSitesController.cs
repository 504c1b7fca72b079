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
    Filter units = null!;
    bool isStale;

    public override void Init()
    {
        units = DI.Need<GameSystems>().World.Filter(placed);
        units.Entered += _ => isStale = true;
        units.Left += _ => isStale = true;
    }

    protected override void LateUpdate()
    {
        if (!isStale || state.Value.BattleInfo is not { } battle)
            return;
        isStale = false;
        var lines = locations.Value.Lines;
        var lockCount = lines[0].BuildingPoints.Count - battle.Location.Data.UnlockedSlots;
        locations.Value.CurrentLocation.SetBuildLinesVisible(true, lockCount);
        for (var line = 0; line < lines.Count; line++)
        for (var i = 0; i < lines[line].BuildingPoints.Count; i++)
        {
            var point = lines[line].BuildingPoints[i];
            point.Get<BuildingSite>()?.Show(!IsTaken(point.World));
        }
    }

    bool IsTaken(Vector2 place)
    {
        foreach (var unit in units)
            if (
                unit.Get<UnitController>().View is CastleController or ObstacleController
                && Vector2.Distance(unit.Get<Position>(), place) < 0.5f
            )
                return true;
        return false;
    }
}

/// <summary>A building point that can carry a tower.</summary>
public sealed class BuildingSite : Component
{
    readonly SkeletonView ground = null!;
    readonly string look = "";

    public void Show(bool isFree) => ground.Node.Active = isFree;

    protected override void Created() => ground.Skeleton.Set(Assets.Load<Look>(look));
}
