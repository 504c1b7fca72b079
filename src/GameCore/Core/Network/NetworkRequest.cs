using System.Text.Json.Nodes;

namespace Vendral.GameCore.Core;

/// <summary>A file that goes with a request.</summary>
public sealed record NetworkFileData(byte[] Data, string Name, string Mime);

/// <summary>
/// One exchange with a server: filled, started once, and answered by exactly one of its callbacks.
/// </summary>
public abstract class NetworkRequest(string url, JsonObject? data, FailBlock? onFail)
{
    readonly Dictionary<string, string> headers = [];
    bool isTold;

    /// <summary>Seconds until the answer must be there.</summary>
    public int RequestTimeout { get; set; } = 10;

    /// <summary>A request that may take long gives up earlier when nothing at all arrives for this time.</summary>
    public TimeSpan MostSilence { get; set; } = Timeout.InfiniteTimeSpan;

    /// <summary>A longer answer is a failure. Nobody needs one as long as this.</summary>
    public int MostBytes { get; set; } = 4 << 20;

    /// <summary>
    /// Without an answer it is sent once more, word for word, before anybody is told. Only for a server that answers what it
    /// has carried out already as it did the first time.
    /// </summary>
    public bool IsRepeated { get; set; }

    /// <summary>False after a failure that leaves open whether the server has carried it out.</summary>
    public bool IsAnswered { get; private set; }

    /// <summary>How much of the answer has arrived, from 0 to 1; 0 until its end where the server does not say how long it is.</summary>
    public float Progress { get; private set; }

    protected string Url { get; } = url;
    protected JsonObject Data { get; } = data ?? [];
    protected Dictionary<string, NetworkFileData> FilesData { get; } = [];

    /// <summary>Null adds nothing.</summary>
    public void AddRequestValue(string key, JsonNode? parameters)
    {
        if (parameters != null)
            Data[key] = parameters.Parent == null ? parameters : parameters.DeepClone();
    }

    public void AddRequestValue(string key, byte[] fileData, string name, string mime) =>
        FilesData[key] = new(fileData, name, mime);

    public void AddHeader(string key, string value) => headers[key] = value;

    /// <summary>Ends after the callback, and fails only when that itself throws.</summary>
    public async Task Start()
    {
        if (TryPrepare() is not { } request)
        {
            // nothing was sent, so nothing is open
            IsAnswered = true;
            ProcessError(-1, "Request not prepared");
            return;
        }
        var (status, fault, body) = await Exchange(request);
        if (IsRepeated && !IsAnswered && TryPrepare() is { } again)
            (status, fault, body) = await Exchange(again);
        if (fault != null)
        {
            ProcessError(status, fault);
            return;
        }
        try
        {
            Receive(body);
        }
        catch (Exception e) when (!isTold)
        {
            Logger.Warning(nameof(NetworkRequest), $"The answer of {Url} is of no use: {e.Message}");
            ProcessError(-1, e.Message);
        }
    }

    /// <summary>Null when the values cannot be sent.</summary>
    protected abstract HttpRequestMessage? Prepare();

    /// <summary>False for what cannot come from the server itself.</summary>
    protected virtual bool IsAnswer(byte[] body) => true;

    /// <summary>Ends with <see cref="Succeed"/> or <see cref="ProcessError"/>.</summary>
    protected abstract void Receive(byte[] body);

    /// <summary>What is no address fails when it is sent.</summary>
    protected static HttpRequestMessage To(HttpMethod method, string address) =>
        new(method, Uri.TryCreate(address, UriKind.Absolute, out var uri) ? uri : null);

    /// <summary>Asks with the values in the address.</summary>
    protected HttpRequestMessage GetWithValues()
    {
        var query = Data.Select(d => $"{Uri.EscapeDataString(d.Key)}={Uri.EscapeDataString(d.Value.Scalar() ?? "")}");
        return To(HttpMethod.Get, Data.Count > 0 ? $"{Url}?{string.Join('&', query)}" : Url);
    }

    protected void Succeed<T>(Block<T>? onSuccess, T result)
    {
        isTold = true;
        onSuccess.SafeInvoke(result);
    }

    protected virtual void ProcessError(long errorCode, string? message)
    {
        isTold = true;
        onFail.SafeInvoke(errorCode, message);
    }

    async Task<(int Status, string? Fault, byte[] Body)> Exchange(HttpRequestMessage request)
    {
        var reply = await Send(request);
        IsAnswered = reply.Fault == null ? IsAnswer(reply.Body) : reply.Status is > 0 and < 500;
        return reply;
    }

    HttpRequestMessage? TryPrepare()
    {
        try
        {
            var request = Prepare();
            foreach (var (key, value) in headers)
                request?.Headers.TryAddWithoutValidation(key, value);
            return request;
        }
        catch (Exception e)
        {
            Logger.Exception(e);
            return null;
        }
    }

    /// <summary>
    /// An answer of 300 and above is a fault whatever it says, for redirects are not followed. Without an answer the status
    /// is 0.
    /// </summary>
    async Task<(int Status, string? Fault, byte[] Body)> Send(HttpRequestMessage request)
    {
        if (request.RequestUri is not { } address)
            return (0, $"\"{Url}\" is no address.", []);
        if (!IsPrivate(address))
            return (0, "The address of the server must begin with https.", []);
        var start = Network.Patience;
        var isCommand = MostSilence == Timeout.InfiniteTimeSpan;
        var time = TimeSpan.FromSeconds(RequestTimeout);
        if (start != null && isCommand)
            time = time < StartPatience.MostSilence ? time : StartPatience.MostSilence;
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(start?.For(address) ?? default);
        limit.CancelAfter(time);
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(limit.Token);
        patience.CancelAfter(MostSilence);
        try
        {
            using (request)
            using (var answer = await Network.Client.SendAsync(request, patience.Token))
            {
                var isFault = (int)answer.StatusCode >= 300;
                var body = isFault ? [] : await ReadBody(answer.Content, patience);
                start?.Hear(address);
                return isFault
                    ? ((int)answer.StatusCode, answer.ReasonPhrase ?? $"{answer.StatusCode}", [])
                    : (0, null, body);
            }
        }
        catch (OperationCanceledException)
        {
            start?.GiveUp();
            return (0, "Request timeout", []);
        }
        catch (Exception e)
        {
            return (0, e.Message, []);
        }
    }

    /// <summary>
    /// Keys, sessions and private chats travel here, so they may not cross a network in the clear. Names in ".local" are
    /// the servers inside the program.
    /// </summary>
    static bool IsPrivate(Uri address) =>
        address.Scheme == Uri.UriSchemeHttps
        || address.IsLoopback
        || address.Host.EndsWith(".local", StringComparison.Ordinal);

    /// <summary>Off the main thread, or each piece would wait for a frame.</summary>
    async Task<byte[]> ReadBody(HttpContent content, CancellationTokenSource patience)
    {
        using var stream = await content.ReadAsStreamAsync(patience.Token).ConfigureAwait(false);
        var (body, piece) = (new MemoryStream(), new byte[16 << 10]);
        while (await stream.ReadAsync(piece, patience.Token).ConfigureAwait(false) is > 0 and var count)
        {
            if (body.Length + count > MostBytes)
                throw new InvalidDataException("The answer is too long.");
            body.Write(piece, 0, count);
            if (content.Headers.ContentLength is > 0 and var length)
                Progress = Math.Min(1, (float)body.Length / length);
            patience.CancelAfter(MostSilence);
        }
        return body.ToArray();
    }
}
