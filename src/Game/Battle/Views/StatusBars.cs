using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Views;

/// <summary>A little bar above a unit.</summary>
public abstract class StatusBar : Graphic
{
    /// <summary>There is something to show. Whether its object is active says the same, but lies further away.</summary>
    bool isNeeded = true;

    /// <summary>It shows something now, and needs its room.</summary>
    public bool IsShown => Node.Active && On;

    /// <summary>Its lower and its upper edge, among the bars of the unit.</summary>
    public virtual (float Low, float High) Span => (Node.Place.Y - Node.Extra.Y / 2, Node.Place.Y + Node.Extra.Y / 2);

    /// <summary>There is something to show, but not now.</summary>
    public bool IsMuted { get; set; }

    protected Entity Entity { get; private set; }

    /// <summary>Shows a new unit; false where there is nothing to show of it.</summary>
    public void Init(Entity entity)
    {
        Entity = entity;
        Node.Active = isNeeded = Begin();
    }

    /// <summary>One frame.</summary>
    public void UpdateView()
    {
        if (!isNeeded)
            return;
        if (!Entity.Exists || Entity.IsDead())
            Hide();
        else
        {
            Follow();
            On &= !IsMuted;
        }
    }

    /// <summary>Until it shows a new unit.</summary>
    public void Hide() => Node.Active = isNeeded = false;

    protected abstract bool Begin();

    protected abstract void Follow();
}

/// <summary>How much life is left. What a blow took stays to be seen for a moment.</summary>
public sealed class UnitHealthController : StatusBar
{
    const float Smallest = 0.001f;
    const float BarTime = 0.2f;
    const float BackBarDelay = 0.8f;
    const float BackBarTime = 0.3f;

    float percent;

    /// <summary>When the life changed last, and what both bars showed then.</summary>
    (double Time, float Bar, float BackBar) changed;

    public bool ShowHealthOnFull { get; set; } = true;

    public float PercentBar => Share(changed.Bar, 0, BarTime);
    public float PercentBackBar => Share(changed.BackBar, BackBarDelay, BackBarTime);

    public override void Draw(Pen pen)
    {
        var (bar, backBar) = (PercentBar, PercentBackBar);
        pen.Box(Styles.Get("bar"), Node.Rect);
        if (backBar > bar)
            pen.Box(Styles.Get("bar.lost"), Node.Rect, share: backBar);
        pen.Box(Styles.Get(Entity.Has<PlayerTag>() ? "bar.ours" : "bar.theirs"), Node.Rect, share: bar);
    }

    protected override bool Begin()
    {
        (percent, changed, On) = (1, (0, 1, 1), ShowHealthOnFull);
        return Entity.Has<Health>() && !Entity.Has<NotTargetTag>();
    }

    protected override void Follow()
    {
        var now = Entity.Get<Health>().Percent;
        if (Math.Abs(now - percent) > Smallest || now >= 1 && percent < 1)
            (changed, percent) = ((Loop.Scaled.Now, PercentBar, PercentBackBar), now);
        On = percent < 1 || ShowHealthOnFull;
    }

    float Share(float from, float delay, float seconds)
    {
        var time = Math.Clamp(((float)(Loop.Scaled.Now - changed.Time) - delay) / seconds, 0, 1);
        return float.Lerp(from, percent, Ease.OutQuad.At(time));
    }
}

/// <summary>How long a summoned unit or tower still stands.</summary>
public sealed class UnitLifetimeController : StatusBar
{
    const float SignSize = 9;

    /// <summary>At its left end: without it, the bar could be taken for that of the health.</summary>
    public Sprite? Sprite { get; set; }

    public override void Draw(Pen pen)
    {
        pen.Box(Styles.Get("bar"), Node.Rect);
        if (Entity.Try<Lifetime>(out var life))
            pen.Box(Styles.Get("bar.gold"), Node.Rect, share: life.TimeLeft / life.Duration);
        if (Sprite != null)
            pen.Quad(Sprite, Rect.Around(new(Node.Rect.Left - SignSize / 4, 0), new(SignSize)), Colour);
    }

    protected override bool Begin() => Entity.Has<Lifetime>();

    protected override void Follow() => On = true;
}

/// <summary>Shows that the unit sleeps. Who is stunned as well has his stars.</summary>
public sealed class UnitSleepController : StatusBar
{
    public Sprite? Sprite { get; set; }

    public override void Draw(Pen pen) =>
        pen.Quad(
            Sprite.Needed(),
            Rect.Around(new(0, 2 * MathF.Sin((float)Loop.Scaled.Now * 6)), Node.Rect.Size),
            Colour
        );

    protected override bool Begin()
    {
        On = false;
        return Entity.Has<Health>();
    }

    protected override void Follow() =>
        On = Entity.Has<SleepingTag>() && !(Entity.Try<Skills>(out var skills) && skills.BaseSkill.Has<MutedTag>());
}
