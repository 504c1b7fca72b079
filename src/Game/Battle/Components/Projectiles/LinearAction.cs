using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>Sends a projectile off, once: as soon as its view is there and while it has a target.</summary>
public abstract class FlightTask(float speedMod) : ActionTask
{
    /// <summary>False also when it flies already: further move actions of the projectile never run.</summary>
    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        if (invoker.Has<ProjectileMoveTag>() || !invoker.Try<ProjectileController>(out var projectile))
            return false;
        var target = invoker.Try<FiredAt>(out var aim) ? aim.Target : skill.Get<Targets>().GetTarget();
        if (!target.Exists)
        {
            // nowhere to fly to any more, and what it finds by itself would keep it in the air
            if (invoker.Has<FiredAt>())
                invoker.Tag<Destroy>();
            return false;
        }
        projectile.Move.Fly(target, CreatePath(invoker.Get<MovementSpeed>()), speedMod);
        invoker.Tag<ProjectileMoveTag>();
        return true;
    }

    protected abstract ProjectilePath CreatePath(float speed);
}

/// <summary>Straight to the target.</summary>
public sealed class LinearAction : ActionComponent<LinearTask>
{
    public float Acceleration { get; init; }
    public float SpeedMod { get; init; } = 1;

    protected override LinearTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Acceleration), overrides.GetValue(this, SpeedMod));
}

public sealed class LinearTask(float acceleration, float speedMod) : FlightTask(speedMod)
{
    protected override ProjectilePath CreatePath(float speed) => new LinearPath(speed, acceleration);
}
