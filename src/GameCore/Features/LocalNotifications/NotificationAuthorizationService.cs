using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.LocalNotifications;

/// <summary>Knows whether the player allows notifications, and asks him.</summary>
sealed class NotificationAuthorizationService(IGameNotificationsPlatform platform)
{
    const float SettingsDelay = .7f;

    public bool IsAuthorized => platform.Permission == NotificationPermission.Allowed;

    /// <summary>His answer, whenever he was asked.</summary>
    public event Action<bool>? OnAuthorizationChanged;

    /// <param name="openPlatformSettings">After a refusal, show him where he can change it, and ask once more.</param>
    public async Task<AsyncResult> RequestAuthorization(bool openPlatformSettings)
    {
        if (IsAuthorized)
            return default;
        await platform.RequestPermission();
        if (!IsAuthorized && openPlatformSettings)
        {
            await Wait.Seconds(SettingsDelay, Loop.Real);
            platform.OpenNotificationSettings();
            await platform.RequestPermission();
        }
        OnAuthorizationChanged?.Invoke(IsAuthorized);
        return IsAuthorized ? default : new(-1, "Authorization denied");
    }
}
