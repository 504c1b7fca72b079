using System.Text.Json.Serialization;

namespace Vendral.Game.Data;

/// <summary>How a value is shown.</summary>
public enum FormatType
{
    None = 0,
    Currency = 1,
    Float = 2,
    Percent = 3,
    Multiplier = 4,
}

/// <summary>What each level of a castle property gives and costs.</summary>
public sealed class UpgradePropertiesConfig : Config<UpgradePropertiesConfig>
{
    [JsonPropertyName("properties")]
    public UpgradePropertyData[] properties { get; set; } = [];
}

public sealed class UpgradePropertyData
{
    public UnitPropertyKey Key { get; set; } = new();
    public string Type { get; set; } = "";

    /// <summary>Never offered for crystals.</summary>
    public bool ByCrystalsUpgradeBlock { get; set; }

    /// <summary>Serves the player's castles alone: the enemy's stay at the first level. Otherwise it serves both.</summary>
    public bool Own { get; set; }

    /// <summary>As many levels as one step inside a battle is worth.</summary>
    public int BattleStep { get; set; } = 1;

    /// <summary>The level that comes with its group, so that a group is worth its price at once.</summary>
    public int FirstLevel { get; set; }

    /// <summary>
    /// As many levels as saves count up to the last one, which had been more before; 0 when they count those of this
    /// table.
    /// </summary>
    public int LevelsInSave { get; set; }

    /// <summary>The first is level 0.</summary>
    [JsonPropertyName("levels")]
    public UpgradePropertyLevelData[] levels { get; set; } = [];

    int LastLevel => levels.Length - 1;

    /// <summary>Who stood between two levels has the better one.</summary>
    public int FromSave(int saved) =>
        LevelsInSave > 0 ? (int)Math.Ceiling((double)saved * LastLevel / LevelsInSave) : saved;

    public int ToSave(int level) =>
        LevelsInSave > 0 && LastLevel > 0 ? (int)((double)level * LevelsInSave / LastLevel) : level;
}

public sealed class UpgradePropertyLevelData
{
    public string Id { get; set; } = "";
    public float Value { get; set; }

    /// <summary>Iron for the step of this number inside a battle.</summary>
    public int BattlePrice { get; set; }

    /// <summary>Gold for the step from this level to the next.</summary>
    public int MetaPrice { get; set; }

    [JsonPropertyName("formatType")]
    public FormatType formatType { get; set; }
}

/// <summary>What it costs to open the next group of a category.</summary>
public sealed class UpgradeCategoriesConfig : Config<UpgradeCategoriesConfig>
{
    Dictionary<UnitPropertyCategoryKey, UpgradeCategoryData>? byKey;

    [JsonPropertyName("upgrade_categories")]
    public UpgradeCategoryData[] categories { get; set; } = [];

    [JsonIgnore]
    public IReadOnlyDictionary<UnitPropertyCategoryKey, UpgradeCategoryData> Categories =>
        byKey ??= categories.DistinctBy(c => c.Key).ToDictionary(c => c.Key);
}

public sealed class UpgradeCategoryData
{
    public UnitPropertyCategoryKey Key { get; set; } = new();
    public string Type { get; set; } = "";

    [JsonPropertyName("prices")]
    public int[] prices { get; set; } = [];
}
