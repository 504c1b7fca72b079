using System.Text.Json;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.LocalNotifications;

public interface INotificationResponseObservable
{
    /// <summary>The player came by a message. Each is told once; the first to listen hears one that waits.</summary>
    event Action<NotificationData> OnNotificationResponded;
}

sealed class NotificationResponder(IGameNotificationsPlatform platform)
    : INotificationResponseObservable,
        IAppPauseListener,
        IAppResumeListener
{
    /// <summary>The system tells the reason for a return a moment after the return.</summary>
    const float ResumeDelay = .2f;

    readonly HashSet<string> processedNotifications = [];
    Action<NotificationData>? subscribers;

    public event Action<NotificationData> OnNotificationResponded
    {
        add
        {
            subscribers += value;
            ProcessLocalNotifications();
        }
        remove => subscribers -= value;
    }

    public int Priority => (int)AppEventPriority.LocalNotification;

    /// <summary>What brought him before is not the reason for his next return.</summary>
    public void OnAppPaused()
    {
        if (subscribers != null && platform.RespondedNotificationData is { } data)
            processedNotifications.Add(data.Id);
    }

    public void OnAppResumed() => ProcessLater().Forget();

    async Task ProcessLater()
    {
        await Wait.Seconds(ResumeDelay, Loop.Real);
        ProcessLocalNotifications();
    }

    void ProcessLocalNotifications()
    {
        if (
            subscribers != null
            && platform.RespondedNotificationData is { } data
            && processedNotifications.Add(data.Id)
        )
            subscribers(data);
    }
}

/// <summary>A message as it comes back from the system.</summary>
public sealed class NotificationData(NotificationUserData data, string? id = null)
{
    public string Id { get; } = string.IsNullOrEmpty(id) ? $"{Guid.NewGuid()}" : id;
    public NotificationUserData Data => data;
}

/// <summary>Texts by name that travel inside a message, as one flat JSON object.</summary>
public sealed class NotificationUserData(IReadOnlyDictionary<string, string> userData)
{
    /// <summary>A text that cannot be read holds nothing.</summary>
    public NotificationUserData(string? text)
        : this(FromJson(text)) { }

    public IReadOnlyDictionary<string, string> UserData => userData;

    public override string ToString() => JsonSerializer.Serialize(userData);

    static Dictionary<string, string> FromJson(string? text)
    {
        try
        {
            return Json.Parse(text ?? "").ToDictionary(m => m.Key, m => m.Value.Scalar() ?? "");
        }
        catch (JsonException e)
        {
            Logger.Log(nameof(NotificationUserData), $"Notification data parsing error: {e.Message}");
            return [];
        }
    }
}
