using System.Text.Json;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.LocalNotifications;

/// <summary>A computer shows nothing for a game that is not there: what it would say is only kept and logged.</summary>
public sealed class DesktopNotifications : IGameNotificationsPlatform
{
    const string File = "notifications.json";

    readonly List<GameNotification> scheduled = [];

    public NotificationPermission Permission => NotificationPermission.Allowed;
    public NotificationData? RespondedNotificationData => null;

    public Task RequestPermission() => Task.CompletedTask;

    public void OpenNotificationSettings() { }

    public void ScheduleNotification(GameNotification notification)
    {
        scheduled.Add(notification);
        Logger.Log(nameof(DesktopNotifications), $"{notification.DeliveryTime:s} {notification.Title}");
        Files.Write(File, JsonSerializer.Serialize(scheduled));
    }

    public void CancelAllNotifications()
    {
        scheduled.Clear();
        Files.Delete(File);
    }
}
