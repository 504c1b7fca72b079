using System.Net;
using System.Net.Http.Headers;
using System.Text;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;

namespace Vendral.Server;

/// <summary>What the servers inside the program need to know.</summary>
/// <param name="Secret">The secret that a server shares with the game, by the server's name. Asked by whoever sends a request.</param>
/// <param name="File">Where they keep what they know; null keeps it in memory.</param>
/// <param name="ReadLeagues">Asked on another thread, when they are first needed.</param>
public sealed record ServerSetup(Func<string, string> Secret, string? File, Func<IReadOnlyList<League>> ReadLeagues)
{
    /// <summary>Where each league of the arena ends, and what battles in it give and take.</summary>
    public IReadOnlyList<League> Leagues => field ??= ReadLeagues();
    public TimeProvider Clock { get; init; } = TimeProvider.System;
}

/// <summary>
/// Answers requests to addresses like http://game.local/player/create inside the program, as the servers would. All
/// others go out into the network.
/// </summary>
public sealed class LocalServer : DelegatingHandler
{
    const string Domain = ".local";

    readonly ServerSetup setup;
    readonly Dictionary<string, Func<Query, JsonObject>> commands = [];
    readonly Lock work = new();
    readonly Store store;

    /// <param name="outside">Where requests to other addresses go.</param>
    public LocalServer(ServerSetup setup, HttpMessageHandler outside)
        : base(outside)
    {
        this.setup = setup;
        store = new(setup.File);
        new Backend(setup.Clock).AddTo(commands);
        new Players(store, setup).AddTo(commands);
        new Arena(store, setup).AddTo(commands);
    }

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken token)
    {
        if (request.RequestUri is not { } address || !address.Host.EndsWith(Domain, StringComparison.Ordinal))
            return await base.SendAsync(request, token);
        var name = address.Host[..^Domain.Length];
        var secret = setup.Secret(name);
        var form = request.Content == null ? "" : await request.Content.ReadAsStringAsync(token);
        var query = new Query($"{address.Query.TrimStart('?')}&{form}", secret);
        var answer = await Task.Run(() => Answer(name + address.AbsolutePath, query), token);
        return new(HttpStatusCode.OK)
        {
            RequestMessage = request,
            Content = new StringContent(
                answer.ToJsonString(),
                Encoding.UTF8,
                new MediaTypeHeaderValue("application/json")
            ),
        };
    }

    protected override void Dispose(bool disposing)
    {
        if (disposing)
            lock (work)
                store.Dispose();
        base.Dispose(disposing);
    }

    JsonObject Answer(string command, Query query)
    {
        try
        {
            lock (work)
                return new()
                {
                    ["error_code"] = 0,
                    ["response"] = commands.TryGetValue(command, out var run)
                        ? run(query)
                        : throw new RefusedException(Refusal.Invalid, $"There is no command {command}."),
                };
        }
        catch (RefusedException e)
        {
            return new() { ["error_code"] = (int)e.Refusal, ["error_msg"] = e.Message };
        }
        catch (SqliteException e)
        {
            return new() { ["error_code"] = (int)Refusal.Invalid, ["error_msg"] = e.Message };
        }
    }
}

public enum Refusal
{
    Invalid = 1,
    BadSignature = 2,
    NotAllowed = 3,
}

sealed class RefusedException(Refusal refusal, string message) : Exception(message)
{
    public Refusal Refusal => refusal;
}
