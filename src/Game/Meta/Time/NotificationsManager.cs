/*
 * Turns the chests' remaining seconds into local notifications. The constructor registers the
 * object with the notification feature, where there is one, and puts it in the root "core".
 * CreateNotifications then builds a new list at each call, so the times count from that moment and
 * no list is kept between calls.
 */
using Vendral.Game.Meta.Chests;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.LocalNotifications;

namespace Vendral.Game.Meta.Time;

/// <summary>Calls the player back for his chests.</summary>
public sealed class NotificationsManager : ILocalNotificationScheduler
{
    const string Prefix = "10_Pushes/";

    readonly ChestsManager chests = DI.Need<ChestsManager>();

    public NotificationsManager()
    {
        VNGC.Features.LocalNotifications()?.RegisterScheduler(this);
        DI.Add(this, "core");
        DebugUtils.Log(nameof(NotificationsManager), "Initialized");
    }

    /// <summary>For developers: the messages go to the clipboard, too.</summary>
    public bool CopyNotificationsInBuffer { get; set; }

    public IEnumerable<GameNotification> CreateNotifications()
    {
        var notifications = new List<GameNotification>
        {
            Create("PUSH_FREE_CHEST", chests.GetFreeChestRemainingTime()),
        };
        // The second message is added only if a chest has a remaining time to report; the free
        // chest's is in the list either way.
        if (chests.TryGetMinRemainingTime(out var time))
            notifications.Add(Create("PUSH_CHEST", time));
        notifications.Sort((a, b) => a.DeliveryTime.CompareTo(b.DeliveryTime));
        if (CopyNotificationsInBuffer)
        {
            var schedule = string.Concat(notifications.Select(n => $"\n{n.Title}: {n.DeliveryTime:dd/MM/yyyy HH:mm}"));
            DebugUtils.Warning(nameof(NotificationsManager), schedule);
            Input.Clipboard = $"Расписание пушей:{schedule}\n (пуши до которых меньше 5 минут не придут)";
        }
        return notifications;
    }

    /// <summary>
    /// One key names two texts: PUSH_CHEST gives the title 10_Pushes/PUSH_CHEST and the body
    /// 10_Pushes/PUSH_CHEST_B, so a new key needs both.
    /// </summary>
    static GameNotification Create(string key, long seconds) =>
        new()
        {
            Title = VNGC.Localization.Get(Prefix + key),
            Body = VNGC.Localization.Get($"{Prefix}{key}_B"),
            DeliveryTime = Device.Clock.GetLocalNow().DateTime.Later(seconds),
        };
}
