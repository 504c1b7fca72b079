using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.GameServer;

/// <summary>Asked anew for every request.</summary>
public interface IConnectionDataProvider
{
    string Server { get; }
    string Secret { get; }
    string SessionId { get; }
}

/// <summary>Signs a command of the game server, sends it and has its answer read.</summary>
public sealed class ConnectionBehaviour(IConnectionDataProvider connection)
{
    /// <param name="fields">Those that are null are left out.</param>
    /// <param name="signed">What the command signs, between a random key and the server's secret; null signs nothing.</param>
    /// <param name="read">Answers null for a response that is not what it should be.</param>
    /// <param name="timeout">Seconds, in place of the usual ones.</param>
    public async Task<AsyncResult<T>> Send<T>(
        string command,
        JsonObject fields,
        string? signed,
        Func<JsonNode, T?> read,
        int? timeout = null
    )
        where T : class
    {
        if (!IsPrivate(connection.Server))
            return AsyncResult<T>.Failure(-1, "The address of the game server must begin with https.");
        var answer = default(AsyncResult<T>);
        FailBlock onFail = (code, message) => answer = AsyncResult<T>.Failure(code, message);
        var converter = new Converter<T>(read, model => answer = new(model), onFail);
        var request = new NetworkApiRequest($"{connection.Server}/{command}", null, converter.Convert, onFail);
        request.RequestTimeout = timeout ?? request.RequestTimeout;
        foreach (var (key, value) in fields)
            request.AddRequestValue(key, value);
        if (signed != null)
        {
            var randKey = Security.GetRandKey();
            request.AddRequestValue("rand_key", randKey);
            request.AddRequestValue("key", Security.GetMD5Hash(randKey + signed + connection.Secret, MD5Format.Lower));
        }
        request.AddRequestValue("os", CommonKeys.osName);
        request.AddRequestValue("rev", Device.Version);
        request.AddRequestValue("session_id", connection.SessionId);
        request.AddHeader("x-session-id", connection.SessionId);
        await request.Start();
        return answer;
    }

    /// <summary>A player's key travels in an answer, so it may not cross a network in the clear.</summary>
    static bool IsPrivate(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri)
        && (
            uri.Scheme == Uri.UriSchemeHttps || uri.IsLoopback || uri.Host.EndsWith(".local", StringComparison.Ordinal)
        );

    sealed class Converter<T>(Func<JsonNode, T?> read, Block<T> onConvert, FailBlock onFail)
        : DataConverter<T>(onConvert, onFail)
        where T : class
    {
        protected override bool Convert(ref T? instance, JsonNode data) => (instance = read(data)) != null;
    }
}
