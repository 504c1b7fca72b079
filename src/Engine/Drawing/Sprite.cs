using SkiaSharp;

namespace Vendral.Engine;

/// <summary>
/// A picture for quads. Its size is known from the start; the pixels are baked when it is first drawn or prepared, so
/// a game without a window never makes any.
/// </summary>
public sealed class Sprite : IDisposable
{
    /// <summary>The smallest width, in virtual pixels, that is baked for its own.</summary>
    const float Smallest = 24;

    /// <summary>Each size that is baked is that much larger than the one before.</summary>
    const float Step = 1.5f;

    readonly Func<float, Task<SKImage>> bake;
    readonly bool isDrawn;
    readonly Dictionary<int, Print> prints = [];

    // baked for a window of other sharpness; they serve until the first new one is there
    readonly List<Print> outgrown = [];
    float grade;
    Print? last;
    int lastSize;

    /// <summary>A picture that cannot be had any larger; it is the sprite's own from then on.</summary>
    public Sprite(string name, SKImage picture, float perUnit = 1)
        : this(name, new(picture.Width, picture.Height), Task.FromResult(picture), perUnit) { }

    /// <summary>The same, while another thread may still draw it.</summary>
    /// <param name="size">That it will have, in pixels.</param>
    internal Sprite(string name, Vector2 size, Task<SKImage> picture, float perUnit = 1)
        : this(name, size, _ => throw new ObjectDisposedException(name), perUnit)
    {
        isDrawn = false;
        prints[0] = new(picture);
    }

    /// <summary>
    /// A drawing that is baked for each size in which it is seen, at so many pixels to a pixel of the art. The work may
    /// end on any thread.
    /// </summary>
    public Sprite(string name, Vector2 size, Func<float, Task<SKImage>> bake, float perUnit = 1)
    {
        (Name, Size, PerUnit) = (name, size, perUnit);
        this.bake = bake;
        isDrawn = true;
    }

    public string Name { get; }

    /// <summary>By which it is loaded; null for one that no file holds.</summary>
    internal string? Key { get; init; }

    /// <summary>The size that it was drawn for, in pixels of the art; the baked picture may have more or fewer.</summary>
    public Vector2 Size { get; }

    /// <summary>Pixels of the art to an interface unit.</summary>
    public float PerUnit { get; }

    /// <summary>In interface units.</summary>
    public Vector2 Natural => Size / PerUnit;

    /// <summary>Finds a picture of the content by its key, for fields that hold one.</summary>
    public static Sprite Parse(string key) =>
        Assets.Load<Sprite>(key) ?? throw new FormatException($"there is no picture \"{key}\"");

    /// <summary>Bakes it for its natural size, and ends when that is done.</summary>
    public Task Prepare() => Bake(NaturalWidth);

    /// <summary>Has other threads bake it for a width on the window.</summary>
    internal Task Bake(float width) => In(SizeFor(width)).Baking;

    /// <summary>
    /// Bakes it for all widths between these two, in virtual pixels, and lays it among the pictures of the world:
    /// drawing it then costs the first time what it costs later.
    /// </summary>
    public async Task Prepare(float narrowest, float widest)
    {
        var (first, last) = (SizeFor(narrowest * Screen.Sharpness), SizeFor(widest * Screen.Sharpness));
        var needed = Enumerable.Range(first, last - first + 1).Select(In).ToList();
        await Task.WhenAll(needed.Select(p => p.Baking));
        var baking = Context.Current.Part<Baking>();
        foreach (var print in needed)
        {
            while (!baking.HasTimeToLay())
                await Painter.NextPicture();
            // it may have been given back meanwhile
            if (prints.ContainsValue(print))
                print.Settle(false, Book.World);
        }
    }

    /// <summary>Gives the pixels back.</summary>
    public void Dispose()
    {
        foreach (var print in prints.Values)
            print.Dispose();
        prints.Clear();
        DropOutgrown();
        last = null;
    }

    /// <summary>
    /// The pixels for a width on the window. What is not baked yet shows later, or in another size meanwhile, unless the
    /// caller waits for it.
    /// </summary>
    internal Print? Find(float width, bool wait, Book book = Book.Interface)
    {
        var size = SizeFor(width);
        if (last == null || size != lastSize)
        {
            var print = In(size);
            var baking = Context.Current.Part<Baking>();
            if ((wait || baking.HasTime()) && print.Settle(wait, book))
                Serve(print, size);
            else
                baking.Lacks = true;
        }
        // to wake takes its time, too
        if (last is { IsResting: true } && !wait && !Context.Current.Part<Baking>().HasTime())
            return null;
        return last?.In(book);
    }

    /// <summary>
    /// For what may be seen one day: lays pixels that other threads have made on their page, and lets them rest where they do.
    /// </summary>
    internal Print? Lay(float width, Book book = Book.Interface)
    {
        var size = SizeFor(width);
        var print = In(size);
        if (!print.Settle(false, book))
            return null;
        Serve(print, size);
        return print;
    }

