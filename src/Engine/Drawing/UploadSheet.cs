using SkiaSharp;

namespace Vendral.Engine;

/// <summary>
/// Brings pictures to a shared page. A graphics card takes many small ones on one sheet as fast as a single one.
/// </summary>
sealed class UploadSheet : IDisposable
{
    const int Width = 1024;
    const int Height = 256;

    readonly SKBitmap pixels = new(new(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul));
    readonly Quads quads = new();
    readonly List<(SKRectI Region, SKPointI At)> pieces = [];
    int x;
    int y;
    int width;
    int rowHeight;

    public void Dispose() => pixels.Dispose();

    /// <summary>Replaces what was there, and clears the edge on the right and below.</summary>
    /// <param name="card">Null for a page in memory.</param>
    public void Copy(IEnumerable<(SKImage Picture, SKPointI At)> pictures, SKCanvas page, GRContext? card)
    {
        foreach (var (picture, at) in pictures)
            if (card == null || picture.IsTextureBacked)
                Draw(picture, at, page);
            else if (picture.Width + Pages.Gap <= Width && picture.Height + Pages.Gap <= Height)
                Add(picture, at, page, card);
            else
            {
                using var copy = Surfaces.Upload(picture, card);
                Draw(copy ?? picture, at, page);
            }
        if (card != null)
            Send(page, card);
    }

    /// <summary>The same for parts of another page, which have such edges already.</summary>
    public void Copy(SKShader from, IEnumerable<(SKRectI Region, SKPointI At)> parts, SKCanvas page)
    {
        using var paint = new SKPaint { Shader = from, BlendMode = SKBlendMode.Src };
        foreach (var (region, at) in parts)
        {
            var (width, height) = (region.Width + Pages.Gap, region.Height + Pages.Gap);
            if (quads.IsFull)
                quads.Draw(page, paint);
            quads.Add(
                new(at.X, at.Y + height),
                new(width, 0),
                new(0, -height),
                SKRect.Create(region.Left, region.Top, width, height),
                uint.MaxValue
            );
        }
        quads.Draw(page, paint);
    }

    static void Draw(SKImage picture, SKPointI at, SKCanvas page)
    {
        page.Save();
        page.ClipRect(SKRect.Create(at.X, at.Y, picture.Width + Pages.Gap, picture.Height + Pages.Gap));
        page.Clear();
        page.DrawImage(picture, at.X, at.Y, SKSamplingOptions.Default);
        page.Restore();
    }

    void Add(SKImage picture, SKPointI at, SKCanvas page, GRContext card)
    {
        var (width, height) = (picture.Width + Pages.Gap, picture.Height + Pages.Gap);
        if (x + width > Width)
            (x, y, rowHeight) = (0, y + rowHeight, 0);
        if (y + height > Height)
        {
            (this.width, rowHeight) = (Width, Height - y);
            Send(page, card);
            // so that the next full sheet finds the room of this one
            card.Flush();
        }
        using (var place = Part(x, y, width, height))
        {
            place.Erase(SKColors.Empty);
            picture.ReadPixels(place, 0, 0);
        }
        pieces.Add((SKRectI.Create(x, y, picture.Width, picture.Height), at));
        x += width;
        (this.width, rowHeight) = (Math.Max(this.width, x), Math.Max(rowHeight, height));
    }

    void Send(SKCanvas page, GRContext card)
    {
        if (pieces.Count == 0)
            return;
        using var used = Part(0, 0, width, y + rowHeight);
        using var sheet = SKImage.FromPixels(used);
        using var copy = Surfaces.Upload(sheet, card);
        using var shader = (copy ?? sheet).ToShader();
        Copy(shader, pieces, page);
        pieces.Clear();
        (x, y, width, rowHeight) = (0, 0, 0, 0);
    }

    SKPixmap Part(int x, int y, int width, int height) =>
        new(pixels.Info.WithSize(width, height), pixels.GetAddress(x, y), pixels.RowBytes);
}
