/*
 * Sends one badge and its level through Tell, which gives only success or failure.
 */
namespace Vendral.Clans.Wire;

// The badges that a player shows to his clan.
public sealed partial class ServerConnection
{
    /// <summary>
    /// The badge id is not signed, so Send would not notice an empty one.
    /// </summary>
    public Task<AsyncResult> SendBadge(string playerId, string badgeId, int level) =>
        badgeId == ""
            ? Refuse()
            : Tell(
                "clan-user/send-badge",
                new()
                {
                    ["player_id"] = playerId,
                    ["badge_id"] = badgeId,
                    ["level"] = level,
                },
                ByPlayer(playerId)
            );
}
