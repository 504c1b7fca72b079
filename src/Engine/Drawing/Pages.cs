using System.Diagnostics;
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
/// last of its pictures is given back. One of a single large picture rests while nobody sees it.
/// </summary>
sealed class Pages : IDisposable
{
    internal const int Side = 2048;

    /// <summary>
    /// Large pictures may fill so many windows, and the small ones of the interface as many; beyond that those seen longest
    /// ago rest.
    /// </summary>
    const int Windows = 8;

    /// <summary>Pixels. Letters and the like are not worth the packing.</summary>
    const int Tiny = 4000;

    /// <summary>Frames after which nobody sees a picture any more.</summary>
    internal const int Gone = 20;

    /// <summary>
    /// A picture of more pixels is a page by itself, which goes with it. A figure's head stays below it: each change of
    /// the page costs a batch.
    /// </summary>
    const int Large = 120_000;

    /// <summary>Pixels of the side of a square: so much of the interface may come in a battle.</summary>
    const int Spare = 400;

    /// <summary>More of a shared page is hardly ever taken.</summary>
    const float Full = .85f;

    /// <summary>Empty pixels on both sides of a picture together: they keep its neighbours out of its soft edge.</summary>
    internal const int Gap = 2;

    readonly List<Page> pages = [];

    /// <summary>The graphics card that holds new pages; null keeps them in memory.</summary>
    public GRContext? Card
    {
        get;
        set => (field, Longest) = (value, value?.MaxTextureSize ?? int.MaxValue);
    }

    /// <summary>Pixels of the longest side that a picture may have.</summary>
    internal int Longest { get; set; } = int.MaxValue;

    /// <summary>Pages in use.</summary>
    public int Count => pages.Count(p => !p.IsFree);

    /// <summary>Of the world: a battle whose figures, effects and bars all fit on one is drawn in a few batches.</summary>
    SKSizeI WorldSize =>
        Card?.MaxRenderTargetSize >= 2 * Side
            ? new(2 * Side, Math.Clamp((int)(2500 * Screen.Sharpness * Screen.Sharpness), Side, 2 * Side))
            : new(Side, Side);

    /// <summary>Pixels of large pictures that may still come before others have to rest.</summary>
    public long Room { get; private set; }

    /// <summary>Whether a picture of this size is a page by itself.</summary>
    public static bool IsLarge(Vector2 size) => size.X * size.Y > Large || Math.Max(size.X, size.Y) > Side - Gap;

    /// <summary>Takes the picture over.</summary>
    public (Page Page, SKRectI Region) Add(SKImage picture, Book book)
    {
        if (Math.Max(picture.Width, picture.Height) > Longest)
            picture = Surfaces.Shrink(picture, Longest);
        var (width, height) = (picture.Width, picture.Height);
        if (IsLarge(new(width, height)))
        {
            var isScenery = book == Book.World && width >= Screen.Size.X * Screen.Sharpness;
            pages.Add(new OwnPage(picture, Card) { IsScenery = isScenery });
            return (pages[^1], SKRectI.Create(width, height));
        }
        var (page, at) = Place(width + Gap, height + Gap, book);
        return (page, page.Take(picture, at));
    }

    /// <summary>Another copy of a picture, for those of another book.</summary>
    public (Page Page, SKRectI Region) Copy(SharedPage from, SKRectI region, Book book)
    {
        var (page, at) = Place(region.Width + Gap, region.Height + Gap, book);
        return (page, page.Take(from, region, at));
    }

    /// <summary>
    /// Opens the interface's next page now if there is hardly any room left on the others, since that takes as long as some
    /// frames.
    /// </summary>
    public void KeepRoom()
    {
        var (page, at) = Place(Spare, Spare, Book.Interface);
        page.Keep(SKRectI.Create(at.X, at.Y, Spare, Spare));
    }

