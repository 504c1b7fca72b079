namespace Vendral.Engine;

/// <summary>Free room at the sides of a rectangle.</summary>
public readonly record struct Edges(float Left, float Top, float Right, float Bottom)
{
    /// <summary>One number, "across down", or "left top right bottom".</summary>
    public static Edges Parse(string text)
    {
        var v = text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries).Select(Values.Read<float>).ToArray();
        return v.Length switch
        {
            1 => new(v[0], v[0], v[0], v[0]),
            2 => new(v[0], v[1], v[0], v[1]),
            4 => new(v[0], v[1], v[2], v[3]),
            _ => throw new FormatException($"\"{text}\" is no 1, 2 or 4 numbers"),
        };
    }

    public float Before(int axis) => axis == 0 ? Left : Top;

    public float Both(int axis) => axis == 0 ? Left + Right : Top + Bottom;
}

public enum Align
{
    UpperLeft,
    Upper,
    UpperRight,
    Left,
    Centre,
    Right,
    LowerLeft,
    Lower,
    LowerRight,
}

/// <summary>Places its object's children. Widths come first; a derived class may replace either half.</summary>
public abstract class Group : Component, INeedsRoom
{
    public Edges Padding;
    public Align Align;

    public abstract Need Needs(int axis);

    /// <summary>Gives each child its width and place along it.</summary>
    public virtual void Widths() => Arrange(0);

    public virtual void Heights() => Arrange(1);

    protected abstract void Arrange(int axis);

    /// <summary>The children that take part.</summary>
    protected List<Node> Items()
    {
        items.Clear();
        foreach (var child in Node.Children)
            if (child.Active && child.Get<Sizing>() is not { Free: true, On: true })
                items.Add(child);
        return items;
    }

    readonly List<Node> items = [];

    /// <summary>The share of free room that lies before the content.</summary>
    protected float Share(int axis) => (axis == 0 ? (int)Align % 3 : (int)Align / 3) / 2f;

    /// <summary>Where content of this length begins.</summary>
    protected float Begin(int axis, float length) =>
        Padding.Before(axis) + (Node.Size[axis] - Padding.Both(axis) - length) * Share(axis);

    protected static void Put(Node child, int axis, float lead, float length)
    {
        if (child.Put(axis, lead, length))
            Context.Current.Part<LayoutState>().Resized(child);
    }
}

/// <summary>Children behind each other along one axis; those that are flexible share what is left.</summary>
public abstract class Line(int along) : Group
{
    public float Gap;

    /// <summary>Children take the whole breadth of the line.</summary>
    public bool Fill;

    /// <summary>Begins with the last child.</summary>
    public bool Reverse;

    public override Need Needs(int axis)
    {
        var (min, preferred, flexible) = (0f, 0f, 0f);
        var items = Items();
        foreach (var child in items)
        {
            var need = Need.Of(child, axis);
            if (axis == along)
                (min, preferred, flexible) = (min + need.Min, preferred + need.Preferred, flexible + need.Flexible);
            else
                (min, preferred) = (Math.Max(min, need.Min), Math.Max(preferred, need.Preferred));
        }
        var around = Padding.Both(axis) + (axis == along ? Gap * Math.Max(0, items.Count - 1) : 0);
        return new(min + around, preferred + around, flexible > 0 ? flexible : -1);
    }

    protected override void Arrange(int axis)
    {
        var items = Items();
        if (axis == along)
            ArrangeAlong(items);
        else
            ArrangeAcross(items, axis);
    }

    void ArrangeAlong(List<Node> items)
    {
        var gaps = Gap * Math.Max(0, items.Count - 1);
        var (min, preferred, flexible) = (0f, 0f, 0f);
        foreach (var child in items)
        {
            var need = Need.Of(child, along);
            (min, preferred, flexible) = (min + need.Min, preferred + need.Preferred, flexible + need.Flexible);
        }
        var room = Node.Size[along] - Padding.Both(along) - gaps;
        // too little room takes from what is preferred beyond the least, too much goes to the flexible
        var squeeze = preferred > min ? Math.Clamp((room - min) / (preferred - min), 0, 1) : 1;
        var spare = flexible > 0 ? Math.Max(0, room - preferred) / flexible : 0;
        var used = spare > 0 ? room : min + (preferred - min) * squeeze;
        var at = Begin(along, used + gaps);
        for (var i = 0; i < items.Count; i++)
        {
            var child = items[Reverse ? items.Count - 1 - i : i];
            var need = Need.Of(child, along);
            var length = need.Min + (need.Preferred - need.Min) * squeeze + need.Flexible * spare;
            Put(child, along, at, length);
            at += length + Gap;
        }
    }

