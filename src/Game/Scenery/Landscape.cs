/*
 * Draws the scenery in landscape units, with shapes that are coloured by a Palette and an Hour.
 * Backdrop calls Sky, Far and Near for the layers, Light after Far and Near, and Vignette last on
 * a stage with lanes; Cloud and Lantern are pictures of their own. Far builds up peaks, hills and
 * two rows of trees, Near the ground, the lanes and the things beside them. Random numbers come
 * from generators with fixed seeds, so painting again at another scale shows the same scene; one
 * draw more or less shifts what follows from the same generator.
 */
using SkiaSharp;

namespace Vendral.Game.Scenery;

/// <summary>
/// Paints the layers of a stage: one set of shapes for all seven, coloured by their palette. The origin is the upper
/// left corner, y points down, and the middle is what every window shows.
/// </summary>
static class Landscape
{
    /// <summary>As wide as the widest window.</summary>
    public const float Width = 910;
    public const float Height = 390;

    /// <summary>What the squarest window shows above and below that, and room for the picture to tremble.</summary>
    public const float Margin = 96;

    /// <summary>Where the sky ends behind the hills, between which heights these lie, and where the meadow begins.</summary>
    public const float SkyEnd = 150;
    public const float FarTop = 64;
    public const float FarEnd = 156;
    public const float NearTop = 132;

    /// <summary>
    /// The meadow's upper edge swings about this, between some 142 and 149. The sky reaches down to
    /// 150 and the far layer to 156, which leaves no gap behind the lowest dip.
    /// </summary>
    const float Horizon = 147;

    /// <summary>Where clouds and lanterns hang.</summary>
    public static readonly (float X, float Y, float Size)[] Clouds =
    [
        (120, 74, .75f),
        (228, 70, .8f),
        (438, 58, .7f),
        (563, 76, 1),
        (693, 64, .75f),
        (790, 74, .85f),
    ];

    /// <summary>Where feet stand on the three lanes.</summary>
    public static readonly float[] Lanes = [183, 243, 303];

    public static void Sky(StageBrush b, Palette p, Hour hour)
    {
        var sky = Air(p, hour);
        using (var air = StageBrush.Down(-70, 140, [sky[0] * Colour.Parse("#A8C8F0"), .. sky]))
            b.Canvas.DrawRect(0, -Margin, Width, Margin + SkyEnd, air);
        if (!hour.HasMoon)
        {
            Sun(b, hour.Sun.X, hour.Sun.Y, 15);
            return;
        }
        Stars(b);
        b.At(hour.Sun.X, hour.Sun.Y, 1, () => Moon(b));
    }

    /// <summary>What the hour does to the scenery that was painted before.</summary>
    public static void Light(StageBrush b, Hour hour)
    {
        // Modulate multiplies, so white changes nothing; SrcATop lays the mist only on what is
        // painted. Both leave the empty parts of a layer transparent, so that the sky shows
        // through. The heights are the same for Far and Near, so their colours agree where the
        // layers meet.
        b.Wash(FarTop, Height, hour.Light, SKBlendMode.Modulate);
        b.Wash(FarTop, Height, hour.Mist, SKBlendMode.SrcATop);
        if (hour.HasLanterns)
            foreach (var (x, _, size) in Clouds)
            foreach (var lane in Lanes)
                b.Pool(x, lane, 70 * size, 20 * size, Colour.Parse("#FFC86A80"));
    }

    /// <summary>A cloud on its two strings, which hang from above the stage. It stands on 0, 0.</summary>
    public static void Cloud(StageBrush b, Palette p, Hour hour)
    {
        // Takes the second colour, so a sky needs at least two, and that of an hour too, as it
        // replaces the palette's whole list.
        var air = Air(p, hour)[1];
        // Drawn first, so that the cloud covers the lower ends. The start at -210 is the upper
        // edge of the picture that Backdrop makes.
        using (var strings = StageBrush.Line(Colour.Parse("#FFF3D670"), .8f))
        {
            b.Canvas.DrawLine(-14, -210, -14, -20, strings);
            b.Canvas.DrawLine(16, -210, 16, -18, strings);
        }
        using var path = SKPath.ParseSvgPathData(
            "M-40 0q-10-2-6-10 4-7 13-4 4-16 21-11 11-11 24 1 14-5 17 9 14 0 10 10-3 6-12 5Z"
        );
        var white = Colour.Mix(Colour.White, air, .15f);
        var below = Colour.Mix(Colour.Parse("#C4DCF2"), air, .45f);
        b.Sheet(path, white, below, 2.4f, Colour.White);
        using var curls = SKPath.ParseSvgPathData("M-26-7q6-6 12-1M2-8q9-8 17 0");
        using var line = StageBrush.Line(Colour.Parse("#98B8E080"), 1.3f);
        b.Canvas.DrawPath(curls, line);
    }

