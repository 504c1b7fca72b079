namespace Vendral.GameCore.Core;

/// <summary>A named point of a shown figure, wherever it is at the moment: a hand that throws, a chest that is hit.</summary>
public sealed class SkeletonPoint(int id, SkeletonView view, string slotName)
{
    /// <summary>Tells the points of one key apart.</summary>
    public int Id => id;

    public string SlotName => slotName;

    /// <summary>Below 0 while the figure looks to the left.</summary>
    public float ScaleX => view.Skeleton.Flip * MathF.Sign(view.Node.ToWorld.GetDeterminant());

    /// <summary>From between the feet, in the world's units.</summary>
    public Vector2 LocalVector2 => WorldVector2 - view.Node.World;

    public Vector2 WorldVector2 => InWorld(view.Skeleton.Point(slotName));

    /// <summary>From the point to the joint that carries it.</summary>
    public Vector2 Direction => InWorld(view.Skeleton.Carrier(slotName)?.Place) - WorldVector2;

    /// <summary>How far its bone is stretched now; animations hide a part with 0.</summary>
    public Vector2 Scale => new(view.Skeleton.Carrier(slotName)?.Stretch ?? 1);

    Vector2 InWorld(Vector2? place) => Vector2.Transform(place ?? default, view.Node.ToWorld);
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
