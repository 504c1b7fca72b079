using System.Text.Json;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.LocalNotifications;

/// <summary>A computer shows nothing for a game that is not there: what it would say is only kept and logged.</summary>
public sealed class DesktopNotifications : IGameNotificationsPlatform
{
    const string File = "notifications.json";

    public NotificationPermission Permission => NotificationPermission.Allowed;
    public NotificationData? RespondedNotificationData => null;

    public Task RequestPermission() => Task.CompletedTask;

    public void OpenNotificationSettings() { }

    public void ScheduleNotifications(IReadOnlyList<GameNotification> notifications)
    {
        foreach (var notification in notifications)
            Logger.Log(nameof(DesktopNotifications), $"{notification.DeliveryTime:s} {notification.Title}");
        Files.Try(nameof(DesktopNotifications), () => Files.Write(File, JsonSerializer.Serialize(notifications)));
    }

    public void CancelAllNotifications() => Files.Try(nameof(DesktopNotifications), () => Files.Delete(File));
}
