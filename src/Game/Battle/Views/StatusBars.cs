using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Views;

/// <summary>A little bar above a unit.</summary>
public abstract class StatusBar : Graphic
{
    protected Entity Entity { get; private set; }

    /// <summary>Shows a new unit; false where there is nothing to show of it.</summary>
    public void Init(Entity entity)
    {
        Entity = entity;
        Node.Active = Begin();
    }

    /// <summary>One frame.</summary>
    public void UpdateView()
    {
        if (!Node.Active)
            return;
        if (!Entity.Exists || Entity.IsDead())
            Node.Active = false;
        else
            Follow();
    }

    protected abstract bool Begin();

    protected abstract void Follow();
}

/// <summary>How much life is left. What a blow took stays to be seen for a moment.</summary>
public sealed class UnitHealthController : StatusBar
{
    const float Smallest = 0.001f;

    float percent;
    float percentBar;
    float percentBackBar;
    Tween? bar;
    Tween? backBar;

    public override void Draw(Pen pen)
    {
        pen.Box(Styles.Get("bar"), Node.Rect);
        pen.Box(Styles.Get("bar.lost"), Node.Rect, share: percentBackBar);
        pen.Box(Styles.Get(Entity.Has<PlayerTag>() ? "bar.ours" : "bar.theirs"), Node.Rect, share: percentBar);
    }

    protected override bool Begin()
    {
        Stop();
        percent = percentBar = percentBackBar = 1;
        return Entity.Has<Health>() && !Entity.Has<NotTargetTag>();
    }

    protected override void Follow()
    {
        var now = Entity.Get<Health>().Percent;
        if (Math.Abs(now - percent) <= Smallest)
            return;
        Stop();
        percent = now;
        bar = Tween.To(this, () => percentBar, v => percentBar = v, now, 0.2f);
        backBar = Tween.To(this, () => percentBackBar, v => percentBackBar = v, now, 0.3f).Delay(0.8f);
    }

    void Stop()
    {
        bar?.Stop();
        backBar?.Stop();
    }
}

/// <summary>How long a summoned unit or tower still stands.</summary>
public sealed class UnitLifetimeController : StatusBar
{
    public override void Draw(Pen pen)
    {
        pen.Box(Styles.Get("bar"), Node.Rect);
        if (Entity.Try<Lifetime>(out var life))
            pen.Box(Styles.Get("bar.gold"), Node.Rect, share: life.TimeLeft / life.Duration);
    }

    protected override bool Begin() => Entity.Has<Lifetime>();

    protected override void Follow() { }
}
