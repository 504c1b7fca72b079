using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data.Blueprints;

namespace Vendral.Game.Tests.Battle;

public sealed class ViewTests : IDisposable
{
    readonly Theatre theatre = new();

    public void Dispose()
    {
        theatre.Dispose();
        Assert.Empty(theatre.Trouble);
    }

    [Fact]
    public void A_unit_walks_strikes_and_falls_and_its_view_serves_the_next_one()
    {
        var unit = theatre.Enter("guard", true, new(-3, 0), new HealthComponent { Value = 10 });
        theatre.Run(6);
        var view = (UnitView)unit.Get<UnitController>().View!;
        Assert.Equal(AnimationType.Idle, view.Figure.GetCurrentAnimationType());

        var move = view.UnitMoveController;
        move.SetSpeed(2);
        move.SetMoveState(true);
        move.SetTargetPosition(new(-2, 0));
        theatre.Run(20);
        Assert.Equal(AnimationType.Run, view.Figure.GetCurrentAnimationType());
        theatre.Run(20);
        Assert.Equal(AnimationType.Idle, view.Figure.GetCurrentAnimationType());
        Assert.Equal(new(-2, 0), unit.Get<Position>().Value);

        var blow = Wait(unit, "hit");
        view.Figure.PlayAnimation(AnimationType.Attack, 1, -1, false, true, false);
        theatre.Run(10);
        Assert.Null(blow.Event);
        theatre.Run(15);
        Assert.Equal(AnimationType.Attack, blow.Event?.Track);

        unit.Get<Health>().SetValue(0);
        theatre.Run(10);
        Assert.Equal(AnimationType.Death, view.Figure.GetCurrentAnimationType());
        theatre.Run(120);
        Assert.False(unit.Exists);
        Assert.False(view.Node.Active);

        var next = theatre.Enter("finch", false, new(5, 1));
        theatre.Run(10);
        Assert.Same(view, next.Get<UnitController>().View);
        Assert.Equal("finch", view.Id);
        Assert.True(view.Figure.Skeleton.Flip < 0);
        Assert.Equal(new(5, 1), view.Node.World);
    }

    static EventTask Wait(Entity unit, string key)
    {
        var wait = new EventTask(unit, AnimationType.Attack, key);
        unit.Get<EventTaskListener>().Add(wait);
        return wait;
    }
}
