namespace Vendral.Game.Battle.Components;

// One rule a stat, which also keeps them apart as components. Their names stand in StatNames.cs.

/// <summary>Health that a hit takes, or a heal gives.</summary>
public struct PowerRule : IStatRule;

public struct HealthRule : IStatRule;

/// <summary>Kept for authors; no rule of the battle reads it.</summary>
public struct DamageToShipRule : IStatRule;

/// <summary>Health that each tick of lasting damage takes.</summary>
public struct DOTPowerRule : IStatRule;

/// <summary>Seconds.</summary>
public struct DurationRule : IStatRule;

/// <summary>How strong a skill's effects are, in percent.</summary>
public struct PercentRule : IStatRule;

public struct MovementSpeedRule : IStatRule;

public struct PowerModificatorRule : IStatRule;

public struct ManaPoolRule : IStatRule;

/// <summary>Mana a second.</summary>
public struct ManaRegenerationRule : IStatRule;

/// <summary>How far a skill reaches.</summary>
public struct RangeRule : IStatRule
{
    public static bool PercentsOfOrigin => true;
}

/// <summary>How far it reaches up and down, where that is less.</summary>
public struct EllipsoidRangeRule : IStatRule
{
    public static bool PercentsOfOrigin => true;
}

/// <summary>The part of each blow that is kept off.</summary>
public struct ArmorRule : IStatRule
{
    public static bool PercentsOfOrigin => true;
    public static float Most => 1;
}

/// <summary>Health points off each blow.</summary>
public struct ArmorAbsoluteRule : IStatRule
{
    public static bool PercentsOfOrigin => true;
}

public struct ArmorPenetrationRule : IStatRule
{
    public static bool PercentsOfOrigin => true;
}

/// <summary>The life that the player's castle gets for a kill.</summary>
public struct VampirismRule : IStatRule
{
    public static bool PercentsOfOrigin => true;
}

/// <summary>A probability, changed in percent.</summary>
public struct CriticalChanceRule : IStatRule
{
    public static bool PercentsOfOrigin => true;
    public static float AbsoluteUnit => 0.01f;
}

/// <summary>How many times as hard a critical hit is.</summary>
public struct CriticalMultiplierRule : IStatRule
{
    public static bool PercentsOfOrigin => true;
    public static float Least => 1;
}

/// <summary>Against <see cref="DamageType.Physical"/>. Below 0 it makes blows worse, as do those that follow.</summary>
public struct PhysicalArmorRule : IStatRule
{
    public static bool PercentsOfOrigin => true;
    public static float Least => float.NegativeInfinity;
}

/// <summary>Against <see cref="DamageType.Magic"/>.</summary>
public struct MagicalArmorRule : IStatRule
{
    public static bool PercentsOfOrigin => true;
    public static float Least => float.NegativeInfinity;
}

/// <summary>Kept for authors; no rule of the battle reads it.</summary>
public struct GoldCoefficientRule : IStatRule
{
    public static bool PercentsOfOrigin => true;
    public static float Least => float.NegativeInfinity;
}
