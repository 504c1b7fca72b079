using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.PVPArena;

/// <summary>The rules of the game's arena. Leagues are counted from 1, and times are seconds of play time.</summary>
public interface IPVPArenaConfiguration
{
    IReadOnlyList<IPVPArenaLeagueConfiguration> Leagues { get; }
    int LeagueCount { get; }

    /// <summary>Who ends a season in this league or a higher one gets its badge.</summary>
    int? LeagueToGetBadge { get; }
    bool TopLeagueBadgeEnabled { get; }

    /// <summary>The chest is earned by victories; otherwise the server says when there is one.</summary>
    bool RewardForVictories { get; }

    /// <summary>Each league but the first pays once in a season.</summary>
    bool RewardForLeagueProgression { get; }
    int? VictoriesToGetReward { get; }
    bool InfiniteEnergy { get; }

    /// <summary>After a chest, victories in that league do not count for <see cref="WinChestResetTime"/>.</summary>
    bool WinChestTimerEnabled { get; }
    long WinChestResetTime { get; }
    long OfflineBattlesAlertInterval { get; }
    bool BattleHistoryEnabled { get; }
    int AdEnergyRestoreCount { get; }
    int HardCurrencyEnergyRestoreCount { get; }
    int RealPurchaseEnergyRestoreCount { get; }

    /// <summary>All energy in place of the count, as the next two.</summary>
    bool UseAdMaxEnergyRestore { get; }
    bool UseHardCurrencyMaxEnergyRestore { get; }
    bool UseRealPurchaseMaxEnergyRestore { get; }

    IPVPArenaLeagueConfiguration GetLeague(int league);

    /// <summary>Where a league begins.</summary>
    sealed int FloorOf(int league) => league > 1 ? GetLeague(league - 1).Points : 0;

    /// <summary>How far these points are through a league; 0 in one that has no length.</summary>
    sealed float ShareOf(int league, float points) =>
        GetLeague(league).Points - FloorOf(league) is > 0 and var length
            ? Math.Clamp((points - FloorOf(league)) / length, 0, 1)
            : 0;
}

public interface IPVPArenaLeagueConfiguration
{
    int League { get; }

    /// <summary>Where it ends.</summary>
    int Points { get; }

    /// <summary>What reaching it pays, each as the game's own files write a reward.</summary>
    IEnumerable<string> RewardsJson { get; }
}

public interface IPVPArenaViewConfiguration
{
    IEnumerable<IPVPArenaLeagueViewConfiguration> LeagueViewConfigurations { get; }
    IEnumerable<IPVPArenaSeasonViewConfiguration> SeasonViewConfigurations { get; }
    AddressableSprite PointsIcon { get; }

    /// <summary>Of the energy.</summary>
    AddressableSprite BattleIcon { get; }

    /// <summary>On the leagues that the player has still to reach.</summary>
    AddressableSprite CardLockIcon { get; }

    IPVPArenaLeagueViewConfiguration GetLeagueViewConfiguration(int league);
    IPVPArenaSeasonViewConfiguration? GetSeasonViewConfiguration(string season);

    sealed AddressableSprite IconOf(int league) => GetLeagueViewConfiguration(league).IconSprite;

    sealed AddressableSprite? PictureOf(int season) => GetSeasonViewConfiguration($"{season}")?.Sprite;
}

public interface IPVPArenaLeagueViewConfiguration
{
    int League { get; }
    AddressableSprite IconSprite { get; }

    /// <summary>The chest that victories earn in it.</summary>
    AddressableSprite RewardSprite { get; }
    AddressableSprite LeagueRiseRewardSprite { get; }
    Colour BgColor { get; }
    Colour MainColor { get; }
}

public interface IPVPArenaSeasonViewConfiguration
{
    string Season { get; }
    AddressableSprite Sprite { get; }
}
