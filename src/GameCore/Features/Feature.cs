using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features;

/// <summary>
/// A service of the framework. All features exist from the start; each is initialised once those that it names in
/// <see cref="DependencyMask"/> are.
/// </summary>
public abstract class Feature(FeatureDependencyType type, string? name = null)
{
    string? name = name;

    public string Name => name ??= GetType().Name;
    public FeatureDependencyType FeatureDependencyType { get; } = type;
    public InitializeState InitState { get; private set; }
    public virtual FeatureDependencyType[]? DependencyMask => null;
    public virtual string LogTag => Name;

    /// <summary>Raised once, when the feature is ready.</summary>
    public event Block? FeatureInitialized;

    /// <summary>Answers at once when it is ready, and not at all while an earlier call still runs.</summary>
    public void Initialize(
        FeaturesInitOptions initOptions,
        IFeatureStorage featureStorage,
        Block? onSuccess,
        FailBlock? onFail
    )
    {
        if (InitState == InitializeState.Initialized)
            onSuccess.SafeInvoke();
        if (InitState != InitializeState.NotInitialized)
            return;
        InitState = InitializeState.Initializing;
        try
        {
            InitProcess(initOptions, featureStorage, onSuccess, onFail);
        }
        catch
        {
            NotInitialized();
            throw;
        }
    }

    /// <summary>
    /// Ends, now or later, in <see cref="Initialized"/> and onSuccess, or in <see cref="NotInitialized"/> and onFail.
    /// Only features that wait for something replace it; all others have <see cref="Connect"/>.
    /// </summary>
    public virtual void InitProcess(
        FeaturesInitOptions initOptions,
        IFeatureStorage featureStorage,
        Block? onSuccess,
        FailBlock? onFail
    )
    {
        Connect(initOptions, featureStorage);
        Initialized();
        onSuccess.SafeInvoke();
    }

    /// <summary>Prepares a feature that is ready at once. Those that it depends on are ready.</summary>
    protected virtual void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage) { }

    protected void Initialized()
    {
        if (InitState != InitializeState.Initializing)
            return;
        InitState = InitializeState.Initialized;
        Logger.Log(Name, "Initialized");
        FeatureInitialized?.Invoke();
    }

    protected void NotInitialized()
    {
        if (InitState != InitializeState.Initializing)
            return;
        InitState = InitializeState.NotInitialized;
        Logger.Log(Name, "Not initialized");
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
