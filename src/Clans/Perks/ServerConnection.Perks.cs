using Vendral.Clans.Perks;

namespace Vendral.Clans.Wire;

// The perks that a clan raises with the points of its members' wins.
public sealed partial class ServerConnection
{
    /// <summary>Answers all raised perks.</summary>
    public Task<AsyncResult<List<GamePerk>>> LevelUpPerk(string playerId, long perkId) =>
        Send(
            "clan/spend-perk",
            new() { ["player_id"] = playerId, ["perk_id"] = perkId },
            ByPlayer(playerId, perkId < 0 ? null : $"{perkId}"),
            GamePerk.ReadAll,
            changes: true
        );

    public Task<AsyncResult<GetPerksAndSpheresAnswer>> GetPerksAndSpheres(string playerId) =>
        Send(
            "clan/get-perks",
            new() { ["player_id"] = playerId },
            ByPlayer(playerId),
            answer => new GetPerksAndSpheresAnswer(answer)
        );

    public Task<AsyncResult> ResetPerks(string playerId) =>
        Tell("clan/reset-perks", new() { ["player_id"] = playerId }, ByPlayer(playerId));

    /// <summary>Those of each player's clan.</summary>
    public async Task<AsyncResult<List<PlayerPerkInfo>>> GetUserPerksInfo(IReadOnlyCollection<string> playerIds) =>
        playerIds.Count == 0
            ? new([])
            : await Send(
                "clan-user/perk-list",
                new() { ["player_ids"] = JsonLists.ToArray(playerIds) },
                Unsigned,
                answer =>
                    answer
                        .Get("players")
                        .ListOf(player => new PlayerPerkInfo(player.Text("player_id"), GamePerk.ReadAll(player) ?? []))
            );
}

public sealed record PlayerPerkInfo(string PlayerId, IReadOnlyList<GamePerk> ActivePerks);
