using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Views;

/// <summary>Flies a projectile to where its target is by then.</summary>
public sealed class ProjectileMoveController : Component
{
    Entity target;
    ProjectilePath? path;
    Vector2 startPosition;
    Vector2 startShift;
    float speedMod;
    float maxAge;

    /// <summary>Where it points to; nothing while it hangs in the air.</summary>
    public Vector2 Velocity { get; set; }
    public float Age { get; private set; }
    public bool Reached => Age > 0 && Age >= maxAge;

    public void Fly(Entity target, ProjectilePath path, float speedMod)
    {
        (this.target, this.path, this.speedMod) = (target, path, speedMod);
        (startPosition, startShift, Age) = (Node.World, Node.Shift, 0);
        UpdatePosition();
    }

    /// <summary>One frame of the flight. Without a target that is seen it hangs in the air and grows old.</summary>
    public void UpdatePosition()
    {
        if (path == null)
            return;
        Age += Loop.Scaled.Delta * speedMod;
        Velocity = default;
        if (!target.Try<UnitController>(out var unit) || unit.View is not { Node.Active: true } targetView)
            return;
        // one frame's way is enough, since it is aimed anew in the next
        var drift = (unit.Move?.Velocity ?? default) * Loop.Scaled.Delta;
        var flight = path.Aim(startPosition, targetView.HitPosition, drift);
        maxAge = flight.Time;
        SetPosition(flight.At(Math.Min(Age, maxAge)));
        Velocity = flight.VelocityAt(Age);
        // in a crowd both ends are seen beside their places
        Node.Shift = Vector2.Lerp(startShift, targetView.Node.Shift, Age < maxAge ? Age / maxAge : 1);
    }

    public void SetPosition(Vector2 position) => Node.World = position;

    protected override void Disabled() => (path, Velocity, Age, maxAge) = (null, default, 0, 0);
}
