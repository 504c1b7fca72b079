using System.Text.Json.Nodes;

namespace Vendral.GameCore.Features.GameServer;

// What the game server answers about players. Each Read gives null for a response that lacks its main member, so that
// nonsense is a failure and not an empty list or a "no".

public sealed class NetworkSuccessAnswer
{
    public static readonly NetworkSuccessAnswer Success = new();
    public static readonly NetworkSuccessAnswer NotSuccess = new();

    NetworkSuccessAnswer() { }

    public bool IsSuccess => this == Success;

    public static NetworkSuccessAnswer? Read(JsonNode answer, string member) =>
        answer.Get(member).AsBool() is { } isSuccess ? (isSuccess ? Success : NotSuccess) : null;
}

public sealed record UpdatePlayerData(double Score, string RecalcId)
{
    public static UpdatePlayerData? Read(JsonNode answer) =>
        answer.Get("score").AsDouble() is { } score ? new(score, answer.Text("recalc_id")) : null;
}

public sealed record LeagueBoundaries(int LeagueType, int StartBound, int EndBound);

public sealed record LeagueResponse(
    List<ServerPlayer> PlayersList,
    long LeagueNum,
    int LeagueType,
    long NextRecalcTime,
    List<int> FlagsDelta,
    List<LeagueBoundaries> LeagueBoundaries
)
{
    public static LeagueResponse Read(JsonNode answer, List<ServerPlayer> players) =>
        new(
            players,
            answer.Long("league_num"),
            answer.Int("league_type"),
            answer.Long("next_recalc_time"),
            [.. (answer.Get("flags_delta") as JsonArray ?? []).Select(delta => delta.AsInt() ?? 0)],
            [
                .. (answer.Get("leagues_boundaries") as JsonArray ?? []).Select(bounds => new LeagueBoundaries(
                    bounds.Int("type"),
                    bounds.Int("start_bound"),
                    bounds.Int("end_bound")
                )),
            ]
        );
}

/// <summary>A page of the best players.</summary>
/// <param name="LocalUserInfo">The entry of the player who asked.</param>
public sealed record UserTopResponse(List<UserTopInfo> PlayersList, UserTopInfo? LocalUserInfo)
{
    public static UserTopResponse? Read(JsonNode answer) =>
        answer.Get("top") is JsonArray top
            ? new(
                [.. top.Select(UserTopInfo.Read)],
                answer.Get("player_stat") is { } own ? UserTopInfo.Read(own) : null
            )
            : null;
}

/// <param name="Place">From 1; 0 for one who has none.</param>
public sealed record UserTopInfo(string PlayerId, long Place, double Score)
{
    /// <summary>Null until it is loaded.</summary>
    public IPlayerProfile? Profile { get; private set; }

    public static UserTopInfo Read(JsonNode? entry) =>
        new(entry.Text("player_id"), entry.Long("place"), entry.Double("score"));

    public void SetProfile(IPlayerProfile? profile) => Profile = profile;
}
