using System.Text.Json;
using System.Text.Json.Serialization;
using Vendral.GameCore.Features.PVPArena;

namespace Vendral.Game.Data;

/// <summary>The leagues of the arena. A file that says no more has one without energy, rewards and badges.</summary>
public sealed class ArenaConfig : IPVPArenaConfiguration
{
    [JsonPropertyName("leagues")]
    public List<ArenaLeagueData> LeaguesData { get; set; } = [];
    public int? LeagueToGetBadge { get; set; }
    public bool TopLeagueBadgeEnabled { get; set; }
    public bool RewardForVictories { get; set; }
    public bool RewardForLeagueProgression { get; set; }
    public int? VictoriesToGetReward { get; set; }
    public List<BaseReward?> VictoryRewards { get; set; } = [];
    public bool WinChestTimerEnabled { get; set; }
    public long WinChestResetTime { get; set; } = long.MaxValue;
    public long OfflineBattlesAlertInterval { get; set; } = long.MaxValue;
    public bool BattleHistoryEnabled { get; set; }
    public bool InfiniteEnergy { get; set; } = true;
    public int AdEnergyRestoreCount { get; set; }
    public int HardCurrencyEnergyRestoreCount { get; set; }
    public int RealPurchaseEnergyRestoreCount { get; set; }
    public bool UseAdMaxEnergyRestore { get; set; }
    public bool UseHardCurrencyMaxEnergyRestore { get; set; }
    public bool UseRealPurchaseMaxEnergyRestore { get; set; }

    /// <summary>Crystals for the first purchase of a day, the second, and so on to the last that the server allows.</summary>
    public List<double> EnergyPrices { get; set; } = [];

    /// <summary>Energy for money.</summary>
    public ShopItemData? EnergyItem { get; set; }

    /// <summary>After a win the player reads what it added: at the end of the last league that is less than a win gives.</summary>
    public bool TellsAddedPoints { get; set; }

    [JsonIgnore]
    public int LeagueCount => LeaguesData.Count;

    IReadOnlyList<IPVPArenaLeagueConfiguration> IPVPArenaConfiguration.Leagues => LeaguesData;

    /// <summary>The league of this number, or the last one.</summary>
    public ArenaLeagueData GetLeague(int league) => LeaguesData.Find(l => l.League == league) ?? LeaguesData[^1];

    /// <summary>The league of a player with these points.</summary>
    public ArenaLeagueData GetLeagueOf(int points) => LeaguesData.Find(l => l.Points > points) ?? LeaguesData[^1];

    IPVPArenaLeagueConfiguration IPVPArenaConfiguration.GetLeague(int league) => GetLeague(league);
}

public sealed class ArenaLeagueData : IPVPArenaLeagueConfiguration
{
    public int League { get; set; }

    /// <summary>Where the league ends.</summary>
    public int Points { get; set; }
    public int WinPoints { get; set; }

    /// <summary>Taken for a defeat.</summary>
    public int LosePoints { get; set; }

    /// <summary>For reaching it, where leagues pay.</summary>
    public List<BaseReward?> Rewards { get; set; } = [];

    IEnumerable<string> IPVPArenaLeagueConfiguration.RewardsJson =>
        Rewards.OfType<BaseReward>().Select(reward => JsonSerializer.Serialize(reward, ConfigSettings.Shared));
}
