namespace Vendral.Engine;

/// <summary>Says how much room an object wants, over what its parts say; -1 leaves it to them.</summary>
public sealed class Sizing : Component, INeedsRoom
{
    Vector2 min = new(-1);
    Vector2 preferred = new(-1);
    Vector2 flexible = new(-1);

    public Vector2 Min
    {
        get => min;
        set => Set(ref min, value);
    }

    public Vector2 Preferred
    {
        get => preferred;
        set => Set(ref preferred, value);
    }

    /// <summary>The share of the room that is left over.</summary>
    public Vector2 Flexible
    {
        get => flexible;
        set => Set(ref flexible, value);
    }

    /// <summary>Takes no part in the group, which then leaves its place alone.</summary>
    public bool Free;

    public Need Needs(int axis) => new(min[axis], preferred[axis], flexible[axis]);

    void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;
        field = value;
        Layout.Touch(Node);
    }
}

/// <summary>Makes its object as large as what is in it asks.</summary>
public sealed class FitContent : Component
{
    public bool Width = true;
    public bool Height = true;

    public bool Fits(int axis) => axis == 0 ? Width : Height;
}

/// <summary>Keeps width : height of its object.</summary>
public sealed class KeepAspect : Component
{
    public enum Leading
    {
        /// <summary>The height follows the width.</summary>
        Width,
        Height,

        /// <summary>As large as the parent allows.</summary>
        Inside,

        /// <summary>As small as covers the parent.</summary>
        Cover,
    }

    public float Ratio = 1;
    public Leading By;

    internal void Keep(int axis)
    {
        if (axis == 0 || !On)
            return;
        var room = Node.Parent?.Size ?? Node.Size;
        var width = By switch
        {
            Leading.Width => Node.Size.X,
            Leading.Height => Node.Size.Y * Ratio,
            Leading.Inside => Math.Min(room.X, room.Y * Ratio),
            _ => Math.Max(room.X, room.Y * Ratio),
        };
        Node.Give(0, width);
        Node.Give(1, width / Ratio);
    }
}
