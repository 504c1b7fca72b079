using SkiaSharp;

namespace Vendral.Engine;

/// <summary>Where a layer lies. Corners go round from the upper left one.</summary>
readonly record struct Spot(Vector2 Box, SKRect Area, float[] Corners);

/// <summary>One shape of a style, with what lies on it. Its y axis points down.</summary>
sealed class StyleLayer
{
    public required Form Form { get; init; }

    /// <summary>From the edges of the layer below: left, top, right, bottom.</summary>
    public required Length[] Inset { get; init; }
    public required Length Right { get; init; }
    public required Length Down { get; init; }

    /// <summary>One for all corners or one each; without any they run parallel to those of the layer below.</summary>
    public required Length[] Radius { get; init; }

    /// <summary>Mirrors it and what lies on it.</summary>
    public bool Flip { get; init; }

    /// <summary>Cuts off what reaches beyond it of the layers on it.</summary>
    public bool Clip { get; init; }
    public Brush? Fill { get; init; }

    /// <summary>Lies under the fill, so that half of its width is seen around it.</summary>
    public Brush? Line { get; init; }
    public required Length LineWidth { get; init; }
    public float Blur { get; init; }
    public SKBlendMode Blend { get; init; } = SKBlendMode.SrcOver;
    public StyleLayer[] Inner { get; init; } = [];

    /// <summary>How many fills and lines it takes.</summary>
    public int Paints => (Fill == null ? 0 : 1) + (Line == null ? 0 : 1) + Inner.Sum(l => l.Paints);

    /// <summary>It needs what is behind it.</summary>
    public bool Blends => Blend != SKBlendMode.SrcOver || Inner.Any(l => l.Blends);

    /// <summary>All that a box of this size shows, if these are rays that fade out towards its edge, all alike.</summary>
    public RayForm? OnlyRays(Vector2 size) =>
        Paints != 1 || Blends || size.X != size.Y ? null
        : Fill == null ? Inner.Select(l => l.OnlyRays(size)).FirstOrDefault(r => r != null)
        : Fill.FadesOut && Form is RayForm rays && rays.At == new Vector2(.5f) ? rays
        : null;

    public void Draw(SKCanvas canvas, Spot below, float alpha = 1)
    {
        var spot = Place(below);
        if (spot.Area.Width <= 0 || spot.Area.Height <= 0)
            return;
        canvas.Save();
        if (Flip)
            canvas.Scale(-1, 1, spot.Area.MidX, 0);
        using var shape = Form.Trace(spot, out var part);
        if (Line != null)
            Paint(canvas, shape, Line, spot, part, LineWidth(spot.Box, spot.Area.Height), alpha);
        if (Fill != null)
            Paint(canvas, shape, Fill, spot, part, 0, alpha);
        if (Clip)
            canvas.ClipPath(shape, SKClipOperation.Intersect, true);
        foreach (var layer in Inner)
            layer.Draw(canvas, spot, alpha);
        canvas.Restore();
    }

    Spot Place(Spot below)
    {
        var (box, area, corners) = below;
        var (left, top) = (Inset[0](box, area.Width), Inset[1](box, area.Height));
        var (right, bottom) = (Inset[2](box, area.Width), Inset[3](box, area.Height));
        var own = new SKRect(area.Left + left, area.Top + top, area.Right - right, area.Bottom - bottom);
        own.Offset(Right(box, area.Width), Down(box, area.Height));
        var most = Math.Max(0, Math.Min(own.Width, own.Height));
        float[] radii = Radius.Length switch
        {
            0 =>
            [
                corners[0] - Math.Max(left, top),
                corners[1] - Math.Max(right, top),
                corners[2] - Math.Max(right, bottom),
                corners[3] - Math.Max(left, bottom),
            ],
            1 => [.. Enumerable.Repeat(Radius[0](box, most), 4)],
            _ => [.. Radius.Select(r => r(box, most))],
        };
        return new(box, own, [.. radii.Select(r => Math.Clamp(r, 0, most / 2))]);
    }

    void Paint(SKCanvas canvas, SKPath shape, Brush brush, Spot spot, SKRect part, float line, float alpha)
    {
        using var paint = brush.Paint(spot, part);
        paint.BlendMode = Blend;
        paint.Color = paint.Color.WithAlpha((byte)(paint.Color.Alpha * alpha + .5f));
        if (Blur > 0)
            paint.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, Blur);
        if (line > 0)
        {
            paint.Style = SKPaintStyle.Stroke;
            paint.StrokeWidth = line;
            paint.StrokeJoin = SKStrokeJoin.Round;
            paint.StrokeCap = SKStrokeCap.Round;
        }
        // the blur of a rounded rectangle is far quicker than that of a path
        if (shape.IsRoundRect)
            canvas.DrawRoundRect(shape.GetRoundRect(), paint);
        else
            canvas.DrawPath(shape, paint);
    }
}

enum Toward
{
    Down,
    Right,
    Round,
}

/// <summary>One colour or a gradient.</summary>
/// <param name="Centre">Of a round gradient, in shares of the width and height.</param>
/// <param name="Reach">One length for a circle, two for an ellipse.</param>
/// <param name="Again">The gradient begins anew where it ends.</param>
sealed record Brush(SKColor[] Colours, float[]? Stops, Toward Toward, Vector2 Centre, Length[] Reach, bool Again)
{
    /// <summary>Nothing is seen of it beyond its reach.</summary>
    public bool FadesOut => Toward == Toward.Round && Colours[^1].Alpha == 0;

    public SKPaint Paint(Spot spot, SKRect part)
    {
        var paint = new SKPaint { IsAntialias = true, Color = Colours[0] };
        if (Colours.Length == 1)
            return paint;
        paint.Color = SKColors.Black;
        using var shader = Toward == Toward.Round ? Round(spot, part) : Straight(part);
        paint.Shader = shader;
        return paint;
    }

    SKShader Round(Spot spot, SKRect part)
    {
        var high = Reach[^1](spot.Box, part.Height);
        var wide = Reach.Length > 1 ? Reach[0](spot.Box, part.Width) : high;
        var place = SKMatrix.CreateScaleTranslation(
            wide,
            high,
            part.Left + Centre.X * part.Width,
            part.Top + Centre.Y * part.Height
        );
        return SKShader.CreateRadialGradient(default, 1, Colours, Stops, SKShaderTileMode.Clamp, place);
    }

    SKShader Straight(SKRect part) =>
        SKShader.CreateLinearGradient(
            new(part.Left, part.Top),
            Toward == Toward.Down ? new(part.Left, part.Bottom) : new(part.Right, part.Top),
            Colours,
            Stops,
            Again ? SKShaderTileMode.Repeat : SKShaderTileMode.Clamp
        );
}
