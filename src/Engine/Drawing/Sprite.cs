using SkiaSharp;

namespace Vendral.Engine;

/// <summary>
/// A picture for quads. Its size is known from the start; the pixels are baked when it is first drawn or prepared, so
/// a game without a window never makes any.
/// </summary>
public sealed class Sprite : IDisposable
{
    readonly Func<Task<SKImage>> bake;
    Task<SKImage>? baking;

    /// <summary>The picture may come from any thread and is the sprite's own from then on.</summary>
    public Sprite(string name, Vector2 size, Func<Task<SKImage>> bake, float perUnit = 1)
    {
        Name = name;
        Size = size;
        PerUnit = perUnit;
        this.bake = bake;
    }

    public Sprite(string name, SKImage picture, float perUnit = 1)
        : this(name, new(picture.Width, picture.Height), () => Task.FromResult(picture), perUnit) { }

    public string Name { get; }

    /// <summary>The size that it was drawn for, in pixels of the art; the baked picture may have more or fewer.</summary>
    public Vector2 Size { get; }

    /// <summary>Pixels of the art to an interface unit.</summary>
    public float PerUnit { get; }

    /// <summary>In interface units.</summary>
    public Vector2 Natural => Size / PerUnit;

    /// <summary>Where its pixels lie, once they do.</summary>
    internal Page? Page { get; private set; }

    /// <summary>In pixels of the page, y downwards.</summary>
    internal SKRectI Region { get; private set; }

    /// <summary>Starts the baking and ends with it.</summary>
    public Task Prepare() => baking ??= bake();

    /// <summary>Gives the pixels back; it may not be drawn any more.</summary>
    public void Dispose()
    {
        Page?.Free();
        Page = null;
    }

    /// <summary>Whether it can be drawn; what is not baked yet shows later, unless the caller waits for it.</summary>
    internal bool Settle(bool wait)
    {
        if (Page != null)
            return true;
        var picture = baking ??= bake();
        if (!wait && !picture.IsCompleted)
            return false;
        using var pixels = picture.GetAwaiter().GetResult();
        (Page, Region) = Context.Current.Part<Pages>().Add(pixels);
        return true;
    }

    /// <summary>Its baked pixels.</summary>
    internal SKBitmap Copy()
    {
        Settle(true);
        return Page!.Copy(Region);
    }

    public override string ToString() => Name;
}

/// <summary>The sprites of one file by name.</summary>
public sealed class Atlas(IEnumerable<Sprite> sprites)
{
    readonly Dictionary<string, Sprite> sprites = sprites.ToDictionary(s => s.Name);

    public IReadOnlyCollection<Sprite> All => sprites.Values;

    public Sprite? this[string name] => sprites.GetValueOrDefault(name);
}
