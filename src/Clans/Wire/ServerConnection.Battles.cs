using Vendral.GameCore.Features.GameServer;

namespace Vendral.Clans.Wire;

// The battle between clans.
public sealed partial class ServerConnection
{
    /// <param name="known">What was loaded of it before; the answer is written into it.</param>
    public Task<AsyncResult<Battle>> GetBattleInfo(long battleId, Battle? known = null) =>
        Send(
            "clan-user/battle-info",
            new() { ["battle_id"] = battleId },
            BySecret($"{battleId}"),
            answer =>
                known == null ? new Battle(answer.Get("battle"))
                : known.FromJson(answer.Get("battle")) ? known
                : null
        );

    /// <summary>The members of the player's clan who have won something in it.</summary>
    public Task<AsyncResult<List<ClanUser>>> GetBattleTopUsers(long battleId) =>
        Send(
            "clan-user/battle-top-users",
            new() { ["battle_id"] = battleId },
            BySecret($"{battleId}"),
            answer => answer.Get("users").ListOf(user => new ClanUser(user)) ?? []
        );

    /// <summary>Claims a member's own prize. No is an answer, too, and not a failure.</summary>
    public Task<AsyncResult<NetworkSuccessAnswer>> GrabBattleReward(string playerId, long battleId) =>
        Send(
            "clan-user/grab-battle-reward",
            new() { ["player_id"] = playerId, ["battle_id"] = battleId },
            ByPlayer(playerId, $"{battleId}"),
            answer => NetworkSuccessAnswer.Read(answer, "success"),
            changes: true
        );
}
