using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features;

/// <summary>
/// A service of the framework. All features exist from the start; each is initialised once those that it names in
/// <see cref="DependencyMask"/> are.
/// </summary>
public abstract class Feature(FeatureDependencyType type, string? name = null)
{
    string? name = name;
    Task<AsyncResult> start = Task.FromResult(default(AsyncResult));

    public string Name => name ??= GetType().Name;
    public FeatureDependencyType FeatureDependencyType { get; } = type;
    public InitializeState InitState { get; private set; }
    public virtual FeatureDependencyType[]? DependencyMask => null;

    /// <summary>Those without which it cannot start, for the check of the content. It may do without the others.</summary>
    public virtual FeatureDependencyType[] Needs => [];
    public virtual string LogTag => Name;

    /// <summary>Raised once, when the feature is ready.</summary>
    public event Block? FeatureInitialized;

    /// <summary>
    /// Ends when it is ready, or with the reason why it is not. Who asks again meanwhile gets the same answer; after a
    /// failure it can be asked anew.
    /// </summary>
    public Task<AsyncResult> Initialize(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        if (InitState == InitializeState.Initialized)
            return Task.FromResult(default(AsyncResult));
        if (InitState == InitializeState.NotInitialized)
        {
            InitState = InitializeState.Initializing;
            start = Start(initOptions, featureStorage).OrFailure();
        }
        return start;
    }

    /// <summary>Only features that wait for something replace it; all others have <see cref="Connect"/>.</summary>
    protected virtual Task<AsyncResult> InitProcess(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        Connect(initOptions, featureStorage);
        return Task.FromResult(default(AsyncResult));
    }

    /// <summary>Prepares a feature that is ready at once. Those that it depends on are ready.</summary>
    protected virtual void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage) { }

    async Task<AsyncResult> Start(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        var result = await Answer().OrFailure();
        InitState = result.Success ? InitializeState.Initialized : InitializeState.NotInitialized;
        Logger.Log(Name, result.Success ? "Initialized" : "Not initialized");
        if (result.Success)
            FeatureInitialized?.Invoke();
        return result;

        // what it throws at once is a failure as well
        async Task<AsyncResult> Answer() => await InitProcess(initOptions, featureStorage);
    }
}

public enum InitializeState
{
    NotInitialized,
    Initializing,
    Initialized,
}

/// <summary>Who a feature is. The gaps belong to features that are no more.</summary>
public enum FeatureDependencyType
{
    None = -1,
    Localization = 1,
    Alerts = 3,
    Notifications = 4,
    BackPress = 5,
    Chronometer = 7,
    TRZA = 8,
    TRZAFiles = 9,
    CoreDefaults = 10,
    Sessions = 11,
    GDPR = 12,
    AppUpdate = 13,
    Rate = 14,
    AppTracking = 15,
    Ads = 16,
    Referrals = 17,
    GameServer = 18,
    Screens = 19,
    VNGames = 20,
    DropItemSystem = 21,
    Leagues = 22,
    Clans = 23,
    Vibration = 24,
    LocalNotifications = 25,
    RemoteNotifications = 26,
    SaveExchange = 27,
    Save = 28,
    Analytics = 29,
    SplitTesting = 30,
    Settings = 31,
    DebugMode = 32,
    Offers = 34,
    PVPArena = 35,
    Events = 36,
    LuckyWheel = 37,
    BattlePass = 38,
    Social = 39,
    Quests = 40,
    DailyLogin = 41,
    Rewards = 42,
    Roulette = 43,
}
