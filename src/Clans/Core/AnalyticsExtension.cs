/*
 * Turns what happens in the clans into named events and profile figures for the analytics adapter.
 * Most methods build a dictionary of fields and go through Post, which sends it with default
 * options; those about a clan as a whole first pass the overload that adds its id and title. The
 * sticker purchase calls PostEvent itself, as it needs options of its own, and the counters go to
 * the player's profile. Each path ends in a call that is skipped when the adapter is null.
 */
using Vendral.Clans.Wire;
using Fields = System.Collections.Generic.Dictionary<string, object?>;

namespace Vendral.Clans.Core;

/// <summary>What the clans report. Without an adapter nothing is.</summary>
public static class AnalyticsExtension
{
    /// <summary>
    /// The receiver may be null, which extension methods allow, so callers need no check of their
    /// own.
    /// </summary>
    extension(IAnalyticsAdapter? analytics)
    {
        // The event name is a plain string sent as it stands: renaming the method leaves the
        // reports alone, changing the string does not.
        public void OnClanCreated(Clan clan) => analytics.Post("vngc_clans_clan_created", clan);

        public void OnClanUpdated(Clan clan) => analytics.Post("vngc_clans_clan_updated", clan);

        public void OnJoinToClan(Clan clan) => analytics.Post("vngc_clans_join_clan", clan);

        public void OnDisbandClan(Clan clan) => analytics.Post("vngc_clans_disband_clan", clan);

        public void OnLeaveClan(Clan clan) => analytics.Post("vngc_clans_leave_clan", clan);

        /// <param name="currentCurrencyAmount">Before he pays.</param>
        public void OnBoughtMessagesForChat(string currentCurrencyAmount) =>
            analytics.Post("buy_messages_for_chat", new Fields { ["current_crystals"] = currentCurrencyAmount });

        // Has no data to add, yet passes an empty dictionary, because Post takes one that is not
        // null.
        public void OnSubscriptionAlertOpen() => analytics.Post("open_alert_with_sub_about_new_messages", new Fields());

        public void OnSubscribedFromAlert() => analytics.Post("subscribe_from_alert_about_new_messages", new Fields());

        /// <param name="currentCurrencyAmount">After he has paid.</param>
        public void OnBuySticker(double score, string currentCurrencyAmount) =>
            analytics?.PostEvent(
                "buy_stickers",
                new() { ["current_crystals"] = currentCurrencyAmount, ["wave"] = score },
                new(Day: true, CurrentSession: true, Country: false)
            );

        public void OnBuyStickerError(long error) =>
            analytics.Post("error_buy_stickers", new Fields { ["error"] = error });

        // The id of the clan goes out as text and that of the perk as a number.
        public void OnClanPerkUpgraded(string clanId, long perkId) =>
            analytics.Post("clan_put_in_upgrade_point", new Fields { ["clan_id"] = clanId, ["id_perk"] = perkId });

        /// <param name="place">Of the player among the members of his clan.</param>
        public void OnBattleEnded(int place) => analytics.Post("clan_battle_place", new Fields { ["place"] = place });

        // Takes the clan's id and title itself, since the clan overload of Post has no room for
        // the three fields about the players.
        public void ReportPlayerPing(string senderNick, string playerId, string playerNick, Clan clan) =>
            analytics.Post(
                "player_ping",
                new Fields
                {
                    ["ping_sender_nick"] = senderNick,
                    ["pinged_player_id"] = playerId,
                    ["pinged_player_nick"] = playerNick,
                    ["clan_id"] = clan.Id,
                    ["clan_name"] = clan.Title,
                }
            );

        // Sends the name of the enum member, such as UserKicked, so renaming a member changes the
        // reported value.
        public void ReportChatNickTapped(ClanChatFeedItemType itemType) =>
            analytics.Post("tap_on_nick", new Fields { ["message_type"] = $"{itemType}" });

        // Belongs to the profile and is no event, so it goes past Post and checks for the adapter
        // itself, as the counters below do.
        public void AddClansMessageCountToUserProfile(long count) =>
            analytics?.AddNumberToUserProfile("clan_chat_messages", count);

        public void AddClanResourceRequestsCountToUserProfile(long count) =>
            analytics?.AddNumberToUserProfile("resource_requests", count);

        public void AddGlobalMessagesCountToUserProfile(long count) =>
            analytics?.AddNumberToUserProfile("global_chat_messages", count);

        public void AddGlobalClanMessagesCountToUserProfile(long count) =>
            analytics?.AddNumberToUserProfile("global_chat_clans_sent", count);

        public void AddStickerMessageCountToUserProfile(long count) =>
            analytics?.AddNumberToUserProfile("stickers_sent", count);

        // The type of the second argument picks the overload. The clan is read before the adapter
        // is checked, so it must not be null even when nothing is reported.
        void Post(string name, Clan clan) =>
            analytics.Post(name, new Fields { ["clan_id"] = clan.Id, ["clan_name"] = clan.Title });

        // The last step for events with default options, and the one place where their missing
        // adapter is caught.
        void Post(string name, Fields fields) => analytics?.PostEvent(name, fields, new());
    }
}
