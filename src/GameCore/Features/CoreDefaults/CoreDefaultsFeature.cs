/*
 * Keeps the parameters, session count and first version that other features read, and the adapters
 * through which they reach the game. Connect loads the parameters and registers for resumes;
 * Restored then works on the loaded state, and ConnectWithGame brings in the adapters and calls
 * those who wait for them. Sessions are counted at restoring and at each resume, by the time since
 * the last save. The same class also settles purchases whose answers got lost, and shares
 * State.Debts and GameAdapter with the code here.
 */
using System.Text.Json.Serialization;
using R3;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.CoreDefaults;

/// <summary>
/// What many features need: the common parameters, the count of sessions, and the game itself, which connects here
/// last of all.
/// </summary>
public sealed partial class CoreDefaultsFeature(CoreDefaultsFeatureConfig config, IAppEvents appEvents)
    : SaveableFeature<CoreState>(FeatureDependencyType.CoreDefaults, "crdfts", "CoreDefaults Feature"),
        IAppResumeListener
{
    ChronometerFeature? chronometer;
    TRZAFeature? trzaFeature;
    /// <summary>
    /// The one pending wait for a valid time, replaced at each resume that has to look at the time.
    /// </summary>
    IDisposable? untilValidated;

    public override FeatureDependencyType[] DependencyMask =>
        [FeatureDependencyType.Chronometer, FeatureDependencyType.TRZA, FeatureDependencyType.TRZAFiles];

    public int Priority => (int)AppEventPriority.CoreDefaults;

    public CoreParams Params { get; private set; } = new();
    /// <summary>
    /// Only the exact locale "ru", in any case, gets the Russian link; "ru-RU" or a missing locale
    /// gets the common one.
    /// </summary>
    public string ShareLink =>
        "ru".Equals(trzaFeature?.CurrentLocale, StringComparison.OrdinalIgnoreCase)
            ? Params.ShareLinkRu
            : Params.ShareLink;
    public RateData RateData => new(Params.AppStoreLink);
    /// <summary>
    /// Without a lifetime of its own, the list of games lives as long as the time between icon
    /// updates.
    /// </summary>
    public long VnGamesTimeToLive => Params.VnGamesTimeToLive ?? Params.TimeBetweenIconUpdates;

    public SpritePack SoftCurrencyIconPack => config.SoftCurrencyIconPack;
    public SpritePack HardCurrencyIconPack => config.HardCurrencyIconPack;
    public SpritePack ScoreIconPack => config.ScoreIconPack;
    public SubscriptionSpritesContainer SubscriptionSprites => config.SubscriptionSprites;

    public long SessionsCount => State.SessionCount;

    /// <summary>The version that the player had first.</summary>
    public string StartVersion => State.StartVersion;

    public bool GameConnected { get; private set; }
    public IGameAdapter? GameAdapter { get; private set; }
    public IAnalyticsAdapter? AnalyticsAdapter { get; private set; }

    /// <summary>Empty before the game connects.</summary>
    public string PlayerId => GameAdapter?.PlayerId ?? "";

    /// <summary>Raised once; who comes later asks <see cref="GameConnected"/>.</summary>
    public event Block? OnGameConnectedToCore;

    static string Version => $"{Device.Version} ({Device.Os})";

    /// <summary>
    /// Until this has run, Params holds the defaults of CoreParams, and the chronometer is null, so
    /// no session is counted.
    /// </summary>
    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        chronometer = featureStorage.Chronometer();
        trzaFeature = featureStorage.GetFeature<TRZAFeature>();
        Params = featureStorage.LoadParams<CoreParams>(config.ConfigName);
        appEvents.AddAppResumeListener(this);
    }

    /// <summary>Opens a letter that already says who the player is and what he plays on.</summary>
    public void WriteToSupport() =>
        EmailUtils.SendMailByUrl(
            PlayerId,
            GameAdapter?.ConfigVersion ?? "",
            Params.SupportMail,
            Params.SupportMailSubject
        );

    /// <summary>The first adapters stay.</summary>
    public AsyncResult ConnectWithGame(IGameAdapter? gameAdapter, IAnalyticsAdapter? analyticsAdapter)
    {
        GameAdapter = Connect(GameAdapter, gameAdapter, "game");
        AnalyticsAdapter = Connect(AnalyticsAdapter, analyticsAdapter, "analytics");
        // Set before the listeners run, so that they already find it true. It tells that this call
        // was made, not that GameAdapter is there: a null adapter leaves that null.
        GameConnected = true;
        return TellOfConnection();
    }

    /// <summary>Calls those who still wait for the game. One that throws fails this call and waits for the next.</summary>
    public AsyncResult TellOfConnection()
    {
        AsyncResult result = default;
        // The loop walks the list as it was at the start, so listeners can be removed on the way.
        // Each is removed only after it returned, so another call reaches just those that threw or
        // came later. If several throw, the result carries the message of the last.
        foreach (var listener in Delegate.EnumerateInvocationList(OnGameConnectedToCore))
        {
            try
            {
                listener();
                OnGameConnectedToCore -= listener;
            }
            catch (Exception e)
            {
                Logger.Exception(e);
                result = AsyncResult.Failure(-1, e.Message);
            }
        }
        return result;
    }

    /// <summary>The save that counts is the one from before the pause, so it is remembered until the time is known.</summary>
    public void OnAppResumed()
    {
        if (GameAdapter == null || chronometer == null)
            return;
        // Read now and captured below, because a save made while the time is being validated would
        // move it and hide the pause.
        var saveTime = chronometer.LastSaveTime;
        // Two resumes before the validation would otherwise leave two waits, and both could count
        // a session.
        untilValidated?.Dispose();
        if (chronometer.IsValid)
            CheckForNewSession(saveTime);
        else
            untilValidated = chronometer
                .ChronometerUpdated.Where(e => e == ChronometerEventType.Validated)
                .Take(1)
                .Subscribe(() => CheckForNewSession(saveTime));
    }

    public override void SaveNotFound() => State.StartVersion = Version;

    protected override void Restored()
    {
        // A save that has no start version gets the present one, which from then on stays.
        if (State.StartVersion.Length == 0)
            State.StartVersion = Version;
        CheckForNewSession(chronometer?.LastSaveTime ?? 0);
        Logger.Log(Name, $"Sessions: {SessionsCount}");
    }

    void CheckForNewSession(long lastSaveTime)
    {
        // The pause must be longer than the limit, not equal to it. With a limit of 300 and a last
        // save at 1000, 1300 still belongs to the old session and 1301 starts a new one.
        if (chronometer == null || chronometer.ActualTime - lastSaveTime <= Params.SessionOfflineTime)
            return;
        State.SessionCount++;
        chronometer.ResetSessionTime();
    }

    /// <summary>
    /// Whoever is present wins, even over a different adapter. Null is not kept as a choice: the
    /// place stays open, and a later call can still fill it.
    /// </summary>
    T? Connect<T>(T? present, T? adapter, string what)
        where T : class
    {
        if (present != null)
            Logger.Warning(Name, $"Second connect of {what} adapter, don't do this.");
        else if (adapter == null)
            Logger.Warning(Name, $"Don't send 'null' for {what} adapter");
        return present ?? adapter;
    }
}

