using System.Text.Json.Nodes;
using Vendral.Desktop.Tours;
using Vendral.Server;
using Vendral.Server.Clans;

namespace Vendral.Desktop.Tests.Clans;

/// <summary>The local server alone, without a game. It begins as a round of the clan battle does.</summary>
sealed class ClanHouse : HttpMessageHandler
{
    public const long Round = 5206;

    readonly VisitClock clock = new() { Seconds = 36 * 3600 };
    readonly ServerSetup setup;
    HttpMessageInvoker server;

    /// <param name="file">Null keeps the store in memory.</param>
    public ClanHouse(string? profile = Profiles.Everything, string? file = null)
    {
        using (new Stage(Stage.SetupOf(1, null, null, null, profile)))
            Rules = Servers.ClanRulesReader()();
        setup = new(Secret, file, () => [.. Enumerable.Range(1, 10).Select(n => new League(n * n * 60, 30, 20))])
        {
            ReadClans = () => Rules,
            Language = () => Language,
            CheckWord = () => "encore",
            Clock = clock,
            Failed = Console.Error.WriteLine,
        };
        server = Open(setup);
    }

    public ClanRules Rules { get; }
    public string Language { get; set; } = "en";
    public long Now => clock.GetUtcNow().ToUnixTimeSeconds();

    public static string Secret(string server) => $"{server} secret";

    public OtherPlayer Add(string nick, string? clan = null, int score = 100)
    {
        var player = new OtherPlayer(new(this, disposeHandler: false), Secret, nick, score);
        if (clan != null)
            player.Join(clan);
        return player;
    }

    public void Pass(double hours = 0, double minutes = 0) => clock.Seconds += hours * 3600 + minutes * 60;

    /// <summary>What this does to a store in a file is forgotten afterwards.</summary>
    public T OnACopy<T>(Func<T> work)
    {
        var original = server;
        using var copy = server = Open(setup with { IsReadOnly = true });
        try
        {
            return work();
        }
        finally
        {
            server = original;
        }
    }

    protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken token) =>
        server.SendAsync(request, token);

    protected override void Dispose(bool disposing)
    {
        server.Dispose();
        base.Dispose(disposing);
    }

    static HttpMessageInvoker Open(ServerSetup setup) => new(new LocalServer(setup, new SocketsHttpHandler()));
}

static class ClanAnswers
{
    public static List<JsonNode> All(this JsonNode? answer, string member) =>
        [.. (answer?[member]).Needed().AsArray().OfType<JsonNode>()];

    /// <summary>Of all pages of the clan's chat; the newest first.</summary>
    public static List<JsonNode> Chat(this OtherPlayer reader, int? type = null) =>
        [.. reader.Pages("clan/get-timeline", "timeline").Where(item => type == null || item.Int("type") == type)];

    public static IEnumerable<JsonNode> Pages(this OtherPlayer reader, string command, string member) =>
        Enumerable
            .Range(1, 1000)
            .Select(page => reader.Ask(command, ("page", page)).All(member))
            .TakeWhile(page => page.Count > 0)
            .SelectMany(page => page);

    public static JsonNode Clan(this OtherPlayer player) => player.Ask("clan/view")["clan"].Needed();

    public static void Report(this OtherPlayer player, int wins) =>
        player.Ask("clan-user/update-score", ("spheres_count", wins));
}
