using SkiaSharp;

namespace Vendral.Engine;

/// <summary>Pictures that are drawn in turns with each other lie on the same pages.</summary>
public enum Book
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
    /// A picture of more pixels is a page by itself, which goes with it. A figure's head stays below it: each change of
    /// the page costs a batch.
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

    /// <summary>Of the interface, once its first page is full: opening another large one would hold up a frame.</summary>
    SKSizeI LaterSize => new(Grown(1024), Grown(512));

    /// <summary>Takes the picture over.</summary>
    public (Page Page, SKRectI Region) Add(SKImage picture, Book book)
    {
        var (width, height) = (picture.Width, picture.Height);
        if (width * height > Large || Math.Max(width, height) > Side - Gap)
        {
            pages.Add(new OwnPage(picture, Card));
            return (pages[^1], SKRectI.Create(width, height));
        }
        using (picture)
        {
            var (page, at) = Place(width + Gap, height + Gap, book);
            return (page, page.Take(picture, at));
        }
    }

    /// <summary>Lets free pages go; between two drawings, since quads may still wait for their page.</summary>
    public void Tidy() =>
        pages.RemoveAll(page =>
        {
            (page as SharedPage)?.Tidy();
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

    (SharedPage, SKPointI) Place(int width, int height, Book book)
    {
        // the newest first: what comes together is mostly drawn together
        for (var i = pages.Count - 1; i >= 0; i--)
            if (
                pages[i] is SharedPage { IsFree: false } page
                && page.Book == book
                && page.Place(width, height) is { } at
            )
                return (page, at);
        var size =
            book == Book.World ? WorldSize
            : pages.Exists(p => p is SharedPage { Book: Book.Interface })
                ? new(Math.Max(width, LaterSize.Width), Math.Max(height, LaterSize.Height))
            : new(Side, Side);
        var opened = new SharedPage(size, book, Card);
        pages.Add(opened);
        return (opened, opened.Place(width, height)!.Value);
    }

    /// <summary>For a sharper window all pictures are larger.</summary>
    static int Grown(float side) => (int)Math.Clamp(side * Screen.Sharpness, side, Side);
}

/// <summary>What quads take their pixels from.</summary>
abstract class Page : IDisposable
{
    SKShader? shader;

    /// <summary>How many pictures on it are in use.</summary>
    protected int Pictures { get; set; }

    /// <summary>None of its pictures is in use any more.</summary>
    public bool IsFree => Pictures == 0;

    /// <summary>The page as a source of colours, good until the next picture is added.</summary>
    public SKShader Shader =>
        shader ??= Image.ToShader(
            SKShaderTileMode.Clamp,
            SKShaderTileMode.Clamp,
            new SKSamplingOptions(SKFilterMode.Linear)
        );

    protected abstract SKImage Image { get; }

    public SKBitmap Copy(SKRectI region, GRContext? card)
    {
        using var surface = Surfaces.New(region.Width, region.Height, card);
        surface.Canvas.DrawImage(Image, -region.Left, -region.Top, SKSamplingOptions.Default);
        return Surfaces.Read(surface, new(0, 0, region.Width, region.Height));
    }

    /// <summary>Gives one picture back.</summary>
    public virtual void Free(SKRectI region) => Pictures--;

    public virtual void Dispose() => Forget();

    /// <summary>The image is about to change.</summary>
    protected void Forget()
    {
        shader?.Dispose();
        shader = null;
    }
}

/// <summary>One large picture alone.</summary>
sealed class OwnPage : Page
{
    public OwnPage(SKImage picture, GRContext? card)
    {
        Pictures = 1;
        Image = card == null ? picture : Surfaces.Upload(picture, card);
        if (Image != picture)
            picture.Dispose();
    }

    protected override SKImage Image { get; }

    public override void Dispose()
    {
        base.Dispose();
        Image.Dispose();
    }
}

/// <summary>One large picture that holds many.</summary>
sealed class SharedPage(SKSizeI size, Book book, GRContext? card) : Page
{
    readonly SKSurface surface = Surfaces.New(size.Width, size.Height, card);

    // the upper edge of what is taken, from left to right
    readonly List<(int X, int Y, int Width)> skyline = [(0, 0, size.Width)];

    // what pictures have left; a look that comes back needs just those sizes
    readonly List<SKRectI> holes = [];
    readonly List<SKRectI> freed = [];
    SKImage? image;

    public Book Book => book;

    protected override SKImage Image => image ??= surface.Snapshot();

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
        for (var i = 0; i < skyline.Count && skyline[i].X + w <= size.Width; i++)
        {
            var top = 0;
            for (var j = i; j < skyline.Count && skyline[j].X < skyline[i].X + w; j++)
                top = Math.Max(top, skyline[j].Y);
            if (top + h <= size.Height && top < y)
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

    /// <summary>Copies a picture to its place.</summary>
    public SKRectI Take(SKImage picture, SKPointI at)
    {
        // nobody may hold the old state, or the whole page is copied
        Forget();
        image?.Dispose();
        image = null;
        using var copy = card == null || picture.IsTextureBacked ? null : Surfaces.Upload(picture, card);
        surface.Canvas.Save();
        surface.Canvas.ClipRect(SKRect.Create(at.X, at.Y, picture.Width + Pages.Gap, picture.Height + Pages.Gap));
        surface.Canvas.Clear();
        surface.Canvas.DrawImage(copy ?? picture, at.X, at.Y, SKSamplingOptions.Default);
        surface.Canvas.Restore();
        Pictures++;
        return SKRectI.Create(at.X, at.Y, picture.Width, picture.Height);
    }

    public SKImage Cut(SKRectI region) => surface.Snapshot(region);

    public override void Free(SKRectI region)
    {
        base.Free(region);
        freed.Add(SKRectI.Create(region.Left, region.Top, region.Width + Pages.Gap, region.Height + Pages.Gap));
    }

    /// <summary>Between two drawings: until then quads may still show what was given back.</summary>
    public void Tidy()
    {
        holes.AddRange(freed);
        freed.Clear();
    }

    public override void Dispose()
    {
        base.Dispose();
        image?.Dispose();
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

    /// <summary>Outside the card's budget, where it would push out the spare pictures that fading needs.</summary>
    public static SKImage Upload(SKImage picture, GRContext card) => picture.ToTextureImage(card, false, false);

    public static SKBitmap Read(SKSurface surface, SKRectI region)
    {
        var pixels = new SKBitmap(new(region.Width, region.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.ReadPixels(pixels.Info, pixels.GetPixels(), pixels.RowBytes, region.Left, region.Top);
        return pixels;
    }
}
