namespace Vendral.Toolkit.App;

/// <summary>Hangs rectangles at one of nine points of their parent from code, as "anchor" does in a template.</summary>
public static class RectTransformPresetUtils
{
    public static Vector2 ToViewportCoords(this Align anchor) =>
        Enum.IsDefined(anchor)
            ? new((int)anchor % 3 / 2f, 1 - (int)anchor / 3 / 2f)
            : throw new NotImplementedException($"Didn't account for {anchor}");

    /// <summary>The rectangle stays where it is.</summary>
    public static void SetPivot(this Node rect, Vector2 pivot)
    {
        var position = rect.Position + rect.Size * (pivot - rect.Pivot);
        rect.Pivot = pivot;
        rect.Position = position;
    }

    /// <summary>The rectangle keeps its size.</summary>
    public static void SetAnchors(this Node rect, Vector2 min, Vector2 max)
    {
        var size = rect.Size;
        (rect.AnchorLow, rect.AnchorHigh) = (min, max);
        rect.Size = size;
    }

    public static void AnchorToPoint(this Node rect, Vector2 point) => rect.SetAnchors(point, point);

    public static void AnchorAndPivotToPoint(this Node rect, Vector2 point)
    {
        rect.AnchorToPoint(point);
        rect.SetPivot(point);
    }

    /// <summary>A point given as shares of its size: a corner, the middle of an edge, the centre.</summary>
    public static Vector2 GetPositionOnRect(this Node rect, Vector2 anchorPos, bool inWorld = false)
    {
        var point = rect.Rect.Low + rect.Size * anchorPos;
        return inWorld ? Vector2.Transform(point, rect.ToWorld) : point;
    }

    /// <summary>Lays a point of the rectangle on the same point of its parent.</summary>
    public static void PositionRelativeToParent(this Node rect, Vector2 anchorPos)
    {
        // a scene is no rectangle
        if (rect.Parent is not { Parent: not null } parent)
            throw new InvalidOperationException($"{rect.Name} needs to have a parent to be positioned relative to it.");
        rect.Position = parent.GetPositionOnRect(anchorPos) - rect.GetPositionOnRect(anchorPos);
    }

    public static void ApplyAnchorPreset(this Node rect, Align preset, bool alsoSetPivot, bool alsoSetPosition)
    {
        var point = preset.ToViewportCoords();
        rect.AnchorToPoint(point);
        if (alsoSetPivot)
            rect.SetPivot(point);
        if (alsoSetPosition)
            rect.PositionRelativeToParent(point);
    }

    public static void ApplyAnchorPresetRecursively(
        this Node rect,
        Align preset,
        bool alsoSetPivot,
        bool alsoSetPosition
    )
    {
        rect.ApplyAnchorPreset(preset, alsoSetPivot, alsoSetPosition);
        foreach (var child in rect.Children)
            child.ApplyAnchorPresetRecursively(preset, alsoSetPivot, alsoSetPosition);
    }
}
