using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>How the shots of an attacker leap on from one target to the next.</summary>
public struct Rebound : IChangeableByEffect
{
    public Chance Chance { get; private set; }
    public Range Range { get; private set; }

    /// <summary>What is left of the damage after a leap.</summary>
    public float DamageFactor { get; private set; }

    /// <summary>The first count that was set.</summary>
    public int OriginCount { get; private set; }
    public int Count { get; private set; }

    /// <summary>Fires the leap.</summary>
    public CreateBeamTask? Task { get; private set; }
    public Entity Skill { get; private set; }

    public void Init(CreateBeamTask task, Entity skill) => (Task, Skill) = (task, skill);

    public void ApplyEffect<T>(T data)
    {
        switch (data)
        {
            case Chance chance:
                Chance = chance;
                break;
            case Range range:
                Range = range;
                break;
            case int count:
                OriginCount = OriginCount == 0 ? count : OriginCount;
                Count = count;
                break;
            case float factor:
                DamageFactor = factor;
                break;
        }
    }

    /// <summary>What an upgrade set stays.</summary>
    public readonly void RemoveEffect<T>(T data) { }
}

/// <summary>Sets one of the values, each of which has a component of its own.</summary>
public abstract class ReboundComponent<TData> : ChangeStatComponent<Rebound, TData>
{
    public override void Apply(Entity entity, float value) =>
        entity.Get<Rebound>().ApplyEffect(CreateEffectData(value));
}

public sealed class ReboundChanceComponent : ReboundComponent<Chance>
{
    public float Chance { get; init; }

    protected override float GetValue(OverridesContainer? overrides) => overrides.GetValue(this, Chance);

    protected override Chance CreateEffectData(float value) => value;
}

public sealed class ReboundCountComponent : ReboundComponent<int>
{
    public int Count { get; init; }

    protected override float GetValue(OverridesContainer? overrides) => overrides.GetValue(this, Count);

    protected override int CreateEffectData(float value) => (int)value;
}

public sealed class ReboundPowerComponent : ReboundComponent<float>
{
    public float Factor { get; init; }

    protected override float GetValue(OverridesContainer? overrides) => overrides.GetValue(this, Factor);

    protected override float CreateEffectData(float value) => value;
}

public sealed class ReboundRangeComponent : ReboundComponent<Range>
{
    public float Range { get; init; }

    protected override float GetValue(OverridesContainer? overrides) => overrides.GetValue(this, Range);

    protected override Range CreateEffectData(float value) => new(value);
}
