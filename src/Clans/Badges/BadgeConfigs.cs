using Vendral.Clans.Core;

namespace Vendral.Clans.Badges;

/// <summary>A file of "config/badges".</summary>
[Kind]
public sealed class CoreBadgesConfig : IBadgeConfigurationRepository
{
    readonly List<BadgeConfigData> badgesConfig = [];

    public IEnumerable<IBadgeConfiguration> BadgeConfigurations => badgesConfig;

    public static CoreBadgesConfig Read(string name) =>
        new DataSet("config").Get<CoreBadgesConfig>($"badges/{name}").Needed();

    /// <summary>Without those that count what a missing module does.</summary>
    internal IEnumerable<IBadgeConfiguration> OfModules(ClanModulesConfig modules) =>
        badgesConfig.Where(badge => badge.Module is not { } module || ClanModules.IsOn(module, modules));
}

public sealed class BadgeConfigData : IBadgeConfiguration
{
    readonly List<BadgeLevelData> levels = [];

    public string Id { get; init; } = "";

    public LocalizeKey Title { get; init; } = new();
    public LocalizeKey Description { get; init; } = new();
    public BadgeType BadgeType { get; init; }
    public bool ShouldSplitLevels { get; init; }
    public bool HasSynchronization { get; init; } = true;

    /// <summary>Without this one nobody can earn it.</summary>
    public ClanModuleKind? Module { get; init; }

    public int MaxLevel => levels.Count;
    public IReadOnlyList<IBadgeLevelConfiguration> Levels => levels;
    string IBadgeConfiguration.Title => Title;
    string IBadgeConfiguration.Description => Description;
    public IGameBadgeConfiguration AsGameBadge => new CoreBadge(this);
}
