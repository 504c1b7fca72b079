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
        var patch = new JsonPatch(patchData);
        if (!patch.IsValid)
            return new(document, JsonPatchError.InvalidPatch, null);
        foreach (var operation in patch.Operations)
            if (operation.Execute(document) is { IsSuccess: false } failed)
                return new(document, JsonPatchError.OperationFail, failed.AsString);
        return new(document, JsonPatchError.None, null);
    }
}

/// <summary>A list of operations; one that cannot be read spoils all.</summary>
public sealed class JsonPatch
{
    public JsonPatch(JsonNode? patchData)
    {
        var elements = patchData as JsonArray;
        Operations = [.. (elements ?? []).Select(PatchOperationFactory.GetOperation).OfType<PatchOperation>()];
        IsValid = Operations.Count == elements?.Count;
    }

    public IReadOnlyList<PatchOperation> Operations { get; }
    public bool IsValid { get; }
}
