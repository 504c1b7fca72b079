/*
 * Passes events, profile values and shop reports on to the enabled services of the configuration.
 * Connect fetches the features that supply play time, session and locale, and subscribes to pause,
 * quit and the connection to the core. Events and profile values go through ActiveServices, which
 * is empty until the feature is initialised, and each call to a service runs inside Tell, which
 * logs an exception instead of passing it on. AddBasicParameters puts player and config version
 * into an event; PostEvent adds day, session and country on request. CheckConversionDays notes in
 * the saved state which days were reported.
 */
using System.Text.Json.Serialization;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;

namespace Vendral.GameCore.Features.Analytics;

/// <summary>
/// Hands all reports to the services that collect them, and adds what most of them carry. Before it is ready, events
/// and profile values are dropped.
/// </summary>
public sealed class AnalyticsFeature(AnalyticsFeatureConfig config, IAppEvents appEvents)
    : SaveableFeature<AnalyticsState>(FeatureDependencyType.Analytics, "anltcs", "Analytics Feature"),
        IAnalyticsAdapter,
        IAppPauseListener,
        IAppQuitListener
{
    const string Tag = "Analytics";

    static readonly int[] daysToReportOn = [1, 2, 3, 7, 14, 28];

    /// <summary>
    /// These stay null until Connect, and after it where a feature is missing, hence the fallbacks
    /// below.
    /// </summary>
    ChronometerFeature? chronometer;
    CoreDefaultsFeature? coreDefaults;
    TRZAFeature? trza;

    public override FeatureDependencyType[] DependencyMask =>
        [
            FeatureDependencyType.Chronometer,
            FeatureDependencyType.CoreDefaults,
            FeatureDependencyType.TRZA,
            FeatureDependencyType.TRZAFiles,
        ];

    public int Priority => (int)AppEventPriority.Analytics;

    /// <summary>Whole days of play time since the first launch.</summary>
    public int CurrentDay => DateUtils.SecondsToFullDays(chronometer?.TotalTime ?? 0);

    public string Day => $"{CurrentDay}";

    /// <summary>
    /// Empty when the core defaults are missing, whereas Day falls back to 0.
    /// </summary>
    public string Session => $"{coreDefaults?.SessionsCount}";

    public string? Country => trza?.CurrentLocale;

    /// <summary>Asked anew at each step, so one that is switched off meanwhile hears nothing.</summary>
    IEnumerable<AnalyticsService> ActiveServices =>
        InitState == InitializeState.Initialized ? config.Analytics.Where(s => s.Enabled) : [];

    /// <summary>One service a frame, the first one at once.</summary>
    public void SendEvent(string message, Dictionary<string, object?>? parameters = null)
    {
        // Runs up to the first await within this call; later services read the same dictionary in
        // later frames, so the caller must not change it afterwards. The list of services must not
        // change meanwhile either, or the enumeration throws.
        Send().Forget();

        async Task Send()
        {
            foreach (var service in ActiveServices)
            {
                Tell(service, s => s.SendEvent(message, parameters));
                await Wait.NextFrame();
            }
        }
    }

    /// <summary>All services at once, for what may be the last thing that the game does.</summary>
    public void SendEventSynchoniously(string message, Dictionary<string, object?>? parameters) =>
        TellAll(service => service.SendEvent(message, parameters));

    public void PostEvent(string eventName, Dictionary<string, object?> data, AdditionalProps additionalProps)
    {
        // Writes into the caller's own dictionary, so data keeps the added keys after the call.
        AddBasicParameters(data);
        // A flag that is off counts as passed, and the chain stops at the first key that data
        // already has: with its own day, an event that asks for all three gets neither session nor
        // country.
        _ =
            (!additionalProps.Day || Add(data, "day", Day))
            && (!additionalProps.CurrentSession || Add(data, "session", coreDefaults?.SessionsCount))
            && (!additionalProps.Country || Add(data, "country", Country));
        SendEventSynchoniously(eventName, data);
    }

    /// <summary>Empty, or with the player and the version of the balance.</summary>
    public Dictionary<string, object?> CreateDictionaryParameters(bool addBasicParameters = true)
    {
        var parameters = new Dictionary<string, object?>();
        if (addBasicParameters)
            AddBasicParameters(parameters);
        return parameters;
    }

    public void AddNumberToUserProfile(string key, double number) => AddToUserProfile(key, number);

    public void AddStringToUserProfile(string key, string value) => AddToUserProfile(key, value);

    public void AddBoolToUserProfile(string key, bool value) => AddToUserProfile(key, value);

    public void AddUserProfileCounter(string attributeKey, double delta) =>
        TellAll(service => service.AddCounterToUserProfile(attributeKey, delta));

    public void SetUserProfileId(string? id) => TellAll(service => service.SetUserProfileId(id));

    public void ReportScreenViewEcommerce(CommerceScreenView screenView) =>
        ReportEcommerce(s => s.ReportScreenViewEcommerceEvent(screenView));

    public void ReportProductCardViewEcommerce(CommerceProduct product, CommerceScreenView? screenView) =>
        ReportEcommerce(s => s.ReportProductCardViewEcommerceEvent(product, screenView));

    public void ReportProductDetailsViewEcommerce(CommerceProduct product, CommerceReferrer? referrer) =>
        ReportEcommerce(s => s.ReportProductDetailsViewEcommerceEvent(product, referrer));

    public void ReportBeginCheckoutEcommerce(CommerceOrder order) =>
        ReportEcommerce(s => s.ReportBeginCheckoutEcommerceEvent(order));

    public void ReportPurchaseEcommerce(CommerceOrder order) =>
        ReportEcommerce(s => s.ReportPurchaseEcommerceEvent(order));

    /// <summary>
    /// A paused app may never come back, so the profile is reported here as well as on quitting.
    /// </summary>
    public void OnAppPaused() => ReportUserProfile();

    public void OnAppQuit() => ReportUserProfile();

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        chronometer = featureStorage.Chronometer();
        coreDefaults = featureStorage.CoreDefaults();
        trza = featureStorage.GetFeature<TRZAFeature>();
        appEvents.AddAppPauseListener(this);
        appEvents.AddAppQuitListener(this);
        coreDefaults?.OnGameConnectedToCore += CheckConversionDays;
    }

    /// <summary>Tells once that the player came back on one of certain days.</summary>
    void CheckConversionDays()
    {
        // Only the exact day counts: a player who comes on days 2 and 5 is reported for day 2, and
        // day 3 is not made up later.
        if (!daysToReportOn.Contains(CurrentDay) || State.ReportedConversionDays.Contains(CurrentDay))
            return;
        SendEvent($"open_game_in_{CurrentDay}_days", CreateDictionaryParameters());
        // Kept in the saved state, so another start on the same day sends nothing.
        State.ReportedConversionDays.Add(CurrentDay);
    }

    void AddToUserProfile(string key, object value) => TellAll(service => service.AddToUserProfile(key, value));

    void ReportUserProfile() => TellAll(service => service.ReportUserProfile());

    /// <summary>
    /// Goes past ActiveServices, so reports about products and purchases reach enabled services
    /// even before the feature is initialised.
    /// </summary>
    void ReportEcommerce(Action<AnalyticsService> report)
    {
        foreach (var service in config.Analytics.Where(s => s.Enabled))
            Tell(service, report);
    }

    void TellAll(Action<AnalyticsService> report)
    {
        foreach (var service in ActiveServices)
            Tell(service, report);
    }

    /// <summary>A report is only a help: what a service cannot take must stop no sale and no battle.</summary>
    static void Tell(AnalyticsService service, Action<AnalyticsService> report)
    {
        try
        {
            report(service);
        }
        catch (Exception e)
        {
            Log.Error(Tag, e);
        }
    }

    /// <summary>
    /// Adds nothing without a game adapter. An event with its own player_id gets no config_version
    /// either, because the chain ends there.
    /// </summary>
    void AddBasicParameters(Dictionary<string, object?> data)
    {
        if (coreDefaults?.GameAdapter is { } game)
            _ = AddKnown("player_id", game.PlayerId) && AddKnown("config_version", game.ConfigVersion);

        bool AddKnown(string key, string? value)
        {
            // An empty value is left out but counts as success, so an unknown player id does not
            // keep config_version away.
            if (string.IsNullOrEmpty(value) || data.TryAdd(key, value))
                return true;
            Logger.Log(Tag, $"An event has its own \"{key}\".");
            return false;
        }
    }

    /// <summary>What the caller said himself stays.</summary>
    static bool Add(Dictionary<string, object?> data, string key, object? value)
    {
        // Unlike AddKnown, it takes null: an unknown country is added as a key without a value.
        if (data.TryAdd(key, value))
            return true;
        Logger.Error(Tag, $"An event has its own \"{key}\".");
        return false;
    }
}

public sealed class AnalyticsState
{
    /// <summary>
    /// Saved states are read by this name; under another one the list would start empty and the
    /// days be reported again.
    /// </summary>
    [JsonPropertyName("cnvrsn_ds")]
    public List<int> ReportedConversionDays { get; init; } = [];
}

public sealed class AnalyticsFeatureConfig : FeatureConfig
{
    /// <summary>In the order in which they hear of things.</summary>
    public List<AnalyticsService> Analytics { get; init; } = [];

    public override Feature CreateFeature(IAppEvents appEvents) => new AnalyticsFeature(this, appEvents);
}

public static class AnalyticsFeatureExtensions
{
    public static AnalyticsFeature? Analytics(this IFeatureStorage features) => features.GetFeature<AnalyticsFeature>();
}
