namespace Vendral.Game.Battle.Components;

/// <summary>A probability: 0 never happens, 1 always.</summary>
public readonly record struct Chance(float Value)
{
    /// <summary>Rolls it.</summary>
    public bool Check => BattleRandom.Rng.Value < Value;

    public static implicit operator Chance(float value) => new(value);

    public static implicit operator float(Chance chance) => chance.Value;
}
