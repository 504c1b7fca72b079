using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Vendral.GameCore.Core;

public enum JsonPatchError
{
    None,
    InvalidPatch,
    OperationFail,
}

/// <summary>A patched copy; after an error it may hold a part of the changes, so callers keep what they had.</summary>
public readonly record struct JsonPatchResult(JsonNode? Result, JsonPatchError Error, string? Message)
{
    public bool IsSuccess => Error == JsonPatchError.None;
    public string StringResult => Result?.ToJsonString() ?? "null";
}

/// <summary>
/// Changes documents by lists of operations, as JSON Patch has them: add, remove, replace, copy, move, test. Unlike
/// there, nothing is put over an existing member, "~" escapes nothing, the document itself is never replaced, and a
/// test compares the texts of values: "5" is 5.
/// </summary>
public static class JsonPatcher
{
    public static JsonPatchResult ApplyTo(string target, string patchData)
    {
        var document = Engine.Json.Read(target);
        try
        {
            return ApplyTo(document, Engine.Json.Read(patchData));
        }
        catch (JsonException)
        {
            return new(document, JsonPatchError.InvalidPatch, null);
        }
    }

    public static JsonPatchResult ApplyTo(JsonNode? target, JsonNode? patchData)
    {
        var document = target?.DeepClone();
        var operations = (patchData as JsonArray)?.Select(Operation.Read).ToList();
        if (operations == null || operations.Contains(null))
            return new(document, JsonPatchError.InvalidPatch, null);
        foreach (var operation in operations)
            if ((document == null ? "Target is null" : operation!.Run(document)) is { } fault)
                return new(
                    document,
                    JsonPatchError.OperationFail,
                    $"Patch operation fail - {operation!.Name.ToUpperFirst()}Fail: {fault}"
                );
        return new(document, JsonPatchError.None, null);
    }

    sealed record Operation(string Name, string[] Path, string[] From, JsonNode? Value)
    {
        /// <summary>Null for an unknown operation, or one that lacks something.</summary>
        public static Operation? Read(JsonNode? node)
        {
            var name = node.Get("op").Scalar()?.ToLowerInvariant();
            var path = node.Get("path").Scalar()?.Split('/');
            var from = node.Get("from").Scalar()?.Split('/');
            var complete = name switch
            {
                "add" or "replace" or "test" => node.Has("value"),
                "copy" or "move" => from != null,
                _ => name == "remove",
            };
            return complete && path != null ? new(name!, path, from ?? [], node.Get("value")) : null;
        }

        /// <summary>Answers what went wrong.</summary>
        public string? Run(JsonNode document)
        {
            JsonNode? node;
            switch (Name)
            {
                case "add":
                    return Insert(document, Value?.DeepClone(), "insert to", "insert in", "insert at");
                case "copy":
                    return Find(document, From, out node)
                        ? Insert(document, node?.DeepClone(), "copy to", "copy to", "copy to")
                        : "Element to copy not found";
                case "move":
                    return Take(document, out node)
                        ? Insert(document, node, "move to", "move to", "move to")
                        : "Node to move not found";
                case "test":
                    return !Find(document, Path, out node) ? "Element to test not found"
                        : node.Scalar() == Value.Scalar() ? null
                        : "Value comparison failed";
                case "remove":
                    return Change(document, "remove", "from", (a, i) => a.RemoveAt(i), (o, key) => o.Remove(key));
                default:
                    return Change(
                        document,
                        "replace",
                        "in",
                        (a, i) => a[i] = Value?.DeepClone(),
                        (o, key) => o[key] = Value?.DeepClone()
                    );
            }
        }

        string? Insert(JsonNode document, JsonNode? value, string to, string into, string at)
        {
            var key = Path[^1];
            if (!Find(document, Path[..^1], out var parent) || parent == null)
                return $"No object to {to}";
            switch (parent)
            {
                case JsonArray array:
                    if (Index(array, key) is not { } index)
                        return "Invalid index";
                    if (index > array.Count)
                        return $"Fail array {at} index {key}";
                    array.Insert((int)index, value);
                    return null;
                case JsonObject members:
                    return members.TryAdd(key, value) ? null : $"{key} already exists";
                default:
                    return $"Can't {into} {string.Join('/', Path)}";
            }
        }

        /// <summary>Does something to an element or member that must be there.</summary>
        string? Change(
            JsonNode document,
            string verb,
            string where,
            Action<JsonArray, int> change,
            Action<JsonObject, string> changeMember
        )
        {
            var key = Path[^1];
            if (!Find(document, Path[..^1], out var parent) || parent == null)
                return $"No object to {verb} {where}";
            switch (parent)
            {
                case JsonArray when key == "-":
                    return verb == "remove" ? "Can't remove from end of array" : "Can't replace end of array";
                case JsonArray array:
                    if (Index(array, key) is not { } index)
                        return "Invalid index";
                    if (index >= array.Count)
                        return $"Fail array {verb} at index {key}";
                    change(array, (int)index);
                    return null;
                case JsonObject members:
                    if (!members.ContainsKey(key))
                        return $"No node {key} in target";
                    changeMember(members, key);
                    return null;
                default:
                    return $"Can't {verb} {where} {string.Join('/', Path)}";
            }
        }

        bool Take(JsonNode document, out JsonNode? node)
        {
            var key = From[^1];
            Find(document, From[..^1], out var parent);
            if (parent is JsonArray array && Index(array, key) is { } index && index < array.Count)
            {
                node = array[(int)index];
                array.RemoveAt((int)index);
                return true;
            }
            node = null;
            return parent is JsonObject members && members.Remove(key, out node);
        }
    }

    /// <summary>Walks down. The leading "/" of a path gives an empty first name, which is skipped.</summary>
    static bool Find(JsonNode? node, ReadOnlySpan<string> path, out JsonNode? found)
    {
        found = node;
        foreach (var key in path is ["", ..] ? path[1..] : path)
        {
            if (found is JsonArray array && Index(array, key) is { } index && index < array.Count)
                found = array[(int)index];
            else if (found is not JsonObject members || !members.TryGetPropertyValue(key, out found))
                return false;
        }
        return true;
    }

    /// <summary>A place in the array, "-" for its end; null for what is no place.</summary>
    static long? Index(JsonArray array, string key) =>
        key == "-" ? array.Count
        : long.TryParse(key, NumberStyles.Integer, CultureInfo.InvariantCulture, out var index) && index >= 0 ? index
        : null;
}
