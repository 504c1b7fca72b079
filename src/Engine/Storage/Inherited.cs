/*
 * Resolves a chain of JSON documents from its root down: Read follows "inherits" by recursion, and
 * Merge lays each document over the finished one it names.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Vendral.Engine;

/// <summary>Reads documents that name another one and say only what sets them apart from it.</summary>
static class Inherited
{
    public static JsonObject Read(AssetFile file)
    {
        JsonObject json;
        try
        {
            json = Json.Parse(file.Text);
        }
        catch (JsonException e)
        {
            // LineNumber counts from 0 and may be null: 4 becomes 5, null becomes 0.
            throw new ContentException(file.Name, (int)(e.LineNumber ?? -1) + 1, e.Message);
        }
        if (json.Get("inherits").Scalar() is not { } key)
            return json;
        var basis = Assets.Find(key, ".json") ?? throw new ContentException(file.Name, 0, $"no \"{key}\" to inherit from");
        return Merge(Read(basis), json);
    }

    static JsonObject Merge(JsonObject basis, JsonObject own)
    {
        // Objects merge name by name; anything else, even an array or null, replaces the inherited
        // value whole. Nodes are cloned because each can have only one parent.
        foreach (var (name, value) in own)
            basis[name] =
                value is JsonObject part && basis[name] is JsonObject below
                    ? Merge((JsonObject)below.DeepClone(), part)
                    : value?.DeepClone();
        return basis;
    }
}
