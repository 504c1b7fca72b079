using System.Text.Json.Serialization;

namespace Vendral.Game.Data;

/// <summary>What heroes cost and can at each level.</summary>
public sealed class UpgradeHeroesConfig : Config<UpgradeHeroesConfig>
{
    /// <summary>As many as there are levels.</summary>
    public List<TierUpgradeData> Tiers { get; set; } = [];

    [JsonPropertyName("upgrade_heroes")]
    public List<UpgradeData> HeroesUpgradeData { get; set; } = [];
}

/// <summary>The same for towers.</summary>
public sealed class UpgradeMetaBuildingsConfig : Config<UpgradeMetaBuildingsConfig>
{
    public List<TierUpgradeData> Tiers { get; set; } = [];
    public List<AscensionMultipliersData> AscensionMultipliers { get; set; } = [];
    public float UpgradePriceMultiplier { get; set; }

    [JsonPropertyName("buildings")]
    public List<UpgradeData> UpgradeData { get; set; } = [];
}

public sealed class TierUpgradeData
{
    public int Tier { get; set; }

    /// <summary>Cards spent to leave this tier; 0 where none are needed.</summary>
    public int CardCount { get; set; }
}

public sealed class UpgradeData
{
    /// <summary>The unit's id.</summary>
    [JsonConverter(typeof(CardKeyConverter))]
    public string Id { get; set; } = "";

    public float BuyPrice
    {
        get;
        set => field = MathF.Round(value);
    }
    public float Price { get; set; }

    [JsonPropertyName("stats_values")]
    public StatsUpgradeData StatsUpgradeData { get; set; } = new();

    /// <summary>Who reached a level without stats could not fight.</summary>
    [JsonIgnore]
    public bool HasLevels =>
        StatsUpgradeData.FlatStatChanges is [{ Level: <= 1 }, ..] levels
        && levels.TrueForAll(level => level.Stats.Length > 0);

    /// <summary>All stats of a level. Of one that stands twice the last counts.</summary>
    public Dictionary<UnitPropertyKey, float> GetStats(int level)
    {
        var stats = new Dictionary<UnitPropertyKey, float>();
        foreach (var stat in StatsUpgradeData.FlatStatChanges.FindLast(c => c.Level <= level)?.Stats ?? [])
            stats[stat.Key] = stat.BaseValue;
        return stats;
    }

    /// <summary>One stat, from the last entry up to the level that has it; else 0.</summary>
    public float GetStat(int level, Func<StatChangeData, bool> match)
    {
        var changes = StatsUpgradeData.FlatStatChanges;
        for (var i = changes.Count - 1; i >= 0; i--)
            if (changes[i].Level <= level)
                if (Array.FindLast(changes[i].Stats, stat => match(stat)) is { } stat)
                    return stat.BaseValue;
        return 0;
    }
}

public sealed class StatsUpgradeData
{
    /// <summary>In ascending order of level; each holds until the next one.</summary>
    public List<FlatStatData> FlatStatChanges { get; set; } = [];
}

public sealed class FlatStatData
{
    public int Level { get; set; }
    public StatChangeData[] Stats { get; set; } = [];
}

public sealed class StatChangeData
{
    public UnitPropertyKey Key { get; set; } = new();

    /// <summary>One of <see cref="StatKeys"/>.</summary>
    public string Type { get; set; } = "";

    [JsonPropertyName("value")]
    public float BaseValue { get; set; }
    public float LvlUpValue { get; set; }
    public float[] AscensionMultipliers { get; set; } = [];
}

public sealed class AscensionMultipliersData
{
    public UnitPropertyKey Key { get; set; } = new();
    public string Type { get; set; } = "";
    public float[] Multipliers { get; set; } = [];
}

public static class StatKeys
{
    public const string Health = "Health";
    public const string Power = "Damage";
    public const string SummonPower = "SummonDamage";
    public const string SummonHealth = "SummonHealth";

    /// <summary>Gold for the next level.</summary>
    public const string Price = "Price";
}

/// <summary>Towers as they are built and raised inside a battle.</summary>
public sealed class UpgradeBuildingsConfig : Config<UpgradeBuildingsConfig>
{
    public List<BuildingConfigData> Buildings { get; set; } = [];
}

public sealed class BuildingConfigData
{
    [JsonConverter(typeof(CardKeyConverter))]
    public string Id { get; set; } = "";
    public double[] Cost { get; set; } = [];
    public bool ShowRange { get; set; }
    public List<BuildingLevelData> Levels { get; set; } = [];
}

public sealed class BuildingLevelData
{
    public int Id { get; set; }
    public float BattlePrice { get; set; }
    public List<BuildingUpgradeStat> Stats { get; set; } = [];
}

public sealed class BuildingUpgradeStat
{
    public UnitPropertyKey Key { get; set; } = new();
    public float ValueFactor { get; set; }
}
