namespace Vendral.GameCore.Features.LocalNotifications;

/// <summary>A message that calls the player back while he is away.</summary>
public sealed class GameNotification
{
    /// <summary>Given when it is scheduled.</summary>
    public int Id { get; internal set; }
    public bool Scheduled { get; internal set; }
    public string Title { get; set; } = "";
    public string Body { get; set; } = "";

    /// <summary>By the computer's own clock.</summary>
    public DateTime DeliveryTime { get; set; }

    /// <summary>The number on the game's icon.</summary>
    public int? BadgeNumber { get; set; }

    /// <summary>What the game wants to know when the player comes by this message.</summary>
    public NotificationUserData? Data { get; set; }
}

/// <summary>Knows what the player will want to hear of. It is asked each time he leaves.</summary>
public interface ILocalNotificationScheduler
{
    IEnumerable<GameNotification> CreateNotifications();
}

/// <summary>What the system that the game runs on does with notifications.</summary>
public interface IGameNotificationsPlatform
{
    NotificationPermission Permission { get; }

    /// <summary>The message by which the player opened the game or came back to it, if he did so.</summary>
    NotificationData? RespondedNotificationData { get; }

    /// <summary>Asks the player, as long as the system lets the game ask.</summary>
    Task RequestPermission();

    /// <summary>Opens the place where he can change his mind.</summary>
    void OpenNotificationSettings();

    /// <summary>All that are to come; the earlier ones were cancelled.</summary>
    void ScheduleNotifications(IReadOnlyList<GameNotification> notifications);

    /// <summary>Those to come and those on the screen.</summary>
    void CancelAllNotifications();
}

public enum NotificationPermission
{
    NotRequested,
    Allowed,
    Denied,
}