    /// <summary>A paper lantern on its string, in place of a cloud.</summary>
    public static void Lantern(StageBrush b)
    {
        using (var line = StageBrush.Line(Colour.Parse("#FFF3D670"), .8f))
            b.Canvas.DrawLine(0, -210, 0, -26, line);
        // Reaches 46 from -13, so down to 33, within the 36 units that Backdrop.CloudFoot leaves
        // below.
        b.Glow(0, -13, 46, Colour.Parse("#FFB84A90"));
        b.Shape("M-5-27H5V-23H-5ZM-5-3H5V1H-5Z", Colour.Parse("#B0503C"));
        b.Shape(
            "M-5-24Q-14-20-14-13-14-6-5-2H5Q14-6 14-13 14-20 5-24Z",
            Colour.Parse("#FFE49A"),
            Colour.Parse("#F58A3C")
        );
        using var ribs = StageBrush.Line(Colour.Parse("#D0602E80"), .9f);
        using var path = SKPath.ParseSvgPathData("M-3-24Q-8-13-3-2M3-24Q8-13 3-2");
        b.Canvas.DrawPath(path, ribs);
    }

    public static void Far(StageBrush b, Palette p)
    {
        var chance = new Rng(7);
        Peaks(b, p, chance);
        using (var hills = Hills(134, 15, 120, chance))
            b.Sheet(hills, p.Hills[0], p.Hills[1], 3);
        for (var x = 0f; x < Width; x += 12)
        {
            // Trees fill one in three stretches of 60 units: five pines at x from 0 to 48, five
            // trees from 60 to 108, then ten pines.
            var (at, size, isTree) = (x + chance.Range(-5f, 5f), chance.Range(.5f, .72f), (int)(x / 60) % 3 == 1);
            var (top, bottom) = isTree ? (p.Trees[0], p.Trees[1]) : (p.Pines[0], p.Pines[1]);
            Plant(at, 142, size, isTree, Haze(top), Haze(bottom));
        }
        for (var i = 0; i * 25 < Width; i++)
        {
            // Of seven places, three are trees, two are pines and two stay empty and show the row
            // behind. The numbers are drawn for the empty places as well.
            var (at, size) = (i * 25 + chance.Range(-8f, 8f), chance.Range(.75f, 1f));
            if (i % 7 < 3)
                Plant(at, 149, size, true, p.Trees[0], p.Trees[1]);
            else if (i % 7 < 5)
                Plant(at, 149, size, false, p.Pines[0], p.Pines[1]);
        }

        Colour Haze(Colour c) => Colour.Mix(c, p.Peaks[3], .35f);

        void Plant(float x, float y, float size, bool isTree, Colour top, Colour bottom) =>
            b.At(
                x,
                y,
                size,
                () => (isTree ? (Action<StageBrush, Colour, Colour>)Plants.Tree : Plants.Pine)(b, top, bottom)
            );
    }

