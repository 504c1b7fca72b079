/*
 * Draws single plants, stones and fences from fixed outlines, without random numbers, so their
 * variety comes from the caller. Landscape places each with StageBrush.At, which sets position and
 * size, and passes the colours or the Palette where they are needed. Within a method, later shapes
 * cover earlier ones, so their order matters.
 */
using SkiaSharp;

namespace Vendral.Game.Scenery;

/// <summary>The small things of the scenery. Each stands on 0, 0 and is some 10 to 30 units high.</summary>
static class Plants
{
    static readonly Colour trunk = Colour.Parse("#7A5348");
    static readonly Colour light = Colour.Parse("#FFFFC838");

    /// <summary>One crown of five humps.</summary>
    public static void Tree(StageBrush b, Colour top, Colour bottom)
    {
        // The trunk comes first and reaches up to -8, under the crown, whose outline starts at -7.
        b.Shape("M-1.600-8H1.600V1H-1.600Z", trunk);
        b.Shape("M-11-7q-6-9 3-13 1-11 9-10 9 1 8 11 8 5 2 12-11 5-22 0Z", top, bottom, 1.6f);
        b.Oval(-4, -21, 6, 5, light);
        b.Oval(-7, -13, 4, 3, light);
    }

    /// <summary>Three tiers with curved hems.</summary>
    public static void Pine(StageBrush b, Colour top, Colour bottom)
    {
        foreach (var (width, y) in new[] { (11f, 0f), (8.6f, -8f), (6.2f, -16f) })
        {
            // From the lowest tier up, each overlapping the one below. The first gives M-11 0Q0 4
            // 11 0L0 -15Z. The invariant culture matters for widths such as 8.6, where a decimal
            // comma would break the path.
            b.Shape(FormattableString.Invariant($"M{-width} {y}Q0 {y + 4} {width} {y}L0 {y - 15}Z"), top, bottom, 1.2f);
            b.Shape(
                FormattableString.Invariant($"M0 {y - 15}L{-width} {y}Q{-width / 2} {y + 2} {-width * .3f} {y + 1}Z"),
                light
            );
        }
    }

    public static void Tuft(StageBrush b, Palette p) =>
        b.Shape("M-4 0Q-4-4-6-6-2-5-1-2-1-7 1-9 2-5 2-2 3-5 6-6 4-3 4 0Z", p.Tufts[1], p.Tufts[0]);

    public static void Flowers(StageBrush b, Palette p, Colour colour)
    {
        using var stalk = StageBrush.Line(p.Tufts[0], .8f);
        foreach (var (x, y) in new[] { (-5f, -5f), (1f, -8f), (6f, -4f) })
        {
            // The stalks lean together: one goes from x = 6 above to 3 at the ground. The blossom
            // then covers the upper end.
            b.Canvas.DrawLine(x, y, x / 2, 0, stalk);
            b.Oval(x, y, 2, 2, colour);
            b.Oval(x, y, .8f, .8f, Colour.Parse("#D9762A"));
        }
    }

    public static void Stone(StageBrush b)
    {
        b.Oval(2, 0, 8, 2, Colour.Parse("40285040"));
        b.Shape("M-6 0Q-7-5-2-6.500 4-7 6-3 8 0 5 .6Z", Colour.Parse("#E3DAD2"), Colour.Parse("#968A9C"));
        b.Shape("M1-6 2-2-1 0 5 .6Q8 0 6-3 4-6 1-6Z", Colour.Parse("#5A487850"));
    }

    public static void Bush(StageBrush b, Palette p)
    {
        b.Oval(2, 0, 16, 3, Colour.Parse("#28384848"));
        b.Shape("M-14 0q-5-8 4-10 3-8 11-6 9-3 10 6 8 2 3 10Z", p.Trees[0], p.Trees[1]);
        b.Oval(-5, -11, 5, 3, light);
        b.Oval(5, -11, 4, 2.4f, light);
        foreach (var (x, y) in new[] { (-8f, -4f), (2f, -7f), (9f, -4f) })
            b.Oval(x, y, 1.4f, 1.4f, Colour.Parse("#E8587A"));
    }

    public static void Fence(StageBrush b)
    {
        using var path = SKPath.ParseSvgPathData(
            "M0 0 .6-11M11 0 11.600-11M22 0 22.600-11M33 0 33.600-11M-4-7.500 37-8M-4-3.500 37-4"
        );
        using var dark = StageBrush.Line(Colour.Parse("#6B4636"), 3.4f);
        using var wood = StageBrush.Line(Colour.Parse("#C08A58"), 2);
        // The same path twice: the wood, 2 wide, leaves .7 of the dark 3.4 on either side as an
        // outline.
        b.Canvas.DrawPath(path, dark);
        b.Canvas.DrawPath(path, wood);
    }
}
