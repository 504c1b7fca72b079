using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.SplitTesting;

/// <summary>An outside service that gives each player texts by key.</summary>
public interface IRemoteConfigService
{
    /// <param name="cacheExpiration">An earlier answer will do while it is younger than so many seconds.</param>
    Task<AsyncResult<IReadOnlyDictionary<string, string>>> Fetch(long cacheExpiration);
}

/// <summary>The stand-in: it serves the members of a file, and what is no text there as its JSON.</summary>
sealed class LocalRemoteConfig(IFeatureStorage features) : IRemoteConfigService
{
    public const string FileName = "split_testing.json";

    public Task<AsyncResult<IReadOnlyDictionary<string, string>>> Fetch(long cacheExpiration)
    {
        var values = features
            .LoadParams<Dictionary<string, JsonNode?>>(FileName)
            .ToDictionary(member => member.Key, member => TextOf(member.Value));
        return Task.FromResult(new AsyncResult<IReadOnlyDictionary<string, string>>(values));
    }

    static string TextOf(JsonNode? value) =>
        value is JsonArray or JsonObject ? value.ToJsonString() : value.Scalar() ?? "";
}
