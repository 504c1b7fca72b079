using Vendral.Game.Blueprints;
using Vendral.Game.Data;

namespace Vendral.Game.Battle.Components;

/// <summary>How a projectile looks: the key of an effect, drawn to fly to the right.</summary>
/// <param name="Hit">The key of its burst.</param>
public readonly record struct ProjectileViewAsset(string Asset, bool IsScaleByDirection, string? Hit = null);

public sealed class ProjectileViewAssetComponent : EcsComponent<ProjectileViewAsset>
{
    public AttackFXPreset AttackFX { get; init; } = null!;

    public override void Create(Entity entity, OverridesContainer? overrides)
    {
        var preset = overrides.GetValue(this, AttackFX);
        if ((entity.Has<PlayerTag>() ? preset.PlayerProjectile : preset.EnemyProjectile) is { } asset)
            entity.Set(new ProjectileViewAsset(asset, true, preset.Hit));
    }
}
