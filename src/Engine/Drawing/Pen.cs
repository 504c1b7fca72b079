using System.Numerics;
using SkiaSharp;

namespace Vendral.Engine;

public enum Blend
{
    Normal,
    Add,
}

/// <summary>What a control shows of itself.</summary>
public enum ControlState
{
    Normal,
    Hover,
    Pressed,
    Selected,
    Disabled,
}

/// <summary>A rounded rectangle outside of which nothing is drawn.</summary>
public readonly record struct ClipShape(Rect Rect, float Radius = 0);

/// <summary>
/// Draws one picture, back to front. Everything is given in the units of <see cref="To"/>, y upwards; neighbouring
/// quads of one page and blend go out together.
/// </summary>
public sealed class Pen
{
    /// <summary>How far shadows and outlines reach over the edge of a box or text.</summary>
    internal const float Overhang = 24;

    static readonly Matrix3x2 flip = Matrix3x2.CreateScale(1, -1);

    /// <summary>How bright red, green and blue seem.</summary>
    static readonly float[] grey = [.3f, .59f, .11f, 0, 0];

    static readonly SKColorFilter noColours = SKColorFilter.CreateColorMatrix([
        .. grey,
        .. grey,
        .. grey,
        0,
        0,
        0,
        1,
        0,
    ]);

    readonly Quads quads = new();
    readonly SKPaint quadPaint = new();
    readonly SKPaint layerPaint = new();
    readonly SKPaint fillPaint = new() { IsAntialias = true };
    readonly SKRoundRect round = new();
    readonly Stack<(int Saves, float Alpha, SKRect Seen)> groups = [];

    SKCanvas canvas = null!;
    Matrix3x2 window;
    Matrix3x2 to;
    Matrix3x2 toWindow;
    bool waits;
    Page? page;
    Blend blend;
    bool greyQuads;
    float alpha;
    SKRect seen;

    /// <summary>From the units of what is drawn to virtual pixels; the walker sets it to each object's place.</summary>
    public Matrix3x2 To
    {
        get => to;
        set
        {
            to = value;
            toWindow = value * window;
        }
    }

    /// <summary>Whether all that follows is drawn without colours.</summary>
    public bool Grey { get; set; }

    /// <summary>Whether the picture must lack nothing, however long baking takes.</summary>
    internal bool Waits => waits;

    /// <summary>Where there are any, boxes and letters are noted, and nothing is drawn or baked.</summary>
    internal DrawingNotes? Notes { get; private set; }

    /// <summary>Pixels of the window to a unit of what is drawn.</summary>
    internal float Scale => MathF.Sqrt(Math.Abs(toWindow.GetDeterminant()));

    /// <summary>Groups of this picture that were faded as one so far; each costs as much as many batches.</summary>
    internal int Layers { get; private set; }

    /// <summary>So much is drawn that a fade is not worth a picture of its own.</summary>
    internal bool IsThronged { get; set; }

    /// <summary>Where sprites go that are drawn for the first time.</summary>
    internal Book Book { get; set; }

    /// <summary>Open groups.</summary>
    internal int Depth => groups.Count;

    /// <summary>Draws a sprite; the matrix brings the unit square (0,0 lower left) to where it belongs.</summary>
    /// <param name="share">How much of it is seen, from the left.</param>
    public void Quad(Sprite sprite, in Matrix3x2 square, Colour colour, Blend blend = Blend.Normal, float share = 1)
    {
        if (colour.A * alpha > 0)
            Put(sprite, square * toWindow, colour, blend, waits, share);
    }

    /// <summary>Draws the left share of a sprite; the matrix is that of the whole one.</summary>
    /// <param name="waits">For its pixels, if another thread still makes them.</param>
    void Put(Sprite sprite, in Matrix3x2 at, Colour colour, Blend blend, bool waits, float share = 1)
    {
        if (!IsSeen(at))
            return;
        Notes?.Add(sprite, at.X.Length());
        if (Notes != null || sprite.Find(at.X.Length(), waits, Book) is not { } print)
            return;
        if (print.Page != page || blend != this.blend || Grey != greyQuads || quads.IsFull)
        {
            Flush();
            (page, this.blend, greyQuads) = (print.Page, blend, Grey);
        }
        var region = print.Area;
        region.Right = region.Left + region.Width * share;
        quads.Add(at.Z, at.X * share, at.Y, region, colour.Packed(alpha));
    }

    /// <summary>Draws a sprite into a rectangle.</summary>
    public void Quad(Sprite sprite, Rect rect, Colour colour, Blend blend = Blend.Normal, float share = 1) =>
        Quad(sprite, Square(rect), colour, blend, share);

