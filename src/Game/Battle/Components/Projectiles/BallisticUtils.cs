namespace Vendral.Game.Battle.Components;

/// <summary>
/// The mathematics of shots; angles are degrees against the clock. They are reckoned in double precision, where the
/// last digits in which machines differ are rounded away.
/// </summary>
public static class BallisticUtils
{
    /// <summary>Not a number for a shot that brakes too hard to arrive.</summary>
    public static float CalculateLinearFlightTime(float distance, float launchSpeed, float acceleration) =>
        2 * distance / (MathF.Sqrt(launchSpeed * launchSpeed + 2 * acceleration * distance) + launchSpeed);

    /// <summary>Of a shot that leaves at this angle above level ground; not a number where the way is as steep.</summary>
    public static float CalculateBallisticFlightTime(Vector2 way, float launchAngle, float gravity)
    {
        var drop = Math.Abs(way.X) * (float)Math.Tan(double.DegreesToRadians(launchAngle)) - way.Y;
        return drop > 0 ? MathF.Sqrt(2 * drop / gravity) : float.NaN;
    }

    /// <summary>Of the flatter of the two arcs of this speed; not a number where the speed does not suffice.</summary>
    public static float CalculateBallisticFlightTimeWithSpeed(Vector2 way, float launchSpeed, float gravity)
    {
        // the lesser root of |way / t + gravity t / 2| = speed
        var reach = launchSpeed * launchSpeed - gravity * way.Y;
        var root = MathF.Sqrt(reach * reach - gravity * gravity * way.LengthSquared());
        return MathF.Sqrt(2 * (reach - root) / (gravity * gravity));
    }

    /// <summary>The velocity with which a shot has come the way after this time.</summary>
    public static Vector2 CalculateBallisticFireVector(Vector2 way, float time, float gravity) =>
        way / time + new Vector2(0, gravity * time / 2);

    /// <summary>Where a straight shot meets a target that keeps its velocity.</summary>
    /// <param name="precision">How often the guess is improved.</param>
    public static Vector2 CalculateLinearLeadingTargetPoint(
        Vector2 from,
        Vector2 target,
        Vector2 targetVelocity,
        float launchSpeed,
        float acceleration,
        int precision
    ) =>
        Lead(
            from,
            target,
            targetVelocity,
            precision,
            launchSpeed,
            acceleration,
            static (way, speed, gain) => CalculateLinearFlightTime(way.Length(), speed, gain)
        );

    /// <summary>The same for an arc of this angle.</summary>
    public static Vector2 CalculateBallisticLeadingTargetPointWithAngle(
        Vector2 from,
        Vector2 target,
        Vector2 targetVelocity,
        float launchAngle,
        float gravity,
        int precision
    ) =>
        precision < 2
            ? target
            : Lead(from, target, targetVelocity, precision, launchAngle, gravity, CalculateBallisticFlightTime);

    /// <summary>The same for the flatter arc of this speed.</summary>
    public static Vector2 CalculateBallisticLeadingTargetPointWithSpeed(
        Vector2 from,
        Vector2 target,
        Vector2 targetVelocity,
        float launchSpeed,
        float gravity,
        int precision
    ) =>
        precision < 2
            ? target
            : Lead(
                from,
                target,
                targetVelocity,
                precision,
                launchSpeed,
                gravity,
                CalculateBallisticFlightTimeWithSpeed
            );

    public static Vector2 GetRadiusPoint(Vector2 center, float range, float angle) => center + Heading(angle) * range;

    /// <summary>The way of length 1 at this angle from the right.</summary>
    public static Vector2 Heading(float angle)
    {
        var (sin, cos) = Math.SinCos(double.DegreesToRadians(angle));
        return new((float)cos, (float)sin);
    }

    /// <summary>The target itself where the shot cannot get to a guess.</summary>
    static Vector2 Lead(
        Vector2 from,
        Vector2 target,
        Vector2 velocity,
        int precision,
        float launch,
        float pull,
        Func<Vector2, float, float, float> flightTime
    )
    {
        var point = target;
        for (var i = 0; i < precision; i++)
        {
            var time = flightTime(point - from, launch, pull);
            if (!float.IsFinite(time))
                return target;
            point = target + velocity * time;
        }
        return point;
    }
}
