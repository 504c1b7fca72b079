using System.Text.Json.Serialization;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Ads;

/// <summary>Failures of the manager itself; those of a network carry the network's code.</summary>
public enum AdsFailCodes
{
    NoAds = -2,
    NoDistribution = -1,
    Undefined = 0,
    AdsNetError = 1,
}

/// <summary>Shows an advertisement of the first network that has one, counts the views and tells statistics.</summary>
public sealed class AdsManager
{
    const string Unknown = "unknown";

    readonly bool hasDistribution;

    /// <summary>Those that serve the player's country, the highest priority first.</summary>
    readonly List<AdsNetModule> modules;

    public AdsManager(IReadOnlyDictionary<string, float>? distribution, IEnumerable<AdsNetModule> networks)
    {
        hasDistribution = distribution != null;
        modules = [.. networks.Where(m => Priority(m) >= 0).OrderByDescending(Priority)];

        float Priority(AdsNetModule module) => distribution?.GetValueOrDefault(module.Name, -1) ?? -1;
    }

    public AdsManagerState State { get; set; } = new();

    /// <summary>What happens before there is one is not told.</summary>
    public IAnalyticsAdapter? AnalyticsAdapter
    {
        get;
        set
        {
            field = value;
            modules.ForEach(m => m.InjectAnalyticsAdapter(value));
        }
    }

    public bool IsRewardedAdsAvailable => ReadyModule != null;

    AdsNetModule? ReadyModule => modules.Find(static m => m.IsRewardedAvailable);

    public async Task ActivateModules(IAppTrackingStatusProvider tracking)
    {
        var mayLoad = (await tracking.GetStatusAsync()).CanLoadAds() || tracking.AuthorizationRequestedEarlier;
        foreach (var module in modules)
        {
            module.Activate(mayLoad || !module.ManualFirstAdLoading);
            Logger.Log(nameof(AdsManager), $"Module activated: {module.Name}");
        }
    }

    /// <summary>Answers whether one is there afterwards.</summary>
    public async Task<bool> TryToLoadRewardedAdsAsync() =>
        (await Task.WhenAll(modules.Select(m => m.TryToLoadRewardedAdsAsync()))).Contains(true);

    /// <summary>Ends in exactly one of success, skip and failure. The texts handed back name the network.</summary>
    /// <param name="source">Where the player asked for it, as statistics call it.</param>
    public void ShowRewarded(
        Block<string>? onPlatformSelected,
        Block<string>? onSuccess,
        Block? onSkip,
        Block? onClick,
        FailBlock? onFail,
        string? source
    )
    {
        source = string.IsNullOrEmpty(source) ? Unknown : source;
        AnalyticsAdapter?.PostEvent("ads_rew_request", new() { ["source"] = source }, default);
        if (ReadyModule is not { } module)
        {
            Refuse(onFail);
            return;
        }
        var platform = ("platform", module.Name);
        onPlatformSelected.SafeInvoke(module.Name);
        Post("ads_rew_start", platform);
        module.ShowRewarded(
            onSuccess: () =>
            {
                onSuccess.SafeInvoke(module.Name);
                if (++State.ViewCounter is 10 or 20 or 30)
                    Post($"ads_{State.ViewCounter}_watched");
                Post("ads_rew_view", platform, ("source", source));
                Post("ads_view", platform);
            },
            onSkip: () =>
            {
                onSkip.SafeInvoke();
                Post("ads_rew_skip", platform);
            },
            onClick: () =>
            {
                onClick.SafeInvoke();
                Post("ads_rew_click", platform);
            },
            onFail: (code, message) =>
            {
                onFail.SafeInvoke(code, message);
                Post("ads_rew_error", ("error", $"Code: {code}; Message: {message}"), platform);
            }
        );
    }

    void Refuse(FailBlock? onFail)
    {
        const string NoDistribution = "No distribution for show";
        if (!hasDistribution)
        {
            onFail.SafeInvoke((long)AdsFailCodes.NoDistribution, NoDistribution);
            Post("ads_rew_error", ("error", NoDistribution), ("platform", Unknown));
            return;
        }
        onFail.SafeInvoke((long)AdsFailCodes.NoAds, "No ads for show");
        Post("ads_rew_no_tap_n_reload");
        TryToLoadRewardedAdsAsync().Forget();
    }

    void Post(string name, params (string Key, object? Value)[] data) => AnalyticsAdapter.PostWithCountry(name, data);
}

public sealed class AdsManagerState
{
    /// <summary>Advertisements that were watched to their end.</summary>
    [JsonPropertyName("vw_cntr")]
    public long ViewCounter { get; set; }

    /// <summary>Of an offer wall, which no network here has; kept for the saves that hold some.</summary>
    [JsonPropertyName("rcvd_crdts")]
    public PDouble ReceivedCredits { get; set; }
}

static class AdsAnalytics
{
    public static void PostWithCountry(
        this IAnalyticsAdapter? adapter,
        string name,
        params (string Key, object? Value)[] data
    ) => adapter?.PostEvent(name, data.ToDictionary(), new(false, false, Country: true));
}