    /// <summary>
    /// Lets small pictures of the interface rest, those first that nobody has seen for longest, until the others keep to
    /// their budget; then closes pages. All of it in small steps.
    /// </summary>
    /// <param name="share">Of a frame.</param>
    /// <param name="nextFrame">Ends in the next frame that has time for it.</param>
    public async Task KeepBudget(TimeSpan share, Func<Task> nextFrame)
    {
        var leaving = FindBeyondBudget();
        if (leaving.Count == 0)
            return;
        var busy = Stopwatch.StartNew();
        foreach (var print in leaving)
        {
            print.Pack();
            if (busy.Elapsed < share)
                continue;
            await nextFrame();
            busy.Restart();
        }
        while (leaving.Exists(print => print.IsPacking))
            await nextFrame();
        foreach (var print in leaving)
            if (print.CanRest && !print.IsInSight)
                print.Rest();
        int before;
        do
        {
            await nextFrame();
            before = Count;
            Gather(1);
        } while (Count < before);
    }

    List<Print> FindBeyondBudget()
    {
        var window = Screen.Size * Screen.Sharpness;
        var excess = Present.Sum(page => page.Taken) - Windows * window.X * window.Y;
        var found = new List<Print>();
        if (excess <= 0)
            return found;
        foreach (var print in Present.SelectMany(page => page.Unseen).OrderBy(print => print.Seen))
            if (excess > 0 && print.Region.Width * print.Region.Height is >= Tiny and var pixels)
            {
                found.Add(print);
                excess -= pixels;
            }
        return found;
    }

    /// <summary>The interface's, for the window as it is.</summary>
    IEnumerable<SharedPage> Present =>
        pages.OfType<SharedPage>().Where(page => page.Book == Book.Interface && page.Grade == Screen.Grade);

    /// <summary>
    /// Moves what lies on the smallest and emptiest pages of the interface, and on all that were opened for a window of
    /// another size, onto the others, so that they can go. For moments in which no frame matters.
    /// </summary>
    /// <param name="most">Pages that may go: each takes a part of a frame.</param>
    public void Gather(int most = int.MaxValue)
    {
        var present = Present.ToList();
        var needed = present.Sum(page => page.Taken) / Full;
        var leaving = pages.OfType<SharedPage>().Where(page => page.Grade != Screen.Grade).ToList();
        foreach (var page in present.OrderByDescending(page => page.Pixels).ThenByDescending(page => page.Taken))
            if (needed > 0)
                needed -= page.Pixels;
            else
                leaving.Add(page);
        // the largest first: the others fit between them
        var moved = leaving
            .TakeLast(most)
            .SelectMany(page => page.Clear(), (page, print) => (From: page, Print: print))
            .ToList();
        foreach (var (from, print) in moved.OrderByDescending(move => move.Print.Region.Height))
            print.Lie(Copy(from, print.Region, from.Book));
    }

    /// <summary>Lets free pages go; between two drawings, since quads may still wait for their page.</summary>
    public void Tidy()
    {
        foreach (var page in pages)
            if (page is SharedPage { IsAhead: false } shared)
                shared.Settle();
        pages.RemoveAll(page =>
        {
            (page as SharedPage)?.Tidy();
            if (page.IsFree)
                page.Dispose();
            return page.IsFree;
        });
        LetRest();
    }

    public void Dispose()
    {
        foreach (var page in pages)
            page.Dispose();
        pages.Clear();
    }

    /// <summary>
    /// To wake takes some milliseconds for each megabyte. So a scenery rests while another one is shown, since they
    /// change behind a curtain; all else only when there is very much of it.
    /// </summary>
    void LetRest()
    {
        var window = Screen.Size * Screen.Sharpness;
        var room = (long)(Windows * window.X * window.Y);
        var shown = 0L;
        foreach (var page in pages)
            if (page is OwnPage { IsScenery: true })
                shown = Math.Max(shown, page.Seen);
        foreach (var page in pages)
        {
            if (page is not OwnPage { CanRest: true } own)
                continue;
            if (own.IsScenery && own.Seen < shown - Gone)
                own.Rest();
            else
                room -= own.Pixels;
        }
        while (room < 0 && LongestUnseen is { } page)
        {
            page.Rest();
            room += page.Pixels;
        }
        Room = room;
    }

