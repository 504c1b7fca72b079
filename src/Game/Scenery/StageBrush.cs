/*
 * Paints on a canvas that the caller owns, in painter's order: what is called later lies on what
 * came before. Shape turns path data into a path for Sheet, which does the shadow, the gradient
 * and the edge; At moves and scales the canvas around a drawing. Glow, Pool and Wash blend with
 * the pixels that are there, so they belong after what they are to colour. The static methods make
 * paints that whoever calls must dispose.
 */
using SkiaSharp;

namespace Vendral.Game.Scenery;

/// <summary>Paints cut-out scenery: flat sheets with a soft shadow on what is behind and a light upper edge.</summary>
sealed class StageBrush(SKCanvas canvas)
{
    static readonly Colour shade = Colour.Parse("28184848");

    public SKCanvas Canvas => canvas;

    /// <summary>A sheet, coloured from its upper to its lower end.</summary>
    public void Sheet(SKPath path, Colour top, Colour bottom, float shadow = 0, Colour? edge = null, float width = 1.2f)
    {
        if (shadow > 0)
        {
            using var dark = Fill(shade);
            using var blur = dark.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, shadow);
            canvas.Save();
            // The shadow goes to the right and up, as y grows downwards: a shadow of 6 lies 3
            // units off each way and is blurred by 6.
            canvas.Translate(shadow / 2, -shadow / 2);
            canvas.DrawPath(path, dark);
            canvas.Restore();
        }
        using (var paint = Down(path.Bounds.Top, path.Bounds.Bottom, top, bottom))
            canvas.DrawPath(path, paint);
        if (edge is not { } light)
            return;
        // The clip keeps only the inner half of the stroke, and the shift makes it uneven. With a
        // width of 1.2 the stroke is 1.92 wide and moves .36 left and .18 down, so about 1.14
        // shows at a level upper edge and .78 at a lower one.
        canvas.Save();
        canvas.ClipPath(path, SKClipOperation.Intersect, true);
        canvas.Translate(-width * .3f, width * .15f);
        using var line = Line(light, width * 1.6f);
        canvas.DrawPath(path, line);
        canvas.Restore();
    }

    /// <summary>A drawn thing at a place, in the size that it has there.</summary>
    public void At(float x, float y, float size, Action draw)
    {
        canvas.Save();
        // Moving before scaling keeps x and y in the outer units: with x 100 and size 2, a point
        // drawn at 10 lands at 120.
        canvas.Translate(x, y);
        canvas.Scale(size);
        draw();
        canvas.Restore();
    }

    public void Shape(string data, Colour top, Colour? bottom = null, float shadow = 0)
    {
        using var path = SKPath.ParseSvgPathData(data);
        Sheet(path, top, bottom ?? top, shadow);
    }

    public void Oval(float x, float y, float rx, float ry, Colour colour, float blur = 0)
    {
        using var paint = Fill(colour);
        using var soft = blur > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur) : null;
        paint.MaskFilter = soft;
        canvas.DrawOval(x, y, rx, ry, paint);
    }

    /// <summary>Light that brightens what is there.</summary>
    public void Glow(float x, float y, float radius, Colour colour)
    {
        // Without positions the three colours spread evenly, so the middle one lies at half the
        // radius.
        using var shader = SKShader.CreateRadialGradient(
            new(x, y),
            radius,
            [colour, colour.Fade(.35f), colour.Fade(0)],
            SKShaderTileMode.Clamp
        );
        using var paint = new SKPaint { Shader = shader, BlendMode = SKBlendMode.Screen };
        canvas.DrawCircle(x, y, radius, paint);
    }

    /// <summary>Lies on what is painted already, brightest in its middle.</summary>
    public void Pool(float x, float y, float rx, float ry, Colour colour)
    {
        // A circle of radius rx is squeezed about its own middle: with rx 40 and ry 10 the scale
        // is .25, and the colour ends 10 units above and below. So rx must not be 0.
        using var shader = SKShader.CreateRadialGradient(
            new(x, y),
            rx,
            [colour, colour.Fade(0)],
            null,
            SKShaderTileMode.Clamp,
            SKMatrix.CreateScale(1, ry / rx, x, y)
        );
        // SrcATop keeps the alpha that is there, so empty pixels stay empty.
        using var paint = new SKPaint { Shader = shader, BlendMode = SKBlendMode.SrcATop };
        canvas.DrawRect(x - rx, y - ry, 2 * rx, 2 * ry, paint);
    }

    /// <summary>Goes over all that is painted already, with colours from one height to another.</summary>
    public void Wash(float top, float bottom, Colour[] colours, SKBlendMode mode)
    {
        if (colours.Length == 0)
            return;
        using var paint = Down(top, bottom, colours);
        paint.BlendMode = mode;
        // Fills the whole clip, not just the band: above top and below bottom the end colours go
        // on.
        canvas.DrawPaint(paint);
    }

    public static SKPaint Fill(Colour colour) => new() { IsAntialias = true, Color = colour };

    public static SKPaint Line(Colour colour, float width) =>
        new()
        {
            IsAntialias = true,
            Color = colour,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = width,
            StrokeJoin = SKStrokeJoin.Round,
            StrokeCap = SKStrokeCap.Round,
        };

    public static SKPaint Down(float top, float bottom, params Colour[] colours)
    {
        using var shader = SKShader.CreateLinearGradient(
            new(0, top),
            new(0, bottom),
            [.. colours.Select(c => (SKColor)c)],
            SKShaderTileMode.Clamp
        );
        // The paint holds its own reference to the shader, so disposing the local one on return
        // does no harm.
        return new()
        {
            IsAntialias = true,
            IsDither = true,
            Shader = shader,
        };
    }
}
