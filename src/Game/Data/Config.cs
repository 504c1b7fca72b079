using System.Text.Json;
using Vendral.GameCore.Core;

namespace Vendral.Game.Data;

/// <summary>
/// The base of a balance file's model. Members without a key in the file keep their defaults, keys without a member are
/// skipped. Kinds may stand there by name, and are written as numbers.
/// </summary>
public abstract class Config<T>
    where T : class
{
    public static JsonSerializerOptions Settings => ConfigSettings.Shared;

    /// <summary>Null for an empty text; a <see cref="JsonException"/> for one that cannot be read. Any thread may call.</summary>
    public static T? FromJson(string json) =>
        string.IsNullOrWhiteSpace(json) ? null : JsonSerializer.Deserialize<T>(json, Settings);
}

static class ConfigSettings
{
    public static readonly JsonSerializerOptions Shared = new()
    {
        // "mana_rush_time" fills ManaRushTime; other names stand at their members
        PropertyNamingPolicy = JsonNamingPolicy.SnakeCaseLower,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        AllowDuplicateProperties = false,
        RespectNullableAnnotations = true,
        WriteIndented = true,
        Converters = { new RewardJsonConverter(), new KindConverter() },
    };
}