    /// <summary>Draws a plain rectangle.</summary>
    public void Fill(Rect rect, Colour colour)
    {
        if (colour.A * alpha <= 0 || !Stand(rect, 0))
            return;
        fillPaint.Color = colour.Fade(alpha);
        fillPaint.ColorFilter = Grey ? noColours : null;
        canvas.DrawRect(rect.X, -rect.Top, rect.Width, rect.Height, fillPaint);
    }

    /// <summary>Draws a box of the interface: panel, button, bar and so on.</summary>
    /// <param name="share">How much of it is seen, from the left: the fill of a bar.</param>
    public void Box(Style style, Rect rect, ControlState state = ControlState.Normal, float share = 1)
    {
        var scale = Scale;
        if (alpha <= 0 || share <= 0 || rect.Width <= 0 || rect.Height <= 0 || scale <= 0)
            return;
        var isSeen = IsSeen(rect, Overhang);
        if (Notes != null)
        {
            if (isSeen)
                Notes.Add(style, rect.Size, state);
            return;
        }
        // nobody needs it in this very picture
        var isEarly = !isSeen || Context.Current.Part<Baking>().IsHidden;
        var look = style.Look(rect.Size, state, scale, isEarly);
        if (!isSeen)
        {
            look.Sprite?.PrepareUnseen(Book);
            return;
        }
        if (look.Sprite is { } sprite)
        {
            var (x, y, width, height) = look.Place;
            var at = new Matrix3x2(width, 0, 0, height, rect.X + x, rect.Y + y);
            for (var ray = 0; ray < look.Rays?.Count; ray++)
            {
                var turn = Matrix3x2.CreateRotation(-look.Rays.Direction(ray), rect.Centre);
                Put(sprite, at * turn * toWindow, Colour.White, Blend.Normal, !isEarly);
            }
            if (look.Rays != null)
                return;
            at *= toWindow;
            // pixel on pixel, or thin lines blur
            if (toWindow.M12 == 0 && Math.Abs(look.Scale / scale - 1) < .001f)
                (at.M31, at.M32) = (MathF.Round(at.M31), MathF.Round(at.M32));
            var seen = share < 1 ? Math.Clamp((rect.Width * share - x) / width, 0, 1) : 1;
            Put(sprite, at, Colour.White, Blend.Normal, !isEarly, seen);
            return;
        }
        Stand(rect, Overhang);
        var saves = canvas.Save();
        if (share < 1)
            canvas.ClipRect(
                new(rect.X - Overhang, -rect.Top - Overhang, rect.X + rect.Width * share, Overhang - rect.Y)
            );
        var needsLayer = Grey || alpha < 1 && !look.IsSingle;
        if (needsLayer)
            Layer(rect, alpha);
        canvas.Translate(rect.X, -rect.Top);
        if (needsLayer || alpha == 1)
            canvas.DrawPicture(look.Layers);
        else
            look.Draw(canvas, alpha);
        canvas.RestoreToCount(saves);
    }

    /// <summary>Draws text whose upper left corner is at the point.</summary>
    public void Text(TextBlock text, Vector2 upperLeft, float alpha = 1)
    {
        var rect = new Rect(upperLeft.X, upperLeft.Y - text.Size.Y, text.Size.X, text.Size.Y);
        if (alpha * this.alpha > 0 && IsSeen(rect, Overhang) && Scale > 0)
            text.Draw(this, upperLeft, alpha);
    }

    /// <summary>
    /// Where the pixels of a letter that stands on a point go. An exact one lies pixel on pixel, or it would blur; it may
    /// ask for a stamp that stands between two.
    /// </summary>
    /// <param name="pixel">The size of one of its pixels in own units.</param>
    internal (Matrix3x2 Place, bool Between) Letter(Vector2 foot, float pixel, bool isExact)
    {
        var place = new Matrix3x2(pixel, 0, 0, pixel, foot.X, foot.Y) * toWindow;
        if (!isExact || toWindow.M11 <= 0 || toWindow.M12 != 0 || Math.Abs(toWindow.M11 + toWindow.M22) > .001f)
            return (place, false);
        var x = MathF.Round(place.M31 * 2) / 2;
        return (new(1, 0, 0, -1, MathF.Floor(x), MathF.Round(place.M32)), x != MathF.Floor(x));
    }

    internal void Print(Stamp stamp, in Matrix3x2 place, Colour colour) =>
        Put(stamp.Sprite, Square(stamp.Place) * place, colour, Blend.Normal, waits);

