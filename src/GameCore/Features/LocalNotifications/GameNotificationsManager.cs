namespace Vendral.GameCore.Features.LocalNotifications;

/// <summary>Sees to it that messages come neither too soon nor all at once.</summary>
public sealed class GameNotificationsManager(
    LocalNotificationsFeatureConfig config,
    IGameNotificationsPlatform platform
)
{
    static readonly TimeSpan minimumNotificationTime = TimeSpan.FromSeconds(2);

    int lastId;

    /// <summary>Drops what is due already and moves the rest apart.</summary>
    public void ScheduleNotifications(IEnumerable<GameNotification> notifications, DateTime now)
    {
        var earliest = now.AddSeconds(config.MinDelayBeforeFirstNotification);
        var coming = notifications
            .Where(n => n.DeliveryTime >= now + minimumNotificationTime)
            .OrderBy(n => n.DeliveryTime)
            .ToList();
        foreach (var notification in coming)
        {
            if (config.EnableBadging)
                notification.BadgeNumber = 1;
            if (!notification.Scheduled)
            {
                if (notification.DeliveryTime < earliest)
                    notification.DeliveryTime = earliest;
                earliest = notification.DeliveryTime.AddSeconds(config.MinPeriodBetweenNotifications);
            }
            notification.Id = ++lastId;
            notification.Scheduled = true;
        }
        if (coming.Count > 0)
            platform.ScheduleNotifications(coming);
    }

    public void CancelAllNotifications() => platform.CancelAllNotifications();
}
