using System.Numerics;

namespace Vendral.Game.Battle.Views;

/// <summary>
/// The ground of a lane in the colours of who holds it: ours up to our foremost figure, theirs up to theirs. So a glance
/// tells which lane needs help, however many fight there.
/// </summary>
public sealed class HeldGround : Graphic
{
    const float Height = 1.7f;

    /// <summary>From the middle of a castle to where its ground begins.</summary>
    const float Gate = 1.7f;

    /// <summary>Less would be a blot at the gate.</summary>
    const float Least = 0.5f;

    /// <summary>The share of its way that a front moves in a second.</summary>
    const float Eagerness = 3;

    static readonly Colour ours = Colour.Parse("2F8BFF").Fade(0.8f);
    static readonly Colour theirs = Colour.Parse("F03A34").Fade(0.6f);

    /// <summary>From the left to the right: our gate, our front, theirs, and their gate.</summary>
    (float Home, float Ours, float Theirs, float Away) held;
    (float Home, float Ours, float Theirs, float Away) shown;

    public Sprite Sprite { get; set; } = null!;

    /// <summary>A side without figures holds nothing.</summary>
    public void Hold(float home, float? ourFront, float? theirFront, float away)
    {
        (home, away) = (home + Gate, away - Gate);
        var (left, right) = (Math.Max(home, ourFront ?? home), Math.Min(away, theirFront ?? away));
        held = left > right ? (home, (left + right) / 2, (left + right) / 2, away) : (home, left, right, away);
        if (shown.Home != home || shown.Away != away)
            shown = (home, home, away, away);
    }

    public override void Draw(Pen pen)
    {
        Paint(pen, shown.Home, shown.Ours, ours);
        Paint(pen, shown.Away, shown.Theirs, theirs);
    }

    protected override void LateUpdate()
    {
        var step = Math.Min(1, Eagerness * Loop.Scaled.Delta);
        shown.Ours = float.Lerp(shown.Ours, held.Ours, step);
        shown.Theirs = float.Lerp(shown.Theirs, held.Theirs, step);
    }

    /// <summary>The next battle begins without it.</summary>
    protected override void Disabled() => held = shown = default;

    void Paint(Pen pen, float gate, float front, Colour colour)
    {
        if (Math.Abs(front - gate) > Least)
            pen.Quad(Sprite, new Matrix3x2(front - gate, 0, 0, Height, gate, -Height / 2), colour);
    }
}
