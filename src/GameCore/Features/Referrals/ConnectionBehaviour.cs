using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Referrals;

/// <summary>The commands of the referral server.</summary>
sealed class ConnectionBehaviour(ISessionInfoProvider sessionInfo)
{
    const string ServerName = "referral";

    static ServerSettings Server => ServerSettings.Of(ServerName);

    public Task<AsyncResult<string>> GetLink(string playerId) =>
        new ServerCommand(Server.Address, "player/get-link", new() { ["player_id"] = playerId }) { IsGet = true }.Send(
            response => ServerCommand.IfAny(response.Text("link"))
        );

    public Task<AsyncResult<RewardInformation>> GetRewardList(string playerId) =>
        Signed("player/get-reward-list", new() { ["player_id"] = playerId }, playerId).Send(RewardInformation.Read);

    /// <summary>Its answer is worth crystals, so it is believed only with the server's signature.</summary>
    public async Task<AsyncResult<RewardTakeAnswer>> TakeReward(string playerId, string installationId)
    {
        var fields = new JsonObject
        {
            ["player_id"] = playerId,
            ["ids[0]"] = installationId,
            ["os"] = CommonKeys.osName,
            ["rev"] = Device.Version,
            ["session_id"] = sessionInfo.SessionId,
        };
        var command = Signed("player/take-reward-for-list", fields, installationId + playerId, changes: true);
        command.Headers["x-session-id"] = sessionInfo.SessionId;
        var signedStart = fields.Text("rand_key") + ServerSettings.CheckWordOf(ServerName) + playerId;
        var answer = await command.Send(response => response);
        if (!answer.Success)
            return new(answer.ErrorCodeOrDefault, answer.ErrorMessage);
        var taken = RewardTakeAnswer.Read(answer.Result);
        var expected = Security.GetMD5Hash($"{signedStart}{taken.RewardCount}{Server.Secret}", MD5Format.Lower);
        return expected.Equals(answer.Result.Text("out_key"), StringComparison.OrdinalIgnoreCase)
            ? new(taken)
            : new(-1, "Parse server answer error");
    }

    static ServerCommand Signed(string path, JsonObject fields, string signed, bool changes = false)
    {
        var command = new ServerCommand(Server.Address, path, fields)
        {
            Changes = changes,
            RemembersKeys = Server.RemembersKeys,
        };
        command.Sign(randKey => randKey + signed + Server.Secret);
        return command;
    }
}
