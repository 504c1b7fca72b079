using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.GameServer;

/// <summary>The commands of the game server. None is repeated by itself.</summary>
public sealed class ServerConnection(ISessionInfoProvider sessionInfo)
{
    /// <summary>Writes the id and the private key that the server gives him into the player.</summary>
    public async Task<AsyncResult> CreatePlayer(LocalPlayer player)
    {
        var answer = await Send("player/create", signed: "");
        if (!answer.Success)
            return new(answer.ErrorCode, answer.ErrorMessage);
        var (id, key) = (answer.Result.Text("player_id"), answer.Result.Text("privk"));
        if (id.Length == 0 || key.Length == 0)
            return AsyncResult.Failure(-1, "Parse server answer error");
        (player.Id, player.PrivateKey) = (id, key);
        return default;
    }

    /// <param name="signed">What the command signs, between a random key and the server's secret.</param>
    async Task<AsyncResult<JsonNode>> Send(string command, string signed)
    {
        var server = ServerSettings.Of("game");
        var randKey = Security.GetRandKey();
        var fields = new JsonObject
        {
            ["rand_key"] = randKey,
            ["key"] = Security.GetMD5Hash(randKey + signed + server.Secret, MD5Format.Lower),
            ["os"] = CommonKeys.osName,
            ["rev"] = Device.Version,
            ["session_id"] = sessionInfo.SessionId,
        };
        var answer = default(AsyncResult<JsonNode>);
        var request = new NetworkApiRequest(
            $"{server.Address}/{command}",
            fields,
            response => answer = new(response),
            (code, message) => answer = AsyncResult<JsonNode>.Failure(code, message)
        );
        request.AddHeader("x-session-id", sessionInfo.SessionId);
        await request.Start();
        return answer;
    }
}
