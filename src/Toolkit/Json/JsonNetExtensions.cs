using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Vendral.Toolkit.Json;

/// <summary>Reads a value that may lack. Single members of an object are read with <see cref="Engine.Json"/>.</summary>
public static class JsonNetExtensions
{
    static readonly JsonSerializerOptions options = new()
    {
        NumberHandling = JsonNumberHandling.AllowReadingFromString,
    };

    /// <summary>A value of another kind is an error.</summary>
    public static T ValueOrDefault<T>(this JsonNode? token, T defaultValue) =>
        token == null ? defaultValue : token.Deserialize<T>(options) ?? defaultValue;

    /// <summary>The member of this name in any letter case.</summary>
    public static T EnumValueOrDefault<T>(this JsonNode? token, T defaultValue)
        where T : struct, Enum =>
        Enum.TryParse<T>(token.Scalar(), true, out var value) && Enum.IsDefined(value) ? value : defaultValue;

    public static ulong GetULongOrDefault(this JsonNode? node, ulong defaultValue = 0) =>
        node.AsULong() ?? defaultValue;

    public static double GetDoubleOrDefault(this JsonNode? node, double defaultValue = 0) =>
        node.AsDouble() ?? defaultValue;

    public static float GetFloatOrDefault(this JsonNode? node, float defaultValue = 0) =>
        (float?)node.AsDouble() ?? defaultValue;
}
