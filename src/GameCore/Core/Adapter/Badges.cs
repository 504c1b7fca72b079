using System.Text.Json.Nodes;

namespace Vendral.GameCore.Core;

public enum BadgeType
{
    Hidden,
    Achievable,
    Purchasable,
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
        : this(id) => FromJson(json);

    public string Id => id;
    public BadgeType Type { get; set; }
    public int Level { get; set; }
    public double CurrentProgressValue { get; set; }
    public bool Unlocked => Level > 0;

    public void FromJson(JsonNode? json)
    {
        Type = (BadgeType)json.Int("tp");
        Level = json.Int("lvl");
        CurrentProgressValue = json.Double("crrntprgrss");
    }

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
        : this(id) => FromJson(json);

    public string Id => id;
    public BadgeType Type { get; set; }
    public int Level { get; set; } = level;
    public double CurrentProgressValue { get; set; }
    public bool Unlocked => Level > 0;

    public void FromJson(JsonNode? json) => (Type, Level) = ((BadgeType)json.Int("tp"), json.Int("lvl"));

    public JsonObject ToJson() => new() { ["tp"] = (int)Type, ["lvl"] = Level };
}

/// <summary>The badge that a player shows.</summary>
public sealed record ActiveBadge(string? Id, int Level)
{
    public ActiveBadge(JsonNode? json)
        : this(null, 0) => FromJson(json);

    public string? Id { get; set; } = Id;
    public int Level { get; set; } = Level;

    /// <summary>Null changes nothing.</summary>
    public void FromJson(JsonNode? json)
    {
        if (json != null)
            (Id, Level) = (json.Get("id").Scalar(), json.Int("level"));
    }

    public JsonObject ToJson() => new() { ["id"] = Id ?? "", ["level"] = Level };
}

/// <summary>A badge as authors write it.</summary>
public interface IBadgeConfiguration
{
    string Id { get; }

    /// <summary>The text keys of its name, and of what has to be done for it.</summary>
    string Title { get; }
    string Description { get; }
    BadgeType BadgeType { get; }
    int MaxLevel { get; }

    /// <summary>Each level is shown as a badge of its own.</summary>
    bool ShouldSplitLevels { get; }

    /// <summary>The clan server learns its levels.</summary>
    bool HasSynchronization { get; }

    IReadOnlyList<IBadgeLevelConfiguration> Levels { get; }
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
    void AddLevelConfiguration(int level, IBadgeLevelConfiguration configuration);
    void FromJson(JsonNode json);
}

public interface IBadgeConfigurationRepository
{
    IEnumerable<IBadgeConfiguration> BadgeConfigurations { get; }
}
