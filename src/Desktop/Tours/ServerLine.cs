using System.Net;
using Vendral.Server;

namespace Vendral.Desktop.Tours;

/// <summary>How a server fails the game.</summary>
enum ServerFault
{
    None,

    /// <summary>No connection comes about.</summary>
    Unreachable,

    /// <summary>Nothing is done and nothing answered, until the game gives up.</summary>
    Silent,

    /// <summary>The command is carried out, but the game never hears of it.</summary>
    AnswerLost,
    Refusing,

    /// <summary>The answer is not even JSON.</summary>
    Garbled,

    /// <summary>A success with nothing in it that the game asked for, or with what a test puts there.</summary>
    Nonsense,
}

/// <summary>Lies between the games of a visit and their server, which outlasts them, and fails as a walk wishes.</summary>
sealed class ServerLine(LocalServer server) : IDisposable
{
    /// <summary>Seconds of the game after which silence ends as a request's own limit would end it in real time.</summary>
    public const float Patience = 10;

    readonly HttpMessageInvoker invoker = new(server);
    readonly List<string> asked = [];
    (ServerFault Kind, string Commands, string Nonsense) fault = (ServerFault.None, "", "");
    string? losesNext;

    /// <summary>All commands so far, like "game/player/create".</summary>
    public IReadOnlyList<string> Asked => asked;

    /// <summary>For another player, whose commands are neither failed nor noted.</summary>
    public HttpMessageInvoker Direct => invoker;

    /// <summary>Where requests to real addresses go. Without one there is no network.</summary>
    public HttpMessageInvoker? Outside { get; set; }

    /// <param name="commands">How those begin that it fails, like "game/pvp-arena"; the others are answered.</param>
    /// <param name="nonsense">The response, where that is the fault.</param>
    public void Fail(ServerFault kind, string commands = "", string nonsense = """{"weather":["fine"]}""") =>
        fault = (kind, commands, nonsense);

    public void Mend() => Fail(ServerFault.None);

    /// <summary>The next answer to this command gets lost, and only that.</summary>
    public void LoseNext(string command) => losesNext = command;

    /// <summary>For the game on this thread.</summary>
    public HttpMessageHandler Connect() => new End(this);

    public void Dispose()
    {
        invoker.Dispose();
        Outside?.Dispose();
    }

    async Task<HttpResponseMessage> Send(HttpRequestMessage request, End end, CancellationToken token)
    {
        if (LocalServer.CommandOf(request.RequestUri) is not { } command)
            return Outside == null
                ? throw new HttpRequestException("There is no network.")
                : await Background.Await(Outside.SendAsync(request, token));
        asked.Add(command);
        var nonsense = fault.Nonsense;
        var kind = command.StartsWith(fault.Commands, StringComparison.Ordinal) ? fault.Kind : ServerFault.None;
        if (command == losesNext)
            (kind, losesNext) = (ServerFault.AnswerLost, null);
        if (kind == ServerFault.None)
            return await Background.Await(invoker.SendAsync(request, token));
        if (kind == ServerFault.AnswerLost)
            (await Background.Await(invoker.SendAsync(request, token))).Dispose();
        await end.After(kind is ServerFault.Silent or ServerFault.AnswerLost ? Patience : 0).WaitAsync(token);
        return kind switch
        {
            ServerFault.Unreachable => throw new HttpRequestException("The server cannot be reached."),
            ServerFault.Refusing => Say($$"""{"error_code":{{(int)Refusal.NotAllowed}},"error_msg":"Not today."}"""),
            ServerFault.Garbled => Say("<html>Closed for the season</html>"),
            ServerFault.Nonsense => Say($$"""{"error_code":0,"response":{{nonsense}}}"""),
            _ => throw new OperationCanceledException(),
        };
    }

    static HttpResponseMessage Say(string body) => new(HttpStatusCode.OK) { Content = new StringContent(body) };

    sealed class End : HttpMessageHandler
    {
        readonly ServerLine line;
        readonly PriorityQueue<TaskCompletionSource, double> waits = new();

        public End(ServerLine line)
        {
            this.line = line;
            Loop.At(FrameStep.Continue, EndWaits);
        }

        /// <summary>In a later frame.</summary>
        public Task After(float seconds)
        {
            var over = new TaskCompletionSource();
            waits.Enqueue(over, Loop.Real.Now + seconds);
            return over.Task;
        }

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken token) =>
            line.Send(request, this, token);

        void EndWaits()
        {
            while (waits.TryPeek(out _, out var due) && due < Loop.Real.Now)
                waits.Dequeue().SetResult();
        }
    }
}