    /// <summary>
    /// All until <see cref="Pop"/> is faded and cut to the shape. What overlaps must be faded as one, which costs a
    /// picture of its own in between.
    /// </summary>
    /// <param name="within">How far it reaches, where that is known: the smaller, the cheaper.</param>
    public void Push(float alpha, ClipShape? clip = null, bool asOne = true, Rect? within = null)
    {
        groups.Push((canvas.SaveCount, this.alpha, seen));
        if (clip is { } shape)
        {
            Flush();
            canvas.Save();
            canvas.SetMatrix(Matrix(flip * toWindow));
            var cut = SKRect.Create(shape.Rect.X, -shape.Rect.Top, shape.Rect.Width, shape.Rect.Height);
            if (shape.Radius > 0)
            {
                round.SetRect(cut, shape.Radius, shape.Radius);
                canvas.ClipRoundRect(round, antialias: true);
            }
            else
                canvas.ClipRect(cut, antialias: toWindow.M12 != 0);
            seen = canvas.DeviceClipBounds;
        }
        if (alpha < 1 && asOne)
        {
            Flush();
            Layers++;
            layerPaint.Color = SKColors.White.WithAlpha((byte)(Math.Max(0, alpha * this.alpha) * 255 + .5f));
            layerPaint.ColorFilter = null;
            Notes?.AddLayer(within?.Size * Scale ?? Screen.Size * Screen.Sharpness);
            if (within is { } area)
            {
                canvas.SetMatrix(Matrix(flip * toWindow));
                canvas.SaveLayer(SKRect.Create(area.X, -area.Top, area.Width, area.Height), layerPaint);
            }
            else
                canvas.SaveLayer(layerPaint);
            this.alpha = 1;
        }
        else
            this.alpha *= alpha;
    }

    public void Pop()
    {
        var (saves, before, bounds) = groups.Pop();
        if (canvas.SaveCount > saves)
        {
            Flush();
            canvas.RestoreToCount(saves);
        }
        (alpha, seen) = (before, bounds);
    }

    /// <summary>Starts a picture. One that waits for sprites that are still being baked lacks none.</summary>
    internal void Begin(SKCanvas canvas, bool waits, DrawingNotes? notes = null)
    {
        (this.canvas, this.waits, Notes) = (canvas, waits, notes);
        window = Screen.ToWindow;
        To = Matrix3x2.Identity;
        (alpha, Grey, page, Layers) = (1, false, null, 0);
        seen = canvas.DeviceClipBounds;
    }

    /// <summary>What this picture shows so far; null where none is drawn.</summary>
    internal SKImage? CopySoFar()
    {
        Flush();
        return canvas.Surface?.Snapshot(SKRectI.Round(seen));
    }

    /// <summary>Draws such a copy over the whole screen, which may have another size by now.</summary>
    internal void Picture(SKImage copy)
    {
        Flush();
        canvas.ResetMatrix();
        layerPaint.Color = SKColors.White.WithAlpha((byte)(alpha * 255 + .5f));
        layerPaint.ColorFilter = null;
        canvas.DrawImage(copy, seen, new SKSamplingOptions(SKFilterMode.Linear), layerPaint);
    }

    internal void End()
    {
        while (groups.Count > 0)
            Pop();
        Flush();
    }

    void Flush()
    {
        if (quads.Count == 0)
            return;
        quadPaint.Shader = page!.Shader;
        quadPaint.BlendMode = blend == Blend.Add ? SKBlendMode.Plus : SKBlendMode.SrcOver;
        quadPaint.ColorFilter = greyQuads ? noColours : null;
        canvas.ResetMatrix();
        quads.Draw(canvas, quadPaint);
        quadPaint.Shader = null;
    }

    static Matrix3x2 Square(Rect rect) => new(rect.Width, 0, 0, rect.Height, rect.X, rect.Y);

    internal bool IsSeen(Rect rect, float overhang) => IsSeen(Square(rect.Grow(overhang)) * toWindow);

    bool IsSeen(in Matrix3x2 square)
    {
        var low = square.Z + Vector2.MinNative(square.X, default) + Vector2.MinNative(square.Y, default);
        var high = low + Vector2.Abs(square.X) + Vector2.Abs(square.Y);
        return low.X < seen.Right && high.X > seen.Left && low.Y < seen.Bottom && high.Y > seen.Top;
    }

    /// <summary>Puts the canvas where the rectangle's units are, y downwards; false where nothing of it is seen.</summary>
    bool Stand(Rect rect, float overhang)
    {
        if (!IsSeen(rect, overhang))
            return false;
        Flush();
        canvas.SetMatrix(Matrix(flip * toWindow));
        return true;
    }

    void Layer(Rect rect, float alpha)
    {
        var r = rect.Grow(Overhang);
        layerPaint.Color = SKColors.White.WithAlpha((byte)(alpha * 255 + .5f));
        layerPaint.ColorFilter = Grey ? noColours : null;
        canvas.SaveLayer(SKRect.Create(r.X, -r.Top, r.Width, r.Height), layerPaint);
    }

    static SKMatrix Matrix(in Matrix3x2 m) => new(m.M11, m.M21, m.M31, m.M12, m.M22, m.M32, 0, 0, 1);
}
