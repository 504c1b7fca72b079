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

    public IBadgeConfigurationRepository? PlayerBadgesConfig => null;

    public void LeagueTakeReward(int playerLeague) => throw Missing();
}
