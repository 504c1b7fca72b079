using System.Net;
using System.Net.Sockets;
using System.Text.Json.Nodes;
using Vendral.Server;

namespace Vendral.Desktop.Tests;

/// <summary>What goes wrong between a listening server and the game.</summary>
enum WireFault
{
    None,
    /// <summary>
    /// The connection is aborted before the server is asked, so the command is not carried out.
    /// </summary>
    Dropped,
    Late,

    /// <summary>These two are carried out, but half an answer arrives, or other bytes.</summary>
    Cut,
    Garbled,
}

/// <summary>The local server's commands behind a listener on the loopback, with a folder for each server.</summary>
sealed class LoopbackServer : IDisposable
{
    const string Secret = "a secret between the two";
    const string CheckWord = "theatre";
    static readonly string[] names = ["time", "backend", "game", "clan", "referral"];

    readonly HttpListener listener = new();
    readonly string address = $"http://127.0.0.1:{FreePort()}/";
    readonly List<Exception> faults = [];
    HttpMessageInvoker server = null!;

    /// <summary>
    /// Set from outside and read by Listen on another thread, hence volatile. A request keeps the
    /// value it was accepted with.
    /// </summary>
    public volatile WireFault Fault;

    public IReadOnlyList<Exception> Faults => faults;

    /// <summary>What a player writes who wants to play with this server.</summary>
    public string Settings =>
        new JsonObject(
            names.Select(name =>
                KeyValuePair.Create<string, JsonNode?>(
                    name,
                    new JsonObject
                    {
                        ["address"] = address + name,
                        ["secret"] = Secret,
                        ["check_word"] = CheckWord,
                    }
                )
            )
        ).ToJsonString();

    public void Start(ServerSetup setup)
    {
        // Secret and check word have to match what Settings hands out, so they replace those of
        // the caller's setup.
        server = new(
            new LocalServer(
                setup with
                {
                    File = null,
                    Secret = _ => Secret,
                    CheckWord = () => CheckWord,
                    Language = () => "en",
                    Failed = faults.Add,
                },
                new SocketsHttpHandler()
            )
        );
        listener.Prefixes.Add(address);
        listener.Start();
        // not on the game's thread, which waits for the answers
        Task.Run(Listen);
    }

    public void Dispose()
    {
        // Makes the pending GetContextAsync throw, which ends Listen.
        listener.Close();
        server.Dispose();
    }

    async Task Listen()
    {
        while (listener.IsListening)
        {
            HttpListenerContext context;
            try
            {
                context = await listener.GetContextAsync();
            }
            catch (Exception e) when (e is HttpListenerException or ObjectDisposedException)
            {
                return;
            }
            // Not awaited, so a late answer doesn't hold up the next request.
            _ = Task.Run(() => Serve(context, Fault));
        }
    }

    async Task Serve(HttpListenerContext context, WireFault fault)
    {
        if (fault == WireFault.Dropped)
        {
            context.Response.Abort();
            return;
        }
        var body = await Ask(context.Request);
        if (fault == WireFault.Late)
            await Task.Delay(300);
        if (fault == WireFault.Garbled)
            body = [.. body.Reverse()];
        // The full length is announced even for Cut: of 101 bytes 50 are sent before the abort, so
        // the client can tell that some are missing.
        context.Response.ContentLength64 = body.Length;
        await context.Response.OutputStream.WriteAsync(
            body.AsMemory(0, fault == WireFault.Cut ? body.Length / 2 : body.Length)
        );
        if (fault == WireFault.Cut)
            context.Response.Abort();
        else
            context.Response.Close();
    }

    async Task<byte[]> Ask(HttpListenerRequest request)
    {
        // Split into three at most, so "/clan/a/b?x=1" goes to the host clan.local with "a/b?x=1"
        // kept whole.
        var parts = request.RawUrl!.Split('/', 3);
        using var question = new HttpRequestMessage(new(request.HttpMethod), $"http://{parts[1]}.local/{parts[2]}");
        question.Content = new StreamContent(request.InputStream);
        if (request.ContentType is { } type)
            question.Content.Headers.TryAddWithoutValidation("Content-Type", type);
        using var answer = await server.SendAsync(question, default);
        return await answer.Content.ReadAsByteArrayAsync();
    }

    static int FreePort()
    {
        // Port 0 has the system pick a free one, released on return for the listener to take.
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }
}
