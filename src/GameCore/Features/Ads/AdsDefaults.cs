using System.Text.Json.Serialization;
using ByCountry = System.Collections.Generic.Dictionary<string, System.Text.Json.Nodes.JsonNode?>;

namespace Vendral.GameCore.Features.Ads;

/// <summary>The parameters of advertisements: which networks there are, and which of them serve a country.</summary>
public sealed class AdsDefaults
{
    const string DefaultDistributionKey = "default";

    public ByCountry RewardedDistribution { get; init; } = [];
    public ByCountry InterstitialDistribution { get; init; } = [];

    [JsonPropertyName("offerwall_distribution")]
    public ByCountry OfferWallDistribution { get; init; } = [];
    public bool ReloadAdsOnResume { get; init; }

    /// <summary>Seconds since the last save from which an absence is long.</summary>
    public long AfterResumeAdsReloadTimer { get; init; } = 1800;

    // a network without settings is switched off
    public MediationSdkSettings? MediationSdk { get; init; }
    public NetworkSettings? EngineAds { get; init; }
    public NetworkSettings? SdkClassic { get; init; }
    public NetworkSettings? Ironsrc { get; init; }
    public NetworkSettings? Google { get; init; }
    public NetworkSettings? Huawei { get; init; }
    public NetworkSettings? SocialAds { get; init; }

    /// <summary>Null where neither the country nor the default has one.</summary>
    public Distribution? GetDistribution(AdKind kind, string? country)
    {
        var table = kind switch
        {
            AdKind.Rewarded => RewardedDistribution,
            AdKind.Interstitial => InterstitialDistribution,
            _ => OfferWallDistribution,
        };
        return Find(country) ?? Find(DefaultDistributionKey);

        Distribution? Find(string? name) =>
            table.Keys.LastOrDefault(key => key.Equals(name, StringComparison.OrdinalIgnoreCase)) is { } found
                ? new(table[found])
                : null;
    }

    /// <summary>Those that are switched on.</summary>
    public IEnumerable<AdsNetModule> CreateModules(IMediationSdk sdk)
    {
        AdsNetModule?[] modules =
        [
            Inert(Constants.EngineAds, EngineAds),
            Inert(Constants.ClassicSdk, SdkClassic),
            Inert(Constants.IronSrc, Ironsrc),
            Inert(Constants.Google, Google),
            MediationSdk == null ? null : new MediationSdkModule(MediationSdk, sdk),
            Inert(Constants.Huawei, Huawei),
            Inert(Constants.SocialAds, SocialAds),
        ];
        return modules.OfType<AdsNetModule>();

        static InertAdsNetModule? Inert(string name, NetworkSettings? settings) =>
            settings == null ? null : new(name, settings);
    }
}

public class NetworkSettings
{
    /// <summary>Loads nothing by itself before the player was asked about tracking.</summary>
    public bool ManualFirstLoading { get; init; }
}

public sealed class MediationSdkSettings : NetworkSettings
{
    public string SdkKey { get; init; } = "";

    [JsonPropertyName("rewarded_placement_id_android")]
    public string RewardedUnitId { get; init; } = "";

    /// <summary>Without one there are no interstitials.</summary>
    [JsonPropertyName("interstitial_placement_id_android")]
    public string InterstitialUnitId { get; init; } = "";
}
