/*
 * Turns the entries of a patch list into operations and runs them on a JSON document in place.
 * PatchOperationFactory answers null for an entry it cannot use, which makes the JsonPatch invalid
 * before anything runs. Execute calls the Run of a subclass, where null means success and a text
 * is the fault. The subclasses share helpers that walk to the parent of a path and then insert,
 * check or take at its last step.
 */
using System.Text.Json.Nodes;

namespace Vendral.GameCore.Core;

public enum PatchOperationType
{
    Add,
    Remove,
    Replace,
    Copy,
    Move,
    Test,
}

public enum PatchOperationError
{
    /// <summary>
    /// Has to stay the value 0: Execute answers success with a default result, and IsSuccess
    /// compares with this.
    /// </summary>
    None,
    AddFail,
    RemoveFail,
    ReplaceFail,
    CopyFail,
    MoveFail,
    TestFail,
}

public readonly record struct PatchOperationResult(PatchOperationError Error, string? Message)
{
    public bool IsSuccess => Error == PatchOperationError.None;
    public string AsString => $"Patch operation fail - {Error}: {Message}";
}

public static class PatchOperationFactory
{
    /// <summary>Null for an unknown operation, or one that lacks a member.</summary>
    public static PatchOperation? GetOperation(JsonNode? node)
    {
        if (JsonPointer.Parse(node.Get("path").Scalar()) is not { } path)
            return null;
        var from = JsonPointer.Parse(node.Get("from").Scalar());
        var (hasValue, value) = (node.Has("value"), node.Get("value"));
        // A known name whose guard fails falls to the last arm, so "copy" without "from" gives
        // null just as an unknown name does.
        return node.Text("op").ToLowerInvariant() switch
        {
            "add" when hasValue => new PatchAddOperation(path, value),
            "remove" => new PatchRemoveOperation(path),
            "replace" when hasValue => new PatchReplaceOperation(path, value),
            "copy" when from != null => new PatchCopyOperation(from, path),
            "move" when from != null => new PatchMoveOperation(from, path),
            "test" when hasValue => new PatchTestOperation(path, value),
            _ => null,
        };
    }
}

/// <summary>One change of a document, made in place.</summary>
public abstract class PatchOperation(PatchOperationType type, PatchOperationError error)
{
    public PatchOperationType Type => type;

    public PatchOperationResult Execute(JsonNode? document) =>
        (document == null ? "Target is null" : Run(document)) is { } fault ? new(error, fault) : default;

    /// <summary>Answers what went wrong.</summary>
    protected abstract string? Run(JsonNode document);

    /// <summary>What is found may be a null that the document holds.</summary>
    protected static bool Traverse(JsonNode document, JsonPointer pointer, out JsonNode? found)
    {
        found = document;
        // "/units/0/price" splits into "", "units", "0" and "price"; the leading empty step is
        // skipped, so "units/0/price" goes the same way. A path of "" has no steps left and finds
        // the document itself.
        foreach (var key in pointer.Nodes.Skip(pointer.Nodes is [{ Node: "" }, ..] ? 1 : 0))
        {
            // "0" is a place in an array but a member name in an object. A place outside the
            // array, "-", or a scalar or null on the way ends the walk with false.
            if (found is JsonArray array && key.IsIn(array))
                found = array[(int)key.AsIndex];
            else if (found is not JsonObject members || !members.TryGetPropertyValue(key.Node, out found))
                return false;
        }
        return true;
    }

    /// <summary>What holds the last step of a way, if it is there.</summary>
    protected static JsonNode? ParentOf(JsonNode document, JsonPointer path) =>
        Traverse(document, path.Parent, out var parent) ? parent : null;

    /// <summary>Puts a value where there is none. The words are those of the three faults that differ by operation.</summary>
    protected static string? Insert(
        JsonNode document,
        JsonPointer path,
        JsonNode? value,
        string to,
        string into,
        string at
    )
    {
        var key = path.LastNode;
        // The order of the arms counts: InsertInArray relies on the index check before it, as
        // AsIndex is 0 for a text that is no number. The value must have no parent yet, since a
        // JsonNode can sit in one place only.
        return ParentOf(document, path) switch
        {
            null => $"No object to {to}",
            JsonArray when !key.IsValidIndex => "Invalid index",
            JsonArray array => InsertInArray(array, key, value) ? null : $"Fail array {at} index {key}",
            JsonObject members => members.TryAdd(key.Node, value) ? null : $"{key} already exists",
            _ => $"Can't {into} {path}",
        };
    }

