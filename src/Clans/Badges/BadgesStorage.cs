using Vendral.Clans.Core;
using Vendral.GameCore;

namespace Vendral.Clans.Badges;

/// <summary>The badges of one owner, with what each is called and looks like.</summary>
public abstract class BadgesStorage(ClanCore core) : ClanModule
{
    readonly List<IGameBadgeConfiguration> gameBadges = [];

    /// <summary>The owner has gained or lost one, or wears another.</summary>
    public event Block? OnBadgesUpdate;

    /// <summary>All that there are, in the order of their files.</summary>
    public IReadOnlyList<IGameBadgeConfiguration> GameBadges => gameBadges;
    public CoreBadgeDataContainer BadgeDataContainer { get; } = new();

    /// <summary>Those of which the owner has at least some progress.</summary>
    public abstract IEnumerable<IBadge> BadgeList { get; }

    /// <summary>Only a subscriber wears one.</summary>
    public bool CanSetActiveBadge => core.Game.HasSubscription;

    protected ClanCore Core => core;

    public IGameBadgeConfiguration? FindGameBadgeById(string? id) => gameBadges.Find(badge => badge.Id == id);

    public IBadge? FindBadgeById(string? id) => BadgeList.FirstOrDefault(badge => badge.Id == id);

    /// <summary>What has to be done for a level, or for the last known one. Empty for an unknown badge.</summary>
    public string GetLocalizedDescription(string id, int level)
    {
        if (FindGameBadgeById(id) is not { } badge)
            return "";
        if (!double.IsFinite(badge.GetUpgradeValue(level - 1)))
            level = badge.MaxLevel;
        var (value, unit) = (badge.GetUpgradeValue(level - 1), BadgeDataContainer.GetValueUnitKey(id, level));
        var amount = unit.Length > 0 ? VNGC.Localization.Get(unit, (long)value) : $"{value}";
        return VNGC.Localization.Get(BadgeDataContainer.GetDescriptionKey(id), [amount]);
    }

    public void UpdateBadges() => OnBadgesUpdate.SafeInvoke();

    protected void AddConfig(IEnumerable<IBadgeConfiguration> badges)
    {
        foreach (var badge in badges)
        {
            BadgeDataContainer.AddConfig(badge);
            gameBadges.Add(badge.AsGameBadge);
        }
    }
}

public static class BadgeStorages
{
    extension(State state)
    {
        /// <summary>Null in a game without badges.</summary>
        public PlayerBadgesStorage? PlayerBadgesStorage => state.ClanModules.Get<PlayerBadgesStorage>();

        /// <inheritdoc cref="get_PlayerBadgesStorage"/>
        public ClanBadgesStorage? ClanBadgesStorage => state.ClanModules.Get<ClanBadgesStorage>();
    }
}
