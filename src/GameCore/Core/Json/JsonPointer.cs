using System.Globalization;
using System.Text.Json.Nodes;

namespace Vendral.GameCore.Core;

/// <summary>A way down a document, like "/units/0/price". Its leading "/" may lack, and "~" escapes nothing.</summary>
public sealed class JsonPointer(IEnumerable<JsonPointerNode> nodes)
{
    public const char Separator = '/';

    public IReadOnlyList<JsonPointerNode> Nodes { get; } = [.. nodes];
    public JsonPointer Parent => new(Nodes.SkipLast(1));
    public JsonPointerNode LastNode => Nodes[^1];

    public static JsonPointer? Parse(string? path) =>
        path == null ? null : new(path.Split(Separator).Select(text => new JsonPointerNode(text)));

    public override string ToString() => string.Join(Separator, Nodes);
}

/// <summary>One step of the way: the name of a member, or a place in an array.</summary>
public readonly record struct JsonPointerNode(string Node)
{
    public bool IsEndOfArray => Node == "-";
    public bool IsValidIndex => IsEndOfArray || Number >= 0;
    public long AsIndex => Number ?? 0;

    long? Number => long.TryParse(Node, NumberStyles.Integer, CultureInfo.InvariantCulture, out var n) ? n : null;

    /// <summary>Whether the array has an element at this place.</summary>
    public bool IsIn(JsonArray array) => Number >= 0 && Number < array.Count;

    public override string ToString() => Node;
}
