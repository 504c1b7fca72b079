using SkiaSharp;

namespace Vendral.Engine;

/// <summary>How a box of the interface looks in each state: layers of shapes, lines, shadows and patterns.</summary>
public sealed class Style : IDisposable
{
    /// <summary>Sizes remembered at once; beyond that the one drawn longest ago goes.</summary>
    const int Kept = 48;

    readonly (StyleLayer Layers, Length Sink)[] states;
    readonly Dictionary<(Vector2, StyleLayer, float), BoxLook> looks = [];
    long newest = -2;

    internal Style(string name, (StyleLayer, Length)[] states)
    {
        Name = name;
        this.states = states;
    }

    public string Name { get; }

    /// <summary>Reads a style's name, so that fields can hold styles.</summary>
    public static Style Parse(string name) => Styles.Get(name);

    /// <summary>How far what lies on a box of this size goes down in a state, as a button's text does when pressed.</summary>
    public float Sink(Vector2 size, State state) => states[(int)state].Sink(size, size.Y);

    /// <summary>How a box of this size is drawn now.</summary>
    /// <param name="scale">Pixels of the window to a unit.</param>
    internal BoxLook Look(Vector2 size, State state, float scale)
    {
        // a box that grows or shrinks a little, for a moment, keeps its sprite
        var natural = Screen.Sharpness * Canvas.Scale;
        if (Math.Abs(scale / natural - 1) < .25f)
            scale = natural;
        var layers = states[(int)state].Layers;
        if (!looks.TryGetValue((size, layers, scale), out var look))
        {
            if (looks.Count == Kept)
                Forget(looks.MinBy(d => d.Value.Last).Key);
            looks[(size, layers, scale)] = look = new(Name, size, scale, layers);
            // a new size in every frame: wait until it stays
            if (newest == Loop.Count - 1)
                look.Last = Loop.Count;
            newest = Loop.Count;
        }
        if (look.Last < Loop.Count)
            look.Bake();
        look.Last = Loop.Count;
        return look;
    }

    public void Dispose()
    {
        foreach (var key in looks.Keys)
            Forget(key);
    }

    void Forget((Vector2, StyleLayer, float) key)
    {
        looks.Remove(key, out var look);
        look?.Dispose();
    }
}

/// <summary>
/// A style in one size and state. A graphics card takes longer for its layers than for all else on the screen, so they
/// become a sprite.
/// </summary>
sealed class BoxLook : IDisposable
{
    readonly string name;
    readonly Vector2 size;
    readonly bool isPlain;

    public BoxLook(string name, Vector2 size, float scale, StyleLayer layers)
    {
        (this.name, this.size, Scale, isPlain) = (name, size, scale, layers.IsPlain);
        using var recorder = new SKPictureRecorder();
        // shadows reach beyond the box; with a tree the picture knows how far
        var canvas = recorder.BeginRecording(SKRect.Create(-200, -200, size.X + 400, size.Y + 400), true);
        layers.Draw(canvas, new(size, SKRect.Create(size.X, size.Y), [0, 0, 0, 0]));
        Layers = recorder.EndRecording();
    }

    /// <summary>From the upper left corner of the box, y downwards.</summary>
    public SKPicture Layers { get; }

    /// <summary>To be drawn in place of the layers, if there is one.</summary>
    public Sprite? Sprite { get; private set; }

    /// <summary>What the sprite covers, from the lower left corner of the box.</summary>
    public Rect Place { get; private set; }

    /// <summary>Pixels of the sprite to a unit.</summary>
    public float Scale { get; }

    /// <summary>The frame in which it was last drawn.</summary>
    public long Last { get; set; } = -1;

    public void Dispose()
    {
        Layers.Dispose();
        Sprite?.Dispose();
    }

    public void Bake()
    {
        if (Sprite != null || isPlain || Context.Current.Part<Pages>().Card == null)
            return;
        var bounds = Layers.CullRect;
        var (left, top) = (MathF.Floor(bounds.Left * Scale), MathF.Floor(bounds.Top * Scale));
        var (right, bottom) = (MathF.Ceiling(bounds.Right * Scale), MathF.Ceiling(bounds.Bottom * Scale));
        // not on the card, which would first compile a program for each kind of layer
        using var surface = Surfaces.New((int)(right - left), (int)(bottom - top), null);
        surface.Canvas.Translate(-left, -top);
        surface.Canvas.Scale(Scale);
        surface.Canvas.DrawPicture(Layers);
        Sprite = new(name, surface.Snapshot());
        Place = new(left / Scale, size.Y - bottom / Scale, (right - left) / Scale, (bottom - top) / Scale);
    }
}
