using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.GameServer;

/// <summary>Asked anew for every request.</summary>
public interface IConnectionDataProvider
{
    string Server { get; }
    string Secret { get; }

    /// <inheritdoc cref="ServerSettings.RemembersKeys"/>
    bool RemembersKeys { get; }
    string SessionId { get; }
}

/// <summary>Signs a command of the game server, sends it and has its answer read.</summary>
public sealed class ConnectionBehaviour(IConnectionDataProvider connection)
{
    /// <param name="fields">Those that are null are left out.</param>
    /// <param name="signed">What the command signs, between a random key and the server's secret; null signs nothing.</param>
    /// <param name="read">Answers null for a response that is not what it should be.</param>
    /// <param name="timeout">Seconds, in place of the usual ones.</param>
    /// <param name="changes">See <see cref="ServerCommand.Changes"/>.</param>
    public Task<AsyncResult<T>> Send<T>(
        string command,
        JsonObject fields,
        string? signed,
        Func<JsonNode, T?> read,
        int? timeout = null,
        bool changes = false
    )
        where T : class
    {
        var request = new ServerCommand(connection.Server, command, fields)
        {
            Timeout = timeout,
            Changes = changes,
            RemembersKeys = connection.RemembersKeys,
            Headers = { ["x-session-id"] = connection.SessionId },
        };
        if (signed != null)
            request.Sign(randKey => randKey + signed + connection.Secret);
        fields["os"] = CommonKeys.osName;
        fields["rev"] = Device.Version;
        fields["session_id"] = connection.SessionId;
        return request.Send(read);
    }
}
