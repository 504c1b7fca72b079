/*
 * Routes requests by host: those ending in ".local" are answered here, others go to the inner
 * handler. The constructor gathers commands and downloads from the subjects into two tables, and
 * SendAsync looks the address up in them on a worker thread. Commands answer with JSON and are
 * remembered once their signature was right, while downloads answer with bytes and are not
 * remembered. One lock guards the store and the remembered answers, so handlers run one after
 * another.
 */
using System.Net;
using System.Net.Http.Headers;
using System.Text.Json.Nodes;

namespace Vendral.Server;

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
    /// <summary>
    /// Held around work with the store and the answers, also while the store is being closed.
    /// </summary>
    readonly Lock work = new();
    readonly Answers answers = new();
    readonly Store store;

    /// <param name="outside">Where requests to other addresses go.</param>
    public LocalServer(ServerSetup setup, HttpMessageHandler outside)
        : base(outside)
    {
        this.setup = setup;
        store = new(setup.File, setup.IsReadOnly);
        var subjects = Subject.All(store, setup);
        // ToDictionary throws if two subjects offer the same command, so a clash shows at start
        // and not at the first request.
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
        // Null means the host is not one of ours; an unknown path on a ".local" host still goes on
        // and is refused in Answer.
        if (CommandOf(request.RequestUri) is not { } command)
            return base.SendAsync(request, token);
        // For "game/player/create" this is "game", which picks the secret.
        var server = command.Split('/')[0];
        var secret = setup.Secret(server);
        var language = server is "clan" or "games" ? setup.Language() : "";
        var checkWord = server == "referral" ? setup.CheckWord() : "";
        // Taken here because the worker thread would not have the sender's context. Without one, a
        // plain context posts to the thread pool.
        var sender = SynchronizationContext.Current ?? new();
        return Task.Run(Respond, token);

        async Task<HttpResponseMessage> Respond()
        {
            var (form, files) = await RequestBody.Read(request.Content, token);
            try
            {
                // The form stands last, and Query keeps the last value of a repeated field, so
                // with "a=1" in the address and "a=2" in the form a is "2".
                var fields = $"{request.RequestUri?.Query.TrimStart('?')}&{form}";
                var query = new Query(fields, secret)
                {
                    Files = files,
                    Language = language,
                    CheckWord = checkWord,
                };
                if (downloads.TryGetValue(command, out var download))
                    return Download(download, query);
                var answer = AnswerOnce(command, query, Answers.NameOf(command, fields, files));
                return new(HttpStatusCode.OK)
                {
                    Content = new StringContent(answer, new MediaTypeHeaderValue("application/json")),
                };
            }
            catch (Exception e)
            {
                // Refusals are turned into answers further down, so what arrives here is
                // unexpected. The report is posted to the sender's context, and the sender gets a
                // bare 500.
                sender.Post(_ => setup.Failed(e), null);
                return new(HttpStatusCode.InternalServerError);
            }
        }
    }

    /// <summary>
    /// Taking the lock makes closing wait until a handler that is still running has left the store.
    /// </summary>
    protected override void Dispose(bool disposing)
    {
        if (disposing)
            lock (work)
                store.Dispose();
        base.Dispose(disposing);
    }

    /// <summary>
    /// Bytes leave no room for an error code, so a refusal is told by the status: 404 for Invalid,
    /// 403 for the others.
    /// </summary>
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

    /// <summary>One that comes again while it is being carried out waits for that.</summary>
    string AnswerOnce(string command, Query query, string name)
    {
        // Lookup, work and remembering stay under one lock; otherwise two equal requests could
        // both find nothing and both be carried out.
        lock (work)
        {
            if (answers.Find(name) is { } first)
                return first;
            var answer = Answer(command, query).ToJsonString();
            // Query sets IsSigned when a key check succeeds. A refusal that comes after that check
            // is therefore remembered too, while an unsigned request is worked out anew each time.
            if (query.IsSigned)
                answers.Add(name, answer);
            return answer;
        }
    }

    /// <summary>
    /// A refusal is an ordinary answer here: the status stays 200 and error_code is the number of
    /// the refusal instead of 0. Other exceptions pass through to SendAsync.
    /// </summary>
    JsonObject Answer(string command, Query query)
    {
        try
        {
            var run =
                commands.GetValueOrDefault(command)
                ?? throw new RefusedException(Refusal.Invalid, $"There is no command {command}.");
            return new() { ["error_code"] = 0, ["response"] = store.AllOrNothing(() => run(query)) };
        }
        catch (RefusedException e)
        {
            return new() { ["error_code"] = (int)e.Refusal, ["error_msg"] = e.Message };
        }
    }
}
