using Vendral.Game.Blueprints;
using Vendral.Game.Data;

namespace Vendral.Game.Battle.Components;

// How the great moments of a unit's life look and sound.

/// <summary>Once, as soon as it is seen.</summary>
public readonly record struct UnitSpawnEffect(VFXPreset Effect);

public sealed class SpawnEffectTaskComponent : EcsComponent<UnitSpawnEffect>
{
    public VFXPreset FxContainer { get; init; } = null!;

    protected override UnitSpawnEffect GetComponent(Entity entity, OverridesContainer? overrides) =>
        new(overrides.GetValue(this, FxContainer));
}

/// <summary>When one of its properties, or a whole group of them, is upgraded.</summary>
public readonly record struct UpgradeEffect(VFXPreset? Property, VFXPreset? Category);

public sealed class UpgradeFXComponent : EcsComponent<UpgradeEffect>
{
    public VFXPreset? PropertyEffect { get; init; }
    public VFXPreset? CategoryEffect { get; init; }

    protected override UpgradeEffect GetComponent(Entity entity, OverridesContainer? overrides) =>
        new(overrides.GetValue(this, PropertyEffect), overrides.GetValue(this, CategoryEffect));
}

public readonly record struct DeathFXAsset(DeathFXPreset Effect);

public sealed class DeathFXAssetComponent : EcsComponent<DeathFXAsset>
{
    public DeathFXPreset DeathFX { get; init; } = null!;

    protected override DeathFXAsset GetComponent(Entity entity, OverridesContainer? overrides) =>
        new(overrides.GetValue(this, DeathFX));
}

public readonly record struct DeathSfxAsset(SFXPreset Preset);

public sealed class DeathSfxAssetComponent : EcsComponent<DeathSfxAsset>
{
    public SFXPreset DeathPreset { get; init; } = null!;

    protected override DeathSfxAsset GetComponent(Entity entity, OverridesContainer? overrides) =>
        new(overrides.GetValue(this, DeathPreset));
}
