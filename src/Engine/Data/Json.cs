using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Vendral.Engine;

/// <summary>
/// Reads documents of many authors: numbers may stand as text, members may lack or be null. Members keep their order,
/// and one that is set again keeps its place.
/// </summary>
public static class Json
{
    static readonly JsonDocumentOptions options = new()
    {
        // a double name would else throw only when the object is first used
        AllowDuplicateProperties = false,
        AllowTrailingCommas = true,
        CommentHandling = JsonCommentHandling.Skip,
    };

    /// <summary>Reads an object. Anything else is a <see cref="JsonException"/>.</summary>
    public static JsonObject Parse(string text) =>
        Read(text) as JsonObject ?? throw new JsonException("The document is no object.");

    /// <summary>Reads any document; the answer is null for "null".</summary>
    public static JsonNode? Read(string text) => JsonNode.Parse(text, null, options);

    public static bool TryParse(string? text, out JsonObject document)
    {
        document = [];
        if (string.IsNullOrWhiteSpace(text))
            return false;
        try
        {
            document = Parse(text);
            return true;
        }
        catch (JsonException)
        {
            return false;
        }
    }

    /// <summary>A member by its exact name; null when it lacks, is null or the node is no object.</summary>
    public static JsonNode? Get(this JsonNode? node, string key) =>
        node is JsonObject o && o.TryGetPropertyValue(key, out var value) ? value : null;

    /// <summary>Whether a member is there, were it null.</summary>
    public static bool Has(this JsonNode? node, string key) => node is JsonObject o && o.ContainsKey(key);

    public static string Text(this JsonNode? node, string key, string or = "") => node.Get(key).Scalar() ?? or;

    public static int Int(this JsonNode? node, string key, int or = 0) =>
        node.Whole(key) is { } n && n is >= int.MinValue and <= int.MaxValue ? (int)n : or;

    public static long Long(this JsonNode? node, string key, long or = 0) =>
        node.Whole(key) is { } n && n is >= long.MinValue and <= long.MaxValue ? (long)n : or;

    public static ulong ULong(this JsonNode? node, string key, ulong or = 0) =>
        node.Whole(key) is { } n && n is >= 0 and <= ulong.MaxValue ? (ulong)n : or;

    public static float Float(this JsonNode? node, string key, float or = 0) => (float)node.Double(key, or);

    public static double Double(this JsonNode? node, string key, double or = 0) =>
        double.TryParse(node.Get(key).Scalar(), NumberStyles.Float, CultureInfo.InvariantCulture, out var n) ? n : or;

    public static bool Bool(this JsonNode? node, string key, bool or = false) =>
        node.Get(key).Scalar() is not { } text ? or
        : bool.TryParse(text, out var yes) ? yes
        : double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var n) ? n != 0
        : or;

    /// <summary>
    /// The text of a value: a string's characters, a number without needless digits (5 for 5.0), "True" or "False".
    /// Objects and arrays have an empty text, null has none.
    /// </summary>
    public static string? Scalar(this JsonNode? node)
    {
        if (node is not JsonValue value)
            return node == null ? null : "";
        return value.GetValueKind() switch
        {
            JsonValueKind.True => "True",
            JsonValueKind.False => "False",
            JsonValueKind.Number => Number(value.ToJsonString()),
            _ => value.ToString(),
        };
    }

    static string Number(string text) =>
        text.AsSpan().IndexOfAny(".eE") < 0 ? text
        : decimal.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var exact)
            ? exact.ToString("0.############################", CultureInfo.InvariantCulture)
        : double.Parse(text, CultureInfo.InvariantCulture).ToString("R", CultureInfo.InvariantCulture);

    static decimal? Whole(this JsonNode? node, string key) =>
        decimal.TryParse(node.Get(key).Scalar(), NumberStyles.Float, CultureInfo.InvariantCulture, out var n)
            ? decimal.Truncate(n)
            : null;
}
