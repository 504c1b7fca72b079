using SkiaSharp;

namespace Vendral.Engine;

/// <summary>
/// Collects baked pictures on few large pages, because quads of one page are drawn together. A page lives until the
/// last of its pictures is given back.
/// </summary>
sealed class Pages : IDisposable
{
    const int Side = 2048;

    /// <summary>Of the card's first page. A battle whose figures, shadows and bars all lie on it is a few batches.</summary>
    static readonly SKSizeI first = new(4096, 3072);

    /// <summary>Keeps neighbours out of each other's soft edge.</summary>
    const int Gap = 2;

    readonly List<Page> pages = [];

    /// <summary>The graphics card that holds new pages; null keeps them in memory.</summary>
    public GRContext? Card { get; set; }

    /// <summary>Pages in use.</summary>
    public int Count => pages.Count(p => !p.IsFree);

    public (Page Page, SKRectI Region) Add(SKImage picture)
    {
        var (width, height) = (picture.Width, picture.Height);
        // a large picture gets a page of its own size, which goes with it
        if (width > Side * 3 / 4 || height > Side * 3 / 4)
            return Open(new(width, height), 0);
        foreach (var page in pages)
            if (!page.IsFree && page.Place(width + Gap, height + Gap) is { } at)
                return (page, page.Take(picture, at));
        return Open(pages.Count == 0 && Card?.MaxRenderTargetSize >= first.Width ? first : new(Side, Side), Gap);

        (Page, SKRectI) Open(SKSizeI size, int gap)
        {
            var page = new Page(size.Width, size.Height, Card);
            pages.Add(page);
            return (page, page.Take(picture, page.Place(width + gap, height + gap)!.Value));
        }
    }

    /// <summary>Lets free pages go; between two drawings, since quads may still wait for their page.</summary>
    public void Tidy() =>
        pages.RemoveAll(page =>
        {
            if (page.IsFree)
                page.Dispose();
            return page.IsFree;
        });

    public void Dispose()
    {
        foreach (var page in pages)
            page.Dispose();
        pages.Clear();
    }
}

/// <summary>One large picture that holds many.</summary>
sealed class Page(int width, int height, GRContext? card) : IDisposable
{
    readonly SKSurface surface = Surfaces.New(width, height, card);

    // the upper edge of what is taken, from left to right
    readonly List<(int X, int Y, int Width)> skyline = [(0, 0, width)];
    int pictures;
    SKShader? shader;

    /// <summary>None of its pictures is in use any more.</summary>
    public bool IsFree => pictures == 0;

    /// <summary>The page as a source of colours, good until the next picture is added.</summary>
    public SKShader Shader
    {
        get
        {
            if (shader != null)
                return shader;
            using var image = surface.Snapshot();
            return shader = image.ToShader(
                SKShaderTileMode.Clamp,
                SKShaderTileMode.Clamp,
                new SKSamplingOptions(SKFilterMode.Linear)
            );
        }
    }

    /// <summary>Takes the place where it ends lowest.</summary>
    public SKPointI? Place(int w, int h)
    {
        var (best, x, y) = (-1, 0, int.MaxValue);
        for (var i = 0; i < skyline.Count && skyline[i].X + w <= width; i++)
        {
            var top = 0;
            for (var j = i; j < skyline.Count && skyline[j].X < skyline[i].X + w; j++)
                top = Math.Max(top, skyline[j].Y);
            if (top + h <= height && top < y)
                (best, x, y) = (i, skyline[i].X, top);
        }
        if (best < 0)
            return null;

        skyline.Insert(best++, (x, y + h, w));
        while (best < skyline.Count && skyline[best].X < x + w)
        {
            var (left, edge, length) = skyline[best];
            skyline.RemoveAt(best);
            if (left + length > x + w)
                skyline.Insert(best, (x + w, edge, left + length - x - w));
        }
        return new(x, y);
    }

    public SKRectI Take(SKImage picture, SKPointI at)
    {
        // nobody may hold the old state, or the whole page is copied
        shader?.Dispose();
        shader = null;
        surface.Canvas.DrawImage(picture, at.X, at.Y, SKSamplingOptions.Default);
        pictures++;
        return SKRectI.Create(at.X, at.Y, picture.Width, picture.Height);
    }

    public SKBitmap Copy(SKRectI region) => Surfaces.Read(surface, region);

    /// <summary>Gives one picture back.</summary>
    public void Free() => pictures--;

    public void Dispose()
    {
        shader?.Dispose();
        surface.Dispose();
    }
}

static class Surfaces
{
    /// <summary>An empty picture to draw on, in memory or on the graphics card.</summary>
    public static SKSurface New(int width, int height, GRContext? card)
    {
        var info = new SKImageInfo(Math.Max(1, width), Math.Max(1, height), SKColorType.Rgba8888, SKAlphaType.Premul);
        var surface = card == null ? SKSurface.Create(info) : SKSurface.Create(card, false, info);
        (surface ?? throw new OutOfMemoryException($"No room for a picture of {width} x {height}.")).Canvas.Clear();
        return surface;
    }

    public static SKBitmap Read(SKSurface surface, SKRectI region)
    {
        var pixels = new SKBitmap(new(region.Width, region.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.ReadPixels(pixels.Info, pixels.GetPixels(), pixels.RowBytes, region.Left, region.Top);
        return pixels;
    }
}
