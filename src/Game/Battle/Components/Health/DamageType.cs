using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>Which armour counts against a blow.</summary>
public enum DamageType
{
    Physical = 0,
    Magic = 1,
    None = 2,
}

public sealed class DamageTypeOverrideData : OverrideData<DamageType>;

/// <summary>The kind of damage that a skill or projectile does.</summary>
public readonly record struct DamageTypeInfo(DamageType Type);

public sealed class DamageTypeInfoComponent : EcsComponent<DamageTypeInfo>
{
    public DamageType Type { get; init; }

    protected override DamageTypeInfo GetComponent(Entity entity, OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Type));
}

/// <summary>On a skill: its blows pass all armour.</summary>
public struct IgnoreArmorTag;

public sealed class IgnoreArmorTagComponent : EcsComponent<IgnoreArmorTag>;
