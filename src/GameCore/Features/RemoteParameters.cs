using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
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
    /// The record in a remote file. What is missing or null there keeps its default, as does all of a file that lacks. A
    /// broken one is a <see cref="ContentException"/>.
    /// </summary>
    public static T LoadParams<T>(this IFeatureStorage features, string fileName)
        where T : class, new()
    {
        var text = features.GetFeature<TRZAFilesFeature>()?.TextByName(fileName);
        try
        {
            return string.IsNullOrWhiteSpace(text) ? new() : Read<T>(Json.Parse(text));
        }
        catch (JsonException e)
        {
            throw new ContentException(fileName, (int)(e.LineNumber ?? -1) + 1, e.Message.Split(" LineNumber")[0]);
        }
    }

    /// <summary>A value of the wrong kind is a <see cref="JsonException"/>.</summary>
    public static T Read<T>(JsonObject document)
        where T : class, new()
    {
        foreach (var (key, _) in document.Where(m => m.Value == null).ToList())
            document.Remove(key);
        return document.Deserialize<T>(options) ?? new();
    }
}
