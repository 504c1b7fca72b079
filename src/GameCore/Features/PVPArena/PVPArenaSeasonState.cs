using System.Text.Json.Serialization;
using Vendral.GameCore.Features.GameServer;

namespace Vendral.GameCore.Features.PVPArena;

public interface IPVPArenaSeasonState
{
    int SeasonId { get; }
    int CurrentLeague { get; }
    int VictoryCount { get; }
    int MaxPoints { get; }
    IReadOnlyDictionary<int, long> WinChestEndTimeByLeague { get; }
    IReadOnlyList<int> PendingLeagueRewards { get; }
    IReadOnlyList<int> ReceivedLeagueRewards { get; }
}

/// <summary>What the save remembers of this season, and the server does not.</summary>
public sealed class PVPArenaSeasonState : IPVPArenaSeasonState
{
    [JsonInclude, JsonPropertyName("pending_rewards")]
    List<int> pendingLeagueRewards = [];

    [JsonInclude, JsonPropertyName("received_rewards")]
    List<int> receivedLeagueRewards = [];

    [JsonInclude, JsonPropertyName("win_chest_end_time_by_league")]
    Dictionary<int, long> winChestEndTimeByLeague = [];

    public PVPArenaSeasonState() { }

    /// <param name="rewarded">What was won and taken in it counts on.</param>
    public PVPArenaSeasonState(PVPArenaSeasonState rewarded)
    {
        (pendingLeagueRewards, receivedLeagueRewards) = (rewarded.pendingLeagueRewards, rewarded.receivedLeagueRewards);
        winChestEndTimeByLeague = rewarded.winChestEndTimeByLeague;
        VictoryCount = rewarded.VictoryCount;
    }

    [JsonPropertyName("season_id")]
    public int SeasonId { get; set; }

    [JsonPropertyName("end_time")]
    public long EndTime { get; set; }

    /// <summary>The play time up to which the rewards are those of one season, however often a clock shows others.</summary>
    [JsonPropertyName("paid_till"), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public long? PaidTill { get; set; }

    /// <summary>They were won in an earlier season, which is not yet over in play time.</summary>
    [JsonPropertyName("paid_earlier"), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)]
    public bool IsPaidEarlier { get; set; }

    [JsonPropertyName("current_league")]
    public int CurrentLeague { get; set; }

    [JsonPropertyName("current_points")]
    public int CurrentPoints { get; set; }

    [JsonPropertyName("victories")]
    public int VictoryCount { get; set; }

    [JsonPropertyName("max_points")]
    public int MaxPoints { get; set; }

    [JsonPropertyName("end_alert_shown")]
    public bool EndAlertShown { get; set; }

    /// <summary>The one that the player was last told of.</summary>
    [JsonPropertyName("current_shown_league"), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public int? CurrentShownLeague { get; set; }

    [JsonPropertyName("current_shown_points")]
    public int CurrentShownPoints { get; set; }

    [JsonPropertyName("offline_battles"), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public PVPArenaOfflineState? OfflineBattles { get; set; }

    /// <summary>Until the player has seen its alert. Outlasts the season, as the next one does.</summary>
    [JsonPropertyName("ended_season"), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public EndedSeason? EndedSeason { get; set; }

    /// <summary>Paid for, and not yet confirmed by the server.</summary>
    [JsonPropertyName("owed_energy"), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public List<OwedEnergy>? OwedEnergy { get; set; }

    [JsonIgnore]
    public long RecentOfflineBattlesAlertTime { get; set; }

    [JsonIgnore]
    public IReadOnlyList<int> PendingLeagueRewards => pendingLeagueRewards;

    [JsonIgnore]
    public IReadOnlyList<int> ReceivedLeagueRewards => receivedLeagueRewards;

    /// <summary>In play time.</summary>
    [JsonIgnore]
    public IReadOnlyDictionary<int, long> WinChestEndTimeByLeague => winChestEndTimeByLeague;

    public void AddVictory() => VictoryCount++;

    public void SetLeagueTime(int league, long time) => winChestEndTimeByLeague[league] = time;

    public void ExchangeVictoriesForReward(int amount) => VictoryCount = Math.Max(0, VictoryCount - amount);

    public void AddAvailableRewardForLeague(int league) => pendingLeagueRewards.Add(league);

    public void TakeRewardForLeague(int league)
    {
        pendingLeagueRewards.Remove(league);
        receivedLeagueRewards.Add(league);
    }
}

/// <param name="League">The player's, at its end.</param>
public sealed record EndedSeason(
    [property: JsonPropertyName("season")] int Season,
    [property: JsonPropertyName("league")] int League
);

public sealed record OwedEnergy(
    [property: JsonPropertyName("id")] string Id,
    [property: JsonPropertyName("source")] PVPArenaEnergyPurchaseSource Source
);
