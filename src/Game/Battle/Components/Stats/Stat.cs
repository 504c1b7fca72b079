namespace Vendral.Game.Battle.Components;

/// <summary>How a kind of stat is reckoned.</summary>
public interface IStatRule
{
    /// <summary>Percentages count from the base that the stat was made with, whatever base holds now.</summary>
    static virtual bool PercentsOfOrigin => false;

    /// <summary>The result is never below.</summary>
    static virtual float Least => 0;

    /// <summary>Nor above.</summary>
    static virtual float Most => float.PositiveInfinity;

    /// <summary>How much an absolute change of 1 adds.</summary>
    static virtual float AbsoluteUnit => 1;

    /// <summary>-1 where changes lessen the value.</summary>
    static virtual int Sign => 1;
}

/// <summary>
/// A number of an entity that effects and upgrades change: a base, with amounts and percentages on top. Those add up,
/// so their order does not matter. One that was never made with a value has no origin.
/// </summary>
public struct Stat<TRule>(float value) : IChangeableByEffect
    where TRule : IStatRule
{
    float value = Math.Min(value, TRule.Most);
    readonly float originValue = value;
    float effectExact = value;
    float effectValue;
    float effectPercent;

    public readonly float Value => value;

    /// <summary>What it was made with, and falls back to when an exact value is taken off.</summary>
    public readonly float OriginValue => originValue;

    /// <summary>The base that holds now.</summary>
    public readonly float EffectExact => effectExact;

    /// <summary>All amounts on top.</summary>
    public readonly float EffectValue => effectValue;

    /// <summary>All percentages on top, as a fraction.</summary>
    public readonly float EffectPercent => effectPercent;

    public static implicit operator float(Stat<TRule> stat) => stat.value;

    public void ApplyEffect<T>(T data)
    {
        if (data is ExactData exact)
            effectExact = exact.Value;
        else
            Add(data, 1);
        UpdateValue();
    }

    public void RemoveEffect<T>(T data)
    {
        if (data is ExactData)
            effectExact = originValue;
        else
            Add(data, -1);
        UpdateValue();
    }

    void Add<T>(T data, int sign)
    {
        if (data is AbsoluteData absolute)
            effectValue += sign * absolute.Value * TRule.AbsoluteUnit;
        else if (data is PercentData percent)
            effectPercent += sign * percent.Value;
    }

    void UpdateValue()
    {
        var origin = TRule.PercentsOfOrigin ? originValue : effectExact;
        value = Math.Clamp(
            effectExact + TRule.Sign * effectValue + TRule.Sign * origin * effectPercent,
            TRule.Least,
            TRule.Most
        );
    }
}
