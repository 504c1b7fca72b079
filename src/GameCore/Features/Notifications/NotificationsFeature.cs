namespace Vendral.GameCore.Features.Notifications;

/// <summary>Tells the player something in passing: short messages, one after another.</summary>
public sealed class NotificationsFeature() : Feature(FeatureDependencyType.Notifications, "Notifications Feature")
{
    /// <summary>The first one is on screen, or the next to be.</summary>
    readonly List<Notification> notifications = [];
    NotificationController? controller;

    public void ShowNotification(Notification notification)
    {
        // the same message again: the one on screen gives way, one that waits is replaced
        if (notifications.Count == 1 && controller is { IsBusy: true })
        {
            if (notifications[0].Equals(notification))
                controller.ForceFinishNotification();
        }
        else if (notifications.Count > 0 && notifications[^1].Equals(notification))
            notifications.RemoveAt(notifications.Count - 1);
        notifications.Add(notification);
        CheckNotifications();
    }

    public void ShowNotification(NotificationType type, string message) => ShowNotification(new(type, message));

    /// <summary>Gives the messages their place on screen; until then they wait.</summary>
    public void Inject(NotificationController controller)
    {
        this.controller?.OnFree -= NotificationShowFinished;
        this.controller = controller;
        controller.OnFree += NotificationShowFinished;
        CheckNotifications();
    }

    void NotificationShowFinished()
    {
        notifications.RemoveAt(0);
        CheckNotifications();
    }

    void CheckNotifications()
    {
        if (notifications.Count > 0 && controller is { IsBusy: false })
            controller.ShowNotification(notifications[0]);
    }
}

public enum NotificationType
{
    Positive,
    Warning,
    Information,
}

/// <param name="Message">Shown as it stands.</param>
/// <param name="Duration">Seconds until it goes.</param>
public readonly record struct Notification(NotificationType Type, string Message, float Duration = 2)
{
    /// <summary>However long they stay, two with one message are the same.</summary>
    public bool Equals(Notification other) => Type == other.Type && Message == other.Message;

    public override int GetHashCode() => HashCode.Combine(Type, Message);
}

public static class NotificationsFeatureExtensions
{
    public static NotificationsFeature? Notifications(this IFeatureStorage features) =>
        features.GetFeature<NotificationsFeature>();

    /// <summary>A toast with the text of this key.</summary>
    public static void Warn(this IFeatureStorage features, string key) =>
        features.Notifications()?.ShowNotification(NotificationType.Warning, VNGC.Localization.Get(key));

    public static void WarnOfNoConnection(this IFeatureStorage features) =>
        features.Warn("CLANS_NOTIF_ERROR_NETWORK_CONNECTION");
}
