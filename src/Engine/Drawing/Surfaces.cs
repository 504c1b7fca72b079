using SkiaSharp;

namespace Vendral.Engine;

static class Surfaces
{
    /// <summary>An empty picture to draw on: on the graphics card, if there is one with room for it, or in memory.</summary>
    public static SKSurface New(int width, int height, GRContext? card)
    {
        var info = new SKImageInfo(Math.Max(1, width), Math.Max(1, height), SKColorType.Rgba8888, SKAlphaType.Premul);
        var surface = (card == null ? null : SKSurface.Create(card, false, info)) ?? SKSurface.Create(info);
        (surface ?? throw new OutOfMemoryException($"No room for a picture of {width} x {height}.")).Canvas.Clear();
        return surface;
    }

    /// <summary>
    /// Outside the card's budget, where it would push out the spare pictures that fading needs. Null where the card has
    /// no room; the picture can be drawn from memory then.
    /// </summary>
    public static SKImage? Upload(SKImage picture, GRContext card) => picture.ToTextureImage(card, false, false);

    /// <summary>Takes a picture over and answers the same with fewer pixels.</summary>
    public static SKImage Shrink(SKImage picture, int longest)
    {
        using var large = picture;
        var scale = (float)longest / Math.Max(large.Width, large.Height);
        using var surface = New((int)(large.Width * scale), (int)(large.Height * scale), null);
        var smooth = new SKSamplingOptions(SKFilterMode.Linear);
        surface.Canvas.DrawImage(large, surface.Canvas.DeviceClipBounds, smooth);
        return surface.Snapshot();
    }

    public static SKBitmap Read(SKSurface surface, SKRectI region)
    {
        var pixels = new SKBitmap(new(region.Width, region.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.ReadPixels(pixels.Info, pixels.GetPixels(), pixels.RowBytes, region.Left, region.Top);
        return pixels;
    }
}
