using Vendral.Clans.Wire;

namespace Vendral.Clans.Core;

public sealed partial class ClanCore
{
    /// <summary>
    /// Lets in who asks to join, or turns him down. The server's commands for it also promote and kick a member, which he
    /// is once another moderator has let him in: so this asks first who still waits.
    /// </summary>
    public async Task<AsyncResult> AnswerRequest(string playerId, bool isAccepted)
    {
        var incoming = await GetIncomingPlayers();
        if (incoming.Result is not { } waiting)
            return incoming.Outcome;
        if (!waiting.Exists(user => user.Id == playerId))
        {
            // what is known of the clan is as old as the request
            await Validate();
            return AsyncResult.Failure(ClanErrorCodes.RequestAnswered, "Another moderator has answered");
        }
        return await (isAccepted ? PromotePlayer(playerId) : KickFromClan(playerId));
    }
}
