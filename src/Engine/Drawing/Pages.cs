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
