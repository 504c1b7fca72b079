/*
 * Writes the client's messages, errors and requests to the log under one tag, all by way of
 * LogMessage and only when verbose is set.
 */
using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Backend;

/// <summary>The client's talk with its server, for developers who switch it on.</summary>
public sealed class ClientLog(bool verbose)
{
    const string Tag = "TRZA::";

    // the address of an archive may be a signed one
    static readonly string[] secrets = ["trza_key", "key", "hash", "zip", "code"];

    public void LogMessage(string message)
    {
        if (verbose)
            Logger.Log(Tag, message);
    }

    public void LogError(long code, string? message) => LogMessage($"Error: code: {code} message: {message}");

    public void LogRequest(string command, JsonNode parameters)
    {
        // Checked here as well, so that no masked copy is built while the log is off.
        if (verbose)
            LogMessage($"WEB-Request: command: {command} parameters: {Masked(parameters)?.ToJsonString()}");
    }

    /// <summary>
    /// Builds a copy, as a JsonNode can have only one parent. Names must match exactly, and a match
    /// hides the whole value: {"key":"a","n":[1]} becomes {"key":"***","n":[1]}.
    /// </summary>
    static JsonNode? Masked(JsonNode? node) =>
        node switch
        {
            JsonObject members => new JsonObject(
                members.Select(m => KeyValuePair.Create(m.Key, secrets.Contains(m.Key) ? "***" : Masked(m.Value)))
            ),
            JsonArray items => new JsonArray([.. items.Select(Masked)]),
            _ => node?.DeepClone(),
        };
}
