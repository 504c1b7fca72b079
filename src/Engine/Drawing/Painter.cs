using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Vendral.Engine;

/// <summary>
/// Draws the whole game: the world through its camera, by layer, order and depth, and on top the canvases, each in
/// the order of its tree.
/// </summary>
public static class Painter
{
    static PainterState State => Context.Current.Part<PainterState>();

    /// <summary>What a window of this many pixels would show.</summary>
    public static SKBitmap Picture(int width, int height)
    {
        Screen.Fit(width, height);
        using var surface = Surfaces.New(width, height, Context.Current.Part<Pages>().Card);
        State.DrawWhole(surface.Canvas);
        return Surfaces.Read(surface, new(0, 0, width, height));
    }

    /// <summary>
    /// The canvas that hides all behind it, if there is one. Until it goes, no picture takes long: what is new behind it may
    /// come in the next ones.
    /// </summary>
    public static Node? Cover
    {
        get => Context.Current.Part<Baking>().Cover;
        set => Context.Current.Part<Baking>().Cover = value;
    }

    /// <summary>Ends as soon as a picture lacks nothing, or after so many seconds. Without a window nobody waits for any.</summary>
    public static Task Whole(float patience)
    {
        var baking = Context.Current.Part<Baking>();
        var (last, end) = (baking.Pictures, Loop.Real.Now + patience);
        return Wait.Until(() => !Device.HasWindow || baking.Pictures > last && !baking.Lacks || Loop.Real.Now > end);
    }

    /// <summary>
    /// Ends in the first frame after the next picture: for work in small steps, since behind a late picture several frames come
    /// at once. Without a window that is the next frame.
    /// </summary>
    public static async Task NextPicture(CancellationToken token = default)
    {
        var baking = Context.Current.Part<Baking>();
        var last = baking.Pictures;
        await Wait.NextFrame(token);
        await Wait.Until(() => !Device.HasWindow || baking.Pictures > last, token);
    }

    /// <summary>Draws an object and all below it once more, where it stands; for <see cref="Graphic.Draw"/>.</summary>
    public static void Again(Pen pen, Node node) => State.Tree(pen, node);

    /// <summary>
    /// The card keeps pictures in between for later, until they fill its room. Without those of the last screens the next
    /// ones keep what they need.
    /// </summary>
    public static void ForgetSpares() => Context.Current.Part<Pages>().Card?.PurgeUnlockedResources(true);

    /// <summary>
    /// Brings the interface's pictures close together, and makes room for those that nobody has foreseen, while no frame
    /// matters.
    /// </summary>
    public static void Gather()
    {
        Context.Current.Part<Pages>().Gather();
        Context.Current.Part<Pages>().KeepRoom();
    }

    /// <inheritdoc cref="Pages.KeepBudget"/>
    public static Task KeepBudget(TimeSpan share, Func<Task> nextFrame) =>
        Context.Current.Part<Pages>().KeepBudget(share, nextFrame);

    /// <summary>Draws one picture. One that waits for sprites that are still being baked lacks none.</summary>
    internal static void Draw(SKCanvas canvas, bool waits) => State.Draw(canvas, waits);
}

sealed class PainterState
{
    readonly record struct Item(Graphic Graphic, float Alpha, Vector2 Shift);

    /// <summary>Bits of a key that tell which item it stands for.</summary>
    const int PlaceBits = 20;

    /// <summary>With so many things in the world nobody sees how one of them fades.</summary>
    const int Throng = 400;

    /// <summary>Of the bars beside a screen that is too long for the window.</summary>
    static readonly SKColor beyond = SKColor.Parse("140B1C");

    readonly Pen pen = new();
    readonly List<Item> world = [];
    readonly List<ulong> keys = [];

    // how far what is drawn now went down with the boxes that it lies on
    Vector2 sunk;

    /// <summary>Draws a picture that lacks nothing.</summary>
    public void DrawWhole(SKCanvas canvas)
    {
        // the first time all that lacks begins to bake at once, not one after another
        Draw(canvas, false);
        if (Context.Current.Part<Baking>().Lacks)
            Draw(canvas, true);
    }

