namespace Vendral.Engine;

/// <summary>The common movements of objects and pictures.</summary>
public static class Moves
{
    public static Tween Move(this Node node, Vector2 place, float seconds) =>
        Tween.To(node, () => node.Place, value => node.Place = value, place, seconds);

    /// <summary>Leaves the height to others.</summary>
    public static Tween MoveX(this Node node, float x, float seconds) =>
        Tween.To(node, () => node.Place.X, value => node.Place = node.Place with { X = value }, x, seconds);

    public static Tween MoveY(this Node node, float y, float seconds) =>
        Tween.To(node, () => node.Place.Y, value => node.Place = node.Place with { Y = value }, y, seconds);

    public static Tween Grow(this Node node, float scale, float seconds) => node.Grow(new Vector2(scale), seconds);

    public static Tween Grow(this Node node, Vector2 scale, float seconds) =>
        Tween.To(node, () => node.Scale, value => node.Scale = value, scale, seconds);

    /// <summary>Turns to an angle, by the way of the numbers: from 350 to 0 it goes back.</summary>
    public static Tween Turn(this Node node, float angle, float seconds) =>
        Tween.To(node, () => node.Angle, value => node.Angle = value, angle, seconds);

    /// <summary>Turns on from where it stands, also more than once round.</summary>
    public static Tween TurnBy(this Node node, float degrees, float seconds) =>
        Tween.By(node, () => node.Angle, value => node.Angle = value, degrees, seconds);

    public static Tween Resize(this Node node, Vector2 size, float seconds) =>
        Tween.To(node, () => node.Size, value => node.Size = value, size, seconds);

    /// <summary>Flies to a point of the world in an arc that rises by the height.</summary>
    public static Tween Jump(this Node node, Vector2 world, float height, float seconds) =>
        new ValueTween<Vector2>(
            node,
            () => node.World,
            value => node.World = value,
            _ => world,
            (a, b, share) => a + (b - a) * share + new Vector2(0, 4 * height * share * (1 - share)),
            seconds
        );

    /// <summary>Tilts there and back.</summary>
    public static Tween Punch(this Node node, float degrees, float seconds) =>
        new ValueTween<float>(
            node,
            () => node.Angle,
            value => node.Angle = value,
            angle => angle,
            (angle, _, share) => angle + degrees * MathF.Sin(share * MathF.PI),
            seconds
        );

    /// <summary>Leaves the colour itself to others.</summary>
    public static Tween FadeTo(this Graphic graphic, float alpha, float seconds) =>
        Tween.To(
            graphic,
            () => graphic.Colour.A,
            value => graphic.Colour = graphic.Colour with { A = value },
            alpha,
            seconds
        );

    /// <summary>Moves the content to a share of its way, as <see cref="Scroll.At"/> counts it.</summary>
    public static Tween GoTo(this Scroll scroll, Vector2 at, float seconds) =>
        Tween.To(scroll, () => scroll.At, now => scroll.At = now, at, seconds).OnStart(scroll.Stop);

    public static Tween PreferTo(this Sizing sizing, Vector2 preferred, float seconds) =>
        Tween.To(sizing, () => sizing.Preferred, now => sizing.Preferred = now, preferred, seconds);

    public static Tween ColourTo(this Graphic graphic, Colour colour, float seconds) =>
        Tween.To(graphic, () => graphic.Colour, value => graphic.Colour = value, colour, seconds);
}
