using SkiaSharp;

namespace Vendral.Engine;

/// <summary>
/// Collects baked pictures on few large pages, because quads of one page are drawn together. A page lives until the
/// last of its pictures is given back.
/// </summary>
sealed class Pages : IDisposable
{
    const int Side = 2048;

    /// <summary>Keeps neighbours out of each other's soft edge.</summary>
    const int Gap = 2;

    readonly List<Page> pages = [];

    public (Page Page, SKRectI Region) Add(SKImage picture)
    {
        var (width, height) = (picture.Width, picture.Height);
        pages.RemoveAll(p => p.IsFree);
        foreach (var page in pages)
            if (page.Place(width + Gap, height + Gap) is { } at)
                return (page, page.Take(picture, at));

        // a large picture gets a page of its own size
        var large = width > Side / 2 || height > Side / 2;
        var own = large ? new Page(width, height) : new Page(Side, Side);
        pages.Add(own);
        return (own, own.Take(picture, large ? default : own.Place(width + Gap, height + Gap)!.Value));
    }

    public void Dispose()
    {
        foreach (var page in pages)
            page.Dispose();
        pages.Clear();
    }
}

/// <summary>One large picture that holds many.</summary>
sealed class Page(int width, int height) : IDisposable
{
    static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear);

    readonly SKBitmap pixels = new(new(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));

    // the upper edge of what is taken, from left to right
    readonly List<(int X, int Y, int Width)> skyline = [(0, 0, width)];
    int pictures;
    SKShader? shader;
    GRContext? shaderOf;

    /// <summary>None of its pictures is in use any more.</summary>
    public bool IsFree { get; private set; }

    /// <summary>Finds the place where it ends lowest, and takes it.</summary>
    public SKPointI? Place(int w, int h)
    {
        var (best, bestX, bestY) = (-1, 0, int.MaxValue);
        for (var i = 0; i < skyline.Count; i++)
        {
            var (x, y) = (skyline[i].X, 0);
            if (x + w > width)
                break;
            for (var j = i; j < skyline.Count && skyline[j].X < x + w; j++)
                y = Math.Max(y, skyline[j].Y);
            if (y + h <= height && y < bestY)
                (best, bestX, bestY) = (i, x, y);
        }
        if (best < 0)
            return null;
        skyline.Insert(best, (bestX, bestY + h, w));
        var end = bestX + w;
        while (best + 1 < skyline.Count && skyline[best + 1].X < end)
        {
            var next = skyline[best + 1];
            skyline.RemoveAt(best + 1);
            if (next.X + next.Width > end)
                skyline.Insert(best + 1, (end, next.Y, next.X + next.Width - end));
        }
        return new(bestX, bestY);
    }

    public SKRectI Take(SKImage picture, SKPointI at)
    {
        using (var canvas = new SKCanvas(pixels))
            canvas.DrawImage(picture, at.X, at.Y, SKSamplingOptions.Default);
        pictures++;
        Forget();
        return SKRectI.Create(at.X, at.Y, picture.Width, picture.Height);
    }

    /// <summary>Gives one picture back.</summary>
    public void Free()
    {
        if (--pictures > 0)
            return;
        Dispose();
    }

    /// <summary>The page as a source of colours; on a graphics card it becomes a texture once.</summary>
    public SKShader Shader(GRContext? card)
    {
        if (shader != null && shaderOf == card)
            return shader;
        Forget();
        using var map = pixels.PeekPixels();
        using var image = SKImage.FromPixels(map);
        using var texture = card == null ? null : image.ToTextureImage(card, false);
        shader = (texture ?? image).ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, smooth);
        shaderOf = card;
        return shader;
    }

    public void Dispose()
    {
        IsFree = true;
        Forget();
        pixels.Dispose();
    }

    void Forget()
    {
        shader?.Dispose();
        shader = null;
    }
}
