/*
 * Holds a player's league standing, with IState as the view that cannot assign its values. ToJson
 * and FromJson share four keys and must change together; what they leave out stays as it was when
 * a save is loaded.
 */
using System.Text.Json.Nodes;
using Vendral.GameCore.Features.GameServer;

namespace Vendral.Toolkit.Leagues;

/// <summary>Where the player stands in his league.</summary>
public interface IState
{
    long LeagueNumber { get; }
    long OldRewardTime { get; }
    long RewardTime { get; }
    int RewardTakenCount { get; }
    int LeagueType { get; }
    List<ServerPlayer> PlayersList { get; }
    bool IsLeaguesActivated { get; }
    List<int> FlagsDelta { get; }
    List<LeagueBoundaries> LeagueBoundaries { get; }
}

/// <summary>Only the rewards and the activation are saved; the rest is the server's to tell.</summary>
public sealed class State : IState
{
    /// <summary>
    /// A field, so that ToJson and FromJson handle the PLong itself while the property shows a
    /// long.
    /// </summary>
    PLong oldRewardTime;
    PLong rewardTime;

    public long LastUpdateTime { get; set; }
    public long LeagueNumber { get; set; }
    public long OldRewardTime
    {
        get => oldRewardTime;
        set => oldRewardTime = value;
    }
    public long RewardTime
    {
        get => rewardTime;
        set => rewardTime = value;
    }
    public int RewardTakenCount { get; set; }
    public int LeagueType { get; set; }
    /// <summary>
    /// The list cannot be replaced, only filled in place, and IState hands out this same list.
    /// </summary>
    public List<ServerPlayer> PlayersList { get; } = [];
    public bool IsLeaguesActivated { get; set; }
    public List<int> FlagsDelta { get; } = [];
    public List<LeagueBoundaries> LeagueBoundaries { get; } = [];

    public JsonObject ToJson() =>
        new()
        {
            ["rwrdTk"] = RewardTakenCount,
            ["orwdTm"] = oldRewardTime.ToString(),
            ["rwrdTm"] = rewardTime.ToString(),
            ["ileagact"] = IsLeaguesActivated,
        };

    /// <summary>What is no object changes nothing.</summary>
    public void FromJson(JsonNode? node)
    {
        if (node is not JsonObject)
            return;
        // An object sets all four values, so a key that it lacks overwrites the present value with
        // what the reader gives for a missing one.
        RewardTakenCount = node.Int("rwrdTk");
        oldRewardTime = node.Get("orwdTm").GetPLongOrDefault();
        rewardTime = node.Get("rwrdTm").GetPLongOrDefault();
        IsLeaguesActivated = node.Bool("ileagact");
    }
}
