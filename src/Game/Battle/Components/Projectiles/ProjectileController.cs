namespace Vendral.Game.Battle.Components;

/// <summary>Ties a projectile to what flies it, once there is such.</summary>
public readonly record struct ProjectileController(IProjectileMoveController Move);

/// <summary>Flies a projectile, frame by frame.</summary>
public interface IProjectileMoveController
{
    Vector2 Velocity { get; }

    /// <summary>The time of the flight is over.</summary>
    bool Reached { get; }

    /// <summary>Begins at the projectile's present place.</summary>
    /// <param name="speedMod">How fast its time passes.</param>
    void Fly(Entity target, ProjectilePath path, float speedMod);
}
