using Vendral.Clans.Chat;
using Vendral.Clans.Core;
using Vendral.Clans.Wire;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.Clans.Badges;

sealed class BadgesScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Alert<BadgeAlert, BadgeAlertController>("ui/clans/badges/BadgeAlert");
        tables.Alert<NewPlayerBadgeAlert, NewPlayerBadgeAlertController>("ui/clans/badges/NewBadgeAlert");
        tables.Fragment<PlayerBadgesFragment>(ClanFragmentKind.PlayerBadges, "ui/clans/badges/PlayerBadges");
        // a newer version may know more badges than this one
        tables.Message<PlayerGotBadgeMessage>(
            ClanChatFeedItemType.PlayerBadge,
            "ui/clans/badges/PlayerGotBadgeMessage",
            item => ClanCore.Current.State.PlayerBadgesStorage?.FindGameBadgeById(item.Info.BadgeId) != null
        );
        tables.Message<ClanGotBadgeMessage>(
            ClanChatFeedItemType.ClanBadge,
            "ui/clans/badges/ClanGotBadgeMessage",
            item => ClanCore.Current.State.ClanBadgesStorage?.FindGameBadgeById(item.Info.BadgeId) != null
        );
    }
}
