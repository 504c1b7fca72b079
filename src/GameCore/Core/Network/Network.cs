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

    internal static HttpMessageInvoker Client => State.Client;

    sealed class Line : IDisposable
    {
        public Line() => Connect(new SocketsHttpHandler());

        public HttpMessageHandler Handler { get; private set; } = null!;
        public HttpMessageInvoker Client { get; private set; } = null!;

        public void Connect(HttpMessageHandler handler)
        {
            Handler = handler;
            Client = new(handler, disposeHandler: false);
        }

        public void Dispose() => Handler.Dispose();
    }
}
