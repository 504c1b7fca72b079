/*
 * Flattens the request's values into form fields, posts them, and unpacks the JSON envelope that
 * comes back. The base class calls IsAnswer before Receive, and the two share the parsed body
 * through a field, so it is read only once. Read gives null for text that is no JSON, which
 * Receive reports as a failure.
 */
using System.Net.Http.Headers;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Vendral.GameCore.Core;

/// <summary>
/// Posts its values as a form. The answer is an envelope {"error_code": 0, "response": ...}; with another code, or
/// without a response, the request failed.
/// </summary>
public class NetworkApiRequest(string url, JsonObject? data, Block<JsonNode>? onSuccess, FailBlock? onFail)
    : NetworkRequest(url, data, onFail)
{
    JsonNode? reply;

    protected override HttpRequestMessage? Prepare()
    {
        var fields = Fields().ToList();
        // With no match Find returns a default pair whose Key is null, so the pattern fails and
        // sending goes on. A plain null value has already become the text "null" in Fields, so
        // only an array element can be missing here.
        if (fields.Find(f => f.Value == null) is { Key: { } missing })
        {
            Logger.Exception($"ArgumentNullException in NetworkApiRequest. url: {Url}; item.Key: {missing}");
            return null;
        }
        var request = To(HttpMethod.Post, Url);
        request.Content = FilesData.Count > 0 ? Form(fields) : new FormUrlEncodedContent(fields);
        return request;
    }

    /// <summary>
    /// A body that cannot be read leaves the request unanswered, so one with IsRepeated set is sent
    /// again, and the second body replaces this reply.
    /// </summary>
    protected override bool IsAnswer(byte[] body) => (reply = Read(body)) != null;

    protected override void Receive(byte[] body)
    {
        if (reply == null)
            ProcessError(-1, "responseData is null");
        else if (reply.Long("error_code") is 0 && reply.Get("response") is { } response)
            Succeed(onSuccess, response);
        else
            ProcessError(
                reply.Long("error_code"),
                reply.Get("error_msg").Scalar() ?? reply.Get("error_message").Scalar()
            );
    }

    internal static JsonNode? Read(byte[] body)
    {
        try
        {
            return Json.Read(System.Text.Encoding.UTF8.GetString(body));
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>An array is a field for each element, an object its text.</summary>
    IEnumerable<KeyValuePair<string, string?>> Fields()
    {
        foreach (var (key, value) in Data)
        {
            // The array [7, 9] under "ids" gives ids[0]=7 and ids[1]=9; an empty array gives no
            // field at all.
            if (value is JsonArray array)
                for (var i = 0; i < array.Count; i++)
                    yield return new($"{key}[{i}]", array[i].Scalar());
            else
                yield return new(key, value is JsonObject ? value.ToJsonString() : value.Scalar() ?? "null");
        }
    }

    MultipartFormDataContent Form(List<KeyValuePair<string, string?>> fields)
    {
        var form = new MultipartFormDataContent();
        foreach (var (key, value) in fields)
            form.Add(new StringContent(value!, new MediaTypeHeaderValue("application/json")), key);
        foreach (var (key, file) in FilesData)
        {
            var content = new ByteArrayContent(file.Data);
            content.Headers.ContentType = new(file.Mime);
            form.Add(content, key, file.Name);
        }
        return form;
    }
}
