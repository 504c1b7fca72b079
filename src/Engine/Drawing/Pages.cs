using SkiaSharp;

namespace Vendral.Engine;

/// <summary>Pictures that are drawn in turns with each other lie on the same pages.</summary>
enum Book
{
    Interface,
    World,
}

/// <summary>
/// Collects baked pictures on few large pages, because quads of one page are drawn together. A page lives until the
/// last of its pictures is given back.
/// </summary>
sealed class Pages : IDisposable
{
    const int Side = 2048;

    /// <summary>
    /// A picture of more pixels gets a page of its own size, which goes with it. A figure's head stays below it: each
    /// change of the page costs a batch.
    /// </summary>
    const int Large = 120_000;

    /// <summary>Keeps neighbours out of each other's soft edge.</summary>
    internal const int Gap = 2;

    readonly List<Page> pages = [];

    /// <summary>The graphics card that holds new pages; null keeps them in memory.</summary>
    public GRContext? Card { get; set; }

    /// <summary>Pages in use.</summary>
    public int Count => pages.Count(p => !p.IsFree);

    /// <summary>Of the world: a battle whose figures, effects and bars all fit on one is drawn in a few batches.</summary>
    SKSizeI WorldSize =>
        Card?.MaxRenderTargetSize >= 2 * Side
            ? new(2 * Side, Math.Clamp((int)(2500 * Screen.Sharpness * Screen.Sharpness), Side, 2 * Side))
            : new(Side, Side);

    public (Page Page, SKRectI Region) Add(SKImage picture, Book book)
    {
        var (width, height) = (picture.Width, picture.Height);
        if (width * height > Large || Math.Max(width, height) > Side - Gap)
            return Open(new(width, height), 0, null);
        // the newest first: what comes together is mostly drawn together
        for (var i = pages.Count - 1; i >= 0; i--)
            if (
                pages[i] is { IsFree: false } page
                && page.Book == book
                && page.Place(width + Gap, height + Gap) is { } at
            )
                return (page, page.Take(picture, at));
        return Open(book == Book.World ? WorldSize : new(Side, Side), Gap, book);

        (Page, SKRectI) Open(SKSizeI size, int gap, Book? of)
        {
            var page = new Page(size.Width, size.Height, Card) { Book = of };
            pages.Add(page);
            return (page, page.Take(picture, page.Place(width + gap, height + gap)!.Value));
        }
    }

    /// <summary>Lets free pages go; between two drawings, since quads may still wait for their page.</summary>
    public void Tidy() =>
        pages.RemoveAll(page =>
        {
            page.Tidy();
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

    // what pictures have left; a look that comes back needs just those sizes
    readonly List<SKRectI> holes = [];
    readonly List<SKRectI> freed = [];
    int pictures;
    SKShader? shader;

    /// <summary>Null for the page of one large picture.</summary>
    public Book? Book { get; init; }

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

    /// <summary>Takes a hole that is hardly larger, or else the place where it ends lowest.</summary>
    public SKPointI? Place(int w, int h)
    {
        for (var i = 0; i < holes.Count; i++)
        {
            var hole = holes[i];
            if (hole.Width < w || hole.Height < h || hole.Width * hole.Height > 1.5f * w * h)
                continue;
            holes.RemoveAt(i);
            return hole.Location;
        }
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
        // outside the card's budget, where it would push out the spare pictures that fading needs
        using var copy = card == null || picture.IsTextureBacked ? null : picture.ToTextureImage(card, false, false);
        surface.Canvas.Save();
        surface.Canvas.ClipRect(SKRect.Create(at.X, at.Y, picture.Width + Pages.Gap, picture.Height + Pages.Gap));
        surface.Canvas.Clear();
        surface.Canvas.DrawImage(copy ?? picture, at.X, at.Y, SKSamplingOptions.Default);
        surface.Canvas.Restore();
        pictures++;
        return SKRectI.Create(at.X, at.Y, picture.Width, picture.Height);
    }

    public SKImage Cut(SKRectI region) => surface.Snapshot(region);

    public SKBitmap Copy(SKRectI region) => Surfaces.Read(surface, region);

    /// <summary>Gives one picture back.</summary>
    public void Free(SKRectI region)
    {
        pictures--;
        freed.Add(SKRectI.Create(region.Left, region.Top, region.Width + Pages.Gap, region.Height + Pages.Gap));
    }

    /// <summary>Between two drawings: until then quads may still show what was given back.</summary>
    public void Tidy()
    {
        holes.AddRange(freed);
        freed.Clear();
    }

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
