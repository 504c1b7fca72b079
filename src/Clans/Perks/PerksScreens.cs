/*
 * Ties the reset alert and the two perk messages of the clan chat to their templates, each message
 * with a condition on the perk storage.
 */
using Vendral.Clans.Chat;
using Vendral.Clans.Core;
using Vendral.Clans.Wire;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI;

namespace Vendral.Clans.Perks;

sealed class PerksScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Alert<PerksResetAlert, PerksResetAlertController>("ui/clans/perks/ResetAlert");
        tables.Message<SpendPerkMessage>(
            ClanChatFeedItemType.SpendPerk,
            "ui/clans/perks/SpendPerkMessage",
            _ => ClanCore.Current.State.PerksStorage != null
        );
        // Asks for the perk itself, not just the storage, since SpentPerkMessage can fill its view
        // only for a perk in the cache.
        tables.Message<SpentPerkMessage>(
            ClanChatFeedItemType.SpentPerk,
            "ui/clans/perks/SpentPerkMessage",
            item => ClanCore.Current.State.PerksStorage?.PerkCache.FindById(item.Info.PerkId) != null
        );
    }
}
