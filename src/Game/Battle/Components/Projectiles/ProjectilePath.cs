namespace Vendral.Game.Battle.Components;

/// <summary>
/// The way of a shot. It is aimed anew in each frame, from where it was fired to where the target is now, so the shot
/// follows the target and is there when its time is over.
/// </summary>
public abstract class ProjectilePath
{
    protected const int LeadPrecision = 2;

    /// <param name="drift">It aims ahead of the target by so much for each second of the flight.</param>
    public abstract Flight Aim(Vector2 from, Vector2 to, Vector2 drift = default);
}

/// <summary>One aimed way. It takes <paramref name="Time"/> seconds.</summary>
public readonly record struct Flight(Vector2 Start, Vector2 Velocity, Vector2 Acceleration, float Time)
{
    /// <summary>Where the shot is so many seconds after it was fired.</summary>
    public Vector2 At(float age) => Start + Velocity * age + Acceleration * (age * age / 2);

    /// <summary>Where it heads then.</summary>
    public Vector2 VelocityAt(float age) => Velocity + Acceleration * age;
}

/// <summary>Straight on, faster and faster if it accelerates.</summary>
public sealed class LinearPath(float speed, float acceleration) : ProjectilePath
{
    const float Slowest = 0.001f;

    readonly float speed = Math.Max(speed, Slowest);

    public override Flight Aim(Vector2 from, Vector2 to, Vector2 drift = default)
    {
        to = BallisticUtils.CalculateLinearLeadingTargetPoint(from, to, drift, speed, acceleration, LeadPrecision);
        var distance = Vector2.Distance(from, to);
        if (distance < 1e-5f)
            return new(from, default, default, 0);
        var direction = (to - from) / distance;
        var time = BallisticUtils.CalculateLinearFlightTime(distance, speed, acceleration);
        // one that brakes too hard to arrive flies evenly
        return float.IsNaN(time)
            ? new(from, direction * speed, default, distance / speed)
            : new(from, direction * speed, direction * acceleration, time);
    }
}
