using System.Numerics;

namespace Vendral.Engine;

// Where an object is. Every object is a rectangle hung into its parent's by anchors; in the world it has no size, and
// its place is simply the distance to its parent.
partial class Node
{
    Vector2 anchorLow = new(.5f);
    Vector2 anchorHigh = new(.5f);
    Vector2 pivot = new(.5f);
    Vector2 place;
    Vector2 extra;
    Vector2 scale = Vector2.One;
    float angle;

    // what follows from the above; stale here means stale in everything below
    bool stale = true;
    Vector2 position;
    Vector2 size;
    Matrix3x2 matrix = Matrix3x2.Identity;

    /// <summary>The lower left anchor, as a share of the parent's size.</summary>
    public Vector2 AnchorLow
    {
        get => anchorLow;
        set => Set(ref anchorLow, value);
    }

    public Vector2 AnchorHigh
    {
        get => anchorHigh;
        set => Set(ref anchorHigh, value);
    }

    /// <summary>The point that is placed, and turned and scaled about, as a share of the own size.</summary>
    public Vector2 Pivot
    {
        get => pivot;
        set => Set(ref pivot, value);
    }

    /// <summary>From the anchors to the pivot.</summary>
    public Vector2 Place
    {
        get => place;
        set
        {
            if (place == value)
                return;
            place = value;
            Moved();
        }
    }

    /// <summary>How much larger the object is than the space between its anchors.</summary>
    public Vector2 Extra
    {
        get => extra;
        set
        {
            OwnSize = value;
            Set(ref extra, value);
        }
    }

    /// <summary>The size that it was given by hand; a group may give it another one for a while.</summary>
    internal Vector2 OwnSize { get; private set; }

    /// <summary>From the lower left anchor to the lower left corner.</summary>
    public Vector2 Low
    {
        get => place - extra * pivot;
        set
        {
            var by = value - Low;
            Extra -= by;
            Place += by * (Vector2.One - pivot);
        }
    }

    /// <summary>From the upper right anchor to the upper right corner.</summary>
    public Vector2 High
    {
        get => place + extra * (Vector2.One - pivot);
        set
        {
            var by = value - High;
            Extra += by;
            Place += by * pivot;
        }
    }

    public Vector2 Scale
    {
        get => scale;
        set
        {
            if (scale == value)
                return;
            scale = value;
            Moved();
        }
    }

    /// <summary>Degrees against the clock.</summary>
    public float Angle
    {
        get => angle;
        set
        {
            if (angle == value)
                return;
            angle = value;
            Moved();
        }
    }

    /// <summary>The smaller, the nearer to the eye, among world objects of one order.</summary>
    public float Depth { get; set; }

    /// <summary>
    /// In the world: it and all below it are drawn so far from where they are. Nothing else knows of it, so no place that
    /// the game asks for can depend on it.
    /// </summary>
    public Vector2 Shift { get; set; }

    /// <summary>From the parent's pivot to this one's.</summary>
    public Vector2 Position
    {
        get
        {
            Settle();
            return position;
        }
        set => Place += value - Position;
    }

    /// <summary>The pivot in world units, or in virtual pixels for the interface.</summary>
    public Vector2 World
    {
        get => ToWorld.Translation;
        set
        {
            var above = Parent?.ToWorld ?? Matrix3x2.Identity;
            Position = Matrix3x2.Invert(above, out var back) ? Vector2.Transform(value, back) : value;
        }
    }

    /// <summary>From own units, measured from the pivot, to the world's.</summary>
    public Matrix3x2 ToWorld
    {
        get
        {
            Settle();
            return matrix;
        }
    }

    /// <summary>The own rectangle, measured from the pivot.</summary>
    public Rect Rect
    {
        get
        {
            Settle();
            return new(-pivot.X * size.X, -pivot.Y * size.Y, size.X, size.Y);
        }
    }

    public Vector2 Size
    {
        get
        {
            Settle();
            return size;
        }
        set => Extra += value - Size;
    }

    /// <summary>The smallest upright rectangle round it in the world.</summary>
    public Rect WorldRect
    {
        get
        {
            var (rect, to) = (Rect, ToWorld);
            var a = Vector2.Transform(rect.Low, to);
            var b = Vector2.Transform(rect.High, to);
            if (to.M12 == 0 && to.M21 == 0)
                return Vendral.Engine.Rect.Between(Vector2.Min(a, b), Vector2.Max(a, b));
            var c = Vector2.Transform(new(rect.Left, rect.Top), to);
            var d = Vector2.Transform(new(rect.Right, rect.Bottom), to);
            return Vendral.Engine.Rect.Between(
                Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)),
                Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d))
            );
        }
    }

    /// <summary>Sets one side's length (0 width, 1 height) whatever the anchors say.</summary>
    public void SetSize(int axis, float length)
    {
        if (!Give(axis, length))
            return;
        OwnSize = extra;
        Layout.Touch(this);
    }

    /// <summary>What the layout last heard of this object.</summary>
    internal Room Room;

    /// <summary>Sets a side's length without telling the layout, which calls this itself.</summary>
    internal bool Give(int axis, float length)
    {
        var by = length - Size[axis];
        if (by == 0)
            return false;
        extra[axis] += by;
        Moved();
        return true;
    }

    /// <summary>
    /// Puts the object's upper left corner at a distance from the parent's, along one axis. Answers whether its length
    /// changed.
    /// </summary>
    internal bool Put(int axis, float lead, float length)
    {
        var side = axis == 0 ? 0 : 1;
        if (anchorLow[axis] != side || anchorHigh[axis] != side)
        {
            anchorLow[axis] = anchorHigh[axis] = side;
            Moved();
        }
        var resized = Give(axis, length);
        var to = axis == 0 ? lead + pivot.X * length : -lead - (1 - pivot.Y) * length;
        if (place[axis] != to)
        {
            place[axis] = to;
            Moved();
        }
        return resized;
    }

    /// <summary>A point of the world, measured from the pivot in own units.</summary>
    public Vector2 ToLocal(Vector2 world) =>
        Matrix3x2.Invert(ToWorld, out var back) ? Vector2.Transform(world, back) : default;

    void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;
        field = value;
        Moved();
        Layout.Touch(this);
    }

    /// <summary>Makes the place of all below stale; those who are have told theirs already.</summary>
    void Moved()
    {
        if (stale)
            return;
        stale = true;
        foreach (var child in children)
            child.Moved();
    }

    void Settle()
    {
        if (!stale)
            return;
        var above = Matrix3x2.Identity;
        if (Parent == null)
        {
            size = extra;
            position = place;
        }
        else
        {
            above = Parent.ToWorld;
            var room = Parent.Rect;
            size = room.Size * (anchorHigh - anchorLow) + extra;
            position = room.Low + room.Size * (anchorLow + (anchorHigh - anchorLow) * pivot) + place;
        }
        matrix =
            Matrix3x2.CreateScale(scale)
            * Matrix3x2.CreateRotation(angle * MathF.PI / 180)
            * Matrix3x2.CreateTranslation(position)
            * above;
        stale = false;
    }
}
