using Vendral.Game.Data;
using Vendral.Game.Meta.Upgrades;

namespace Vendral.Game.Battle.Components;

// Requests to the systems that upgrade units during a battle.

/// <summary>Values that a unit gets in the next pass, or as soon as it is there.</summary>
public struct PendingUpgrade
{
    public IReadOnlyDictionary<UnitPropertyKey, float> Upgrades { get; private set; }

    /// <summary>0 when none is given.</summary>
    public int Level { get; private set; }

    public void Init(IReadOnlyDictionary<UnitPropertyKey, float> upgrades) => (Upgrades, Level) = (upgrades, 0);

    /// <summary>Lays values over those that wait already.</summary>
    public void Merge(IReadOnlyDictionary<UnitPropertyKey, float> upgrades)
    {
        // a copy, since the units of a card share theirs
        var all = Upgrades?.ToDictionary() ?? [];
        foreach (var (key, value) in upgrades)
            all[key] = value;
        Upgrades = all;
    }

    public void SetLevel(int level) => Level = level;
}

/// <summary>The unit has yet to get the values of its card.</summary>
public struct AwaitsCardStatsTag;

/// <summary>That of the card of an opponent's unit. Those whom it summons are as strong as the card says there.</summary>
public readonly record struct CardLevel(int Value);

/// <summary>A property of all units of a class has a new value.</summary>
public readonly record struct UpgradeEvent(UnitPropertyKey Key, float Value, ClassType TargetClass);

/// <summary>One property was upgraded; whoever shows it hears of it.</summary>
public readonly record struct UpgradePropertyEffect(UnitPropertyKey Key);

/// <summary>A group of properties was upgraded, for one frame.</summary>
public readonly record struct UpgradeCategoryEffect(UnitPropertyGroup Group);
