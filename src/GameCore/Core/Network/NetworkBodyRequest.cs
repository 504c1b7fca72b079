/*
 * Hands over the raw bytes of an answer, reusing the form building of its base class but not its
 * envelope. The base gets no success callback, because Receive is replaced here and calls its own.
 */
using System.Text.Json.Nodes;

namespace Vendral.GameCore.Core;

/// <summary>For an answer without an envelope, such as a picture or an archive. With values it posts them as a form.</summary>
public sealed class NetworkBodyRequest(string url, JsonObject? data, Block<byte[]>? onSuccess, FailBlock? onFail)
    : NetworkApiRequest(url, data, null, onFail)
{
    /// <summary>
    /// One of the callbacks sets the answer before Start ends, so failures come back as a result.
    /// </summary>
    public static async Task<AsyncResult<byte[]>> Get(string url, int timeout, int mostBytes)
    {
        var answer = default(AsyncResult<byte[]>);
        await new NetworkBodyRequest(
            url,
            null,
            body => answer = new(body),
            (code, message) => answer = AsyncResult<byte[]>.Failure(code, message)
        )
        {
            RequestTimeout = timeout,
            MostBytes = mostBytes,
        }.Start();
        return answer;
    }

    protected override HttpRequestMessage? Prepare() => Data.Count > 0 ? base.Prepare() : To(HttpMethod.Get, Url);

    /// <summary>
    /// The base would try to read JSON, and a picture would count as no answer.
    /// </summary>
    protected override bool IsAnswer(byte[] body) => true;

    protected override void Receive(byte[] body)
    {
        if (body.Length > 0)
            Succeed(onSuccess, body);
        else
            ProcessError(-1, "empty file received");
    }
}
