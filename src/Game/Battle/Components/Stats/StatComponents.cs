using Vendral.Game.Blueprints;
using Vendral.Game.Data;

namespace Vendral.Game.Battle.Components;

// A stat of its own: what was there before is forgotten, and it falls back to the authored value.

public sealed class PowerComponent : ExactComponent<Power>, IViewStat
{
    public float Value { get; init; }
    public UnitPropertyKey Property => UnitPropertyKeys.damage;

    public string GetValue() => IViewStat.Format(Value);

    protected override Power GetComponent(Entity entity, OverridesContainer? overrides) => new(Value);
}

public sealed class HealthComponent : ExactComponent<Health>, IViewStat
{
    public float Value { get; init; }
    public UnitPropertyKey Property => UnitPropertyKeys.health;

    public string GetValue() => IViewStat.Format(Value);

    protected override Health GetComponent(Entity entity, OverridesContainer? overrides) => new(Value);
}

public sealed class DamageToShipComponent : ExactComponent<DamageToShip>, IViewStat
{
    public float Value { get; init; }
    public UnitPropertyKey Property => UnitPropertyKeys.damage;

    public string GetValue() => IViewStat.Format(Value);

    protected override DamageToShip GetComponent(Entity entity, OverridesContainer? overrides) => new(Value);
}

public sealed class DOTPowerComponent : ExactComponent<DOTPower>, IViewStat
{
    public float Value { get; init; }
    public UnitPropertyKey Property => UnitPropertyKeys.damage;

    public string GetValue() => IViewStat.Format(Value);

    protected override DOTPower GetComponent(Entity entity, OverridesContainer? overrides) => new(Value);
}

public sealed class DurationComponent : ExactComponent<Duration>
{
    public float Value { get; init; }

    protected override Duration GetComponent(Entity entity, OverridesContainer? overrides) => new(Value);
}

public sealed class PercentComponent : ExactComponent<Percent>
{
    public float Value { get; init; }

    protected override Percent GetComponent(Entity entity, OverridesContainer? overrides) => new(Value);
}

public sealed class MovementSpeedComponent : ExactComponent<MovementSpeed>
{
    public float Value { get; init; }

    protected override MovementSpeed GetComponent(Entity entity, OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Value));
}

public sealed class PowerModificatorComponent : ExactComponent<PowerModificator>
{
    public float Value { get; init; }

    protected override PowerModificator GetComponent(Entity entity, OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Value));
}

public sealed class RangeComponent : ExactComponent<Range>
{
    public float Range { get; init; }

    protected override Range GetComponent(Entity entity, OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Range));
}

public sealed class EllipsoidRangeComponent : ExactComponent<EllipsoidRange>
{
    public float EllipsoidRange { get; init; }

    protected override EllipsoidRange GetComponent(Entity entity, OverridesContainer? overrides) =>
        new(overrides.GetValue(this, EllipsoidRange));
}

// A change of the stat that is there: what effects added stays. Without an origin of its own, percentages add nothing.

/// <summary>Applies an authored value to the entity's stat.</summary>
public abstract class ChangeStatComponent<T, TData> : EcsComponent<T, TData>
    where T : struct, IChangeableByEffect
{
    protected sealed override T GetComponent(Entity entity, OverridesContainer? overrides)
    {
        ref var stat = ref entity.Get<T>();
        stat.ApplyEffect(CreateEffectData(GetValue(overrides)));
        return stat;
    }

    protected abstract float GetValue(OverridesContainer? overrides);
}

public abstract class ExactStatComponent<T> : ChangeStatComponent<T, ExactData>
    where T : struct, IChangeableByEffect
{
    public float Value { get; init; }

    protected override float GetValue(OverridesContainer? overrides) => overrides.GetValue(this, Value);

    protected override ExactData CreateEffectData(float value) => new(value);
}

public sealed class ArmorComponent : ExactStatComponent<Armor>;

public sealed class ArmorAbsoluteComponent : ExactStatComponent<ArmorAbsolute>;

public sealed class GoldCoefficientComponent : ExactStatComponent<GoldCoefficient>;

public sealed class MagicalArmorComponent : ExactStatComponent<MagicalArmor>;

public sealed class PhysicalArmorComponent : ExactStatComponent<PhysicalArmor>;

public sealed class VampirismComponent : ExactStatComponent<Vampirism>;

public sealed class ArmorPenetrationComponent : ChangeStatComponent<ArmorPenetration, AbsoluteData>
{
    public float Value { get; init; }

    protected override float GetValue(OverridesContainer? overrides) => overrides.GetValue(this, Value);

    protected override AbsoluteData CreateEffectData(float value) => new(value);
}

public sealed class CriticalChanceComponent : ChangeStatComponent<CriticalChance, ExactData>
{
    public float Chance { get; init; }

    protected override float GetValue(OverridesContainer? overrides) => overrides.GetValue(this, Chance);

    protected override ExactData CreateEffectData(float value) => new(value);
}

public sealed class CriticalMultiplierComponent : ChangeStatComponent<CriticalMultiplier, ExactData>
{
    public float Multiplier { get; init; }

    protected override float GetValue(OverridesContainer? overrides) => overrides.GetValue(this, Multiplier);

    protected override ExactData CreateEffectData(float value) => new(value);
}
