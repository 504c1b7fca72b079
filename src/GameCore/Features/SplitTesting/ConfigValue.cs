using System.Text.Json.Nodes;

namespace Vendral.GameCore.Features.SplitTesting;

/// <summary>A value of the remote configuration, and where it came from.</summary>
public readonly record struct ConfigValue<T>(T? Value, ConfigValueType Type)
{
    public static ConfigValue<T> None => default;

    public bool IsNone => Type == ConfigValueType.None;
}

public enum ConfigValueType
{
    None = 0,
    Default = 1,

    /// <summary>From the service, now or at an earlier start.</summary>
    Config = 2,
}

public interface IConfigValueConverter<out T>
{
    T Convert(string text);
}

/// <summary>An empty text is no document.</summary>
public sealed class JsonValueConverter : IConfigValueConverter<JsonNode?>
{
    public JsonNode? Convert(string text) => text.Length > 0 ? Json.Read(text) : null;
}
