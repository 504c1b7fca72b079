using System.Numerics;
using System.Text.Json.Nodes;

namespace Vendral.GameCore.Core;

/// <summary>Reads a value that may lack or be null.</summary>
public static class JSONNodeExtension
{
    public static string GetStringOrDefault(this JsonNode? node, string defaultValue = "") =>
        node.Scalar() ?? defaultValue;

    public static int GetIntOrDefault(this JsonNode? node, int defaultValue = 0) => node.AsInt() ?? defaultValue;

    public static long GetLongOrDefault(this JsonNode? node, long defaultValue = 0) => node.AsLong() ?? defaultValue;

    public static bool GetBoolOrDefault(this JsonNode? node, bool defaultValue = false) =>
        node.AsBool() ?? defaultValue;

    public static PInt GetPIntOrDefault(this JsonNode? node, PInt defaultValue = default) =>
        Read<PInt, int>(node, defaultValue);

    public static PLong GetPLongOrDefault(this JsonNode? node, PLong defaultValue = default) =>
        Read<PLong, long>(node, defaultValue);

    public static PDouble GetPDoubleOrDefault(this JsonNode? node, PDouble defaultValue = default) =>
        Read<PDouble, double>(node, defaultValue);

    /// <summary>The elements of an array or the values of an object, without nulls; nothing of anything else.</summary>
    public static IEnumerable<JsonNode> Items(this JsonNode? node) =>
        node switch
        {
            JsonArray list => list.OfType<JsonNode>(),
            JsonObject map => map.Select(member => member.Value).OfType<JsonNode>(),
            _ => [],
        };

    /// <summary>A number in its saved form. A damaged one is 0, so that a save still opens.</summary>
    static TSelf Read<TSelf, T>(JsonNode? node, TSelf defaultValue)
        where TSelf : struct, IProtected<TSelf, T>
        where T : struct, INumber<T>
    {
        if (node == null)
            return defaultValue;
        if (!TSelf.TryParse(node.Scalar(), out var value))
            Logger.Warning(typeof(TSelf).Name, $"No saved number at {node.GetPath()}");
        return value;
    }
}
