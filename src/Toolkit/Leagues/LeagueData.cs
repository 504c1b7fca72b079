using System.Text.Json.Nodes;
using Vendral.GameCore.Features.GameServer;

namespace Vendral.Toolkit.Leagues;

/// <summary>The settings of leagues in which small groups of players compete. The arena's leagues are not these.</summary>
public sealed class LeagueData(JsonNode? json)
{
    public bool Enabled { get; } = json.Bool("enabled");
    public long InvalidateInterval { get; } = json.Long("invalidate_interval");
    public long FirstRewardDelay { get; } = json.Long("first_reward_delay");
    public long OngoingRewardDelay { get; } = json.Long("ongoing_reward_delay");
    public int PlayerCountInLeague { get; } = json.Int("league_player_count");

    /// <summary>They fill up a league that has too few.</summary>
    public IReadOnlyList<ServerPlayer> FakePlayers { get; } =
    [.. (json.Get("league_fake_players") as JsonArray ?? []).Select(player => new ServerPlayer().Read(player))];
}
