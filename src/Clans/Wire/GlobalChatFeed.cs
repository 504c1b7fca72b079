/*
 * Turns a JSON page of the global chat, or of one country's, into typed items. GlobalChatFeed.Read
 * makes one item for each message; the item takes the writer's clan from the message itself and
 * hands the nested "message" object to GlobalChatFeedInfo.Read, which picks the fields by type. So
 * an advertisement carries two clans: the writer's in the item and the advertised one in FeedInfo.
 */
using System.Text.Json.Nodes;

namespace Vendral.Clans.Wire;

public sealed class GlobalChatFeed(IEnumerable<GlobalChatFeedItem> items) : Feed<GlobalChatFeedItemType>(items)
{
    /// <summary>
    /// Without a list in "messages" this gives null, which Send takes for a wrong response; an
    /// empty list gives a page without items.
    /// </summary>
    public static GlobalChatFeed? Read(JsonNode answer) =>
        answer.Get("messages").ListOf(item => new GlobalChatFeedItem(item)) is { } items ? new(items) : null;
}

public enum GlobalChatFeedItemType
{
    /// <summary>
    /// The base class casts the server's number without a check, so 303 would become a value
    /// without a name here and get an empty FeedInfo.
    /// </summary>
    GlobalMessage = 301,

    /// <summary>A clan's advertisement.</summary>
    ClanMessage = 302,
}

public sealed class GlobalChatFeedItem : FeedItem<GlobalChatFeedItemType>
{
    public GlobalChatFeedItem(JsonNode? data)
        : base(data)
    {
        ClanId = data.Long("clan_id", -1);
        ClanTitle = data.Get("clan_title").Scalar();
        ClanIcon = data.Get("clan_icon").Scalar();
        ClanDeleted = data.Int("clan_deleted") == 1;
        // The base constructor has already set FeedType, which decides the fields to read.
        FeedInfo = GlobalChatFeedInfo.Read(data.Get("message"), FeedType);
    }

    /// <summary>The writer's; -1 when he has none.</summary>
    public long ClanId { get; }
    public string? ClanTitle { get; }

    /// <summary>As JSON text.</summary>
    public string? ClanIcon { get; }
    public bool ClanDeleted { get; }
    public GlobalChatFeedInfo FeedInfo { get; }

    /// <summary>Not in one that has been disbanded since.</summary>
    public bool UserInClan => ClanId != -1 && !ClanDeleted;
    public override bool IsTextMessage => FeedType == GlobalChatFeedItemType.GlobalMessage;
}

/// <summary>The text of an item, and the clan that it advertises.</summary>
/// <param name="ClanIcon">As JSON text.</param>
public sealed record GlobalChatFeedInfo(
    string Message = "",
    long ClanId = -1,
    string ClanTitle = "",
    string ClanIcon = "",
    string ClanCountry = "",
    int ClanAmountUsers = -1,
    int ClanLocalPlace = -1,
    long ClanJoinRequirement = -1
)
{
    public static GlobalChatFeedInfo Read(JsonNode? data, GlobalChatFeedItemType type) =>
        type switch
        {
            GlobalChatFeedItemType.GlobalMessage => new(data.Text("message")),
            GlobalChatFeedItemType.ClanMessage => new(
                data.Text("text"),
                data.Long("clan_id", -1),
                data.Text("title"),
                data.Get("icon") is JsonObject icon ? icon.ToJsonString() : data.Text("icon"),
                data.Text("country"),
                data.Int("amount_users", -1),
                data.Int("local_place", -1),
                data.Long("join_requirement", -1)
            ),
            _ => new(),
        };
}