    OwnPage? LongestUnseen
    {
        get
        {
            var found = default(OwnPage);
            foreach (var page in pages)
                if (page is OwnPage { CanRest: true } own && own.Seen < (found?.Seen ?? Loop.Count - Gone))
                    found = own;
            return found;
        }
    }

    (SharedPage, SKPointI) Place(int width, int height, Book book)
    {
        // the newest first: what comes together is mostly drawn together
        for (var i = pages.Count - 1; i >= 0; i--)
            if (
                pages[i] is SharedPage { IsFree: false } page
                && page.Book == book
                && page.Grade == Screen.Grade
                && page.Place(width, height) is { } at
            )
                return (page, at);
        var (wide, high) = SizeFor(book);
        var size = new SKSizeI(Math.Max(width, wide), Math.Max(height, high));
        var opened = new SharedPage(size, book, Card);
        pages.Add(opened);
        return (opened, opened.Place(width, height)!.Value);
    }

    /// <summary>Only the first page is large: to open another one would hold up a frame, for the sake of a few pictures.</summary>
    (int Width, int Height) SizeFor(Book book)
    {
        var isFirst = !pages.Exists(p => p is SharedPage page && page.Book == book && page.Grade == Screen.Grade);
        return (book, isFirst) switch
        {
            (Book.World, true) => (WorldSize.Width, WorldSize.Height),
            (Book.World, false) => (Side, Grown(640)),
            (_, true) => (Side, Side),
            _ => (Grown(1024), Grown(512)),
        };
    }

    /// <summary>For a sharper window all pictures are larger.</summary>
    static int Grown(float side) => (int)Math.Clamp(side * Screen.Sharpness, side, Side);
}

/// <summary>What quads take their pixels from.</summary>
abstract class Page : IDisposable
{
    SKShader? shader;

    /// <summary>What lies on it and is in use.</summary>
    protected HashSet<Print> Prints { get; } = [];

    /// <summary>None of its pictures is in use any more.</summary>
    public virtual bool IsFree => Prints.Count == 0;

    /// <summary>The frame in which it was last drawn.</summary>
    public long Seen { get; private set; } = Loop.Count;

    /// <summary>The page as a source of colours, good until the next picture is added.</summary>
    public SKShader Shader
    {
        get
        {
            Seen = Loop.Count;
            return shader ??= Image.ToShader(
                SKShaderTileMode.Clamp,
                SKShaderTileMode.Clamp,
                new SKSamplingOptions(SKFilterMode.Linear)
            );
        }
    }

    protected abstract SKImage Image { get; }

    public SKBitmap Copy(SKRectI region, GRContext? card)
    {
        using var surface = Surfaces.New(region.Width, region.Height, card);
        surface.Canvas.DrawImage(Image, -region.Left, -region.Top, SKSamplingOptions.Default);
        return Surfaces.Read(surface, new(0, 0, region.Width, region.Height));
    }

    public void Take(Print print) => Prints.Add(print);

    /// <summary>Gives one picture back.</summary>
    public virtual void Free(Print print) => Prints.Remove(print);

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
    readonly GRContext? card;
    readonly PackedPicture? packed;
    SKImage? image;

    public OwnPage(SKImage picture, GRContext? card)
    {
        this.card = card;
        Pixels = picture.Width * picture.Height;
        image = card == null || picture.IsTextureBacked ? null : Surfaces.Upload(picture, card);
        if (image == null)
            image = picture;
        else
            packed = new(picture);
    }

    /// <summary>A picture of the world that is as wide as the window.</summary>
    public bool IsScenery { get; init; }

    public int Pixels { get; }

    /// <summary>Its pixels are packed, so it can give its room back until it is drawn again.</summary>
    public bool CanRest => image != null && packed is { IsReady: true };

