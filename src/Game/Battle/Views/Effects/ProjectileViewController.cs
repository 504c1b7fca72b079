using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Views;

/// <summary>Shows the look of a projectile, which points to where it flies.</summary>
public sealed class ProjectileViewController : Component
{
    BattleVfxController? viewController;
    Node? asset;
    bool isScaleByDirection;

    ProjectileMoveController MoveController => field ??= Node.Need<ProjectileMoveController>();

    public void Init(Entity entity, BattleVfxController viewController)
    {
        this.viewController = viewController;
        if (!entity.Try<ProjectileViewAsset>(out var look))
            return;
        isScaleByDirection = look.IsScaleByDirection;
        asset = viewController.Spawn(look.Asset, Node.World, Node);
        // until it is sent off, it points to where its side marches
        SetRotation(entity.Has<AITag>() ? -Vector2.UnitX : Vector2.UnitX);
    }

    public void SetActiveRender(bool isActive)
    {
        if (asset?.Get<VfxViewContainer>() is { } container)
            container.SwitchState(isActive ? VfxViewContainer.State.Visible : VfxViewContainer.State.InVisible);
        else
            asset?.Active = isActive;
    }

    /// <summary>Gives both the look and itself back.</summary>
    public void ReleaseRender()
    {
        if (asset != null)
            viewController.Needed().ReleaseInstance(asset);
        asset = null;
        viewController.Needed().ReleaseInstance(Node);
    }

    protected override void LateUpdate() => SetRotation(MoveController.Velocity);

    void SetRotation(Vector2 lookVector)
    {
        if (lookVector.LengthSquared() < 1e-10f)
            return;
        Node.Angle = MathF.Atan2(lookVector.Y, lookVector.X) * 180 / MathF.PI;
        if (asset == null)
            return;
        // upside down its light would come from below
        var height = Math.Abs(asset.Scale.Y);
        asset.Scale = asset.Scale with { Y = isScaleByDirection && lookVector.X < 0 ? -height : height };
    }
}