    public void Draw(SKCanvas canvas, bool waits)
    {
        // sizes may have followed the window since the last frame
        Layout.Now();
        var saves = canvas.Save();
        canvas.Clear(beyond);
        var low = Vector2.Transform(default, Screen.ToWindow);
        var high = Vector2.Transform(Screen.Size, Screen.ToWindow);
        canvas.ClipRect(new(low.X, high.Y, high.X, low.Y));
        Context.Current.Part<Pages>().Tidy();
        Context.Current.Part<Baking>().Begin(waits);
        pen.Begin(canvas, waits);
        World();
        Interface();
        pen.End();
        Context.Current.Part<Baking>().End();
        canvas.RestoreToCount(saves);
    }

    /// <summary>Draws nothing.</summary>
    public void Note(DrawingNotes notes)
    {
        Layout.Now();
        var size = Screen.Size * Screen.Sharpness;
        using var canvas = new SKNoDrawCanvas((int)size.X, (int)size.Y);
        pen.Begin(canvas, false, notes);
        Interface();
        pen.End();
    }

    void Interface()
    {
        var baking = Context.Current.Part<Baking>();
        var canvases = Canvas.BackToFront();
        for (var i = 0; i < canvases.Count; i++)
        {
            var shown = canvases[i];
            var alpha = shown.On ? AlphaAbove(shown.Node) : 0;
            if (alpha <= 0)
                continue;
            // from here on all is seen
            if (shown.Node == baking.Cover)
                baking.End();
            pen.Push(alpha);
            Tree(pen, shown.Node);
            pen.Pop();
        }
    }

    void World()
    {
        world.Clear();
        keys.Clear();
        foreach (var scene in Scenes.Loaded)
            Collect(scene, 0, 1, default);
        Collect(Scenes.Persistent, 0, 1, default);
        CollectionsMarshal.AsSpan(keys).Sort();
        pen.IsThronged = world.Count > Throng;
        pen.Book = Book.World;
        var camera = Screen.World;
        foreach (var key in keys)
        {
            var item = world[(int)(key & (1 << PlaceBits) - 1)];
            var place = item.Graphic.Node.ToWorld;
            place.Translation += item.Shift;
            pen.To = place * camera;
            if (item.Alpha < 1)
                pen.Push(item.Alpha, null, item.Graphic.Overlaps);
            Draw(pen, item.Graphic);
            Close(pen, 0);
        }
        (pen.Book, pen.IsThronged) = (Book.Interface, false);
    }

    /// <summary>Back to front as one number, since numbers sort several times faster: layer, order, depth, place in the tree.</summary>
    static ulong Key(Graphic graphic, float depth, int place)
    {
        var order = Math.Clamp(graphic.Order, -256, 255) + 256;
        // the bits of a float are in the order of its size, but backwards for a negative one
        var bits = BitConverter.SingleToUInt32Bits(0 - depth);
        var nearness = bits >> 31 == 0 ? bits | 1u << 31 : ~bits;
        return ((ulong)(uint)(graphic.LayerIndex << 9 | order) << 32 | nearness) << PlaceBits | (uint)place;
    }

