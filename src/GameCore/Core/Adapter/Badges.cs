using System.Text.Json.Nodes;

namespace Vendral.GameCore.Core;

public enum BadgeType
{
    Hidden,
    Achievable,
    Purchasable,
}

/// <summary>Which level's picture is meant, seen from the level that was reached.</summary>
public enum BadgeOffsetType
{
    CurrentIcon = -1,
    NextIcon = 0,
}

public interface IBadge
{
    string Id { get; }
    BadgeType Type { get; set; }
    int Level { get; set; }
    double CurrentProgressValue { get; set; }
    bool Unlocked { get; }
}

public sealed class PlayerBadge(string id) : IBadge
{
    public PlayerBadge(string id, JsonNode json)
        : this(id)
    {
        Type = (BadgeType)json.Int("tp");
        Level = json.Int("lvl");
        CurrentProgressValue = json.Double("crrntprgrss");
    }

    public string Id => id;
    public BadgeType Type { get; set; }
    public int Level { get; set; }
    public double CurrentProgressValue { get; set; }
    public bool Unlocked => Level > 0;

    public JsonObject ToJson() =>
        new()
        {
            ["tp"] = (int)Type,
            ["lvl"] = Level,
            ["crrntprgrss"] = CurrentProgressValue,
        };
}

/// <summary>Its progress is counted anew after each start.</summary>
public sealed class ClanBadge(string id, int level = 0) : IBadge
{
    public ClanBadge(string id, JsonNode json)
        : this(id, json.Int("lvl")) => Type = (BadgeType)json.Int("tp");

    public string Id => id;
    public BadgeType Type { get; set; }
    public int Level { get; set; } = level;
    public double CurrentProgressValue { get; set; }
    public bool Unlocked => Level > 0;

    public JsonObject ToJson() => new() { ["tp"] = (int)Type, ["lvl"] = Level };
}

/// <summary>The badge that a player shows.</summary>
public sealed record ActiveBadge(string? Id, int Level)
{
    public ActiveBadge(JsonNode? json)
        : this(json.Get("id").Scalar(), json.Int("level")) { }

    public JsonObject ToJson() => new() { ["id"] = Id ?? "", ["level"] = Level };
}

/// <summary>A badge at the level at which the player picked it.</summary>
public sealed record FakeBadge(string Id, int Level);

/// <summary>One level of a badge.</summary>
public sealed record BadgeLevelData
{
    public AddressableSprite? LargeIcon { get; init; }
    public AddressableSprite? MediumIcon { get; init; }
    public AddressableSprite? SmallIcon { get; init; }

    /// <summary>The text key of the unit in which progress counts.</summary>
    public string ValueUnitKey { get; init; } = "";

    /// <summary>The progress that gives the level.</summary>
    public double UpgradeValue { get; init; }

    public int Price { get; init; }

    /// <summary>The same level with the numbers that a document gives.</summary>
    public BadgeLevelData ApplyJson(JsonNode? json) =>
        this with
        {
            UpgradeValue = json.Double("upgrade_value", UpgradeValue),
            Price = json.Int("price", Price),
        };
}

/// <summary>A badge as authors write it.</summary>
public interface IBadgeConfiguration
{
    string Id { get; }
    string Description { get; }
    BadgeType BadgeType { get; }
    int MaxLevel { get; }

    /// <summary>Each level is shown as a badge of its own.</summary>
    bool ShouldSplitLevels { get; }

    /// <summary>The clan server learns its levels.</summary>
    bool HasSynchronization { get; }

    IReadOnlyList<BadgeLevelData> Levels { get; }
    IGameBadgeConfiguration AsGameBadge { get; }
}

/// <summary>A badge as the game counts it, after documents from outside changed its levels.</summary>
public interface IGameBadgeConfiguration
{
    string Id { get; }
    bool ShouldSplitLevels { get; }
    bool HasSynchronization { get; }
    int MaxLevel { get; }
    BadgeType BadgeType { get; }

    double GetUpgradeValue(int currentLevel);
    int? GetPrice(int currentLevel);
    void AddLevelConfiguration(int level, BadgeLevelData configuration);
    void FromJson(JsonNode json);
}

public interface IBadgeConfigurationRepository
{
    IEnumerable<IBadgeConfiguration> BadgeConfigurations { get; }
}

/// <summary>Pictures and descriptions of badges.</summary>
public interface IBadgeDataContainer
{
    AddressableSprite? GetLargeIcon(string id, int level, int badgeOffset);
    AddressableSprite? GetMediumIcon(string id, int level, int badgeOffset);
    AddressableSprite? GetSmallIcon(string id, int level, int badgeOffset);
    string GetDescriptionKey(string id);
    void AddConfig(IBadgeConfigurationRepository repository);
}
