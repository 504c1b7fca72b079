using Vendral.Game.Battle.Components;
using Vendral.Game.Data;

namespace Vendral.Game.Battle.Views;

/// <summary>The view of an obstacle. It tells which units stand in it.</summary>
public sealed class ObstacleController : UnitView
{
    readonly Zone area = null!;

    protected override void Created()
    {
        area.Entered += box => Tell(box, 1);
        area.Left += box => Tell(box, -1);
    }

    void Tell(Box box, int change)
    {
        var unit = box.Node.Above<UnitView>()?.Entity ?? default;
        if (!unit.Exists || unit.Has<ObstacleData>() || unit.Has<CastleTag>())
            return;
        var type = Entity.Try<ObstacleData>(out var obstacle) ? obstacle.ObstacleInfo.Type : ObstacleType.None;
        if (type == ObstacleType.Swamp)
            Count<InsideSwamp, ExitedSwampTag>(unit, change);
        else if (type == ObstacleType.Fog)
            Count<InsideFog, ExitedFogTag>(unit, change);
        else if (type == ObstacleType.Ruins && change < 0 && !unit.Has<InsideRuinsTag>())
            unit.Tag<ExitedRuinsTag>();
    }

    static void Count<TInside, TExited>(Entity unit, int change)
        where TInside : struct, IInside
        where TExited : struct
    {
        ref var inside = ref unit.Get<TInside>();
        inside.Count += change;
        if (change < 0)
            unit.Tag<TExited>();
        if (inside.Count <= 0)
            unit.Remove<TInside>();
    }
}
