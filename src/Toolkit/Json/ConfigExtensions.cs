using System.Text.Json;
using Vendral.Game.Data;

namespace Vendral.Toolkit.Json;

public static class ConfigExtensions
{
    /// <summary>A balance file from its model.</summary>
    public static string ToJson<T>(this Config<T> config)
        where T : class => JsonSerializer.Serialize(config, typeof(T), Config<T>.Settings);
}
