using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Views;

/// <summary>Flies a projectile to where its target is by then.</summary>
public sealed class ProjectileMoveController : Component
{
    Entity target;
    ProjectilePath? path;
    Flight flight;
    Vector2 startPosition;
    Vector2 startShift;
    Vector2 endShift;
    float speedMod;

    /// <summary>Where it points to; nothing until it is sent off.</summary>
    public Vector2 Velocity { get; set; }
    public float Age { get; private set; }
    public bool Reached => Age > 0 && Age >= flight.Time;

    public void Fly(Entity target, ProjectilePath path, float speedMod)
    {
        (this.target, this.path, this.speedMod) = (target, path, speedMod);
        (startPosition, startShift, endShift, Age) = (Node.World, Node.Shift, Node.Shift, 0);
        flight = new(startPosition, default, default, 0);
        UpdatePosition();
    }

    /// <summary>One frame of the flight. It ends where the target was seen last.</summary>
    public void UpdatePosition()
    {
        if (path == null)
            return;
        Age += Loop.Scaled.Delta * speedMod;
        if (target.Try<UnitController>(out var unit) && unit.View is { Node.Active: true } targetView)
        {
            // one frame's way is enough, since it is aimed anew in the next
            var drift = (unit.Move?.Velocity ?? default) * Loop.Scaled.Delta;
            flight = path.Aim(startPosition, targetView.HitPosition, drift);
            endShift = targetView.Node.Shift;
        }
        SetPosition(flight.At(Math.Min(Age, flight.Time)));
        Velocity = flight.VelocityAt(Age);
        // in a crowd both ends are seen beside their places
        Node.Shift = Vector2.Lerp(startShift, endShift, Age < flight.Time ? Age / flight.Time : 1);
    }

    public void SetPosition(Vector2 position) => Node.World = position;

    protected override void Disabled() => (path, flight, Velocity, Age) = (null, default, default, 0);
}
