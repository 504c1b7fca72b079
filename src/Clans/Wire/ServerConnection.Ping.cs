/*
 * Asks the server to nudge one member in another's name, and gives a plain refusal a message.
 */
using static Vendral.GameCore.Core.ServerCommand;

namespace Vendral.Clans.Wire;

// Nudging another member.
public sealed partial class ServerConnection
{
    public async Task<AsyncResult> PingPlayer(PingToSend ping)
    {
        // The clan's id is not signed, so Send would not notice that it is empty.
        if (ping.ClanId == "")
            return await Refuse();
        var answer = await Tell(
            "clan-user/ping",
            new()
            {
                ["receiver_id"] = ping.PlayerId,
                ["player_id"] = ping.SenderId,
                ["clan_id"] = ping.ClanId,
                ["receiver_nick"] = IfAny(ping.PlayerNick),
                ["sender_nick"] = IfAny(ping.SenderNick),
            },
            BySecret(ping.SenderId, ping.PlayerId),
            "ping_sent"
        );
        // Tell reports a no as -1 without a message; only that case gets this text, and other
        // failures pass unchanged.
        return answer is { ErrorCode: -1, ErrorMessage: null } ? AsyncResult.Failure(-1, "Ping failed") : answer;
    }
}

/// <param name="PlayerId">Who is pinged.</param>
public sealed record PingToSend(string PlayerId, string SenderId, string ClanId, string PlayerNick, string SenderNick);
