using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Views;

/// <summary>One figure of a crowd, and where it is shown.</summary>
sealed class Stander
{
    /// <summary>Its pace, as so many times the rest of its way a second.</summary>
    const float Eagerness = 7;

    /// <summary>Units a second at which it steps aside at most.</summary>
    const float Pace = 4;

    /// <summary>Of its full size, a second.</summary>
    const float Growth = 0.25f;

    /// <summary>Wider than a man.</summary>
    const float Large = 1.5f;

    /// <summary>Who is narrower has narrower bars, down to what can still be read.</summary>
    const float Broad = 1.25f;
    const float SmallestBars = 0.76f;

    /// <summary>Of toys with large heads, as a share of their height.</summary>
    const float Neck = 0.42f;

    /// <summary>What is left free below the feet, as a share of its height: the base tells the lane and the side.</summary>
    const float Base = 0.12f;

    /// <summary>How wide a figure is with what it holds, measured by the width of its feet.</summary>
    const float Reach = 1.8f;

    /// <summary>Who stands further behind is on another lane, and beyond three times as much on the next but one.</summary>
    public const float Lane = 1.5f;

    readonly List<StatusBar> bars = [];
    UnitViewController figure = null!;
    Ranks? ranks;
    float footprint;
    float height;
    float lift;
    float shownY;

    public Entity Entity { get; private set; }

    /// <summary>It has not been shown anywhere yet.</summary>
    public bool IsNew { get; private set; }
    public bool Walks { get; private set; }
    public bool IsGone { get; private set; }
    public bool IsLarge => footprint > Large;
    public float Width => footprint * Size;

    /// <summary>Of its bars, as a share of their full size, which towers keep.</summary>
    public float BarSize => Walks ? Math.Clamp(Width / Broad, SmallestBars, 1) : 1;

    /// <summary>In a crowd only who fights in front has a bar, or nobody would know whose is whose.</summary>
    public bool StandsBehind
    {
        get => figure.StandsBehind;
        set
        {
            if (figure.StandsBehind == value)
                return;
            figure.StandsBehind = value;
            foreach (var bar in bars)
                bar.IsMuted = value && bar is UnitHealthController or UnitLifetimeController;
        }
    }

    /// <summary>Where the rules have it.</summary>
    public Vector2 Place { get; private set; }

    /// <summary>Which of its lane's rows it keeps to, and from when on it may take another.</summary>
    public (int Number, double Until) Row { get; set; }

    /// <summary>Where its feet are seen, compared with others.</summary>
    public float Depth => Place.Y + figure.Node.Shift.Y;

    /// <summary>Where its bars would be seen, if nothing were in their way.</summary>
    public Vector2 Crown => figure.Status.Needed().World + figure.Node.Shift - new Vector2(0, Sunk);

    float Size => figure.Figure.Shrink;

    /// <summary>The upper part of the figure, as it is seen in the world. Whoever sees that knows who lives and who strikes.</summary>
    public Rect Face
    {
        get
        {
            var body = Body;
            return body with { Y = body.Y + body.Height * Neck, Height = body.Height * (1 - Neck) };
        }
    }

    /// <summary>The whole of it.</summary>
    Rect Body
    {
        get
        {
            var feet = figure.Figure.Node.World + figure.Node.Shift;
            return new(feet.X - Width / 2, feet.Y, Width, height * Size);
        }
    }

    public Rect? Star => figure.Star;

    /// <summary>Where a tap fires its ultimate skill; null while that is not ready.</summary>
    public Rect? Starred => figure.Star is { } star ? Hands.Union(star) : null;

    Rect Hands => Body is var body ? Rect.Around(body.Centre, new(body.Width * Reach, body.Height)) : default;

    /// <summary>It, or the star over its head, stands before a part of the area.</summary>
    public bool Hides(Rect area) => Hands.Overlaps(area) || figure.Star?.Overlaps(area) == true;

    /// <summary>The size in which it leaves the base of a figure on the lane behind it in sight.</summary>
    public float SizeBefore(Stander other) =>
        other.Depth - Depth is > Lane and < 3 * Lane and var behind
        && Math.Abs(other.Place.X - Place.X) < (other.footprint + footprint) / 2
            ? (behind - other.height * other.Size * Base) / height
            : 1;

    /// <summary>How much lower its head is for being shown smaller.</summary>
    float Sunk => height * (1 - Size);

    public void Begin(UnitViewController figure)
    {
        if (this.figure != figure)
        {
            bars.Clear();
            bars.AddRange(figure.Status.Needed().Below<StatusBar>(true));
        }
        (this.figure, Entity, footprint, Row, IsNew) = (figure, figure.Entity, figure.Figure.Footprint, default, true);
        Walks = figure.Node.Get<UnitMoveController>() != null;
        StandsBehind = false;
        (height, lift) = (figure.Status.Needed().World.Y - figure.Figure.Node.World.Y, 0);
        figure.Status.Shift = default;
    }

    /// <summary>Notes how things stand in this frame.</summary>
    public void Look()
    {
        IsGone = figure.Entity != Entity || !Entity.Exists || Entity.IsDead();
        Place = figure.Node.World;
    }

    public void Join(Ranks? others)
    {
        if (ranks == others)
            return;
        ranks?.Remove(this);
        ranks = others;
        ranks?.Add(this);
    }

    /// <summary>So slowly that nobody sees it happen; who has just come is set down in that size.</summary>
    public void Resize(float size)
    {
        var step = IsNew ? 1 : Growth * Loop.Scaled.Delta;
        var next = Math.Clamp(size, Size - step, Size + step);
        if (next == Size && !IsNew)
            return;
        figure.Figure.Shrink = next;
        foreach (var bar in bars)
            if (bar is UnitHealthController or UnitLifetimeController)
                bar.Node.Scale = new(BarSize);
    }

    /// <summary>Steps towards a spot; who has just come is set down on it.</summary>
    public void ShowAt(Vector2 spot)
    {
        // along the lane it goes with its unit at once; of the jostling across it, nothing is seen
        var shift = figure.Node.Shift with
        {
            Y = shownY - Place.Y,
        };
        figure.Node.Shift = IsNew ? spot - Place : Approach(shift, spot - Place);
        (shownY, IsNew) = (Depth, false);
    }

    /// <summary>How far its bars reach below and above its crown; null while it shows none.</summary>
    public (float Low, float High)? BarSpan()
    {
        var (low, high) = (float.MaxValue, float.MinValue);
        foreach (var bar in bars)
            if (bar.IsShown && bar is not UnitSleepController)
            {
                var (bottom, top) = bar.Span;
                (low, high) = (Math.Min(low, bottom), Math.Max(high, top));
            }
        var scale = figure.Status.Needed().Scale.Y;
        return low < high ? (low * scale, high * scale) : null;
    }

    /// <summary>How high its bars are in this frame, on their way to such a height.</summary>
    public float LiftTowards(float wanted) => Approach(new(0, lift), new(0, wanted)).Y;

    public void LiftBars(float by) => (lift, figure.Status.Needed().Shift) = (by, new(0, by - Sunk));

    static Vector2 Approach(Vector2 from, Vector2 to)
    {
        var (way, time) = (to - from, Loop.Scaled.Delta);
        var length = way.Length();
        return length < 0.001f ? to : from + way * Math.Min(1, time * Math.Min(Eagerness, Pace / length));
    }
}
