namespace Vendral.GameCore.Core;

/// <summary>Through which all requests go. A server inside the program takes the handler's place, or its front.</summary>
public static class Network
{
    static Line State => Context.Current.Part<Line>();

    public static HttpMessageHandler Handler
    {
        get => State.Handler;
        set => State.Connect(value);
    }

    /// <summary>A server inside the program is always in reach.</summary>
    public static bool IsReachable => Handler is not SocketsHttpHandler || Device.Online;

    /// <summary>
    /// Into the network. It follows no redirect: that would carry the form, with device and session, to whatever host an
    /// answer names.
    /// </summary>
    public static SocketsHttpHandler Outside() => new() { AllowAutoRedirect = false };

    internal static HttpMessageInvoker Client => State.Client;

    /// <summary>Null unless a player waits for the game to start.</summary>
    internal static StartPatience? Patience => State.Patience;

    /// <summary>Until <see cref="EndStart"/> silent servers share one time-out. Called again, it begins anew.</summary>
    public static void BeginStart() => State.Patience = new();

    public static void EndStart() => State.Patience = null;

    sealed class Line : IDisposable
    {
        public Line() => Connect(Outside());

        public HttpMessageHandler Handler { get; private set; } = null!;
        public HttpMessageInvoker Client { get; private set; } = null!;
        public StartPatience? Patience { get; set; }

        public void Connect(HttpMessageHandler handler)
        {
            Handler = handler;
            Client = new(handler, disposeHandler: false);
        }

        public void Dispose() => Handler.Dispose();
    }
}

/// <summary>
/// A start asks several servers, partly one after another. So the first that stays silent speaks for all that have not
/// answered yet: they count as out of reach.
/// </summary>
sealed class StartPatience
{
    public static readonly TimeSpan MostSilence = TimeSpan.FromSeconds(5);

    readonly CancellationTokenSource silence = new();
    readonly HashSet<string> heard = [];

    /// <summary>Ends the requests to a server that counts as out of reach.</summary>
    public CancellationToken For(Uri address) => heard.Contains(address.Authority) ? default : silence.Token;

    public void Hear(Uri address) => heard.Add(address.Authority);

    public void GiveUp() => silence.Cancel();
}