    void ArrangeAcross(List<Node> items, int axis)
    {
        var room = Node.Size[axis] - Padding.Both(axis);
        foreach (var child in items)
        {
            var need = Need.Of(child, axis);
            var length = Fill || need.Flexible > 0 ? Math.Max(room, need.Min) : need.Preferred;
            Put(child, axis, Begin(axis, length), length);
        }
    }
}

public class Row() : Line(0);

public class Column() : Line(1);

/// <summary>Cells of one size, filled line by line.</summary>
public class Cells : Group
{
    public enum Limit
    {
        None,
        Columns,
        Rows,
    }

    public Vector2 Cell = new(100);
    public Vector2 Gap;
    public Limit Fixed;
    public int Count = 2;

    /// <summary>Fills columns downwards instead of rows.</summary>
    public bool Downwards;

    public bool FromRight;
    public bool FromBelow;

    /// <summary>A last line that is not full is aligned for itself.</summary>
    public bool LastAlone;

    public override Need Needs(int axis)
    {
        var count = Items().Count;
        var other = Math.Max(1, (count + Count - 1) / Math.Max(1, Count));
        var cells = Fixed switch
        {
            Limit.Columns => axis == 0 ? Count : other,
            Limit.Rows => axis == 1 ? Math.Min(Count, count) : other,
            _ when axis == 0 => Math.Max(1, (int)MathF.Ceiling(MathF.Sqrt(count))),
            _ => (count + Grid(count).Columns - 1) / Math.Max(1, Grid(count).Columns),
        };
        var length = Math.Max(0, cells * (Cell[axis] + Gap[axis]) - Gap[axis]) + Padding.Both(axis);
        return new(Fixed == Limit.None && axis == 0 ? Cell.X + Padding.Both(0) : length, length);
    }

    protected override void Arrange(int axis)
    {
        var items = Items();
        var (columns, rows) = Grid(items.Count);
        var line = Math.Max(1, Downwards ? rows : columns);
        var (across, down) = Downwards
            ? ((items.Count + line - 1) / line, Math.Min(line, items.Count))
            : (Math.Min(line, items.Count), (items.Count + line - 1) / line);
        var alongLine = axis == 0 != Downwards;
        var all = axis == 0 ? across : down;
        for (var i = 0; i < items.Count; i++)
        {
            var isLast = LastAlone && i / line == (items.Count - 1) / line;
            var used = isLast && alongLine ? (items.Count - 1) % line + 1 : all;
            var at = alongLine ? i % line : i / line;
            if (axis == 0 ? FromRight : FromBelow)
                at = used - 1 - at;
            var step = Cell[axis] + Gap[axis];
            Put(items[i], axis, Begin(axis, used * step - Gap[axis]) + at * step, Cell[axis]);
        }
    }

    /// <summary>How many columns and rows there may be.</summary>
    protected (int Columns, int Rows) Grid(int count) =>
        Fixed switch
        {
            Limit.Columns => (Math.Max(1, Count), Math.Max(1, (count + Count - 1) / Math.Max(1, Count))),
            Limit.Rows => (Math.Max(1, (count + Count - 1) / Math.Max(1, Count)), Math.Max(1, Count)),
            _ => (Fitting(0), Fitting(1)),
        };

    int Fitting(int axis)
    {
        var step = Cell[axis] + Gap[axis];
        return step <= 0
            ? int.MaxValue / 2
            : Math.Max(1, (int)((Node.Size[axis] - Padding.Both(axis) + Gap[axis] + .001f) / step));
    }
}
