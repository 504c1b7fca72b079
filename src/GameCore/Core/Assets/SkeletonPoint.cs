namespace Vendral.GameCore.Core;

/// <summary>A named point of a shown figure, wherever it is at the moment: a hand that throws, a chest that is hit.</summary>
public sealed class SkeletonPoint(SkeletonView view, string slotName)
{
    public string SlotName => slotName;

    /// <summary>The number after the last "-" of its name; 0 without one.</summary>
    public int Id => SkeletonUtils.TryParseId(slotName);

    public Vector2 WorldVector2 => Vector2.Transform(view.Skeleton.Point(slotName) ?? default, view.Node.ToWorld);
}

public static class SkeletonUtils
{
    /// <summary>The point of exactly this name, if the figure has one.</summary>
    public static SkeletonPoint? GetPoint(SkeletonView view, string pointKey) =>
        view.Skeleton.Point(pointKey) == null ? null : new(view, pointKey);

    /// <summary>All points with this text in their name, such as "hit" for "hit-1" and "hit-2".</summary>
    public static IEnumerable<SkeletonPoint> GetPoints(SkeletonView view, string pointKey) =>
        from name in view.Skeleton.Look?.PointNames ?? []
        where name.Contains(pointKey, StringComparison.Ordinal)
        select new SkeletonPoint(view, name);

    public static int TryParseId(string text) => ParseExtensions.IntParse(text[(text.LastIndexOf('-') + 1)..]);
}
