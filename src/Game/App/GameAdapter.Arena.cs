using Vendral.Clans.Badges;
using Vendral.GameCore.Core;

namespace Vendral.Game.App;

// Leagues, and the badges that a player wins.
public sealed partial class GameAdapter
{
    public ActiveBadge? ActiveBadge
    {
        get => Player.ActiveBadge;
        set => playerManager.SetActiveBadge(value);
    }

    public IEnumerable<PlayerBadge> UnlockedBadges
    {
        get => Player.UnlockedBadges;
        set => playerManager.SetUnlockedBadges(value);
    }

    /// <summary>Those of the arena; the clans have the others.</summary>
    public IBadgeConfigurationRepository? PlayerBadgesConfig => field ??= CoreBadgesConfig.Read("arena");

    public void LeagueTakeReward(int playerLeague) => throw Missing();
}