    protected override SKImage Image => image ??= Unpack();

    /// <summary>It will be drawn soon.</summary>
    public void Wake() => _ = Shader;

    /// <summary>Gives its room back until it is drawn again.</summary>
    public void Rest()
    {
        Forget();
        image?.Dispose();
        image = null;
    }

    public override void Dispose()
    {
        Rest();
        packed?.Dispose();
    }

    SKImage Unpack()
    {
        var picture = packed!.Unpack();
        if (Surfaces.Upload(picture, card!) is not { } uploaded)
            return picture;
        picture.Dispose();
        return uploaded;
    }
}

/// <summary>One large picture that holds many.</summary>
sealed class SharedPage(SKSizeI size, Book book, GRContext? card) : Page
{
    // the world's large page takes its last rows only for a battle that needs them
    int rows = size.Width > Pages.Side ? size.Height * 3 / 4 : size.Height;
    Paper? paper;
    bool isKept;

    // the upper edge of what is taken, from left to right
    readonly List<(int X, int Y, int Width)> skyline = [(0, 0, size.Width)];

    // what pictures have left; a look that comes back needs just those sizes
    readonly List<SKRectI> holes = [];
    readonly List<SKRectI> freed = [];

    // what still has to be copied here
    readonly List<(SKImage Picture, SKPointI At)> arrived = [];
    readonly List<(SharedPage From, SKRectI Region, SKPointI At)> copied = [];

    public Book Book => book;

    /// <summary>Of the window that it was opened for. One of another size would keep it for the sake of a few pictures.</summary>
    public float Grade { get; } = Screen.Grade;

    protected override SKImage Image
    {
        get
        {
            Settle();
            return Paper.Image;
        }
    }

    Paper Paper => paper ??= new(size.Width, rows, card);

    public int Pixels => size.Width * rows;

    /// <summary>Pixels of it that are in use.</summary>
    public float Taken => Prints.Select(print => WithGap(print.Region)).Sum(place => place.Width * place.Height);

    /// <summary>A new page waits for its first picture, which comes only while the window keeps its size.</summary>
    public override bool IsFree => base.IsFree && !(isKept && Grade == Screen.Grade);

    /// <summary>Gives back a place, which the next pictures will take, and is ready for them.</summary>
    public void Keep(SKRectI place)
    {
        AddHole(place);
        isKept = Prints.Count == 0;
        _ = Paper;
    }

    /// <summary>Takes a hole that is hardly larger, or else the place where it ends lowest, or else a part of any hole.</summary>
    public SKPointI? Place(int w, int h) => Fill(w, h, 1.5f) ?? Stack(w, h) ?? Fill(w, h, float.PositiveInfinity);

    /// <param name="most">How much larger than the picture the hole may be.</param>
    SKPointI? Fill(int w, int h, float most)
    {
        var (best, least) = (-1, most * w * h);
        for (var i = 0; i < holes.Count; i++)
            if (holes[i] is var hole && hole.Width >= w && hole.Height >= h && hole.Width * hole.Height <= least)
                (best, least) = (i, hole.Width * hole.Height);
        if (best < 0)
            return null;
        var taken = holes[best];
        holes.RemoveAt(best);
        AddHole(new(taken.Left + w, taken.Top, taken.Right, taken.Top + h));
        AddHole(new(taken.Left, taken.Top + h, taken.Right, taken.Bottom));
        return taken.Location;
    }

    /// <summary>Joins free room with the free room beside it, so that large pictures fit there again.</summary>
    void AddHole(SKRectI hole)
    {
        if (hole.Width <= 0 || hole.Height <= 0)
            return;
        for (var i = 0; i < holes.Count; i++)
        {
            var other = holes[i];
            var isBeside = other.Top == hole.Top && other.Bottom == hole.Bottom;
            var isAbove = other.Left == hole.Left && other.Right == hole.Right;
            if (
                isBeside && (other.Left == hole.Right || other.Right == hole.Left)
                || isAbove && (other.Top == hole.Bottom || other.Bottom == hole.Top)
            )
            {
                holes.RemoveAt(i);
                hole.Union(other);
                i = -1;
            }
        }
        holes.Add(hole);
    }

