namespace Vendral.GameCore.Core;

/// <summary>A named point of a shown figure, wherever it is at the moment: a hand that throws, a chest that is hit.</summary>
public sealed class SkeletonPoint(int id, SkeletonView view, string slotName)
{
    /// <summary>Tells the points of one key apart.</summary>
    public int Id => id;

    /// <summary>The figure.</summary>
    public SkeletonView View => view;
    public string SlotName => slotName;

    public Vector2 WorldVector2 => Vector2.Transform(view.Skeleton.Point(slotName) ?? default, view.Node.ToWorld);
}

public static class SkeletonUtils
{
    /// <summary>The point of exactly this name, if the figure has one.</summary>
    public static SkeletonPoint? GetPoint(SkeletonView view, string pointKey) =>
        view.Skeleton.Point(pointKey) == null ? null : new(0, view, pointKey);

    /// <summary>For the name of a point or an event.</summary>
    public static bool HasKey(string name, string key) => name.Contains(key, StringComparison.Ordinal);

    /// <summary>The animation of exactly this name, if the look has one.</summary>
    public static Movement? FindAnimation(Look? look, string? aniKey) => look?.Find(aniKey ?? "");
}
