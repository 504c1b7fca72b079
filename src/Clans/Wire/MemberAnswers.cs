using System.Text.Json.Nodes;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Wire;

// What the clan server answers about one player.

public enum UserStatus
{
    /// <summary>Also while he only asks to join.</summary>
    InClan,
    Kicked,
    Left,
    NoClan,
    ClanDisbanded,
}

/// <summary>How a player stands to his clan, or to the last one that he had.</summary>
public sealed record ClanUserAnswer(UserStatus Status)
{
    public ClanUser? User { get; init; }
    public string? ClanTitle { get; init; }
    public string? KickerId { get; init; }
    public Icon? ClanIcon { get; init; }

    public static ClanUserAnswer? Read(JsonNode answer) =>
        (UserStatus?)answer.Get("state").AsInt() switch
        {
            null => null,
            UserStatus.InClan => answer.Get("clan_user") is JsonObject user
                ? new(UserStatus.InClan) { User = new(user) }
                : null,
            UserStatus.Left => new(UserStatus.Left) { ClanTitle = answer.Text("clan_title") },
            (UserStatus.Kicked or UserStatus.ClanDisbanded) and var status => new(status)
            {
                ClanTitle = answer.Text("clan_title"),
                KickerId = answer.Text("kicked_by"),
                ClanIcon = Icon.Build(answer.Get("clan_icon")),
            },
            _ => new(UserStatus.NoClan),
        };
}

/// <summary>What is new for a member.</summary>
public sealed class PlayerMainInfo(JsonNode answer)
{
    /// <summary>The id of the newest item that he has read in the clan's chat.</summary>
    public long LastEntry { get; } = answer.Long("last_entry");
    public long Unread { get; } = answer.Long("unread");
    public long GlobalChatUnread { get; } = answer.Long("unread_chat_count");
    public long DonationsAmount { get; } = answer.Long("amount_donations");

    /// <summary>In unix seconds; -1 for none.</summary>
    public long NextBattleTime { get; } = answer.Long("next_battle_time", -1);
    public bool HaveBattle { get; } = answer.Bool("have_battle");
    public IReadOnlyList<long> GivenResources { get; } =
        answer.Get("given_resources").ListOf(id => id.AsLong() ?? 0) ?? [];
    public IReadOnlyList<GamePerk> ActivePerks { get; } = GamePerk.ReadAll(answer) ?? [];
    public ClanTop ClanTop { get; } = new(answer.Get("top").Long("date_reward"), answer.Get("top").Int("place_reward"));

    /// <summary>For the clan's events to read.</summary>
    public JsonNode? Events { get; } = answer.Get("events");
}

public readonly record struct ClanTop(long RewardDate, int RewardPlace);

public sealed record UpdateScoreAnswer(bool ScoreUpdated, double ClanScore)
{
    public static UpdateScoreAnswer? Read(JsonNode answer) =>
        answer.Get("score_updated").AsBool() is { } isUpdated ? new(isUpdated, answer.Double("clan_score")) : null;
}

/// <summary>The clans of some players.</summary>
public sealed class PlayersClanDataUnion(JsonNode? answer)
{
    readonly List<ClanData> clansData =
        answer
            .Get("clans")
            .ListOf(clan => new ClanData(clan.Text("clan_id"), clan.Text("title"), Icon.Build(clan.Get("icon"))))
        ?? [];
    readonly JsonNode? indexByPlayerId = answer.Get("relations");

    /// <summary>Null for a player without a clan.</summary>
    public ClanData? GetClanDataByPlayerId(string playerId) =>
        clansData.ElementAtOrDefault(indexByPlayerId.Int(playerId, -1));
}

public sealed record ClanData(string Id, string Title, Icon Icon);
