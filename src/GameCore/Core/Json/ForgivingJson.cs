using System.Reflection;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization.Metadata;

namespace Vendral.GameCore.Core;

/// <summary>
/// Reads a record so that a value of the wrong kind costs only itself, at any depth: a member keeps its default, an
/// item leaves its list. So does a null for a member that cannot hold one, which is no damage.
/// </summary>
/// <param name="damaged">Learns the path of each value that is left out, such as "passes[2].level".</param>
public sealed class ForgivingJson(JsonSerializerOptions options, Action<string> damaged)
{
    readonly NullabilityInfoContext nullability = new();

    /// <summary>The default where the whole is of the wrong kind; its path is empty.</summary>
    public T? Read<T>(JsonNode? node)
    {
        options.MakeReadOnly(populateMissingResolver: true);
        var copy = node?.DeepClone();
        return Mend(copy, typeof(T), "") ? copy.Deserialize<T>(options) : default;
    }

    /// <summary>Takes out what does not fit, and answers whether the rest does.</summary>
    /// <param name="declared">What its member says about nulls, in itself and in its items.</param>
    bool Mend(JsonNode? node, Type type, string path, NullabilityInfo? declared = null)
    {
        if (node == null && declared?.ReadState == NullabilityState.NotNull)
        {
            damaged(path);
            return false;
        }
        var item = declared?.ElementType ?? declared?.GenericTypeArguments.LastOrDefault();
        var info = options.GetTypeInfo(type);
        switch (node)
        {
            case JsonObject record when info.Kind == JsonTypeInfoKind.Object:
                foreach (var member in info.Properties.Where(m => m.CustomConverter == null))
                    if (record.TryGetPropertyValue(member.Name, out var value) && !Keeps(member, value, path))
                        record.Remove(member.Name);
                MendOwnForms(record, info, path);
                break;
            case JsonObject map when info.Kind == JsonTypeInfoKind.Dictionary:
                foreach (var (key, value) in map.ToList())
                {
                    var place = Below(path, key);
                    if (!Mend(value, info.ElementType.Needed(), place, item) || !Fits(Alone(key, value), type, place))
                        map.Remove(key);
                }
                break;
            case JsonArray list when info.Kind == JsonTypeInfoKind.Enumerable:
                for (var i = list.Count - 1; i >= 0; i--)
                    if (!Mend(list[i], info.ElementType.Needed(), $"{path}[{i}]", item))
                        list.RemoveAt(i);
                break;
        }
        return Fits(node, type, path);
    }

    bool Keeps(JsonPropertyInfo member, JsonNode? value, string path) =>
        value == null
            ? member.IsSetNullable
            : Mend(value, member.PropertyType, Below(path, member.Name), Declared(member));

    NullabilityInfo? Declared(JsonPropertyInfo member) =>
        member.AttributeProvider is PropertyInfo property ? nullability.Create(property) : null;

    /// <summary>A member with a converter of its own can be tried only inside its record.</summary>
    void MendOwnForms(JsonObject record, JsonTypeInfo info, string path)
    {
        foreach (var name in info.Properties.Where(m => m.CustomConverter != null).Select(m => m.Name))
            if (record.ContainsKey(name) && !Fits(Alone(name, record[name]), info.Type, Below(path, name)))
                record.Remove(name);
    }

    bool Fits(JsonNode? node, Type type, string path)
    {
        try
        {
            node.Deserialize(type, options);
            return true;
        }
        catch (Exception e) when (e is JsonException or FormatException or OverflowException)
        {
            damaged(path);
            return false;
        }
    }

    static JsonObject Alone(string key, JsonNode? value) => new() { [key] = value?.DeepClone() };

    static string Below(string path, string name) => path.Length > 0 ? $"{path}.{name}" : name;
}
