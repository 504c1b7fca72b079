namespace Vendral.Game.Battle.Components;

/// <summary>Distances on the battlefield.</summary>
public static class PositionUtils
{
    public static float QuadDistanceBetweenTwoPoints(Entity a, Entity b) =>
        Vector2.DistanceSquared(a.Get<Position>(), b.Get<Position>());

    /// <summary>Where the unit is drawn, which in a crowd is beside its place. No rule may depend on that.</summary>
    public static Vector2 SeenAt(this Entity unit) => unit.Get<Position>().Value + unit.Shift();

    public static Vector2 Shift(this Entity unit) =>
        unit.Try<UnitController>(out var controller) && controller.View is { } view ? view.Node.Shift : default;

    /// <summary>The same way with a length of 1; no way stays none.</summary>
    public static Vector2 Direction(this Vector2 way) =>
        way.Length() is > 1e-5f and var length ? way / length : default;

    /// <summary>Exactly as far as the range is out of it.</summary>
    public static bool InRange(Vector2 start, Vector2 target, float range) =>
        Vector2.DistanceSquared(start, target) < range * range;

    /// <summary>
    /// The reach is <paramref name="range"/> to both sides and <paramref name="ellipsoid"/> up and down; in between it
    /// changes evenly with the angle, but never goes beyond the range.
    /// </summary>
    public static bool InRangeEllipsoid(Vector2 start, Vector2 target, float range, float ellipsoid)
    {
        var way = target - start;
        var distance = way.LengthSquared();
        if (distance > range * range)
            return false;
        if (distance < Math.Min(range * range, ellipsoid * ellipsoid))
            return true;
        // in double precision and without a fused multiplication, so that every processor comes to the same
        var steepness = (float)(Math.Atan2(Math.Abs(way.Y), Math.Abs(way.X)) / (Math.PI / 2));
        var reach = range + (ellipsoid - range) * steepness;
        return distance < reach * reach;
    }
}
