/*
 * Stores the low corner and the size, and derives edges and corners from them on each call. Union
 * and Intersect work on corners and return through Between, which takes the size as high minus low
 * and does not put swapped corners right.
 */
namespace Vendral.Engine;

/// <summary>A rectangle whose y axis points up, so Bottom is its smallest y.</summary>
public readonly record struct Rect(float X, float Y, float Width, float Height)
{
    public float Left => X;
    public float Bottom => Y;
    public float Right => X + Width;
    public float Top => Y + Height;
    public Vector2 Low => new(X, Y);
    public Vector2 High => new(Right, Top);
    public Vector2 Size => new(Width, Height);
    public Vector2 Centre => new(X + Width / 2, Y + Height / 2);

    public static Rect Between(Vector2 low, Vector2 high) => new(low.X, low.Y, high.X - low.X, high.Y - low.Y);

    public static Rect Around(Vector2 centre, Vector2 size) =>
        new(centre.X - size.X / 2, centre.Y - size.Y / 2, size.X, size.Y);

    public bool Contains(Vector2 p) => p.X >= Left && p.X <= Right && p.Y >= Bottom && p.Y <= Top;

    /// <summary>
    /// Strict, unlike Contains: rectangles that only share an edge do not overlap.
    /// </summary>
    public bool Overlaps(Rect o) => Left < o.Right && o.Left < Right && Bottom < o.Top && o.Bottom < Top;

    /// <summary>
    /// A negative value shrinks; beyond half the size, width or height falls below zero.
    /// </summary>
    public Rect Grow(float by) => new(X - by, Y - by, Width + 2 * by, Height + 2 * by);

    public Rect Move(Vector2 by) => new(X + by.X, Y + by.Y, Width, Height);

    public Rect Union(Rect o) => Between(Vector2.Min(Low, o.Low), Vector2.Max(High, o.High));

    /// <summary>The common part; a rectangle without size where there is none.</summary>
    public Rect Intersect(Rect o)
    {
        var low = Vector2.Max(Low, o.Low);
        // Raising high to at least low keeps the size from going negative: spans 0 to 2 and 5 to 6
        // give 5 to 5.
        return Between(low, Vector2.Max(low, Vector2.Min(High, o.High)));
    }
}
