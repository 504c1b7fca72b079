using System.Globalization;
using System.Text.Json.Nodes;

namespace Vendral.Clans.Badges;

/// <summary>Entry n of the levels leads from level n to the next.</summary>
public sealed class CoreBadge(IBadgeConfiguration authored) : IGameBadgeConfiguration
{
    readonly List<IBadgeLevelConfiguration> levels = [.. authored.Levels];

    public string Id => authored.Id;
    public bool ShouldSplitLevels => authored.ShouldSplitLevels;
    public bool HasSynchronization => authored.HasSynchronization;
    public int MaxLevel => authored.MaxLevel;
    public BadgeType BadgeType => authored.BadgeType;

    /// <summary>Infinite beyond the last level.</summary>
    public double GetUpgradeValue(int currentLevel) =>
        levels.ElementAtOrDefault(currentLevel)?.UpgradeValue ?? double.PositiveInfinity;

    public int? GetPrice(int currentLevel) => levels.ElementAtOrDefault(currentLevel)?.Price;

    /// <summary>Takes the numbers; the pictures stay.</summary>
    public void AddLevelConfiguration(int level, IBadgeLevelConfiguration configuration)
    {
        if (level == levels.Count)
            levels.Add(configuration);
        else
            levels[level] = new BadgeLevelConfiguration(levels[level], configuration.UpgradeValue, configuration.Price);
    }

    /// <summary>An object with levels by their number.</summary>
    public void FromJson(JsonNode json)
    {
        foreach (var (level, numbers) in json.AsObject())
            Entries.Read($"Level {level} of the badge {Id}", () => Change(level, numbers));
    }

    BadgeLevelData Change(string level, JsonNode? numbers)
    {
        var data = new BadgeLevelData();
        data.ApplyJson(numbers);
        AddLevelConfiguration(int.Parse(level, CultureInfo.InvariantCulture), data);
        return data;
    }
}

/// <summary>Names and pictures of badges. A badge without a picture of some size shows its next larger one.</summary>
public sealed class CoreBadgeDataContainer
{
    readonly Dictionary<string, IBadgeConfiguration> badgeConfigs = [];

    public void AddConfig(IBadgeConfiguration badge) => badgeConfigs.Add(badge.Id, badge);

    public AddressableSprite? GetLargeIcon(string id, int level) => Entry(id, level)?.LargeIcon;

    public AddressableSprite? GetMediumIcon(string id, int level) =>
        Entry(id, level)?.MediumIcon ?? GetLargeIcon(id, level);

    public AddressableSprite? GetSmallIcon(string id, int level) =>
        Entry(id, level)?.SmallIcon ?? GetMediumIcon(id, level);

    public string GetTitleKey(string id) => badgeConfigs.GetValueOrDefault(id)?.Title ?? "";

    public string GetDescriptionKey(string id) => badgeConfigs.GetValueOrDefault(id)?.Description ?? "";

    public string GetValueUnitKey(string id, int level) => Entry(id, level)?.ValueUnitKey ?? "";

    IBadgeLevelConfiguration? Entry(string id, int level) =>
        badgeConfigs.GetValueOrDefault(id)?.Levels.ElementAtOrDefault(Math.Max(0, level - 1));
}
