using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>Chance and strength of hits beyond critical ones. Kept for authors; no rule of the battle reads it.</summary>
public struct SuperCriticalChance(Chance chance, float multiplier) : IChangeableByEffect
{
    float effectChance;
    float effectMultiplier;

    public readonly Chance Chance => Math.Max(chance + effectChance, 0);
    public readonly float Multiplier => Math.Max(multiplier + effectMultiplier, 0);

    public void ApplyEffect<T>(T data) => Add(data, 1);

    public void RemoveEffect<T>(T data) => Add(data, -1);

    void Add<T>(T data, int sign)
    {
        if (data is CriticalMultiplierData multiplierData)
            effectMultiplier += sign * multiplierData.Value;
        else if (data is CriticalChanceData chanceData)
            effectChance += sign * chanceData.Value;
    }
}

public sealed class SuperCriticalChanceComponent : EcsComponent<SuperCriticalChance, CriticalChanceData>
{
    public float Chance { get; init; }
    public float Multiplier { get; init; }

    protected override SuperCriticalChance GetComponent(Entity entity, OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Chance), overrides.GetValue(this, Multiplier));

    protected override CriticalChanceData CreateEffectData(float value) => new(value);
}
