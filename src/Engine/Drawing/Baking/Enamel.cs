using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;
using Svg;
using Svg.Skia;

namespace Vendral.Engine;

/// <summary>How a drawing is baked.</summary>
/// <param name="Scale">Pixels to a unit of the drawing.</param>
/// <param name="Line">Thickness of the lines beside that of a figure in battle.</param>
/// <param name="Mirrored">It will be drawn mirrored, so its light must come from the other side.</param>
readonly record struct Finish(float Scale, float Line = 1, bool Mirrored = false);

/// <summary>A part of a drawing as pixels: the enamelled shapes, and their outline in white to be tinted.</summary>
/// <param name="Corner">The upper left corner in the drawing, in pixels.</param>
sealed record Enamelled(string Name, SKPointI Corner, SKImage Fill, SKImage Outline);

/// <summary>
/// Turns flat shapes into tin. Each group inside a part is one plate: it gets an ink line, hard and soft shade, a lit
/// rim and a shadow on the plates below it, so whoever draws gives it none of these. Lengths are in units of the
/// drawing.
/// </summary>
static class Enamel
{
    const float InnerLine = 2;
    const float OuterLine = 4.2f;

    static readonly Vector3 ink = Rgb(0x2B1838);
    static readonly Vector3 contactShadow = Rgb(0x2A1040);
    static readonly Vector3 hardShade = Rgb(0xAE9ACF);
    static readonly Vector3 softShade = Rgb(0xC3B2DE);
    static readonly Vector3 rim = Rgb(0xFFF3CF);
    static readonly Vector3 sky = Rgb(0xFFF0C0);
    static readonly Vector3 ground = Rgb(0x301858);

    readonly record struct Shape(SKPicture Picture, SKRect Bounds, bool IsPlate);

    public static IReadOnlyList<Enamelled> Bake(string svg, Finish finish)
    {
        using var drawing = new SKSvg();
        drawing.FromSvg(svg);
        var parts = new List<(string Name, List<Shape> Shapes)>();
        foreach (var part in drawing.SourceDocument?.Children.OfType<SvgGroup>() ?? [])
        {
            var shapes = new List<Shape>();
            foreach (var element in part.Children.OfType<SvgVisualElement>())
            {
                drawing.TryGetRetainedSceneNode(element, out var node);
                if (node == null || node.TransformedBounds.IsEmpty)
                    continue;
                var b = node.TransformedBounds;
                // bounds leave out the width of lines
                var bounds = SKRect.Create(b.Left, b.Top, b.Width, b.Height);
                bounds.Inflate(8, 8);
                var clip = ShimSkiaSharp.SKRect.Create(bounds.Left, bounds.Top, bounds.Width, bounds.Height);
                if (drawing.CreateRetainedScenePicture(element, clip) is { } picture)
                    shapes.Add(new(picture, bounds, element is SvgGroup));
            }
            if (part.ID != null && shapes.Count > 0)
                parts.Add((part.ID, shapes));
        }
        var height = drawing.Picture!.CullRect.Height;
        var baked = new Enamelled[parts.Count];
        Parallel.For(0, parts.Count, i => baked[i] = BakePart(parts[i].Name, parts[i].Shapes, height, finish));
        return baked;
    }

    static Enamelled BakePart(string name, List<Shape> shapes, float height, Finish finish)
    {
        var s = finish.Scale;
        var side = finish.Mirrored ? -s : s;
        var (inner, outer) = (InnerLine * finish.Line * s, OuterLine * finish.Line * s);
        var part = new Pixels(Frame(shapes.Select(p => p.Bounds).Aggregate(SKRect.Union), s, outer));
        foreach (var shape in shapes)
        {
            var drawn = Pixels.Of(shape.Picture, Frame(shape.Bounds, s, inner), s);
            var cover = drawn.Cover();
            if (shape.IsPlate)
            {
                part.Atop(cover.Blur(1.1f * s).Move(side, 1.6f * s), drawn.Bounds, contactShadow, .5f);
                part.Over(cover.Grow(inner), drawn.Bounds, ink);
                Shade(drawn, cover, s, side);
            }
            if (name is not ("weapon" or "off"))
                Light(drawn, height * s);
            part.Over(drawn);
        }
        return new(name, part.Bounds.Location, part.Picture(), part.Cover().Grow(outer).Picture());
    }

    /// <summary>
    /// Darkens where the plate turns away from the light at the upper left and lights the edge that faces it: the
    /// crescents that stay free when the plate is moved.
    /// </summary>
    static void Shade(Pixels plate, Cover cover, float s, float side)
    {
        var edge = cover.Blur(.4f * s);
        var hard = edge.Move(-4.5f * side, -5.5f * s);
        var soft = cover.Blur(6 * s).Move(-11 * side, -13 * s);
        var wide = edge.Move(3 * side, 3.6f * s);
        var fine = edge.Move(1.35f * side, 1.6f * s);
        var colours = plate.Colours;
        for (var i = 0; i < colours.Length; i++)
        {
            var alpha = colours[i].W;
            if (alpha == 0)
                continue;
            var colour = colours[i].AsVector3() / alpha;
            colour *= Vector3.Lerp(hardShade, Vector3.One, hard[i]);
            colour *= Vector3.Lerp(softShade, Vector3.One, soft[i]);
            colour = Vector3.Lerp(Overlay(colour, rim), colour, 1 - .56f * (1 - wide[i]));
            colour = Vector3.Lerp(Screen(colour, rim), colour, 1 - .4f * (1 - fine[i]));
            colours[i] = new(colour * alpha, alpha);
        }
    }

    /// <summary>A warm breath on what is high up, a violet one near the ground.</summary>
    static void Light(Pixels shape, float height)
    {
        var colours = shape.Colours;
        for (var i = 0; i < colours.Length; i++)
        {
            var up = (i / shape.Bounds.Width + shape.Bounds.Top) / height;
            var (colour, alpha) = up < .565f ? (sky, .09f * (.565f - up) / .365f) : (ground, .31f * (up - .565f) / .365f);
            colours[i] = Vector4.Lerp(colours[i], new(colour * colours[i].W, colours[i].W), Math.Clamp(alpha, 0, .31f));
        }
    }

    static Vector3 Screen(Vector3 below, Vector3 top) => below + top - below * top;

    static Vector3 Overlay(Vector3 below, Vector3 top) =>
        Vector3.ConditionalSelect(
            Vector3.LessThan(below, new(.5f)),
            2 * below * top,
            Vector3.One - 2 * (Vector3.One - below) * (Vector3.One - top)
        );

    static SKRectI Frame(SKRect bounds, float s, float line)
    {
        var frame = new SKRect(bounds.Left * s, bounds.Top * s, bounds.Right * s, bounds.Bottom * s);
        frame.Inflate(line + 1, line + 1);
        return SKRectI.Ceiling(frame, true);
    }

    static Vector3 Rgb(int colour) => new Vector3(colour >> 16, colour >> 8 & 255, colour & 255) / 255;
}
