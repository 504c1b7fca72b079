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
    public static JsonNode? Read(string text)
    {
        try
        {
            var document = JsonNode.Parse(text, null, options);
            // half a character ("\ud83d" alone) would else throw only when its text is first used
            if (text.Contains(@"\ud", StringComparison.OrdinalIgnoreCase))
                DecodeAll(document);
            return document;
        }
        catch (InvalidOperationException e)
        {
            throw new JsonException("A text has half a character.", e);
        }
    }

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

    public static int Int(this JsonNode? node, string key, int or = 0) => node.Get(key).AsInt() ?? or;

    public static long Long(this JsonNode? node, string key, long or = 0) => node.Get(key).AsLong() ?? or;

    public static ulong ULong(this JsonNode? node, string key, ulong or = 0) => node.Get(key).AsULong() ?? or;

    public static float Float(this JsonNode? node, string key, float or = 0) =>
        (float)node.Double(key, or) is var n && float.IsFinite(n) ? n : or;

    public static double Double(this JsonNode? node, string key, double or = 0) => node.Get(key).AsDouble() ?? or;

    public static bool Bool(this JsonNode? node, string key, bool or = false) => node.Get(key).AsBool() ?? or;

    /// <summary>A kind by its name or its number; the first kind where it lacks or is unknown.</summary>
    public static T Kind<T>(this JsonNode? node, string key)
        where T : struct, Enum => Enum.TryParse<T>(node.Text(key), ignoreCase: true, out var kind) ? kind : default;

    /// <summary>The value itself; like its siblings null where it is none of that kind.</summary>
    public static int? AsInt(this JsonNode? node) =>
        node.Whole() is >= int.MinValue and <= int.MaxValue and var n ? (int)n : null;

    public static long? AsLong(this JsonNode? node) =>
        node.Whole() is >= long.MinValue and <= long.MaxValue and var n ? (long)n : null;

    public static ulong? AsULong(this JsonNode? node) =>
        node.Whole() is >= 0 and <= ulong.MaxValue and var n ? (ulong)n : null;

    /// <summary>Never infinite, nor "NaN": no document could be written with that.</summary>
    public static double? AsDouble(this JsonNode? node) =>
        double.TryParse(node.Scalar(), NumberStyles.Float, CultureInfo.InvariantCulture, out var n)
        && double.IsFinite(n)
            ? n
            : null;

    public static bool? AsBool(this JsonNode? node) =>
        bool.TryParse(node.Scalar(), out var yes) ? yes
        : node.AsDouble() is { } n ? n != 0
        : null;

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

    static void DecodeAll(JsonNode? node)
    {
        switch (node)
        {
            case JsonObject record:
                foreach (var (_, value) in record)
                    DecodeAll(value);
                break;
            case JsonArray list:
                foreach (var entry in list)
                    DecodeAll(entry);
                break;
            case JsonValue value when value.GetValueKind() == JsonValueKind.String:
                value.GetValue<string>();
                break;
        }
    }

    static string Number(string text) =>
        text.AsSpan().IndexOfAny(".eE") < 0 ? text
        : decimal.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var exact)
            ? exact.ToString("0.############################", CultureInfo.InvariantCulture)
        : double.Parse(text, CultureInfo.InvariantCulture).ToString("R", CultureInfo.InvariantCulture);

    static decimal? Whole(this JsonNode? node) =>
        decimal.TryParse(node.Scalar(), NumberStyles.Float, CultureInfo.InvariantCulture, out var n)
            ? decimal.Truncate(n)
            : null;
}