    void Collect(Node node, float depth, float alpha, Vector2 shift)
    {
        depth += node.Depth;
        shift += node.Shift;
        if (node.IsDrawn)
        {
            var components = node.Components;
            for (var i = 0; i < components.Count; i++)
                if (components[i] is { DrawGroup: { } group, On: true })
                    alpha *= group.Alpha;
            if (alpha <= 0)
                return;
            for (var i = 0; i < components.Count; i++)
            {
                if (components[i] is Canvas)
                    return;
                if (components[i] is not Graphic { On: true } graphic)
                    continue;
                keys.Add(Key(graphic, depth, world.Count));
                world.Add(new(graphic, alpha, shift));
            }
        }
        var children = node.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i].ActiveInTree)
                Collect(children[i], depth, alpha, shift);
    }

    public void Tree(Pen pen, Node node)
    {
        var before = pen.Depth;
        var above = sunk;
        var shade = default(Node);
        var components = node.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not { DrawGroup: { } group, On: true })
                continue;
            var alpha = group.Alpha;
            if (alpha <= 0)
            {
                Close(pen, before);
                return;
            }
            var asOne = alpha < 1 && group.AsOne && Count(node, 2) > 1;
            if (asOne && shade == null && (shade = Shade(node)) != null)
            {
                pen.Push(alpha, asOne: false);
                Tree(pen, shade);
                pen.Pop();
            }
            pen.To = Place(node);
            pen.Push(alpha, group.Clip, asOne, asOne ? Reach(node, node, shade)?.Grow(Pen.Overhang) : null);
        }
        var top = default(Graphic);
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not Graphic { On: true } graphic)
                continue;
            if (graphic.IsOnTop)
            {
                top = graphic;
                continue;
            }
            pen.To = Place(node);
            Draw(pen, graphic);
            sunk += Vector2.TransformNormal(new(0, -graphic.Sink), node.ToWorld);
        }
        var children = node.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i].ActiveInTree && children[i] != shade && children[i].Get<Canvas>() is not { On: true })
                Tree(pen, children[i]);
        if (top != null)
        {
            pen.To = Place(node);
            Draw(pen, top);
        }
        sunk = above;
        Close(pen, before);
    }

    Matrix3x2 Place(Node node) => node.ToWorld * Matrix3x2.CreateTranslation(sunk);

    static void Draw(Pen pen, Graphic graphic)
    {
        var before = pen.Depth;
        pen.Grey = graphic.Grey;
        try
        {
            graphic.Draw(pen);
        }
        catch (Exception e)
        {
            // it would fail again in every frame
            Log.Error(graphic.ToString(), e);
            graphic.On = false;
        }
        Close(pen, before);
        pen.Grey = false;
    }

    static void Close(Pen pen, int depth)
    {
        while (pen.Depth > depth)
            pen.Pop();
    }

    /// <summary>How many things are drawn at the object and below it; stops counting at the limit.</summary>
    static int Count(Node node, int limit)
    {
        var count = 0;
        for (var i = 0; i < node.Components.Count; i++)
            if (node.Components[i] is Graphic { On: true } graphic)
                count += graphic.Overlaps ? 2 : 1;
        for (var i = 0; i < node.Children.Count && count < limit; i++)
            if (node.Children[i].ActiveInTree)
                count += Count(node.Children[i], limit - count);
        return count;
    }

    /// <summary>What the object and all below it cover, in the units of a group; null where something may be anywhere.</summary>
    static Rect? Reach(Node node, Node group, Node? but = null)
    {
        var reach = group.Rect;
        foreach (var component in node.Components)
        {
            if (component is not Graphic { On: true })
                continue;
            if (component is not (Panel or Image or Label) || group.Angle != 0)
                return null;
            var (a, b) = (group.ToLocal(node.WorldRect.Low), group.ToLocal(node.WorldRect.High));
            reach = reach.Union(Rect.Between(Vector2.Min(a, b), Vector2.Max(a, b)));
        }
        foreach (var child in node.Children)
        {
            if (!child.ActiveInTree || child == but)
                continue;
            if (Reach(child, group) is not { } below)
                return null;
            reach = reach.Union(below);
        }
        return reach;
    }

    /// <summary>
    /// What darkens the whole screen below a window that fades. It fades by itself: together they would need a picture in
    /// between as large as the screen.
    /// </summary>
    static Node? Shade(Node group)
    {
        if (group.Get<Graphic>() != null)
            return null;
        foreach (var child in group.Children)
            if (child.ActiveInTree)
            {
                var (low, high) = (child.WorldRect.Low, child.WorldRect.High);
                var covers = low.X < 1 && low.Y < 1 && high.X > Screen.Size.X - 1 && high.Y > Screen.Size.Y - 1;
                // what lies on it would be seen through
                var isBare = child.Children.Count == 0 && child.Get<Panel>() is { Style: null or { IsPlain: true } };
                return covers && isBare ? child : null;
            }
        return null;
    }

    static float AlphaAbove(Node node)
    {
        var alpha = 1f;
        for (var above = node.Parent; above != null; above = above.Parent)
        for (var i = 0; i < above.Components.Count; i++)
            if (above.Components[i] is IDrawGroup group && above.Components[i].On)
                alpha *= group.Alpha;
        return alpha;
    }
}
