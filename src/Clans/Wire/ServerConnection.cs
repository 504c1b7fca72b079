using System.Text.Json.Nodes;
using Vendral.GameCore.Features.GameServer;

namespace Vendral.Clans.Wire;

/// <summary>
/// The commands of the clan server, a file for each subject; this one has how they are signed and sent.
/// </summary>
/// <param name="playerKey">Asked at every request, since the game server may give the player a new one.</param>
public sealed partial class ServerConnection(string apiVersion, Func<string> playerKey)
{
    const string NoRequiredData = "No required data";

    /// <param name="fields">Those that are null are left out.</param>
    /// <param name="read">Answers null for a response that is not what it should be.</param>
    /// <param name="timeout">Seconds, in place of the usual ones.</param>
    /// <param name="changes">See <see cref="ServerCommand.Changes"/>.</param>
    Task<AsyncResult<T>> Send<T>(
        string path,
        JsonObject fields,
        Signature signature,
        Func<JsonNode, T?> read,
        int? timeout = null,
        bool changes = false
    )
        where T : class
    {
        if (signature.Ids?.Any(string.IsNullOrEmpty) == true)
            return ServerCommand.Refuse<T>(signature.IfMissing);
        var server = ServerSettings.Of("clan");
        var command = new ServerCommand(server.Address, path, fields)
        {
            Timeout = timeout,
            Changes = changes,
            RemembersKeys = server.RemembersKeys,
        };
        if (signature.Ids is { } ids)
            command.Sign(randKey =>
                string.Concat(ids) + randKey + (signature.IsPlayers ? playerKey() : "") + server.Secret
            );
        fields["os"] = CommonKeys.osName;
        fields["app_version"] = apiVersion;
        fields["rev"] = Device.Version;
        return command.Send(read);
    }

    /// <summary>For a change to which the server only says yes or no. A no is a failure without a message.</summary>
    /// <param name="member">Of the response, which holds the answer.</param>
    async Task<AsyncResult> Tell(
        string path,
        JsonObject fields,
        Signature signature,
        string member = "successful",
        int? timeout = null
    )
    {
        var answer = await Send(
            path,
            fields,
            signature,
            response => NetworkSuccessAnswer.Read(response, member),
            timeout,
            changes: true
        );
        return answer.Result == NetworkSuccessAnswer.NotSuccess ? AsyncResult.Failure(-1, null) : answer.Outcome;
    }

    static Task<AsyncResult> Refuse(string reason = NoRequiredData) => Task.FromResult(AsyncResult.Failure(-1, reason));

    /// <summary>Signed with the server's secret.</summary>
    static Signature BySecret(params string?[] ids) => new(ids, IsPlayers: false);

    /// <summary>Signed with the player's key, too.</summary>
    static Signature ByPlayer(params string?[] ids) => new(ids, IsPlayers: true);

    static Signature Unsigned => new(null, IsPlayers: false);

    /// <param name="Ids">What is signed. A command of which one is empty is not sent.</param>
    sealed record Signature(string?[]? Ids, bool IsPlayers, string IfMissing = NoRequiredData);
}

/// <summary>Codes with which the clan server refuses.</summary>
public static class ClanErrorCodes
{
    /// <summary>The game server may have given the player a new key.</summary>
    public const long BadSignature = 2;
    public const long NotAllowed = 3;

    /// <summary>In a chat: the player is no member any more.</summary>
    public const long NotInClan = 9;

    /// <summary>At a kick: the moderator has sent away as many as he may for now.</summary>
    public const long KickLimitReached = 9;

    /// <summary>Not from the server: nobody waits for this answer any more.</summary>
    public const long RequestAnswered = -303;

    /// <summary>There is no such badge, and there will be none.</summary>
    public const long UnknownBadge = 99;

    /// <summary>The clan is full or gone, or asks for a higher score.</summary>
    public const long CannotJoin = 10;
}

static class JsonLists
{
    /// <summary>The elements of an array or the values of an object, since the server sends lists as either; else null.</summary>
    public static List<T>? ListOf<T>(this JsonNode? node, Func<JsonNode?, T> read) =>
        node switch
        {
            JsonArray array => [.. array.Select(read)],
            JsonObject members => [.. members.Select(member => read(member.Value))],
            _ => null,
        };

    public static JsonArray ToArray(IEnumerable<string> texts) => [.. texts.Select(text => JsonValue.Create(text))];
}
