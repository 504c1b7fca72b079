using SkiaSharp;

namespace Vendral.Engine;

/// <summary>
/// The pixels of a page that holds many pictures. On the graphics card each new one is written to its place: to draw it
/// there would first take a texture for it alone, which costs a driver more than the pixels.
/// </summary>
sealed unsafe class Paper : IDisposable
{
    readonly GRContext? card;
    readonly uint texture;
    readonly SKSurface surface;
    readonly SKPaint replace = new() { BlendMode = SKBlendMode.Src };
    SKImage? image;

    /// <param name="card">Null for one in memory, where it also lies if the card has no room.</param>
    public Paper(int width, int height, GRContext? card)
    {
        if (card != null)
        {
            texture = Textures.Open(width, height);
            card.ResetContext(GRGlBackendState.TextureBinding);
            var name = new GRGlTextureInfo(Textures.Flat, texture, Textures.Format);
            using var place = new GRBackendTexture(width, height, false, name);
            if (
                texture != 0
                && SKSurface.Create(card, place, GRSurfaceOrigin.TopLeft, SKColorType.Rgba8888) is { } opened
            )
            {
                (this.card, surface) = (card, opened);
                image = SKImage.FromTexture(card, place, GRSurfaceOrigin.TopLeft, SKColorType.Rgba8888);
                surface.Canvas.Clear();
                surface.Flush();
                return;
            }
            Textures.Delete(texture);
        }
        surface = Surfaces.New(width, height, null);
    }

    /// <summary>In memory it is good until the next change.</summary>
    public SKImage Image => image ??= surface.Snapshot();

    /// <summary>Replaces what was there, and clears a gap round the picture, which begins at this point.</summary>
    public void Write(SKImage picture, SKPointI at)
    {
        var info = new SKImageInfo(picture.Width + Pages.Gap, picture.Height + Pages.Gap, SKColorType.Rgba8888);
        using var pixels = new Scratch<uint>(info.Width * info.Height);
        fixed (uint* start = pixels.Span)
        {
            var inside = start + (info.Width + 1) * Pages.Gap / 2;
            picture.ReadPixels(info.WithSize(picture.Width, picture.Height), (nint)inside, info.RowBytes);
            if (card != null)
            {
                Textures.Write(texture, at.X, at.Y, info.Width, info.Height, start);
                card.ResetContext(GRGlBackendState.TextureBinding);
                return;
            }
            using var framed = SKImage.FromPixels(info, (nint)start);
            Copy([(framed, info.Rect, at)]);
        }
    }

    /// <summary>The same for parts of other pages, which have such gaps already.</summary>
    public void Copy(ReadOnlySpan<(SKImage From, SKRectI Place, SKPointI At)> parts)
    {
        if (card == null)
            Forget();
        foreach (var (from, place, at) in parts)
            surface.Canvas.DrawImage(
                from,
                place,
                SKRect.Create(at.X, at.Y, place.Width, place.Height),
                SKSamplingOptions.Default,
                replace
            );
        // nobody else knows that the texture waits for this
        surface.Flush();
    }

    public SKBitmap Read(SKRectI region) => Surfaces.Read(surface, region);

    public void Dispose()
    {
        Forget();
        surface.Dispose();
        replace.Dispose();
        if (card != null)
            Textures.Delete(texture);
    }

    /// <summary>Whoever held the old state would have the whole page copied at the next change.</summary>
    void Forget()
    {
        image?.Dispose();
        image = null;
    }
}