    SKPointI? Stack(int w, int h)
    {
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

    /// <summary>Gives a picture its place. The copying waits until somebody needs the page.</summary>
    public SKRectI Take(SKImage picture, SKPointI at)
    {
        arrived.Add((picture, at));
        return Take(picture.Width, picture.Height, at);
    }

    /// <summary>The same for one that lies on another page.</summary>
    public SKRectI Take(SharedPage from, SKRectI region, SKPointI at)
    {
        // the other page may open, and dispose what waits for it, before this one is settled
        var place = WithGap(region).Location;
        if (from.IsAhead && from.arrived.FindLast(a => a.At == place).Picture?.PeekPixels() is { } waiting)
            using (waiting)
                return Take(SKImage.FromPixelCopy(waiting), at);
        copied.Add((from, region, at));
        return Take(region.Width, region.Height, at);
    }

    SKRectI Take(int width, int height, SKPointI at)
    {
        Forget();
        isKept = false;
        if (at.Y + height + Pages.Gap > rows)
            Grow();
        return SKRectI.Create(at.X + Pages.Gap / 2, at.Y + Pages.Gap / 2, width, height);
    }

    /// <summary>
    /// Pictures of the world wait together until one is seen, behind a battle's curtain: to open their page takes as long
    /// as some frames. Those from another page cannot wait, since they may be moved or given back there.
    /// </summary>
    public bool IsAhead => book == Book.World && paper == null && copied.Count == 0;

    /// <summary>Copies what has been given a place.</summary>
    public void Settle()
    {
        if (arrived.Count + copied.Count == 0)
            return;
        Forget();
        foreach (var (picture, at) in arrived)
        {
            Paper.Write(picture, at);
            picture.Dispose();
        }
        arrived.Clear();
        if (copied.Count == 0)
            return;
        // two pages may wait for pictures of each other: then the other one asks for this one's as it is now
        var parts = copied.ToArray();
        copied.Clear();
        Paper.Copy([.. parts.Select(part => (part.From.Image, WithGap(part.Region), part.At))]);
    }

    void Grow()
    {
        Forget();
        using var before = paper;
        var filled = SKRectI.Create(size.Width, rows);
        (paper, rows) = (null, size.Height);
        if (before != null)
            Paper.Copy([(before.Image, filled, default)]);
    }

    public override void Free(Print print)
    {
        base.Free(print);
        freed.Add(WithGap(print.Region));
    }

    public IEnumerable<Print> Unseen => Prints.Where(print => !print.IsInSight);

    /// <summary>The pixels of one picture, in memory.</summary>
    public SKImage Read(SKRectI region)
    {
        Settle();
        using var pixels = Paper.Read(region);
        pixels.SetImmutable();
        return SKImage.FromBitmap(pixels);
    }

    /// <summary>Gives all pictures back and answers them.</summary>
    public IReadOnlyList<Print> Clear()
    {
        Print[] all = [.. Prints];
        Array.ForEach(all, Free);
        return all;
    }

    static SKRectI WithGap(SKRectI region) => SKRectI.Inflate(region, Pages.Gap / 2, Pages.Gap / 2);

    /// <summary>Between two drawings: until then quads may still show what was given back.</summary>
    public void Tidy()
    {
        foreach (var hole in freed)
        {
            AddHole(hole);
            if (arrived.FindIndex(a => a.At == hole.Location) is >= 0 and var unseen)
            {
                arrived[unseen].Picture.Dispose();
                arrived.RemoveAt(unseen);
            }
        }
        freed.Clear();
    }

    public override void Dispose()
    {
        base.Dispose();
        arrived.ForEach(a => a.Picture.Dispose());
        paper?.Dispose();
    }
}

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
