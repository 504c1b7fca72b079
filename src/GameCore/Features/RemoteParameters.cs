using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features;

/// <summary>Reads the parameters that a server may change between releases.</summary>
public static class RemoteParameters
{
    static readonly JsonSerializerOptions options = new()
    {
        // "time_between_alerts" fills TimeBetweenAlerts; other names stand at their members
        PropertyNamingPolicy = JsonNamingPolicy.SnakeCaseLower,
        NumberHandling = JsonNumberHandling.AllowReadingFromString,
        Converters = { new KindConverter() },
    };

    /// <summary>
    /// The record in a remote file. Whatever is missing, null or wrong there keeps its default, and what is wrong is
    /// logged: no file stops the start.
    /// </summary>
    public static T LoadParams<T>(this IFeatureStorage features, string fileName)
        where T : class, new() =>
        Read<T>(
            fileName,
            features.GetFeature<TRZAFilesFeature>()?.TextByName(fileName),
            fault => Logger.Error(nameof(RemoteParameters), $"{fault}")
        );

    /// <summary>The copy that came with the program, whose faults are for the check of the content to tell.</summary>
    public static T ReadShipped<T>(string fileName)
        where T : class, new() => Read<T>(fileName, Assets.Find($"params/{fileName}")?.Text, _ => { });

    /// <inheritdoc cref="LoadParams"/>
    public static T Read<T>(string fileName, string? text, Action<Fault> report)
        where T : class, new()
    {
        if (string.IsNullOrWhiteSpace(text))
            return new();
        try
        {
            var reader = new ForgivingJson(
                options,
                path => report(new(fileName, LineOf(text, path), $"\"{path}\" has a value of the wrong kind"))
            );
            return reader.Read<T>(WithoutNulls(Json.Parse(text))) ?? new();
        }
        catch (JsonException e)
        {
            report(new(fileName, (int)(e.LineNumber ?? -1) + 1, e.Message.Split(" LineNumber")[0]));
            return new();
        }
    }

    /// <summary>A value of the wrong kind is a <see cref="JsonException"/>.</summary>
    public static T Read<T>(JsonObject document)
        where T : class => WithoutNulls(document).Deserialize<T>(options).Needed();

    /// <summary>Also tells of keys that nothing reads. A server may send those, but in a shipped file they are slips.</summary>
    internal static void Check<T>(string fileName, string text, bool isShipped, Action<Fault> report)
        where T : class, new()
    {
        List<Fault> faults = [];
        Read<T>(fileName, text, faults.Add);
        faults.ForEach(report);
        if (!isShipped || faults.Count > 0 || string.IsNullOrWhiteSpace(text))
            return;
        foreach (var path in UnreadPaths(Json.Parse(text), typeof(T)).DistinctBy(path => path.Split('.')[^1]))
            report(new(fileName, LineOf(text, path), $"nothing reads \"{path}\""));
    }

    /// <summary>The members that nothing reads, also those of inner records.</summary>
    static IEnumerable<string> UnreadPaths(JsonNode? json, Type type)
    {
        var record = options.GetTypeInfo(type);
        if (record.ElementType is { } element)
            return json.Items().SelectMany(item => UnreadPaths(item, element));
        if (
            json is not JsonObject members
            || record.Kind != JsonTypeInfoKind.Object
            || record.Properties.Any(m => m.IsExtensionData)
        )
            return [];
        var known = record.Properties.ToDictionary(member => member.Name, member => member.PropertyType);
        return members.SelectMany(member =>
            known.TryGetValue(member.Key, out var own)
                ? UnreadPaths(member.Value, own)
                : [$"{members.GetPath()}.{member.Key}"["$.".Length..]]
        );
    }

    static JsonObject WithoutNulls(JsonObject document)
    {
        foreach (var (key, _) in document.Where(m => m.Value == null).ToList())
            document.Remove(key);
        return document;
    }

    /// <summary>Where the members of a path first stand one behind the other.</summary>
    static int LineOf(string text, string path)
    {
        var (lines, found) = (text.Split('\n'), 0);
        foreach (var name in path.Split('.').Select(step => step.Split('[')[0]))
            found = Array.FindIndex(lines, Math.Max(0, found), line => line.Contains($"\"{name}\""));
        return found + 1;
    }
}

/// <summary>A file of parameters, and the way to read it for its faults alone.</summary>
public sealed record ParamsFile(string Name, Action<string, string, bool, Action<Fault>> Read)
{
    public static ParamsFile Of<T>(string name)
        where T : class, new() => new(name, RemoteParameters.Check<T>);
}
