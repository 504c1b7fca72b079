/*
 * Chooses among the advertising networks, shows what the first ready one has, and reports the
 * outcome to the caller and to statistics. The constructor fixes the distributions and networks
 * for one country; ActivateModules then subscribes to the networks and starts them. Show,
 * ShowOfferWall and IsAvailable share FindReady, which draws an order and takes the first network
 * that is ready. Offer wall credits come in by event and add up in State until
 * TakeOfferWallCredits empties them; Restore merges an earlier save into the same State.
 */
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

    readonly Dictionary<AdKind, Distribution?> distributions;

    /// <summary>Only networks that bring rewarded advertisements to the player's country are started at all.</summary>
    readonly Dictionary<string, AdsNetModule> modulesByName;
    /// <summary>
    /// Refilled by each FindReady, so its content is good only within that call.
    /// </summary>
    readonly List<string> nameBuffer = [];
    Block<double>? creditsListeners;

    public AdsManager(AdsDefaults defaults, string? country, IEnumerable<AdsNetModule> networks)
    {
        distributions = Enum.GetValues<AdKind>()
            .ToDictionary(kind => kind, kind => defaults.GetDistribution(kind, country));
        // Without a rewarded distribution the comparison with true fails for each network, so
        // nothing serves interstitials or the offer wall either.
        modulesByName = networks
            .Where(module => distributions[AdKind.Rewarded]?.IsModuleAvailable(module.Name) == true)
            .ToDictionary(module => module.Name);
    }

    public event Block<bool>? RewardedAdsAvailabilityChanged;
    public event Block<bool>? OfferWallAvailabilityChanged;

    /// <summary>Tells the sum that waits to be taken, to a new listener at once.</summary>
    public event Block<double> OfferWallCreditsReceived
    {
        add
        {
            creditsListeners += value;
            if (OfferWallCredits > 0)
                value(OfferWallCredits);
        }
        remove => creditsListeners -= value;
    }

    public AdsManagerState State { get; } = new();
    public double OfferWallCredits => State.ReceivedCredits;

    /// <summary>What happens before there is one is not told.</summary>
    public IAnalyticsAdapter? AnalyticsAdapter
    {
        get;
        set
        {
            field = value;
            foreach (var module in Modules)
                module.InjectAnalyticsAdapter(value);
        }
    }

    public IEnumerable<AdsNetModule> Modules => modulesByName.Values;

    public async Task ActivateModules(IAppTrackingStatusProvider tracking)
    {
        // For a player who was asked earlier there is nothing left to wait for, whatever he
        // answered. Only a network with ManualFirstAdLoading is held back by this; the others are
        // told to load at once.
        var mayLoad = (await tracking.GetStatusAsync()).CanLoadAds() || tracking.AuthorizationRequestedEarlier;
        foreach (var module in Modules)
        {
            // Subscribing comes first because a network can tell its availability from within
            // Activate. A second call would subscribe twice and count credits double.
            module.AvailabilityChanged += OnAvailabilityChanged;
            module.OfferWallCreditsReceived += OnOfferWallCreditsReceived;
            module.Activate(mayLoad || !module.ManualFirstAdLoading);
            Logger.Log(nameof(AdsManager), $"Module activated: {module.Name}");
        }
    }

    /// <summary>Credits that came before the save was read are kept.</summary>
    public void Restore(AdsManagerState saved)
    {
        // The counter is replaced but credits are added: 5 saved and 3 already received give 8. A
        // second call would add the 5 again, and listeners are not told.
        State.ViewCounter = saved.ViewCounter;
        State.ReceivedCredits += saved.ReceivedCredits;
    }

    public bool IsAvailable(AdKind kind) => FindReady(kind) != null;

    /// <summary>Answers whether one is there afterwards.</summary>
    public async Task<bool> TryToLoad(AdKind kind)
    {
        var serving = Modules.Where(module => distributions[kind]?.IsModuleAvailable(module.Name) == true);
        // Asks the serving networks all at once and waits for the slowest; with none the answer is
        // false.
        return (await Task.WhenAll(serving.Select(module => module.TryToLoad(kind)))).Contains(true);
    }

    /// <summary>Ends in exactly one of success, skip and failure. The texts handed back name the network.</summary>
    /// <param name="kind">Rewarded or interstitial.</param>
    /// <param name="source">Where it was asked for, as statistics call it.</param>
    public async Task Show(
        AdKind kind,
        Block<string>? onPlatformSelected,
        Block<string>? onSuccess,
        Block? onSkip,
        Block? onClick,
        FailBlock? onFail,
        string? source
    )
    {
        var prefix = kind == AdKind.Rewarded ? "ads_rew" : "ads_int";
        source = string.IsNullOrEmpty(source) ? Unknown : source;
        // Posted before a network is sought, so requests that fail are counted too.
        AnalyticsAdapter?.PostEvent($"{prefix}_request", new() { ["source"] = source }, default);
        if (FindReady(kind) is not { } module)
        {
            Refuse(kind, prefix, onFail);
            return;
        }
        var platform = ("platform", module.Name);
        onPlatformSelected.SafeInvoke(module.Name);
        Post($"{prefix}_start", platform);
        var shown = await module.Show(kind, Click);
        if (!shown.Success)
        {
            onFail.SafeInvoke(shown.ErrorCodeOrDefault, shown.ErrorMessage);
            Post($"{prefix}_error", ("error", $"Code: {shown.ErrorCode}; Message: {shown.ErrorMessage}"), platform);
        }
        else if (shown.Result)
        {
            onSuccess.SafeInvoke(module.Name);
            // Rewarded and interstitial views count together. The number grows by one and is kept
            // in the save, so the tenth view posts ads_10_watched even if earlier ones were in
            // another session.
            if (++State.ViewCounter is 10 or 20 or 30)
                Post($"ads_{State.ViewCounter}_watched");
            Post($"{prefix}_view", kind == AdKind.Rewarded ? [platform, ("source", source)] : [platform]);
            Post("ads_view", platform);
        }
        else
        {
            // The mediation module reports a closed interstitial as watched, so from it only
            // rewarded advertisements end here.
            onSkip.SafeInvoke();
            Post($"{prefix}_skip", platform);
        }

        void Click()
        {
            onClick.SafeInvoke();
            if (kind == AdKind.Rewarded)
                Post("ads_rew_click", platform);
        }
    }

    /// <summary>Answers the network that opened it.</summary>
    public async Task<AsyncResult<string>> ShowOfferWall()
    {
        if (distributions[AdKind.OfferWall] == null)
            return new((long)AdsFailCodes.NoDistribution, "No distribution for offerwall");
        if (FindReady(AdKind.OfferWall) is not { } module)
            return new((long)AdsFailCodes.NoAds, "No offer wall to show");
        // Opening the wall counts no view and posts nothing here; its credits arrive through
        // OnOfferWallCreditsReceived.
        var shown = await module.Show(AdKind.OfferWall, () => { });
        return shown.Success ? new(module.Name) : new(shown.ErrorCodeOrDefault, shown.ErrorMessage);
    }

    public double TakeOfferWallCredits()
    {
        // Read before clearing, as OfferWallCredits reads the same state. The caller must grant
        // the sum, for the next call gives 0 until more arrives.
        var credits = OfferWallCredits;
        State.ReceivedCredits = 0;
        return credits;
    }

    /// <summary>
    /// The order is drawn afresh with each call, so IsAvailable and a Show after it can settle on
    /// different networks.
    /// </summary>
    AdsNetModule? FindReady(AdKind kind)
    {
        if (distributions[kind] is not { } distribution)
            return null;
        distribution.PrioritizeAds(nameBuffer);
        // A name may have no module: its network has no settings, or does not serve rewarded
        // advertisements.
        foreach (var name in nameBuffer)
            if (modulesByName.TryGetValue(name, out var module) && module.IsAvailable(kind))
                return module;
        return null;
    }

    void Refuse(AdKind kind, string prefix, FailBlock? onFail)
    {
        const string NoDistribution = "No distribution for show";
        if (distributions[kind] == null)
        {
            onFail.SafeInvoke((long)AdsFailCodes.NoDistribution, NoDistribution);
            Post($"{prefix}_error", ("error", NoDistribution), ("platform", Unknown));
            return;
        }
        onFail.SafeInvoke((long)AdsFailCodes.NoAds, "No ads for show");
        Post(kind == AdKind.Rewarded ? "ads_rew_no_tap_n_reload" : "ads_int_no");
        // Starts a load for the next request. The branch above returns without one, since no
        // network serves a kind that has no distribution.
        TryToLoad(kind).Forget();
    }

    void OnAvailabilityChanged(AdKind kind, bool isAvailable)
    {
        if (kind == AdKind.Rewarded)
            RewardedAdsAvailabilityChanged?.Invoke(isAvailable);
        else if (kind == AdKind.OfferWall)
            OfferWallAvailabilityChanged?.Invoke(isAvailable);
    }

    void OnOfferWallCreditsReceived(double credits)
    {
        if (credits <= 0)
            return;
        State.ReceivedCredits += credits;
        // Listeners get the whole waiting sum, not the new part: 5 waiting and 3 more tell 8.
        creditsListeners?.Invoke(OfferWallCredits);
    }

    void Post(string name, params (string Key, object? Value)[] data) => AnalyticsAdapter.PostWithCountry(name, data);
}

public sealed class AdsManagerState
{
    /// <summary>Advertisements that were watched to their end.</summary>
    [JsonPropertyName("vw_cntr")]
    public long ViewCounter { get; set; }

    /// <summary>Earned on an offer wall, and not taken yet.</summary>
    [JsonPropertyName("rcvd_crdts")]
    public PDouble ReceivedCredits { get; set; }
}

static class AdsAnalytics
{
    /// <summary>
    /// Keys must differ within one call, for ToDictionary throws on a repeated one; without an
    /// adapter nothing is built.
    /// </summary>
    public static void PostWithCountry(
        this IAnalyticsAdapter? adapter,
        string name,
        params (string Key, object? Value)[] data
    ) => adapter?.PostEvent(name, data.ToDictionary(), new(false, false, Country: true));
}
