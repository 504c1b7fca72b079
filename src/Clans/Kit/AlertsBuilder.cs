/*
 * Builds the yes-no alerts for kicking a member, leaving a clan, destroying one and buying the pro
 * badge, from fixed text keys and the caller's blocks. Nothing is shown or changed here, so the
 * step itself belongs in onAccept.
 */
using Vendral.GameCore.Features.Alerts;

namespace Vendral.Clans.Kit;

/// <summary>The questions before a step that cannot be taken back. The caller queues them.</summary>
public static class AlertsBuilder
{
    /// <summary>
    /// The name goes along in MessageValues, apart from the text keys; the other alerts need no
    /// values.
    /// </summary>
    public static YesNoAlert CreateKickUserAlert(string userName, Block? onAccept, Block? onCancel = null) =>
        new(
            AlertType.Negative,
            "CLANS_ALERT_KICK_USER_T",
            "CLANS_ALERT_KICK_USER_D",
            "CLANS_ALERT_KICK_USER_ACT",
            "CANCEL",
            onAccept,
            onCancel
        )
        {
            MessageValues = [userName],
        };

    public static YesNoAlert CreateLeaveClanAlert(Block? onAccept, Block? onCancel = null) =>
        new(
            AlertType.Negative,
            "CLANS_ALERT_EXIT_CLAN_T",
            "CLANS_ALERT_EXIT_CLAN_D",
            "CLANS_ALERT_EXIT_CLAN_ACT",
            "CANCEL",
            onAccept,
            onCancel
        );

    public static YesNoAlert CreateDestroyClanAlert(Block? onAccept, Block? onCancel = null) =>
        new(
            AlertType.Destructive,
            "CLANS_ALERT_DES_CLAN_T",
            "CLANS_ALERT_DES_CLAN_D",
            "CLANS_ALERT_DES_CLAN_ACT",
            "CANCEL",
            onAccept,
            onCancel
        );

    /// <summary>
    /// An offer and not a warning, so it has a type of its own and refuses with VNGC_LATER where
    /// the others use CANCEL.
    /// </summary>
    public static YesNoAlert BadgesProAlert(Block? onAccept, Block? onCancel = null) =>
        new(
            AlertType.UserBuyBadge,
            "CLANS_PLAYER_BADGES_PRO_ALERT_HEADER",
            "CLANS_PLAYER_BADGES_PRO_ALERT_MESSAGE",
            "CLANS_PLAYER_BADGES_PRO_ALERT_OK",
            "VNGC_LATER",
            onAccept,
            onCancel
        );
}
