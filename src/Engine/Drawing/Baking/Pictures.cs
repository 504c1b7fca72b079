using System.Numerics;
using SkiaSharp;
using Svg.Skia;

namespace Vendral.Engine;

/// <summary>
/// Reads sprites: "art/icons#gold" is one picture of a set, "art/units/castle" a whole drawing, "views/looks/guard" a
/// figure as it stands, "views/looks/guard#north" the same in the colours of a skin. Drawings that are not made of named
/// groups stay flat.
/// </summary>
static class Pictures
{
    /// <summary>Pixels of the art to an interface unit.</summary>
    const float PerUnit = 4;

    /// <summary>How many more pixels than the window's own are baked, so that edges stay smooth between them.</summary>
    const float Surplus = 1.2f;

    /// <summary>Room round a figure, in units of the drawing, for what it holds up or out.</summary>
    const float Reach = 24;

    static readonly SKColor ink = SKColor.Parse("2B1838");

    public static Sprite? Read(AssetFile file)
    {
        var key = file.Part == null ? file.Key : $"{file.Key}#{file.Part}";
        if (file.Key.StartsWith(Look.Folder, StringComparison.Ordinal))
            return Assets.Load<Look>(file.Key) is { } look ? Figure(look, file.Part, key) : null;
        if (Assets.Load<Art>(file.Key) is not { } art || (file.Part != null && !art.Parts.Contains(file.Part)))
            return null;
        var svg = file.Part == null ? art.In([]) : art.Only(file.Part);
        var name = file.Part ?? file.Key[(file.Key.LastIndexOf('/') + 1)..];
        return art.IsTin
            ? New(name, svg, art.Size, (_, _) => Matrix3x2.Identity, key)
            : new(name, art.Size, scale => Task.Run(() => Draw(svg, art.Size * scale, scale))) { Key = key };
    }

    public static Sprite StandIn(AssetFile file)
    {
        var art = Art.StandIn("board", new(96));
        return New(file.Part ?? file.Key, art.In([]), art.Size, (_, _) => Matrix3x2.Identity);
    }

    public static Atlas? ReadAll(AssetFile file) =>
        Assets.Load<Art>(file.Key) is { } art ? new(file.Key, art.Parts) : null;

    public static Task Prepare(AssetFile file) =>
        file.Part != null && Assets.Load<Sprite>($"{file.Key}#{file.Part}") is { } sprite
            ? sprite.Prepare()
            : Task.CompletedTask;

    static Sprite Figure(Look look, string? skin, string key)
    {
        var skeleton = new Skeleton();
        skeleton.Set(look);
        var joints = look
            .Rig.Bones.Select((bone, i) => (bone.Name, i))
            .ToDictionary(b => b.Name, b => skeleton.Joint(b.i));
        var frame = look.Frame.Grow(Reach * look.Scale);
        var (size, corner) = (frame.Size / look.Scale, new Vector2(frame.Left, frame.Top) / look.Scale);
        return New(
            look.Name,
            look.Drawing(skin),
            size,
            (part, scale) =>
            {
                // from pixels of the drawing to its units round the feet, into the pose, and back
                var units = new Matrix3x2(1 / scale, 0, 0, -1 / scale, corner.X + Reach, corner.Y - Reach);
                var pixels = new Matrix3x2(scale, 0, 0, -scale, -corner.X * scale, corner.Y * scale);
                return units * joints[part] * Matrix3x2.CreateScale(1 / look.Scale) * pixels;
            },
            key
        );
    }

    static Sprite New(string name, string svg, Vector2 size, Func<string, float, Matrix3x2> place, string? key = null)
    {
        return new(name, size, Bake, PerUnit) { Key = key };

        async Task<SKImage> Bake(float scale)
        {
            var line = MathF.Pow(Finish.Usual * Screen.Sharpness / scale, .55f);
            scale *= Surplus;
            var parts = await Bakery.Bake(svg, new(scale, line)).ConfigureAwait(false);
            return Join(parts, size * scale, part => place(part, scale));
        }
    }

    /// <summary>A flat drawing, as it is.</summary>
    static SKImage Draw(string svg, Vector2 size, float scale)
    {
        using var drawing = new SKSvg();
        drawing.FromSvg(svg);
        using var surface = Surfaces.New((int)MathF.Ceiling(size.X), (int)MathF.Ceiling(size.Y), null);
        surface.Canvas.Scale(scale);
        surface.Canvas.DrawPicture(drawing.Picture!);
        return surface.Snapshot();
    }

    /// <summary>All outlines first, as figures are drawn, then what they surround.</summary>
    static SKImage Join(IReadOnlyList<Baked> parts, Vector2 size, Func<string, Matrix3x2> place)
    {
        using var surface = Surfaces.New((int)MathF.Ceiling(size.X), (int)MathF.Ceiling(size.Y), null);
        using var line = new SKPaint { ColorFilter = SKColorFilter.CreateBlendMode(ink, SKBlendMode.SrcIn) };
        foreach (var part in parts)
            Draw(part.Outline, place(part.Name), line);
        foreach (var part in parts)
            Draw(part.Fill, place(part.Name), null);
        return surface.Snapshot();

        void Draw(Piece piece, in Matrix3x2 at, SKPaint? paint)
        {
            using var picture = piece.Picture();
            surface.Canvas.SetMatrix(new SKMatrix(at.M11, at.M21, at.M31, at.M12, at.M22, at.M32, 0, 0, 1));
            var smooth = new SKSamplingOptions(SKFilterMode.Linear);
            surface.Canvas.DrawImage(picture, piece.Place.Left, piece.Place.Top, smooth, paint);
        }
    }
}
