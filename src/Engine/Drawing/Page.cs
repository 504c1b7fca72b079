using SkiaSharp;

namespace Vendral.Engine;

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
