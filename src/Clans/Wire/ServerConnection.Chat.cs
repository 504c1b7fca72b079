/*
 * Reads chat pages with Send, which parses them into a feed, and posts, pins or unpins with Tell,
 * which gives only success or failure. The ids in each signature do double duty: they are signed
 * in the given order, and Send refuses the command unsent if one of them is empty. A value that
 * must not be empty but is not signed therefore needs a check of its own before Tell.
 */
using System.Text.Json.Nodes;

namespace Vendral.Clans.Wire;

// The chat of the clan, and that of all players. Pages count from 1 and begin with the newest item.
public sealed partial class ServerConnection
{
    /// <summary>
    /// Signed with the server's secret alone, so the player's key is not asked for, unlike in the
    /// other chat commands here.
    /// </summary>
    public Task<AsyncResult<ClanChatFeed>> GetTimeline(
        string playerId,
        string clanId,
        IEnumerable<FeedFilter> filters,
        int page
    )
    {
        var fields = new JsonObject
        {
            ["player_id"] = playerId,
            ["clan_id"] = clanId,
            ["page"] = page,
        };
        foreach (var (i, filter) in filters.Index())
        {
            // The index goes into the field's name: two filters give filter[0][type],
            // filter[0][state], filter[1][type] and filter[1][state]. Without filters no such
            // field is sent.
            fields[$"filter[{i}][type]"] = (int)filter.ItemType;
            fields[$"filter[{i}][state]"] = filter.Status;
        }
        return Send("clan/get-timeline", fields, BySecret(playerId, clanId), ClanChatFeed.Read);
    }

    public Task<AsyncResult> PinMessage(string playerId, string clanId, long timelineId) =>
        Tell(
            "clan/stick-timeline",
            new()
            {
                ["player_id"] = playerId,
                ["clan_id"] = clanId,
                ["timeline_id"] = timelineId,
            },
            ByPlayer(playerId)
        );

    public Task<AsyncResult> UnpinMessage(string playerId, string clanId) =>
        Tell("clan/unstick-timeline", new() { ["player_id"] = playerId, ["clan_id"] = clanId }, ByPlayer(playerId));

    /// <summary>
    /// Without a mention both mention fields are null, and Send leaves them out. The server's yes
    /// or no stands in "sent_successful" here, not in Tell's default member.
    /// </summary>
    public Task<AsyncResult> SendMessage(ChatMessage message) =>
        Tell(
            "clan-user/send-message",
            new()
            {
                ["player_id"] = message.SenderId,
                ["sender_nick"] = message.SenderNickname,
                ["message"] = message.Message,
                ["mentioned_player"] = message.HasMention ? message.MentionedPlayerId : null,
                ["mentioned_message_id"] = message.HasMention ? message.MentionedMessageId : null,
            },
            ByPlayer(message.SenderId),
            "sent_successful"
        );

    public Task<AsyncResult> SendSticker(string playerId, string stickerId) =>
        Tell(
            "clan-user/send-sticker",
            new() { ["player_id"] = playerId, ["sticker_id"] = stickerId },
            ByPlayer(playerId)
        );

    /// <summary>
    /// The text is not signed, so it is checked here; an empty country is caught by Send, because
    /// it is signed. SendClan does not sign its country and so checks it itself, while its message
    /// may be null and is then left out.
    /// </summary>
    public Task<AsyncResult> SendGlobalMessage(ChatMessage message, string country) =>
        !message.HasMessage
            ? Refuse()
            : Tell(
                "chat/send",
                new()
                {
                    ["player_id"] = message.SenderId,
                    ["country"] = country,
                    ["message"] = message.Message,
                },
                ByPlayer(message.SenderId, country)
            );

    /// <summary>Advertises the player's clan in the chat of a country.</summary>
    public Task<AsyncResult> SendClan(string playerId, string country, string? message) =>
        country.Length == 0
            ? Refuse()
            : Tell(
                "chat/send-clan",
                new()
                {
                    ["player_id"] = playerId,
                    ["country"] = country,
                    ["message"] = message,
                },
                ByPlayer(playerId)
            );

    public Task<AsyncResult<GlobalChatFeed>> GetGlobalTimeline(string playerId, int page) =>
        Send(
            "chat/read-all",
            new() { ["player_id"] = playerId, ["page"] = page },
            ByPlayer(playerId),
            GlobalChatFeed.Read
        );

    /// <summary>
    /// The country is signed after the player's id, so an empty one is refused; for all countries
    /// there is GetGlobalTimeline.
    /// </summary>
    public Task<AsyncResult<GlobalChatFeed>> GetRegionTimeline(string playerId, string country, int page) =>
        Send(
            "chat/read-region",
            new()
            {
                ["player_id"] = playerId,
                ["country"] = country,
                ["page"] = page,
            },
            ByPlayer(playerId, country),
            GlobalChatFeed.Read
        );
}
