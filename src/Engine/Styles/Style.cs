using SkiaSharp;

namespace Vendral.Engine;

/// <summary>How a box of the interface looks in each state: layers of shapes, lines, shadows and patterns.</summary>
public sealed class Style : IDisposable
{
    /// <summary>Sizes in use at once; beyond that those drawn longest ago go.</summary>
    const int Kept = 32;

    readonly (StyleLayer Layers, Length Sink)[] states;
    readonly Dictionary<(Vector2 Size, State State), Drawn> pictures = [];
    long draws;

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

    /// <summary>Draws on a canvas whose y axis points down, in interface units.</summary>
    internal void Draw(SKCanvas canvas, Rect rectYDown, State state)
    {
        if (rectYDown.Width <= 0 || rectYDown.Height <= 0)
            return;
        var key = (rectYDown.Size, state);
        if (!pictures.TryGetValue(key, out var drawn))
        {
            if (pictures.Count == Kept)
                Drop(pictures.MinBy(p => p.Value.Last).Key);
            pictures[key] = drawn = new(Record(rectYDown.Size, state));
        }
        drawn.Last = ++draws;
        canvas.DrawPicture(drawn.Picture, rectYDown.X, rectYDown.Y);
    }

    SKPicture Record(Vector2 size, State state)
    {
        using var recorder = new SKPictureRecorder();
        // shadows and title tails reach beyond the box
        var canvas = recorder.BeginRecording(SKRect.Create(-100, -100, size.X + 200, size.Y + 200));
        states[(int)state].Layers.Draw(canvas, new(size, SKRect.Create(size.X, size.Y), [0, 0, 0, 0]));
        return recorder.EndRecording();
    }

    void Drop((Vector2, State) key)
    {
        pictures.Remove(key, out var drawn);
        drawn?.Picture.Dispose();
    }

    public void Dispose()
    {
        foreach (var drawn in pictures.Values)
            drawn.Picture.Dispose();
        pictures.Clear();
    }

    sealed class Drawn(SKPicture picture)
    {
        public readonly SKPicture Picture = picture;
        public long Last;
    }
}
