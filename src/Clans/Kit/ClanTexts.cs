using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.Notifications;

namespace Vendral.Clans.Kit;

/// <summary>What many screens of the clans say alike.</summary>
public static class ClanTexts
{
    public static string TextKey(this ClanRole role) =>
        role switch
        {
            ClanRole.Administrator => "CLANS_ROLE_ADMINISTRATOR",
            ClanRole.Moderator => "CLANS_ROLE_MODERATOR",
            ClanRole.Member => "CLANS_ROLE_MEMBER",
            _ => "CLANS_ROLE_NONE",
        };

    /// <summary>That a change failed. Where no answer came it may have been made all the same, and nothing is claimed.</summary>
    public static void Warn(string key, AsyncResult failure) =>
        Warn(failure.IsUnanswered ? "CLANS_NO_ANSWER_DESCRIPTION" : key);

    /// <summary>As a toast.</summary>
    public static void Warn(string key) =>
        VNGC.Features.Notifications()?.ShowNotification(NotificationType.Warning, VNGC.Localization.Get(key));
}
