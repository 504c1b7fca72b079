using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.LocalNotifications;

/// <summary>Sees to it that messages come neither too soon nor all at once.</summary>
public sealed class GameNotificationsManager(
    LocalNotificationsFeatureConfig config,
    IGameNotificationsPlatform platform
)
{
    const float MinimumNotificationTime = 2;

    int lastId;

    /// <summary>Drops what is due already and moves the rest apart.</summary>
    public void ScheduleNotifications(IEnumerable<GameNotification> notifications, DateTime now)
    {
        var earliest = now.Later(config.MinDelayBeforeFirstNotification);
        var coming = notifications
            .Where(n => n.DeliveryTime >= now.Later(MinimumNotificationTime))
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
                earliest = notification.DeliveryTime.Later(config.MinPeriodBetweenNotifications);
            }
            notification.Id = ++lastId;
            notification.Scheduled = true;
        }
        if (coming.Count > 0)
            platform.ScheduleNotifications(coming);
    }

    public void CancelAllNotifications() => platform.CancelAllNotifications();
}
