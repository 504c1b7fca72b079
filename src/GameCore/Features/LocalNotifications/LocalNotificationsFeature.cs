using System.Text.Json.Serialization;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.LocalNotifications;

/// <summary>Calls the player back: whenever he leaves, all who have something to tell are asked for it.</summary>
public sealed class LocalNotificationsFeature(
    LocalNotificationsFeatureConfig config,
    IAppEvents appEvents,
    IGameNotificationsPlatform platform
)
    : SaveableFeature<NotificationsState>(
        FeatureDependencyType.LocalNotifications,
        "lcl_ntfctns",
        "Local Notifications Feature"
    ),
        IAppPauseListener,
        IAppResumeListener,
        IAppQuitListener
{
    readonly GameNotificationsManager manager = new(config, platform);
    readonly NotificationAuthorizationService authService = new(platform);
    readonly NotificationResponder notificationResponder = new(platform);
    readonly List<ILocalNotificationScheduler> schedulers = [];
    Task<AsyncResult>? request;

    public int Priority => (int)AppEventPriority.LocalNotification;

    /// <summary>The player allows notifications.</summary>
    public bool Available => authService.IsAuthorized;
    public INotificationResponseObservable NotificationResponder => notificationResponder;

    public event Action<bool>? OnAvailableChanged
    {
        add => authService.OnAuthorizationChanged += value;
        remove => authService.OnAuthorizationChanged -= value;
    }

    public void RegisterScheduler(ILocalNotificationScheduler scheduler)
    {
        if (!schedulers.Contains(scheduler))
            schedulers.Add(scheduler);
    }

    public void UnregisterScheduler(ILocalNotificationScheduler scheduler) => schedulers.Remove(scheduler);

    /// <summary>Asks the player once, however many want to know.</summary>
    /// <param name="isShowSettings">After a refusal, show him where he can change it.</param>
    public Task<AsyncResult> RequestAuthorization(bool isShowSettings) =>
        request is { IsCompleted: false } ? request : request = authService.RequestAuthorization(isShowSettings);

    public void OnAppPaused() => CreateAndScheduleNotifications();

    public void OnAppQuit() => CreateAndScheduleNotifications();

    public void OnAppResumed() => manager.CancelAllNotifications();

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        manager.CancelAllNotifications();
        appEvents.AddAppPauseListener(this);
        appEvents.AddAppResumeListener(this);
        appEvents.AddAppQuitListener(this);
        appEvents.AddAppPauseListener(notificationResponder);
        appEvents.AddAppResumeListener(notificationResponder);
    }

    /// <summary>Who allowed it before and does not now, has perhaps a new computer.</summary>
    protected override void Restored()
    {
        if (State.PreviouslyAuthorized && !Available)
            RequestAuthorization(false).Forget();
    }

    protected override void Saving() => State.PreviouslyAuthorized = Available;

    void CreateAndScheduleNotifications()
    {
        // a game that ends while it is minimised has scheduled them before
        manager.CancelAllNotifications();
        manager.ScheduleNotifications(
            schedulers.SelectMany(s => s.CreateNotifications()),
            Device.Clock.GetLocalNow().DateTime
        );
    }
}

public sealed class NotificationsState
{
    [JsonPropertyName("authrzd")]
    public bool PreviouslyAuthorized { get; set; }
}

/// <summary>Times are in seconds.</summary>
public sealed class LocalNotificationsFeatureConfig : FeatureConfig
{
    public float MinDelayBeforeFirstNotification { get; init; } = 120;
    public float MinPeriodBetweenNotifications { get; init; } = 300;
    public bool EnableBadging { get; init; } = true;

    public override Feature CreateFeature(IAppEvents appEvents) =>
        new LocalNotificationsFeature(this, appEvents, new DesktopNotifications());
}

public static class LocalNotificationsExtensions
{
    public static LocalNotificationsFeature? LocalNotifications(this IFeatureStorage features) =>
        features.GetFeature<LocalNotificationsFeature>();
}