    /// <summary>The meadow in front, with the three lanes where a battle is fought.</summary>
    public static void Near(StageBrush b, Palette p, bool hasLanes)
    {
        var chance = new Rng(11);
        // The path is written in the current culture, which works because its numbers are whole; a
        // fraction could get a decimal comma, which SVG reads as a separator.
        using (
            var ground = SKPath.ParseSvgPathData(
                $"M-10 {Horizon}Q150 {Horizon - 5} 310 {Horizon}T620 {Horizon - 1} 930 {Horizon - 3}V{Height + Margin}H-10Z"
            )
        )
            b.Sheet(ground, p.Ground[0], p.Ground[1], 3, Colour.Parse("#FFFFE090"));
        for (var i = 0; i < 12; i++)
        {
            var patch = i % 2 == 0 ? Colour.Parse("#F8FFB022") : p.Ground[1].Fade(.31f);
            b.Oval(
                chance.Range(0, Width),
                chance.Range(165, Height),
                chance.Range(50f, 110f),
                chance.Range(8f, 16f),
                patch,
                8
            );
        }
        if (hasLanes)
            foreach (var lane in Lanes)
                Lane(b, p, lane);
        Things(b, p, hasLanes);
    }

    /// <summary>Darkens what is painted towards the corners of the stage.</summary>
    public static void Vignette(StageBrush b)
    {
        var ink = Colour.Parse("#2B1838");
        // Clear up to .53 * 500 = 265 units from the middle, then darker up to .44 at 500, about
        // where the corners are, at 495. The centre is in landscape units, which the layers share,
        // so the darkening continues from one to the next; SrcATop keeps it off transparent parts.
        using var shader = SKShader.CreateRadialGradient(
            new(Width / 2, Height / 2),
            500,
            [ink.Fade(0), ink.Fade(.44f)],
            [.53f, 1],
            SKShaderTileMode.Clamp
        );
        using var paint = new SKPaint
        {
            Shader = shader,
            BlendMode = SKBlendMode.SrcATop,
            IsDither = true,
        };
        b.Canvas.DrawPaint(paint);
    }

    static Colour[] Air(Palette p, Hour hour) => hour.Sky.Length > 0 ? hour.Sky : p.Sky;

    /// <summary>Cut from brass, as the sun is.</summary>
    static void Stars(StageBrush b)
    {
        var chance = new Rng(5);
        for (var x = 10f; x < Width; x += chance.Range(14f, 34f))
            b.At(
                x,
                chance.Range(-60f, 96f),
                chance.Range(.5f, 1.1f),
                () => b.Shape("M0-4 1-1 4 0 1 1 0 4-1 1-4 0-1-1Z", Colour.Parse("#FFF6C8"), Colour.Parse("#FFD98A"))
            );
    }

    static void Moon(StageBrush b)
    {
        b.Glow(0, 0, 80, Colour.Parse("#C8D8FFA0"));
        using var disc = new SKPathBuilder();
        disc.AddCircle(0, 0, 19);
        using var path = disc.Detach();
        b.Sheet(path, Colour.Parse("#FFFBE6"), Colour.Parse("#D4D2F0"), 2, Colour.White);
        foreach (var (x, y, size) in new[] { (-6f, -5f, 4.5f), (7f, 3f, 3.4f), (-3f, 9f, 2.6f), (6f, -9f, 2f) })
            b.Oval(x, y, size, size * .9f, Colour.Parse("#A8A8D860"));
    }