    /// <summary>For a picture that is not in sight yet: takes pixels that another thread has made, in a quiet moment.</summary>
    internal void PrepareUnseen(Book book)
    {
        if (last != null || !In(0).Baking.IsCompleted || !Context.Current.Part<Baking>().HasSpareTime())
            return;
        In(0).Settle(false, book);
        (last, lastSize) = (In(0), 0);
    }

    /// <summary>The baked pixels for the natural size.</summary>
    internal SKBitmap Copy()
    {
        var print = Find(NaturalWidth, true)!;
        return print.Page!.Copy(print.Region, Context.Current.Part<Pages>().Card);
    }

    /// <summary>In pixels of the window.</summary>
    float NaturalWidth => Natural.X * Canvas.Scale * Screen.Sharpness;

    int SizeFor(float width) =>
        isDrawn ? (int)MathF.Ceiling(MathF.Log(Math.Max(width, Smallest * Screen.Sharpness), Step) - .01f) : 0;

    Print In(int size)
    {
        if (isDrawn && grade != Screen.Grade)
        {
            outgrown.AddRange(prints.Values);
            prints.Clear();
            grade = Screen.Grade;
        }
        if (!prints.TryGetValue(size, out var print))
            prints[size] = print = new(bake(MathF.Pow(Step, size) / Size.X));
        return print;
    }

    /// <summary>From now on, also in place of sizes that are not baked yet.</summary>
    void Serve(Print print, int size)
    {
        (last, lastSize) = (print, size);
        DropOutgrown();
    }

    void DropOutgrown()
    {
        foreach (var print in outgrown)
            print.Dispose();
        outgrown.Clear();
    }

    public override string ToString() => Name;
}

/// <summary>A sprite's pixels in one size. While nobody sees them they may rest: packed, and on no page.</summary>
sealed class Print(Task<SKImage> baking) : IDisposable
{
    Print? twin;
    PackedPicture? packed;

    public Task Baking => baking;

    /// <summary>Where they lie, once they are baked.</summary>
    public Page? Page { get; private set; }

    /// <summary>In pixels of the page, y downwards.</summary>
    public SKRectI Region { get; private set; }

    /// <summary>The same, as quads need it.</summary>
    public SKRect Area { get; private set; }

    /// <summary>The frame in which it was last drawn. Of those that never were, the first ones made are the likeliest to be.</summary>
    public long Seen { get; private set; }

    public bool IsInSight => Seen >= Loop.Count - Pages.Gone;

    public bool IsPacking => packed is { IsPacking: true };

    public bool CanRest => Page != null && packed is { IsReady: true };

    /// <summary>It will be unpacked as soon as it is drawn.</summary>
    public bool IsResting => Page == null && packed != null;

    public bool Settle(bool wait, Book book)
    {
        if (IsResting)
            return true;
        if (Page != null || !wait && !baking.IsCompleted)
            return Page != null;
        Seen = -Loop.Count;
        Lie(Context.Current.Part<Pages>().Add(baking.GetAwaiter().GetResult(), book));
        return true;
    }

    /// <summary>Has its pixels on this page from now on.</summary>
    public void Lie((Page Page, SKRectI Region) place)
    {
        (Page, Region) = place;
        Area = Region;
        Page.Take(this);
    }

    /// <summary>
    /// To be drawn now. An icon that both the world and the interface show lies in both books, or each use would cost two
    /// batches.
    /// </summary>
    public Print In(Book book)
    {
        if (IsResting)
            Lie(Context.Current.Part<Pages>().Add(packed!.Unpack(), Book.Interface));
        Seen = Loop.Count;
        if (Page is not SharedPage page || page.Book == book)
            return this;
        return (twin ??= Copy(page, book)).In(book);
    }

    /// <summary>Has another thread pack it, so that it can rest. That serves for every later rest, too.</summary>
    public void Pack()
    {
        if (packed == null && Page is SharedPage page)
            packed = new(page.Read(Region));
    }

    /// <summary>Gives its place back until it is drawn again.</summary>
    public void Rest()
    {
        Page!.Free(this);
        Page = null;
    }

    Print Copy(SharedPage page, Book book)
    {
        var copy = new Print(baking);
        copy.Lie(Context.Current.Part<Pages>().Copy(page, Region, book));
        return copy;
    }

    public void Dispose()
    {
        twin?.Dispose();
        // what nobody has drawn lies on no page yet
        if (Page == null && packed == null)
            baking.ContinueWith(
                done => done.Result.Dispose(),
                TaskContinuationOptions.OnlyOnRanToCompletion | TaskContinuationOptions.ExecuteSynchronously
            );
        Page?.Free(this);
        packed?.Dispose();
        (Page, packed) = (null, null);
    }
}

/// <summary>The pictures of one file by name.</summary>
public sealed class Atlas(string key, IReadOnlyList<string> names)
{
    public IReadOnlyList<string> Names => names;

    public Sprite? this[string name] => names.Contains(name) ? Assets.Load<Sprite>($"{key}#{name}") : null;
}
