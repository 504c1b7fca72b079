using System.Text.Json.Nodes;

namespace Vendral.Clans.Wire;

public sealed class ClanChatFeed(IEnumerable<ClanChatFeedItem> items) : Feed<ClanChatFeedItemType>(items)
{
    public ClanChatFeedItem? PinnedItem { get; init; }

    /// <summary>Of those that the filters let through.</summary>
    public int NewMessages { get; init; }

    public static ClanChatFeed? Read(JsonNode answer) =>
        answer.Get("timeline").ListOf(item => new ClanChatFeedItem(item)) is { } items
            ? new(items)
            {
                PinnedItem = answer.Get("sticked") is JsonObject pinned ? new(pinned) : null,
                NewMessages = answer.Int("filtered_count"),
            }
            : null;
}

public enum ClanChatFeedItemType
{
    GlobalMessage = 301,
    UserKicked = 302,
    JoinRequest = 303,
    JoinConfirmed = 304,
    ResourceRequest = 305,
    ClanInTop = 308,
    UserPromoted = 309,
    UserDemoted = 310,
    Message = 311,
    UserLeft = 312,
    UserAccepted = 313,
    AdministrationMessage = 314,
    NewLeader = 315,
    RatingRise = 316,
    PhotoMessage = 317,
    PVPBattleMessage = 318,
    StickerMessage = 319,
    SpendPerk = 320,
    SpentPerk = 321,
    PlayerBadge = 322,
    ClanBadge = 323,
}

/// <summary>Asks the server to leave out items of a type.</summary>
/// <param name="Status">0 drops them all, 1 keeps the reader's own, any other keeps all.</param>
public readonly record struct FeedFilter(ClanChatFeedItemType ItemType, int Status);

public sealed class ClanChatFeedItem : FeedItem<ClanChatFeedItemType>
{
    public ClanChatFeedItem(JsonNode? data)
        : base(data) =>
        Info =
            FeedType == ClanChatFeedItemType.PVPBattleMessage
                ? new PVPBattleFeedInfo(data.Get("info"))
                : new ClanChatFeedInfo(data.Get("info"));

    public ClanChatFeedInfo Info { get; }

    public override bool IsTextMessage => FeedType == ClanChatFeedItemType.Message;
    public override bool IsCanAnswerOnMessage => IsTextMessage;
    public override bool IsAnswerMessage => Info.MentionedMessage.Length > 0 && Info.MentionedPlayerId.Length > 0;
    public override bool IsAnswerMessageDeleted => Info.MentionedMessageId == 0;
}

/// <summary>What an item says. Each type uses a few of these.</summary>
public class ClanChatFeedInfo(JsonNode? info)
{
    public string Message { get; } = info.Text("message");

    /// <summary>Who accepted, promoted, demoted or kicked.</summary>
    public string ModeratorId { get; } = info.Text("admin_id");
    public string MentionedPlayerId { get; } = info.Text("mentioned_player_id");

    /// <summary>-1 when it answers none, 0 when that one was deleted.</summary>
    public long MentionedMessageId { get; } = info.Long("mentioned_message_id", -1);
    public string MentionedMessage { get; } = info.Text("mentioned_message");

    public string RequestId { get; } = info.Text("request_id");
    public int ResourceType { get; } = info.Int("resource_type");
    public long ResourceId { get; } = info.Long("resource_id");

    /// <summary>What a request asks for.</summary>
    public double Value { get; } = info.Double("value");

    /// <summary>What it has got so far.</summary>
    public double CurrentValue { get; set; } = info.Double("cur_value");

    /// <summary>When a request closes, in unix seconds; 0 where the server does not say.</summary>
    public long ExpireDate { get; } = info.Long("expires_in");

    public long Place { get; } = info.Long("place");
    public long DaysRemain { get; } = info.Long("days_remain");
    public IReadOnlyList<PlayerScore>? PlayerScores { get; } =
        (info.Get("player_top") as JsonArray).ListOf(row => new PlayerScore(
            row.Text("player_id"),
            row.Double("score")
        ));
    public string StickerId { get; } = info.Text("sticker_id");
    public long PerkId { get; } = info.Long("perk_id");
    public long AvailablePoints { get; } = info.Long("points");
    public int PerkLevel { get; } = info.Int("level");
    public string BadgeId { get; } = info.Text("badge_id");
    public int BadgeLevel { get; } = info.Int("level");
}

public readonly record struct PlayerScore(string Id, double Score);

/// <summary>A fight of the item's player, who is the local one here, against another.</summary>
public sealed class PVPBattleFeedInfo : ClanChatFeedInfo
{
    public PVPBattleFeedInfo(JsonNode? info)
        : base(info)
    {
        LocalPlayerWin = info.Int("win") == 1;
        EnemyPlayerId = info.Text("attacked_id");
        LocalPlayerTower = Tower("player");
        EnemyPlayerTower = Tower("attacked");

        FeedTower Tower(string side) =>
            new(info.Int($"{side}_tower"), info.Float($"{side}_hp"), info.Float($"{side}_max_hp"));
    }

    public bool LocalPlayerWin { get; }
    public string EnemyPlayerId { get; }
    public FeedTower LocalPlayerTower { get; }
    public FeedTower EnemyPlayerTower { get; }
}

public readonly record struct FeedTower(int Level, float Health, float MaxHealth);
