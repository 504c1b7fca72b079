using System.Text.Json.Nodes;

namespace Vendral.GameCore.Features.Backend;

/// <summary>One edition of the files that the backend sends.</summary>
/// <param name="Group">The players that it is meant for.</param>
public readonly record struct FilesVersion(int Number, int Group)
{
    internal const string Directory = $"{StateFile.StorageDirectory}/files";

    public string BaseDirectory => $"{Directory}/{Number}_{Group}";
    public string ResourceDirectory => $"{BaseDirectory}/Resources";

    public bool IsNewerThenVersion(FilesVersion other) => Number > other.Number || Group != other.Group;

    /// <summary>Empty for the shipped files.</summary>
    public override string ToString() => this == default ? "" : $"{Number}_{Group}";

    /// <summary>What <see cref="ToString"/> has written.</summary>
    internal static FilesVersion Parse(string text) =>
        text.Split('_') is [var number, var group] && int.TryParse(number, out var n) && int.TryParse(group, out var g)
            ? new(n, g)
            : default;

    internal static FilesVersion FromJson(JsonNode? json) => new(json.Int("number"), json.Int("group"));

    internal JsonObject ToJson() => new() { ["number"] = Number, ["group"] = Group };
}
