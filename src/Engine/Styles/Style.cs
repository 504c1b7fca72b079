using SkiaSharp;

namespace Vendral.Engine;

/// <summary>How a box of the interface looks in each state: layers of shapes, lines, shadows and patterns.</summary>
public sealed class Style : IDisposable
{
    /// <summary>Sizes remembered at once; beyond that the one drawn longest ago goes.</summary>
    const int Kept = 48;

    readonly (StyleLayer Layers, Length Sink)[] states;
    readonly Dictionary<(Vector2, StyleLayer, float), BoxLook> looks = [];
    (long Picture, bool IsPassing) newest = (-2, false);

    internal Style(string name, (StyleLayer, Length)[] states)
    {
        Name = name;
        this.states = states;
    }

    public string Name { get; }

    /// <summary>Reads a style's name, so that fields can hold styles.</summary>
    public static Style Parse(string name) => Styles.Get(name);

    /// <summary>How far what lies on a box of this size goes down in a state, as a button's text does when pressed.</summary>
    public float Sink(Vector2 size, ControlState state) => states[(int)state].Sink(size, size.Y);

    /// <summary>A large box of it is drawn as it is, and not as a sprite.</summary>
    public bool IsPlain => states[0].Layers.Paints <= 1 || states[0].Layers.Blends;

    /// <summary>How a box of this size is drawn now.</summary>
    /// <param name="scale">Pixels of the window to a unit.</param>
    /// <param name="isEarly">Its pixels are not needed yet: another thread may make them.</param>
    internal BoxLook Look(Vector2 size, ControlState state, float scale, bool isEarly = false)
    {
        var layers = states[(int)state].Layers;
        var natural = Screen.Sharpness * Canvas.Scale;
        // a box that grows or shrinks a little keeps its sprite, and one that does so much, until it comes to rest
        if (Math.Abs(scale / natural - 1) >= .25f && See(size, layers, scale) is { IsNew: false } scaled)
            return scaled.Baked(isEarly);
        var look = See(size, layers, natural);
        if (!look.IsNew)
            return look.Baked(isEarly);
        // a new size in every picture, which may be some frames apart: wait until it stays
        var picture = Context.Current.Part<Baking>().Pictures;
        if (newest.Picture != picture)
            newest = (picture, newest.Picture == picture - 1);
        return newest.IsPassing ? look : look.Baked(isEarly);
    }

    /// <summary>Has another thread bake it beforehand. Null for a box that needs no sprite.</summary>
    /// <param name="isSure">It will be seen, and so stays like one in sight.</param>
    internal Sprite? Bake(Vector2 size, ControlState state, bool isSure)
    {
        var look = Find(size, states[(int)state].Layers, Screen.Sharpness * Canvas.Scale);
        if (isSure)
            look.Last = Loop.Count;
        return look.Baked(true).Sprite;
    }

    /// <summary>Gives back the boxes that nobody has seen since a frame.</summary>
    internal void ForgetUnseen(long since)
    {
        foreach (var (key, look) in looks)
            if (look.Last < since)
                Forget(key);
    }

    public void Dispose()
    {
        foreach (var key in looks.Keys)
            Forget(key);
    }

    BoxLook See(Vector2 size, StyleLayer layers, float scale)
    {
        var look = Find(size, layers, scale);
        look.Last = Loop.Count;
        return look;
    }

