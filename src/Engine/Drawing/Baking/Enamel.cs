using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;
using Svg;
using Svg.Skia;

namespace Vendral.Engine;

/// <summary>
/// Turns flat shapes into tin. Each group inside a part is one plate: it gets an ink line, hard and soft shade, a lit
/// rim and a shadow on the plates below it, so whoever draws gives it none of these. Loose shapes stay flat details.
/// Lengths are in units of the drawing.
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

    /// <summary>The parts of a drawing by their names. Works on several threads at once.</summary>
    public static IReadOnlyList<Baked> Bake(string svg, Finish finish)
    {
        using var drawing = new SKSvg();
        drawing.FromSvg(svg);
        var height = drawing.Picture!.CullRect.Height * finish.Scale;
        var layers = (
            from part in drawing.SourceDocument!.Children.OfType<SvgGroup>()
            where part.ID != null
            from shape in part.Children.OfType<SvgVisualElement>()
            let layer = Layer.Of(drawing, part.ID, shape)
            where layer != null
            select layer
        ).ToList();
        var parts = layers.GroupBy(l => l.Part).ToList();
        var baked = new Baked[parts.Count];
        Parallel.For(0, parts.Count, i => baked[i] = Join([.. parts[i]], finish, height));
        return baked;
    }

    static Baked Join(IReadOnlyList<Layer> layers, Finish finish, float height)
    {
        var outline = OuterLine * finish.Line * finish.Scale;
        using var part = new Pixels(
            Layer.Frame(layers.Select(l => l.Bounds).Aggregate(SKRect.Union), finish.Scale, outline)
        );
        foreach (var layer in layers)
            layer.DrawOn(part, finish, height);
        using var cover = part.Cover();
        using var contour = cover.Grow(outline);
        return new(layers[0].Part, part.Picture(), contour.Picture(part.Bounds.Location));
    }

    /// <summary>One shape of a part, alone.</summary>
    sealed class Layer(string part, SKPicture picture, SKRect bounds, bool isPlate)
    {
        public string Part => part;
        public SKRect Bounds => bounds;

        public static Layer? Of(SKSvg drawing, string part, SvgVisualElement shape)
        {
            if (!drawing.TryGetRetainedSceneNode(shape, out var node) || node!.TransformedBounds.IsEmpty)
                return null;
            var box = node.TransformedBounds;
            var bounds = SKRect.Create(box.Left, box.Top, box.Width, box.Height);
            // the box leaves out how wide lines are
            bounds.Inflate(8, 8);
            // a slip of some digits must not ask for gigabytes of pixels
            var sheet = drawing.Picture!.CullRect;
            bounds.Intersect(SKRect.Inflate(sheet, sheet.Width, sheet.Height));
            if (bounds.IsEmpty)
                return null;
            var clip = ShimSkiaSharp.SKRect.Create(bounds.Left, bounds.Top, bounds.Width, bounds.Height);
            return drawing.CreateRetainedScenePicture(shape, clip) is { } picture
                ? new(part, picture, bounds, shape is SvgGroup)
                : null;
        }

        public static SKRectI Frame(SKRect bounds, float scale, float line)
        {
            var frame = new SKRect(
                bounds.Left * scale,
                bounds.Top * scale,
                bounds.Right * scale,
                bounds.Bottom * scale
            );
            frame.Inflate(line + 1, line + 1);
            return SKRectI.Ceiling(frame, true);
        }

        public void DrawOn(Pixels below, Finish finish, float height)
        {
            var s = finish.Scale;
            var side = finish.Mirrored ? -s : s;
            var line = InnerLine * finish.Line * s;
            using var pixels = Pixels.Of(picture, Frame(bounds, s, line), s);
            picture.Dispose();
            if (isPlate)
            {
                using var cover = pixels.Cover();
                using (var shadow = cover.Cast(1.1f * s, side, 1.6f * s))
                    below.Atop(shadow, pixels.Bounds, contactShadow, .5f);
                using (var grown = cover.Grow(line))
                    below.Over(grown, pixels.Bounds, ink);
                Shade(pixels, cover, s, side);
            }
            // what is held or carried off the body keeps its own brightness
            if (part is not ("weapon" or "off"))
                Light(pixels, height);
            below.Over(pixels);
        }
    }

    /// <summary>
    /// Darkens a plate where it turns away from the light at the upper left, and lights the edge that faces it: these
    /// are the crescents that stay free when the plate is moved.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Shade(Pixels plate, Cover cover, float s, float side)
    {
        using var edge = cover.Blur(.4f * s);
        using var hard = edge.Move(-4.5f * side, -5.5f * s);
        using var soft = cover.Cast(6 * s, -11 * side, -13 * s);
        using var broad = edge.Move(3 * side, 3.6f * s);
        using var fine = edge.Move(1.35f * side, 1.6f * s);
        var colours = plate.Colours;
        for (var i = 0; i < colours.Length; i++)
        {
            var alpha = colours[i].W;
            if (alpha == 0)
                continue;
            var colour = colours[i].AsVector3() / alpha;
            colour *= Vector3.Lerp(hardShade, Vector3.One, hard[i]);
            colour *= Vector3.Lerp(softShade, Vector3.One, soft[i]);
            colour = Vector3.Lerp(colour, Overlay(colour, rim), .56f * (1 - broad[i]));
            colour = Vector3.Lerp(colour, Screen(colour, rim), .4f * (1 - fine[i]));
            colours[i] = new(colour * alpha, alpha);
        }
    }

    /// <summary>A warm breath on what is high up, a violet one near the ground.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Light(Pixels shape, float height)
    {
        var colours = shape.Colours;
        for (var i = 0; i < colours.Length; i++)
        {
            // 0 at half height, where neither reaches
            var down = ((shape.Bounds.Top + i / shape.Bounds.Width) / height - .565f) / .365f;
            var (colour, alpha) = down < 0 ? (sky, .09f * -down) : (ground, .31f * down);
            var cover = colours[i].W;
            colours[i] = Vector4.Lerp(colours[i], new(colour * cover, cover), Math.Min(alpha, .31f));
        }
    }

    static Vector3 Screen(Vector3 below, Vector3 top) => below + top - below * top;

    static Vector3 Overlay(Vector3 below, Vector3 top) =>
        Vector3.ConditionalSelect(
            Vector3.LessThan(below, new(.5f)),
            2 * below * top,
            Vector3.One - 2 * (Vector3.One - below) * (Vector3.One - top)
        );

    static Vector3 Rgb(int colour) => new Vector3(colour >> 16, colour >> 8 & 255, colour & 255) / 255;
}
