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
            if (SKSurface.Create(card, place, GRSurfaceOrigin.TopLeft, SKColorType.Rgba8888) is { } opened)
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

    /// <summary>Replaces what was there, and clears the edge on the right and below.</summary>
    public void Write(SKImage picture, SKPointI at)
    {
        var size = SKRectI.Create(picture.Width, picture.Height);
        var info = new SKImageInfo(size.Width + Pages.Gap, size.Height + Pages.Gap, SKColorType.Rgba8888);
        using var pixels = new Scratch<uint>(info.Width * info.Height);
        fixed (uint* start = pixels.Span)
        {
            picture.ReadPixels(info.WithSize(size.Width, size.Height), (nint)start, info.RowBytes);
            if (card != null)
            {
                Textures.Write(texture, at.X, at.Y, info.Width, info.Height, start);
                card.ResetContext(GRGlBackendState.TextureBinding);
                return;
            }
            using var framed = SKImage.FromPixels(info, (nint)start);
            Copy([(framed, size, at)]);
        }
    }

    /// <summary>The same for parts of other pages, which have such edges already.</summary>
    public void Copy(IEnumerable<(SKImage From, SKRectI Region, SKPointI At)> parts)
    {
        if (card == null)
            Forget();
        foreach (var (from, region, at) in parts)
        {
            var (width, height) = (region.Width + Pages.Gap, region.Height + Pages.Gap);
            surface.Canvas.DrawImage(
                from,
                SKRect.Create(region.Left, region.Top, width, height),
                SKRect.Create(at.X, at.Y, width, height),
                SKSamplingOptions.Default,
                replace
            );
        }
        // nobody else knows that the texture waits for this
        surface.Flush();
    }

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
