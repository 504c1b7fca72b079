using Vendral.GameCore.Core;

namespace Vendral.Game.App;

// Leagues, and the badges that a player wins.
public sealed partial class GameAdapter
{
    public ActiveBadge? ActiveBadge
    {
        get => Player.ActiveBadge;
        set => Player.ActiveBadge = value;
    }

    public IEnumerable<PlayerBadge> UnlockedBadges
    {
        get => Player.UnlockedBadges;
        set => Player.UnlockedBadges = [.. value];
    }

    public IBadgeConfigurationRepository? PlayerBadgesConfig => null;

    public void LeagueTakeReward(int playerLeague) => throw Missing();
}