    /// <summary>Why there is no element or member to change at the end of a way; null where there is one.</summary>
    protected static string? Lack(JsonNode? parent, JsonPointer path, string verb, string where, string atEnd)
    {
        // Whatever Take refuses needs a text here, because PatchRemoveOperation hands this answer
        // on, and null would mean success.
        var key = path.LastNode;
        return parent switch
        {
            null => $"No object to {verb} {where}",
            JsonArray when !key.IsValidIndex => "Invalid index",
            JsonArray when key.IsEndOfArray => atEnd,
            JsonArray array => key.IsIn(array) ? null : $"Fail array {verb} at index {key}",
            JsonObject members => members.ContainsKey(key.Node) ? null : $"No node {key} in target",
            _ => $"Can't {verb} {where} {path}",
        };
    }

    protected static bool Take(JsonNode? parent, JsonPointerNode key, out JsonNode? taken)
    {
        taken = null;
        if (parent is not JsonArray array || !key.IsIn(array))
            return parent is JsonObject members && members.Remove(key.Node, out taken);
        // Read before RemoveAt, which moves later elements down by one. The removed node has no
        // parent and can be inserted elsewhere.
        taken = array[(int)key.AsIndex];
        array.RemoveAt((int)key.AsIndex);
        return true;
    }

    static bool InsertInArray(JsonArray array, JsonPointerNode key, JsonNode? value)
    {
        // With 3 elements, index 3 appends and 4 is refused; "-" has an AsIndex of 0, so it passes
        // and goes to place 3.
        if (key.AsIndex > array.Count)
            return false;
        array.Insert(key.IsEndOfArray ? array.Count : (int)key.AsIndex, value);
        return true;
    }
}

sealed class PatchAddOperation(JsonPointer path, JsonNode? value)
    : PatchOperation(PatchOperationType.Add, PatchOperationError.AddFail)
{
    protected override string? Run(JsonNode document) =>
        Insert(document, path, value?.DeepClone(), "insert to", "insert in", "insert at");
}

sealed class PatchRemoveOperation(JsonPointer path)
    : PatchOperation(PatchOperationType.Remove, PatchOperationError.RemoveFail)
{
    protected override string? Run(JsonNode document)
    {
        var parent = ParentOf(document, path);
        return Take(parent, path.LastNode, out _)
            ? null
            : Lack(parent, path, "remove", "from", "Can't remove from end of array");
    }
}

sealed class PatchReplaceOperation(JsonPointer path, JsonNode? value)
    : PatchOperation(PatchOperationType.Replace, PatchOperationError.ReplaceFail)
{
    protected override string? Run(JsonNode document)
    {
        var parent = ParentOf(document, path);
        if (Lack(parent, path, "replace", "in", "Can't replace end of array") is { } fault)
            return fault;
        // Lack answered null, so the parent is an array with this index or an object with this
        // member; the cast and the "!" rest on that.
        if (parent is JsonArray array)
            array[(int)path.LastNode.AsIndex] = value?.DeepClone();
        else
            parent![path.LastNode.Node] = value?.DeepClone();
        return null;
    }
}

sealed class PatchCopyOperation(JsonPointer fromPath, JsonPointer toPath)
    : PatchOperation(PatchOperationType.Copy, PatchOperationError.CopyFail)
{
    /// <summary>
    /// The source keeps its place, so a clone goes in. It is made before the insertion, which lets
    /// an object be copied into itself.
    /// </summary>
    protected override string? Run(JsonNode document) =>
        Traverse(document, fromPath, out var node)
            ? Insert(document, toPath, node?.DeepClone(), "copy to", "copy to", "copy to")
            : "Element to copy not found";
}

/// <summary>The source is taken out before the destination is looked for.</summary>
sealed class PatchMoveOperation(JsonPointer fromPath, JsonPointer toPath)
    : PatchOperation(PatchOperationType.Move, PatchOperationError.MoveFail)
{
    /// <summary>
    /// Places in the destination count after the removal: in [a, b, c], moving /0 to /2 gives [b,
    /// c, a], while /3 fails. Take has detached the node, so no clone is needed. When Insert
    /// refuses, the node stays out of the document.
    /// </summary>
    protected override string? Run(JsonNode document) =>
        Take(ParentOf(document, fromPath), fromPath.LastNode, out var node)
            ? Insert(document, toPath, node, "move to", "move to", "move to")
            : "Node to move not found";
}

sealed class PatchTestOperation(JsonPointer path, JsonNode? value)
    : PatchOperation(PatchOperationType.Test, PatchOperationError.TestFail)
{
    /// <summary>
    /// A way that leads nowhere fails before the comparison, so a missing member does not pass as a
    /// null.
    /// </summary>
    protected override string? Run(JsonNode document) =>
        !Traverse(document, path, out var node) ? "Element to test not found"
        : node.Scalar() == value.Scalar() ? null
        : "Value comparison failed";
}
