using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Battle.Components;

/// <summary>In an arc that comes down on the target.</summary>
public sealed class BallisticAction : ActionComponent<BallisticTask>
{
    /// <summary>Degrees above level ground; 0 flies straight.</summary>
    public float LaunchAngle { get; init; }
    public float SpeedMod { get; init; } = 1;

    protected override BallisticTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, LaunchAngle), overrides.GetValue(this, SpeedMod));
}

public sealed class BallisticTask(float launchAngle, float speedMod) : FlightTask(speedMod)
{
    readonly float gravity = DI.Need<IConfigsProvider>().GetConfig<BattleConfig>().Needed().Gravity;

    protected override ProjectilePath CreatePath(float speed) =>
        launchAngle == 0 ? new LinearPath(speed, 0) : new BallisticPath(speed, launchAngle, gravity);
}

/// <summary>
/// Fired at the given angle, as hard as it needs. A target that lies too steep for that is reached by the flattest arc
/// of the given speed, and one that is too far for this as well, straight.
/// </summary>
public sealed class BallisticPath(float speed, float launchAngle, float gravity) : ProjectilePath
{
    readonly LinearPath straight = new(speed, 0);

    public override Flight Aim(Vector2 from, Vector2 to, Vector2 drift = default)
    {
        var way =
            BallisticUtils.CalculateBallisticLeadingTargetPointWithAngle(
                from,
                to,
                drift,
                launchAngle,
                gravity,
                LeadPrecision
            ) - from;
        var time = BallisticUtils.CalculateBallisticFlightTime(way, launchAngle, gravity);
        if (float.IsNaN(time))
        {
            way =
                BallisticUtils.CalculateBallisticLeadingTargetPointWithSpeed(
                    from,
                    to,
                    drift,
                    speed,
                    gravity,
                    LeadPrecision
                ) - from;
            time = BallisticUtils.CalculateBallisticFlightTimeWithSpeed(way, speed, gravity);
        }
        return time > 0
            ? new(from, BallisticUtils.CalculateBallisticFireVector(way, time, gravity), new(0, -gravity), time)
            : straight.Aim(from, to, drift);
    }
}
