/*
 * Sends its values in the query of a GET and reads the envelope more leniently than the posting
 * request does. An object without a response still succeeds, with an empty object in its place,
 * while a response given as null fails.
 */
using System.Text.Json.Nodes;

namespace Vendral.GameCore.Core;

/// <summary>Asks with its values in the address. An answer may do without a response.</summary>
public class NetworkGetRequest(string url, JsonObject? data, Block<JsonNode>? onSuccess, FailBlock? onFail)
    : NetworkRequest(url, data, onFail)
{
    protected override HttpRequestMessage Prepare() => GetWithValues();

    protected override void Receive(byte[] body)
    {
        if (NetworkApiRequest.Read(body) is not JsonObject reply)
            ProcessError(-1, "responseData is null");
        else if (reply.Long("error_code") != 0 || reply.Has("response") && reply["response"] == null)
            ProcessError(reply.Long("error_code"), reply.Text("error_message"));
        else
            Succeed(onSuccess, reply["response"] ?? new JsonObject());
    }
}
