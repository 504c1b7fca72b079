namespace Vendral.GameCore.UI.Scaling;

[Flags]
public enum SafeAreaSide
{
    Left = 1,
    Right = 2,
    Top = 4,
    Bottom = 8,
    All = Left | Right | Top | Bottom,
}

/// <summary>Makes its object mind the safe area, once.</summary>
/// <param name="sign">-1 undoes what an element further up did, for a ground that shall reach the edge.</param>
public abstract class SafeAreaElement(int sign = 1) : Component
{
    bool isUpdate;

    public string DataKey { get; init; } = UICache.Core;
    public SafeAreaSide Sides { get; init; } = SafeAreaSide.All;

    /// <summary>When the object is created, instead of before its first frame.</summary>
    public bool InAwake { get; init; }

    /// <summary>In units of the canvas; in pixels where nobody measures under the key.</summary>
    public Edges Offsets => SafeAreaDataContainer.TryGetData(DataKey)?.Insets ?? SafeAreaDataContainer.ScreenInsets;

    public void UpdateSafeArea()
    {
        if (isUpdate)
            return;
        isUpdate = true;
        var (left, top, right, bottom) = Offsets;
        UpdatePaddings(
            new(
                Of(SafeAreaSide.Left, left),
                Of(SafeAreaSide.Top, top),
                Of(SafeAreaSide.Right, right),
                Of(SafeAreaSide.Bottom, bottom)
            )
        );
        Layout.Touch(Node);

        float Of(SafeAreaSide side, float inset) => Sides.HasFlag(side) ? inset * sign : 0;
    }

    /// <param name="by">Signed, and 0 at the sides that do not count.</param>
    protected abstract void UpdatePaddings(Edges by);

    protected override void Created()
    {
        if (InAwake)
            UpdateSafeArea();
    }

    protected override void Started() => UpdateSafeArea();
}

/// <summary>Moves the edges inwards.</summary>
public class SafeAreaOffset(int sign) : SafeAreaElement(sign)
{
    public SafeAreaOffset()
        : this(1) { }

    protected override void UpdatePaddings(Edges by) =>
        (Node.Low, Node.High) = (Node.Low + new Vector2(by.Left, by.Bottom), Node.High - new Vector2(by.Right, by.Top));
}

public sealed class SafeAreaNegativeOffset() : SafeAreaOffset(-1);

/// <summary>Moves the whole object inwards.</summary>
public class SafeAreaPos(int sign) : SafeAreaElement(sign)
{
    public SafeAreaPos()
        : this(1) { }

    protected override void UpdatePaddings(Edges by) =>
        Node.Place += new Vector2(by.Left - by.Right, by.Bottom - by.Top);
}

/// <summary>Widens the padding of the group on its object, by whole units.</summary>
public class SafeAreaLayoutGroup(int sign) : SafeAreaElement(sign)
{
    public SafeAreaLayoutGroup()
        : this(1) { }

    protected override void UpdatePaddings(Edges by)
    {
        var group = Node.Need<Group>();
        var (left, top, right, bottom) = group.Padding;
        group.Padding = new(left + (int)by.Left, top + (int)by.Top, right + (int)by.Right, bottom + (int)by.Bottom);
    }
}
