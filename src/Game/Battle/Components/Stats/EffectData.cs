namespace Vendral.Game.Battle.Components;

/// <summary>
/// What upgrades and effects may change: stats, and actions with values of their own. Whoever applied something takes
/// it back with the same data. Kinds of data that it does not know change nothing.
/// </summary>
public interface IChangeableByEffect
{
    void ApplyEffect<T>(T data);

    void RemoveEffect<T>(T data);
}

/// <summary>An amount on top.</summary>
public readonly record struct AbsoluteData(float Value);

/// <summary>A part of the base on top.</summary>
public readonly record struct PercentData
{
    PercentData(float fraction) => Value = fraction;

    /// <summary>As a fraction: 0.25 for a quarter.</summary>
    public float Value { get; }

    public static PercentData OfPercent(float percent) => new(percent / 100);

    public static PercentData OfFraction(float fraction) => new(fraction);

    public float GetValue(float originValue) => Value * originValue;
}

/// <summary>Another base.</summary>
public readonly record struct ExactData(float Value);

/// <summary>A value for the actions of a skill, and whom it concerns.</summary>
public readonly record struct ExactDataEntity(Entity Entity, float Value);

public readonly record struct CriticalChanceData(float Value);

public readonly record struct CriticalMultiplierData(float Value);
