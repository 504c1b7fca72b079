using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Vendral.Toolkit.Collections;

/// <summary>A dictionary that is stored as two arrays side by side, so that its keys need not be texts.</summary>
public abstract class SerializableDictionaryBase<TKey, TValue, TValueStorage> : Dictionary<TKey, TValue>
    where TKey : notnull
{
    public void CopyFrom(IEnumerable<KeyValuePair<TKey, TValue>> pairs)
    {
        var copy = pairs.ToList();
        Clear();
        foreach (var (key, value) in copy)
            this[key] = value;
    }

    public JsonObject ToJson() =>
        new()
        {
            ["m_keys"] = JsonSerializer.SerializeToNode(Keys),
            ["m_values"] = JsonSerializer.SerializeToNode(Values.Select(Store)),
        };

    /// <summary>Of a key that stands twice the later value counts. Arrays that do not match change nothing: false.</summary>
    public bool FromJson(JsonNode stored)
    {
        var keys = stored.Get("m_keys")?.Deserialize<TKey[]>();
        var values = stored.Get("m_values")?.Deserialize<TValueStorage[]>();
        if (keys == null || values == null || keys.Length != values.Length)
            return false;
        CopyFrom(keys.Zip(values, (key, value) => KeyValuePair.Create(key, Restore(value))));
        return true;
    }

    protected abstract TValueStorage Store(TValue value);

    protected abstract TValue Restore(TValueStorage stored);
}

/// <summary>Stores its values as they are.</summary>
public class SerializableDictionary<TKey, TValue> : SerializableDictionaryBase<TKey, TValue, TValue>
    where TKey : notnull
{
    protected override TValue Store(TValue value) => value;

    protected override TValue Restore(TValue stored) => stored;
}

/// <summary>Stores each value in a record of its own.</summary>
public class SerializableDictionary<TKey, TValue, TValueStorage>
    : SerializableDictionaryBase<TKey, TValue, TValueStorage>
    where TKey : notnull
    where TValueStorage : SerializableDictionary.Storage<TValue>, new()
{
    protected override TValueStorage Store(TValue value) => new() { Data = value };

    protected override TValue Restore(TValueStorage stored) => stored.Data;
}

public static class SerializableDictionary
{
    public class Storage<T>
    {
        [JsonPropertyName("data")]
        public T Data { get; set; } = default!;
    }
}

/// <summary>A set that is stored as one array.</summary>
public class SerializableHashSet<T> : HashSet<T>
{
    public void CopyFrom(IEnumerable<T> elements)
    {
        var copy = elements.ToList();
        Clear();
        UnionWith(copy);
    }

    public JsonObject ToJson() => new() { ["m_keys"] = JsonSerializer.SerializeToNode(this.ToArray()) };

    /// <summary>Without the array nothing changes: false.</summary>
    public bool FromJson(JsonNode stored)
    {
        if (stored.Get("m_keys")?.Deserialize<T[]>() is not { } elements)
            return false;
        CopyFrom(elements);
        return true;
    }
}
