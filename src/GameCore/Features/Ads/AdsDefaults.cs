using System.Text.Json.Serialization;

namespace Vendral.GameCore.Features.Ads;

/// <summary>The parameters of advertisements: which networks there are, and which of them serve a country.</summary>
public sealed class AdsDefaults
{
    const string DefaultDistributionKey = "default";

    /// <summary>For each country the priority of each network; one below 0 or left out does not serve it.</summary>
    public Dictionary<string, Dictionary<string, float>> RewardedDistribution { get; init; } = [];
    public bool ReloadAdsOnResume { get; init; }

    /// <summary>Seconds since the last save from which an absence is long.</summary>
    public long AfterResumeAdsReloadTimer { get; init; } = 1800;

    /// <summary>Without them the network is switched off.</summary>
    [JsonPropertyName(MediationSdkModule.Key)]
    public MediationSdkSettings? MediationSdk { get; init; }

    public IReadOnlyDictionary<string, float>? GetRewardedDistribution(string? country) =>
        Find(country) ?? Find(DefaultDistributionKey);

    public IEnumerable<AdsNetModule> CreateModules(IMediationSdk sdk) =>
        MediationSdk == null ? [] : [new MediationSdkModule(MediationSdk, sdk)];

    Dictionary<string, float>? Find(string? country) =>
        RewardedDistribution.LastOrDefault(d => d.Key.Equals(country, StringComparison.OrdinalIgnoreCase)).Value;
}

public sealed class MediationSdkSettings
{
    public string SdkKey { get; init; } = "";

    [JsonPropertyName("rewarded_placement_id_android")]
    public string RewardedUnitId { get; init; } = "";

    /// <summary>Loads nothing by itself before the player was asked about tracking.</summary>
    public bool ManualFirstLoading { get; init; }
}
