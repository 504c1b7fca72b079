/*
 * Lends out three paints and builds blobs of placed glyphs to be drawn with them. Each paint is
 * one shared object that the next call of the same method changes, so draw with it before asking
 * again. Gradients are kept by colour and size until there are too many, and Dispose ends them
 * with the paints and the builder.
 */
using SkiaSharp;

namespace Vendral.Engine;

/// <summary>What all texts of a game are painted with.</summary>
sealed class Ink : IDisposable
{
    readonly SKPaint fill = new() { IsAntialias = true };
    readonly SKPaint shine = new() { IsAntialias = true };
    readonly SKPaint stroke = new()
    {
        IsAntialias = true,
        Style = SKPaintStyle.Stroke,
        StrokeJoin = SKStrokeJoin.Round,
    };
    readonly SKTextBlobBuilder builder = new();
    readonly Dictionary<(Colour, float), SKShader> shines = [];

    public SKPaint Fill(Colour colour)
    {
        fill.Color = colour;
        return fill;
    }

    public SKPaint Stroke(Colour colour, float width)
    {
        stroke.Color = colour;
        stroke.StrokeWidth = width;
        return stroke;
    }

    /// <summary>For letters whose baseline is at 0.</summary>
    public SKPaint Shine(Colour colour, float size, float alpha)
    {
        if (!shines.TryGetValue((colour, size), out var shader))
        {
            // Checked before adding, so at most 201 gradients are held; the next new one empties
            // the whole store first.
            if (shines.Count > 200)
                Clear();
            var (main, warm) = (colour with { A = 1 }, Colour.Parse("E08A30"));
            // At size 100 it runs from y -72, pale, through the plain colour at -36, to warm at 0;
            // Clamp keeps the end colours beyond.
            shines[(colour, size)] = shader = SKShader.CreateLinearGradient(
                new(0, -.72f * size),
                new(0, 0),
                [Colour.Mix(main, Colour.White, .6f), main, Colour.Mix(main, warm, .35f)],
                [0, .5f, 1],
                SKShaderTileMode.Clamp
            );
        }
        shine.Shader = shader;
        // Opacity goes into the paint, not the gradient, so a changing alpha argument needs no new
        // shader.
        shine.Color = Colour.White.Fade(colour.A * alpha);
        return shine;
    }

    /// <summary>The letters in their places, the baseline at 0; null where nothing is to be seen.</summary>
    public SKTextBlob? Shapes(ReadOnlySpan<Glyph> glyphs)
    {
        for (int i = 0, next; i < glyphs.Length; i = next)
        {
            next = i + 1;
            // Neighbours of one face share a run: faces A, A, null, B give runs of two and one,
            // and the null is skipped.
            while (next < glyphs.Length && glyphs[next].Face == glyphs[i].Face)
                next++;
            if (glyphs[i].Face is not { } face)
                continue;
            face.Drawn.Size = glyphs[i].Size;
            var run = builder.AllocateRawPositionedRun(face.Drawn, next - i);
            for (var n = i; n < next; n++)
            {
                run.Glyphs[n - i] = glyphs[n].Id;
                run.Positions[n - i] = new(glyphs[n].X + glyphs[n].Shift.X, glyphs[n].Shift.Y);
            }
        }
        // Build also empties the builder for the next text, and gives null when no run was added.
        return builder.Build();
    }

    public void Dispose()
    {
        Clear();
        fill.Dispose();
        shine.Dispose();
        stroke.Dispose();
        builder.Dispose();
    }

    void Clear()
    {
        // The paint lets go of its shader first, since that is among those disposed next.
        shine.Shader = null;
        foreach (var shader in shines.Values)
            shader.Dispose();
        shines.Clear();
    }
}
