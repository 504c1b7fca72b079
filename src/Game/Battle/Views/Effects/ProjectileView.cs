using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Views;

/// <summary>Flies a projectile and shows its look, which points to where it flies.</summary>
public sealed class ProjectileView : Component
{
    BattleVfxController? vfxController;
    Node? asset;
    bool isScaleByDirection;
    Entity target;
    ProjectilePath? path;
    Vector2 start;
    float speedMod;
    float age;
    float maxAge;

    public Vector2 Velocity { get; private set; }
    public bool Reached => path != null && age > 0 && age >= maxAge;

    public void Init(Entity entity, BattleVfxController vfxController)
    {
        this.vfxController = vfxController;
        (path, Velocity) = (null, default);
        Node.Angle = 0;
        if (!entity.Try<ProjectileViewAsset>(out var look))
            return;
        isScaleByDirection = look.IsScaleByDirection;
        asset = vfxController.Spawn(look.Asset, Node.World, Node);
    }

    public void Fly(Entity target, ProjectilePath path, float speedMod)
    {
        (this.target, this.path, this.speedMod) = (target, path, speedMod);
        (start, age) = (Node.World, 0);
        UpdatePosition();
    }

    /// <summary>One frame of the flight. Without a target that is seen it hangs in the air and grows old.</summary>
    public void UpdatePosition()
    {
        if (path == null)
            return;
        age += Loop.Scaled.Delta * speedMod;
        if (target.Try<UnitController>(out var unit) && unit.View is { Node.Active: true } view)
        {
            var flight = path.Aim(start, view.HitPosition);
            maxAge = flight.Time;
            Node.World = flight.At(Math.Min(age, maxAge));
            SetRotation(flight.VelocityAt(age));
        }
        else
            Velocity = default;
    }

    public void SetRotation(Vector2 way)
    {
        Velocity = way;
        if (way.LengthSquared() < 1e-10f)
            return;
        Node.Angle = MathF.Atan2(way.Y, way.X) * 180 / MathF.PI;
        // upside down its light would come from below
        asset?.Scale = new(1, isScaleByDirection && way.X < 0 ? -1 : 1);
    }

    public void SetActiveRender(bool isActive)
    {
        if (asset == null)
            return;
        if (asset.Get<VfxViewContainer>() is { } container)
            container.SwitchState(isActive ? VfxViewContainer.State.Visible : VfxViewContainer.State.InVisible);
        else
            asset.Active = isActive;
    }

    /// <summary>Gives both the look and itself back.</summary>
    public void Release()
    {
        if (asset != null)
            vfxController!.ReleaseInstance(asset);
        asset = null;
        path = null;
        vfxController!.ReleaseInstance(Node);
    }
}
