using SkiaSharp;

namespace Vendral.Engine;

/// <summary>The form of a layer.</summary>
abstract class Form
{
    /// <summary>The outline there, and the part of it that a gradient spans.</summary>
    public abstract SKPath Trace(Spot spot, out SKRect part);
}

/// <summary>A rectangle with rounded corners.</summary>
sealed class RoundForm : Form
{
    public override SKPath Trace(Spot spot, out SKRect part)
    {
        part = spot.Area;
        using var shape = new SKRoundRect();
        shape.SetRectRadii(spot.Area, [.. spot.Corners.Select(r => new SKPoint(r, r))]);
        using var path = new SKPathBuilder();
        path.AddRoundRect(shape);
        return path.Detach();
    }
}

/// <summary>Any path, once or again and again.</summary>
sealed class PathForm : Form
{
    public required SKPath Path { get; init; }

    /// <summary>Where the path's own zero lies: shares of the width and height.</summary>
    public Vector2 At { get; init; }

    /// <summary>What 1 is in the path, across and down.</summary>
    public required Length[] Unit { get; init; }

    /// <summary>The distance to the next one, across and down; 0 for only one.</summary>
    public required Length[] Every { get; init; }

    public override SKPath Trace(Spot spot, out SKRect part)
    {
        var (box, area) = (spot.Box, spot.Area);
        var unit = new Vector2(Unit[0](box, area.Width), Unit[^1](box, area.Height));
        var (across, width) = Repeat(Every[0](box, area.Width), area.Width);
        var (down, height) = Repeat(Every[^1](box, area.Height), area.Height);
        // a repeated path fills the area exactly
        var stretch = new Vector2(width, height);
        using var path = new SKPathBuilder();
        part = default;
        for (var y = 0; y < down; y++)
        for (var x = 0; x < across; x++)
        {
            var place = SKMatrix.CreateScaleTranslation(
                unit.X * stretch.X,
                unit.Y * stretch.Y,
                area.Left + At.X * area.Width + x * Every[0](box, area.Width) * stretch.X,
                area.Top + At.Y * area.Height + y * Every[^1](box, area.Height) * stretch.Y
            );
            if (part.IsEmpty)
                part = place.MapRect(Path.Bounds);
            path.AddPath(Path, in place);
        }
        return path.Detach();
    }

    static (int Count, float Stretch) Repeat(float every, float length)
    {
        if (every <= 0)
            return (1, 1);
        var count = Math.Max(1, (int)MathF.Round(length / every));
        return (count, length / every / count);
    }
}

/// <summary>Wedges of light from one point.</summary>
sealed class RayForm : Form
{
    /// <summary>How much of the way to the next one a wedge takes.</summary>
    const float Share = .42f;

    /// <summary>Where the first one begins.</summary>
    const float First = .2f;

    public int Count { get; init; }
    public Vector2 At { get; init; }

    /// <summary>Half of what a wedge takes of a circle.</summary>
    public float HalfWidth => MathF.Tau / Count * Share / 2;

    /// <summary>The direction of a wedge, clockwise from the right.</summary>
    public float Direction(int wedge) => First + MathF.Tau / Count * wedge + HalfWidth;

    public override SKPath Trace(Spot spot, out SKRect part)
    {
        part = spot.Area;
        var (x, y) = (part.Left + At.X * part.Width, part.Top + At.Y * part.Height);
        // to the furthest corner; whatever reaches beyond makes the picture of the box larger
        var corner = new Vector2(Math.Max(At.X, 1 - At.X) * part.Width, Math.Max(At.Y, 1 - At.Y) * part.Height);
        var reach = corner.Length() / MathF.Cos(HalfWidth);
        using var path = new SKPathBuilder();
        for (var i = 0; i < Count; i++)
        {
            var (a, b) = (Direction(i) - HalfWidth, Direction(i) + HalfWidth);
            path.MoveTo(x, y);
            path.LineTo(x + reach * MathF.Cos(a), y + reach * MathF.Sin(a));
            path.LineTo(x + reach * MathF.Cos(b), y + reach * MathF.Sin(b));
            path.Close();
        }
        return path.Detach();
    }
}
