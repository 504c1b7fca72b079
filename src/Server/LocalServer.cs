using System.Net;
using System.Net.Http.Headers;
using System.Text.Json.Nodes;
using Vendral.Server.Clans;

namespace Vendral.Server;

/// <summary>What the servers inside the program need to know.</summary>
/// <param name="Secret">The secret that a server shares with the game, by the server's name. Asked by whoever sends a request.</param>
/// <param name="File">Where they keep what they know; null keeps it in memory.</param>
/// <param name="ReadLeagues">Asked on another thread, when they are first needed.</param>
public sealed record ServerSetup(Func<string, string> Secret, string? File, Func<IReadOnlyList<League>> ReadLeagues)
{
    bool? hasEnergy;

    /// <summary>Where each league of the arena ends, and what battles in it give and take.</summary>
    public IReadOnlyList<League> Leagues => field ??= ReadLeagues();

    /// <summary>Battles of the arena cost energy, and rivals attack while a player is away.</summary>
    public bool HasEnergy => hasEnergy ??= ReadHasEnergy();

    /// <summary>Asked as <see cref="ReadLeagues"/> is.</summary>
    public Func<bool> ReadHasEnergy { get; init; } = () => false;

    public ClanRules Clans => field ??= ReadClans();

    /// <summary>Asked as <see cref="ReadLeagues"/> is.</summary>
    public Func<ClanRules> ReadClans { get; init; } =
        () => throw new InvalidOperationException("The clans have no rules.");

    /// <summary>
    /// In which the house troupe speaks and other games are named. Asked by whoever sends a request to their servers.
    /// </summary>
    public Func<string> Language { get; init; } = () => "en";

    /// <summary>Asked by whoever sends a request to the referral server.</summary>
    public Func<string> CheckWord { get; init; } = () => "";

    /// <summary>Leaves of a name what can be seen; what is left counts. Asked on another thread.</summary>
    public Func<string, string> PlainName { get; init; } = name => name;
    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>What they answer where a real server would have its own settings.</summary>
    public JsonObject StandIns { get; init; } = [];

    /// <summary>What the backend offers in place of the game's own files, by name. Asked at each version check.</summary>
    public Func<IReadOnlyDictionary<string, byte[]>> ReadRemoteFiles { get; init; } =
        () => new Dictionary<string, byte[]>();

    /// <summary>The files of a bundle that the game downloads, by its name; none for an unknown one.</summary>
    public Func<string, IReadOnlyDictionary<string, byte[]>> ReadBundle { get; init; } =
        _ => new Dictionary<string, byte[]>();

    /// <summary>The pictures of the other games: where each lies, by its name.</summary>
    public IReadOnlyDictionary<string, string> GameIcons { get; init; } = new Dictionary<string, string>();

    /// <summary>The file is only read, and what changes stays in memory.</summary>
    public bool IsReadOnly { get; init; }

    /// <summary>Hears of a command that broke down, on the thread that sent it.</summary>
    public required Action<Exception> Failed { get; init; }
}

/// <summary>
/// Answers requests to addresses like http://game.local/player/create inside the program, as the servers would. All
/// others go out into the network.
/// </summary>
public sealed class LocalServer : DelegatingHandler
{
    const string Domain = ".local";

    readonly ServerSetup setup;
    readonly Dictionary<string, Func<Query, JsonNode>> commands;
    readonly Dictionary<string, Func<Query, byte[]>> downloads;
    readonly Lock work = new();
    readonly Store store;

    /// <param name="outside">Where requests to other addresses go.</param>
    public LocalServer(ServerSetup setup, HttpMessageHandler outside)
        : base(outside)
    {
        this.setup = setup;
        store = new(setup.File, setup.IsReadOnly);
        var subjects = Subject.All(store, setup);
        commands = subjects.SelectMany(subject => subject.Commands).ToDictionary();
        downloads = subjects.SelectMany(subject => subject.Downloads).ToDictionary();
        store.Know(subjects.SelectMany(subject => subject.Steps));
    }

    /// <summary>Server and path, like "game/player/create"; null for an address outside of the program.</summary>
    public static string? CommandOf(Uri? address) =>
        address?.Host.EndsWith(Domain, StringComparison.Ordinal) == true
            ? address.Host[..^Domain.Length] + address.AbsolutePath
            : null;

    /// <summary>All the work is done on another thread, which needs nothing more from the sender's.</summary>
    protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken token)
    {
        if (CommandOf(request.RequestUri) is not { } command)
            return base.SendAsync(request, token);
        var server = command.Split('/')[0];
        var secret = setup.Secret(server);
        var language = server is "clan" or "games" ? setup.Language() : "";
        var checkWord = server == "referral" ? setup.CheckWord() : "";
        var sender = SynchronizationContext.Current ?? new();
        return Task.Run(Respond, token);

        async Task<HttpResponseMessage> Respond()
        {
            var (form, files) = await RequestBody.Read(request.Content, token);
            try
            {
                var query = new Query($"{request.RequestUri?.Query.TrimStart('?')}&{form}", secret)
                {
                    Files = files,
                    Language = language,
                    CheckWord = checkWord,
                };
                if (downloads.TryGetValue(command, out var download))
                    return Download(download, query);
                var answer = Answer(command, query);
                return new(HttpStatusCode.OK)
                {
                    Content = new StringContent(answer.ToJsonString(), new MediaTypeHeaderValue("application/json")),
                };
            }
            catch (Exception e)
            {
                sender.Post(_ => setup.Failed(e), null);
                return new(HttpStatusCode.InternalServerError);
            }
        }
    }

    protected override void Dispose(bool disposing)
    {
        if (disposing)
            lock (work)
                store.Dispose();
        base.Dispose(disposing);
    }

    HttpResponseMessage Download(Func<Query, byte[]> download, Query query)
    {
        try
        {
            lock (work)
                return new(HttpStatusCode.OK)
                {
                    Content = new ByteArrayContent(store.AllOrNothing(() => download(query))),
                };
        }
        catch (RefusedException e)
        {
            return new(e.Refusal == Refusal.Invalid ? HttpStatusCode.NotFound : HttpStatusCode.Forbidden);
        }
    }

    JsonObject Answer(string command, Query query)
    {
        try
        {
            var run =
                commands.GetValueOrDefault(command)
                ?? throw new RefusedException(Refusal.Invalid, $"There is no command {command}.");
            lock (work)
                return new() { ["error_code"] = 0, ["response"] = store.AllOrNothing(() => run(query)) };
        }
        catch (RefusedException e)
        {
            return new() { ["error_code"] = (int)e.Refusal, ["error_msg"] = e.Message };
        }
    }
}

public enum Refusal
{
    Invalid = 1,
    BadSignature = 2,
    NotAllowed = 3,
    NotInClan = 9,
    UnknownRequest = 9,
    CannotJoin = 10,
    RequestClosed = 12,
    GiftLimit = 13,

    /// <summary>The game does not send it again.</summary>
    BadBadge = 99,
}

sealed class RefusedException(Refusal refusal, string message) : Exception(message)
{
    public Refusal Refusal => refusal;
}