public sealed class CoreState
{
    /// <summary>
    /// The JSON names are the keys in players' saves; changing one would make the old value
    /// unreadable.
    /// </summary>
    [JsonPropertyName("sncnt")]
    public PLong SessionCount { get; set; } = 1;

    [JsonPropertyName("strt_vrsn")]
    public string StartVersion { get; set; } = "";

    /// <summary>
    /// A purchase is noted here before the server is asked, and leaves when it is answered, paid or
    /// disproved. Settling puts a new list in its place, so don't hold on to a reference.
    /// </summary>
    [JsonPropertyName("debts")]
    public List<Debt> Debts { get; set; } = [];
}

public sealed class CoreDefaultsFeatureConfig : AlwaysOnFeatureConfig
{
    public string ConfigName { get; init; } = "core_defaults.json";

    // the game's own signs, for the screens of the framework
    public SpritePack SoftCurrencyIconPack { get; init; } = new();
    public SpritePack HardCurrencyIconPack { get; init; } = new();
    public SpritePack ScoreIconPack { get; init; } = new();
    public SubscriptionSpritesContainer SubscriptionSprites { get; init; } = new();

    /// <summary>
    /// Must name the same file and class that Connect loads.
    /// </summary>
    public override IEnumerable<ParamsFile> ParamsFiles => [ParamsFile.Of<CoreParams>(ConfigName)];

    public override Feature CreateFeature(IAppEvents appEvents) => new CoreDefaultsFeature(this, appEvents);
}

/// <summary>What the game answers when a payment fails.</summary>
public static class GameErrorCodes
{
    public const long NotEnoughMoney = -200;
    public const long PurchaseCanceled = -199;
}

public static class CoreDefaultsFeatureExtensions
{
    public static CoreDefaultsFeature? CoreDefaults(this IFeatureStorage features) =>
        features.GetFeature<CoreDefaultsFeature>();
}
