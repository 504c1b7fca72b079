using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Vendral.GameCore.Core;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Features;

/// <summary>Reads the parameters that a server may change between releases.</summary>
public static class RemoteParameters
{
    static readonly JsonSerializerOptions options = new()
    {
        // "time_between_alerts" fills TimeBetweenAlerts; other names stand at their members
        PropertyNamingPolicy = JsonNamingPolicy.SnakeCaseLower,
        NumberHandling = JsonNumberHandling.AllowReadingFromString,
    };

    /// <summary>
    /// The record in a remote file. What is missing or null there keeps its default; so does all of a file that lacks
    /// or cannot be read, which the log tells.
    /// </summary>
    public static T LoadParams<T>(this IFeatureStorage features, string fileName)
        where T : class, new()
    {
        var text = features.GetFeature<TRZAFilesFeature>()?.TextByName(fileName);
        if (Json.TryParse(text, out var document))
            return Read<T>(document, fileName);
        Logger.Warning(nameof(RemoteParameters), $"{fileName} cannot be read; defaults count.");
        return new();
    }

    /// <param name="name">Names the document in the log.</param>
    public static T Read<T>(JsonObject document, string name)
        where T : class, new()
    {
        foreach (var (key, _) in document.Where(m => m.Value == null).ToList())
            document.Remove(key);
        try
        {
            return document.Deserialize<T>(options) ?? new();
        }
        catch (JsonException e)
        {
            Logger.Exception(new JsonException($"{name} cannot be read; defaults count.", e));
            return new();
        }
    }
}