    static void Sun(StageBrush b, float x, float y, float radius)
    {
        b.Glow(x, y, radius * 4.5f, Colour.Parse("#FFF0B0BF"));
        using var star = new SKPathBuilder();
        // Even points are tips and odd ones the notches between them. At a radius of 15, eight
        // long rays reach 26.25, eight short ones 21.75, and the notches lie at 16.8, outside of
        // the disc.
        for (var i = 0; i < 32; i++)
        {
            var reach =
                radius
                * (
                    i % 2 == 1 ? 1.12f
                    : i % 4 == 0 ? 1.75f
                    : 1.45f
                );
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 32);
            var point = new SKPoint(x + reach * cos, y + reach * sin);
            if (i == 0)
                star.MoveTo(point);
            else
                star.LineTo(point);
        }
        star.Close();
        using var path = star.Detach();
        b.Sheet(path, Colour.Parse("#FFE98A"), Colour.Parse("#F2A03A"), 2);
        // A rim: the face on top has only .9 of the radius, so a ring of 1.5 stays visible at a
        // radius of 15.
        b.Oval(x, y, radius, radius, Colour.Parse("#D98A2E"));
        using var face = StageBrush.Down(y - radius, y + radius, Colour.Parse("#FFF6C4"), Colour.Parse("#FFCB4A"));
        b.Canvas.DrawCircle(x, y, radius * .9f, face);
    }

    static void Peaks(StageBrush b, Palette p, Rng chance)
    {
        const float Foot = 140;
        var peaks = new List<(float X, float Height)>();
        // Steps are at most 74.4 wide, and even the lowest peak, 36.3 high, spans 2.3 times its
        // height, some 83, so neighbours overlap. The highest reaches up to row 140 - 66 = 74,
        // which the layer still holds, as it starts at 64.
        for (var x = -30f; x < Width + 60; x += 62 * chance.Range(.7f, 1.2f))
            peaks.Add((x, 66 * chance.Range(.55f, 1f)));
        // The highest are painted first, so that lower peaks stand in front of them.
        foreach (var (x, h) in peaks.OrderByDescending(k => k.Height))
            b.At(x, Foot, h, () => Peak(b, p));
    }

    /// <summary>One unit high: the left side lit, the right one dark, both lost in haze below.</summary>
    static void Peak(StageBrush b, Palette p)
    {
        using (var sheet = SKPath.ParseSvgPathData("M-1.150 0-.483-.52-.345-.6 0-1 .288-.7 .483-.58 1.150 0Z"))
            b.Sheet(sheet, p.Peaks[0], p.Peaks[3], .045f, Colour.Parse("#FFFFFF80"), .018f);
        b.Shape("M0-1 .288-.7 .483-.58 1.150 0H.115L.184-.4-.046-.62Z", p.Peaks[1], p.Peaks[3]);
        if (p.Peaks[2].A > 0)
            b.Shape("M0-1-.23-.74l.092 .02 .058 .09 .104-.07 .092 .06L.253-.73Z", p.Peaks[2]);
    }

    static SKPath Hills(float y, float height, float step, Rng chance)
    {
        using var path = new SKPathBuilder();
        // The outline begins and ends at row 200, below the layer's end at 156, so the closing
        // edge is cut off.
        path.MoveTo(-40, 200);
        path.LineTo(-40, y);
        for (var x = -40f; x < Width + 40; )
        {
            var width = step * chance.Range(.7f, 1.3f);
            path.QuadTo(
                x + width / 2,
                y - height * chance.Range(.8f, 1.8f),
                x + width,
                y - height * chance.Range(0, .3f)
            );
            x += width;
        }
        // Lies beyond the last hump: with a step of 120 that one starts before 950 and is at most
        // 156 wide, so it ends before 1106, and this is 1110.
        path.LineTo(Width + 200, 200);
        path.Close();
        return path.Detach();
    }

    static void Lane(StageBrush b, Palette p, float y)
    {
        var chance = new Rng((int)y);
        // nearer lanes look a little wider
        var height = 31 + (y - Lanes[0]) * .04f;
        using var path = Band(y - 3, height, chance);
        b.At(0, 1.4f, 1, () => Stroke(p.Tufts[1].Fade(.5f), 2));
        Stroke(p.Edge, 2);
        using (var sand = StageBrush.Down(y - height / 2, y + height / 2, p.Path))
            b.Canvas.DrawPath(path, sand);
        b.Canvas.Save();
        // Keeps the soft inner edge, the ruts and the pebbles on the sand. Restore must come
        // before the tufts, which stand across the edge and would be cut.
        b.Canvas.ClipPath(path, SKClipOperation.Intersect, true);
        Stroke(p.Edge.Fade(.47f), 6, 2.2f);
        Ruts(b, p, y, chance);
        for (var i = 0; i < 80; i++)
        {
            var pebble = i % 3 == 0 ? Colour.Parse("#FFF6DC90") : p.Edge.Fade(.38f);
            b.Oval(
                chance.Range(0, Width),
                y + chance.Range(-height / 2, height / 2 - 4),
                chance.Range(.8f, 2.6f),
                chance.Range(.5f, 1.2f),
                pebble
            );
        }
        b.Canvas.Restore();
        for (var x = chance.Range(0f, 12f); x < Width; x += chance.Range(7f, 30f))
            b.At(x, y - 3 - height / 2 + chance.Range(1f, 3f), chance.Range(.4f, .6f), () => Plants.Tuft(b, p));
        for (var x = chance.Range(0f, 12f); x < Width; x += chance.Range(9f, 34f))
            b.At(x, y - 3 + height / 2 + chance.Range(1f, 3f), chance.Range(.45f, .7f), () => Plants.Tuft(b, p));

        void Stroke(Colour colour, float width, float blur = 0)
        {
            using var line = StageBrush.Line(colour, width);
            using var soft = blur > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur) : null;
            line.MaskFilter = soft;
            b.Canvas.DrawPath(path, line);
        }
    }

    static void Ruts(StageBrush b, Palette p, float y, Rng chance)
    {
        using var rut = StageBrush.Line(p.Edge.Fade(.22f), 2.2f);
        // Two ruts, at y - 7 and y + 2; the next row, y + 11, is past the limit. The inner loop
        // moves x itself, by a dash of 20 to 70 and a gap of 8 to 26.
        for (var row = y - 7; row < y + 5; row += 9)
        for (var x = chance.Range(0f, 20f); x < Width; )
        {
            var length = chance.Range(20f, 70f);
            b.Canvas.DrawLine(x, row, x + length, row + chance.Range(-.8f, .8f), rut);
            x += length + chance.Range(8f, 26f);
        }
    }

    /// <summary>A strip across the whole stage whose edges wobble.</summary>
    static SKPath Band(float y, float height, Rng chance)
    {
        const float Step = 26;
        using var path = new SKPathBuilder();
        path.MoveTo(-30, y - height / 2);
        Edge(-height / 2, -30, Step);
        path.LineTo(Width + 40, y + height / 2);
        Edge(height / 2, Width + 40, -Step);
        path.Close();
        return path.Detach();

        // Each curve bends towards a point and ends halfway to the next, so the joints have no
        // corners. The condition tests both ends, as the upper edge runs to the right and the
        // lower one, with a negative step, back to the left.
        void Edge(float side, float from, float step)
        {
            var before = y + side;
            for (var x = from; x >= -30 && x <= Width + 40; x += step)
            {
                var next = y + side + chance.Range(-2.2f, 2.2f);
                path.QuadTo(x, before, x + step / 2, (before + next) / 2);
                before = next;
            }
        }
    }

    /// <summary>Tufts, flowers, stones, bushes and fences, only where nobody walks.</summary>
    static void Things(StageBrush b, Palette p, bool hasLanes)
    {
        // Between and beside the lanes: the first covers about 164 to 196 and the second 223 to
        // 257, so 216 with its 5 to either side stays clear of both. The six rows share 126
        // things, 21 each.
        float[] rows = [160, 216, 277, 334, 362, 392];
        Colour[] blossoms = [Colour.Parse("#FFF6E0"), Colour.Parse("#FFC04A"), Colour.Parse("#F08AA0")];
        var chance = new Rng(19);
        var things = new List<(float Y, float X, int Kind)>();
        for (var i = 0; i < (hasLanes ? 126 : 84); i++)
        {
            var y = hasLanes ? rows[i % rows.Length] + chance.Range(-5f, 5f) : chance.Range(160, Height);
            things.Add((y, chance.Range(20, Width - 50), chance.Range(0, y < 330 && hasLanes ? 13 : 14)));
        }
        foreach (var (y, x, kind) in things.OrderBy(t => t.Y))
        {
            // Grows towards the front: .6 at row 150, .8 at 234, about 1.18 at 392.
            var size = .6f + (y - 150) / 420;
            // The bounds decide how frequent things are: six numbers for tufts, three for flowers,
            // two each for stones and bushes, the rest for fences. As kind - 6 is also the index
            // into the three blossoms, the two must change together.
            if (kind < 6)
                b.At(x, y, size, () => Plants.Tuft(b, p));
            else if (kind < 9)
                b.At(x, y, size, () => Plants.Flowers(b, p, blossoms[kind - 6]));
            else if (kind < 11)
                b.At(x, y, size * .9f, () => Plants.Stone(b));
            else if (kind < 13)
                b.At(x, y + 2, size * .62f, () => Plants.Bush(b, p));
            else
                b.At(x, y + 2, size * .8f, () => Plants.Fence(b));
        }
    }
}
