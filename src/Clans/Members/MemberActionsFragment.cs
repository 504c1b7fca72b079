using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.GameServer;

namespace Vendral.Clans.Members;

/// <summary>A page on which members are promoted, demoted and kicked.</summary>
public abstract class MemberActionsFragment : ClanFragment
{
    public void PromoteUserRequest(ClanUser user) =>
        Act(
            () => Core.PromotePlayer(user.Id),
            ReloadClan,
            Report(nameof(PromoteUserRequest), "CLANS_NOTIF_ERROR_PROMOTE_PLAYER")
        );

    public void DemoteUserRequest(ClanUser user) =>
        Act(
            () => Core.DemotePlayer(user.Id),
            ReloadClan,
            Report(nameof(DemoteUserRequest), "CLANS_NOTIF_ERROR_DEMOTE_PLAYER")
        );

    public void KickUserRequest(ClanUser user, IPlayerProfile profile) =>
        VNGC.Features.Alerts().AddAlert(AlertsBuilder.CreateKickUserAlert(profile.ShownNickname, () => KickUser(user)));

    /// <summary>The key of a toast.</summary>
    internal static string KickWarning(AsyncResult failure) =>
        failure.ErrorCode switch
        {
            ClanErrorCodes.KickLimitReached => "CLANS_NOTIF_ERROR_KICK_USER_LIMIT_REACHED",
            ClanErrorCodes.RequestAnswered => "CLANS_REQUEST_ANSWERED",
            _ => "CLANS_NOTIF_ERROR_KICK_USER",
        };

    /// <summary>The player has none over himself, nor in another clan.</summary>
    internal static MemberRights RightsOver(ClanUser? user, Clan? clan) =>
        user != null && Core.State.IsUserClan(clan) && !Core.State.IsCurrentUser(user)
            ? MemberRights.Of(Core.State.Role, user.Role)
            : default;

    protected abstract void ReloadClan();

    void KickUser(ClanUser user) =>
        Act(
            () => Core.KickFromClan(user.Id),
            ReloadClan,
            failure =>
            {
                Report(nameof(KickUserRequest), KickWarning(failure))(failure);
                return false;
            }
        );
}
