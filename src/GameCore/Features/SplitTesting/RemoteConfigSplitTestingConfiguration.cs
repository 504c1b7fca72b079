using System.Globalization;
using System.Text.RegularExpressions;

namespace Vendral.GameCore.Features.SplitTesting;

public sealed class RemoteConfigSplitTestingConfiguration
{
    /// <summary>An experiment is two keys with the same id: one holds its name, the other the player's group.</summary>
    public RemoteConfigKeyParseProtocol ExperimentProtocol { get; init; } = new();
    public RemoteConfigKeyParseProtocol GroupProtocol { get; init; } = new();

    /// <summary>Of the digest over the kept answer.</summary>
    public string PrefixSalt { get; init; } = "";
    public string PostfixSalt { get; init; } = "";

    /// <summary>Seconds for which the service may repeat an answer.</summary>
    public long CacheExpiration { get; init; }

    /// <summary>For keys that the service has no value of.</summary>
    public Dictionary<string, string> Defaults { get; init; } = [];

    internal List<SplitTestingExperiment> Extract(IReadOnlyDictionary<string, string> data)
    {
        var groups = GroupProtocol.PairsIn(data).ToLookup(pair => pair.Id, pair => pair.Value);
        return
        [
            .. ExperimentProtocol
                .PairsIn(data)
                .Where(pair => groups.Contains(pair.Id))
                .Select(pair => new SplitTestingExperiment(pair.Id, pair.Value, groups[pair.Id].First())),
        ];
    }
}

/// <summary>How the keys of one kind look.</summary>
public sealed class RemoteConfigKeyParseProtocol
{
    public string KeyPrefix { get; init; } = "";

    /// <summary>A regular expression with the group "id".</summary>
    public string IdParseTemplate { get; init; } = "";

    internal IEnumerable<(long Id, string Value)> PairsIn(IReadOnlyDictionary<string, string> data)
    {
        foreach (var (key, value) in data)
            if (
                key.StartsWith(KeyPrefix, StringComparison.Ordinal)
                && value.Length > 0
                && long.TryParse(
                    Regex.Match(key, IdParseTemplate).Groups["id"].Value,
                    CultureInfo.InvariantCulture,
                    out var id
                )
            )
                yield return (id, value);
    }
}
