using SkiaSharp;

namespace Vendral.Engine;

/// <summary>A letter as a sprite, and what that covers in pixels, measured from where the letter stands.</summary>
sealed record Stamp(Sprite Sprite, Rect Place);

/// <summary>
/// Keeps every letter that was drawn as a sprite, so that text goes out in one batch with the boxes below it. Drawn as
/// text, each label would cost the graphics card three calls.
/// </summary>
sealed class Stamps : IDisposable
{
    /// <summary>Beyond so many all are given back; a language needs some hundred for each screen.</summary>
    const int Most = 6000;

    /// <summary>Pixels added to each stroke: pale letters on dark ground seem thinner than they are.</summary>
    const float Weight = .3f;

    static readonly Colour warm = Colour.Parse("E08A30");

    /// <summary>Without an outline it is the letter's face. All are white, to be tinted, but those that shine.</summary>
    /// <param name="Size">In pixels.</param>
    /// <param name="Between">It stands half a pixel further right.</param>
    public readonly record struct Kind(
        Fonts.Face Face,
        ushort Id,
        float Size,
        bool Between,
        float Outline = 0,
        float Drop = 0,
        SKColor? Shine = null
    )
    {
        // asked for each letter of each picture: the few that differ only in the rest may share a number
        public override int GetHashCode() =>
            (Id * 4099 + (int)(Size * 4)) * 4 + (Between ? 2 : 0) + (Outline > 0 ? 1 : 0);
    }

    readonly Dictionary<Kind, Stamp?> stamps = [];

    public Stamps() => Screen.Sharpened += Dispose;

    /// <summary>Null for a blank, and for a letter that has to wait.</summary>
    public Stamp? Find(in Kind kind)
    {
        if (stamps.TryGetValue(kind, out var stamp))
            return stamp;
        if (!Context.Current.Part<Baking>().HasTime())
            return null;
        if (stamps.Count == Most)
            Dispose();
        return stamps[kind] = Bake(kind);
    }

    public void Dispose()
    {
        foreach (var stamp in stamps.Values)
            stamp?.Sprite.Dispose();
        stamps.Clear();
    }

    static Stamp? Bake(in Kind kind)
    {
        using var shape = kind.Face.Outline(kind.Id, kind.Size);
        if (shape is not { IsEmpty: false })
            return null;
        var (stroke, drop) = (kind.Outline * kind.Size + Weight, kind.Drop * kind.Size);
        var bounds = SKRect.Inflate(shape.Bounds, stroke / 2 + 1, stroke / 2 + 1);
        bounds.Bottom += drop;
        var frame = SKRectI.Ceiling(bounds, outwards: true);
        using var surface = Surfaces.New(frame.Width, frame.Height, null);
        using var shine = kind.Shine is { } colour ? Shine(colour, kind.Size) : null;
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Color = SKColors.White,
            Shader = shine,
            Style = SKPaintStyle.StrokeAndFill,
            StrokeWidth = stroke,
            StrokeJoin = SKStrokeJoin.Round,
        };
        surface.Canvas.Translate((kind.Between ? .5f : 0) - frame.Left, -frame.Top);
        surface.Canvas.DrawPath(shape, paint);
        if (drop > 0)
        {
            surface.Canvas.Translate(0, drop);
            surface.Canvas.DrawPath(shape, paint);
        }
        return new(new("letter", surface.Snapshot()), new(frame.Left, -frame.Bottom, frame.Width, frame.Height));
    }

    /// <summary>Pale at the top of the capitals, warm at the baseline.</summary>
    static SKShader Shine(SKColor colour, float size)
    {
        var main = new Colour(colour.Red / 255f, colour.Green / 255f, colour.Blue / 255f);
        return SKShader.CreateLinearGradient(
            new(0, -.72f * size),
            new(0, 0),
            [Colour.Mix(main, Colour.White, .6f), main, Colour.Mix(main, warm, .35f)],
            [0, .5f, 1],
            SKShaderTileMode.Clamp
        );
    }
}