    BoxLook Find(Vector2 size, StyleLayer layers, float scale)
    {
        if (!looks.TryGetValue((size, layers, scale), out var look))
        {
            if (looks.Count == Kept)
                Forget(looks.MinBy(d => d.Value.Last).Key);
            looks[(size, layers, scale)] = look = new(Name, size, scale, layers);
        }
        return look;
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
sealed class BoxLook(string name, Vector2 size, float scale, StyleLayer layers) : IDisposable
{
    /// <summary>Pixels. Beyond so many a single fill is not worth the room of a sprite.</summary>
    const float Large = 60_000;

    /// <summary>Pixels. Fewer are drawn sooner than another thread wakes.</summary>
    const int Strip = 12_000;

    readonly long made = Context.Current.Part<Baking>().Pictures;
    readonly bool isLive =
        layers.Blends || layers.Paints <= 1 && size.X * size.Y * scale * scale > Large && layers.OnlyRays(size) == null;
    SKPicture? picture;
    Task? baking;

    /// <summary>From the upper left corner of the box, y downwards.</summary>
    public SKPicture Layers => picture ??= Record();

    /// <summary>To be drawn in place of the layers, if there is one.</summary>
    public Sprite? Sprite { get; private set; }

    /// <summary>Of these the sprite shows one, which points to the right; drawn so often, it costs next to nothing.</summary>
    public RayForm? Rays { get; } = layers.OnlyRays(size);

    /// <summary>What the sprite covers, from the lower left corner of the box.</summary>
    public Rect Place { get; private set; }

    /// <summary>Pixels of the sprite to a unit.</summary>
    public float Scale => scale;

    /// <summary>Nothing of it lies over anything else of it.</summary>
    public bool IsSingle => layers.Paints <= 1;

    /// <summary>Nobody asked for it before this picture.</summary>
    public bool IsNew => made == Context.Current.Part<Baking>().Pictures;

    /// <summary>The frame in which it was last seen, or was sure to be.</summary>
    public long Last { get; set; }

    public void Dispose()
    {
        Sprite?.Dispose();
        // another thread may still draw it
        if (baking is { IsCompleted: false } && picture is { } drawn)
            baking.ContinueWith(_ => drawn.Dispose());
        else
            picture?.Dispose();
    }

    /// <summary>Itself, with a sprite where one is of use.</summary>
    public BoxLook Baked(bool isEarly)
    {
        if (Sprite != null || isLive || Context.Current.Part<Pages>().Card == null)
            return this;
        var bounds = SKRectI.Ceiling(SKMatrix.CreateScale(scale, scale).MapRect(Covered), outwards: true);
        if (bounds.IsEmpty)
            return this;
        // the layers are recorded here, before several threads draw them
        Sprite = isEarly ? BakeAside(Layers, bounds) : new(name, Bake(Layers, bounds));
        var (width, height) = (bounds.Width / scale, bounds.Height / scale);
        Place = new(bounds.Left / scale, size.Y - bounds.Bottom / scale, width, height);
        return this;
    }

    Sprite BakeAside(SKPicture drawing, SKRectI bounds)
    {
        var pixels = Task.Run(() => Bake(drawing, bounds));
        baking = pixels;
        return new(name, new(bounds.Width, bounds.Height), pixels);
    }

    /// <summary>
    /// The strips of a large box are drawn side by side. Not on the card, which would first compile a program for each
    /// kind of layer.
    /// </summary>
    SKImage Bake(SKPicture drawing, SKRectI bounds)
    {
        using var pixels = new SKBitmap(new(bounds.Width, bounds.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        var strips = Math.Clamp(bounds.Width * bounds.Height / Strip, 1, Environment.ProcessorCount);
        Parallel.For(0, strips, Draw);
        pixels.SetImmutable();
        return SKImage.FromBitmap(pixels);

        void Draw(int strip)
        {
            var (top, end) = (bounds.Height * strip / strips, bounds.Height * (strip + 1) / strips);
            using var surface = SKSurface.Create(
                pixels.Info.WithSize(bounds.Width, end - top),
                pixels.GetAddress(0, top),
                pixels.RowBytes
            );
            surface.Canvas.Clear();
            surface.Canvas.Translate(-bounds.Left, -bounds.Top - top);
            surface.Canvas.Scale(scale);
            if (Rays != null)
                ShowOne(surface.Canvas, Rays);
            surface.Canvas.DrawPicture(drawing);
        }
    }

    /// <summary>Turns the first ray to the right, and cuts off the others.</summary>
    void ShowOne(SKCanvas canvas, RayForm rays)
    {
        var (middle, apart) = (size.X / 2, MathF.Tau / rays.Count / 2);
        using var sector = new SKPathBuilder();
        sector.MoveTo(middle, middle);
        sector.LineTo(middle + size.X, middle - size.X * MathF.Tan(apart));
        sector.LineTo(middle + size.X, middle + size.X * MathF.Tan(apart));
        using var path = sector.Detach();
        canvas.ClipPath(path, antialias: true);
        canvas.RotateRadians(-rays.Direction(0), middle, middle);
    }

    /// <summary>Fades each layer by itself: the same as fading the whole where <see cref="IsSingle"/>.</summary>
    public void Draw(SKCanvas canvas, float alpha) =>
        layers.Draw(canvas, new(size, SKRect.Create(size.X, size.Y), [0, 0, 0, 0]), alpha);

    /// <summary>By the sprite, y downwards.</summary>
    SKRect Covered
    {
        get
        {
            if (Rays == null)
                return Layers.CullRect;
            var (middle, half) = (size.X / 2, size.X / 2 * MathF.Sin(Rays.HalfWidth));
            return new(middle, middle - half, size.X, middle + half);
        }
    }

    SKPicture Record()
    {
        using var recorder = new SKPictureRecorder();
        // shadows reach beyond the box; with a tree the picture knows how far
        var canvas = recorder.BeginRecording(SKRect.Create(-200, -200, size.X + 400, size.Y + 400), true);
        Draw(canvas, 1);
        return recorder.EndRecording();
    }
}
