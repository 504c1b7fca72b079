using Vendral.Game.Battle.Components;
using Vendral.Game.Meta.Time;

namespace Vendral.Game.Battle.Systems;

/// <summary>Pushes units, fast at first and then slower. Until it is over they neither start nor stop walking.</summary>
sealed class PushEffectSystem : ISystem
{
    [With(typeof(PushToApply))]
    readonly Filter pushesToApplyFilter = null!;

    [With(typeof(Pushed), typeof(UnitController), typeof(UnitTag))]
    readonly Filter pushedFilter = null!;
    readonly ITimeManager time = null!;

    public void Run()
    {
        foreach (var unit in pushesToApplyFilter)
            Apply(unit);
        foreach (var unit in pushedFilter)
            Move(unit);
    }

    static void Apply(Entity unit)
    {
        var push = unit.Get<PushToApply>();
        unit.Remove<PushToApply>();
        if (!push.Chance.Check)
            return;
        var resist = unit.Try<PushResist>(out var left) ? left.Percent : 1;
        unit.Set(new Pushed(push.Distance * resist, push.Speed, push.Direction));
        unit.Tag<MoveDisabledTag>();
    }

    void Move(Entity unit)
    {
        ref var push = ref unit.Get<Pushed>();
        Vector2 start = push.StartPoint ??= unit.Get<Position>().Value;
        push.Progress += time.ScaledDeltaTime * push.Speed;
        var done = push.Complete ? 1 : push.Progress / push.Distance;
        if (unit.Get<UnitController>().View is { } view)
            view.Node.World = start + push.Direction * (push.Distance * done * (2 - done));
        if (!push.Complete)
            return;
        unit.Remove<Pushed>();
        unit.Remove<MoveDisabledTag>();
    }
}
