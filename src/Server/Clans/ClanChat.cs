using System.Text.Json.Nodes;

namespace Vendral.Server.Clans;

/// <summary>What the members of a clan tell each other, and the troupe's part in it.</summary>
sealed class ClanChat : ClanSubject
{
    public const int TalkPause = 40 * Minute;

    /// <summary>Of so many things that figures say, one is a sticker.</summary>
    const int StickerRarity = 9;

    /// <summary>Seconds in which a figure has read a message and typed its reply, the least and the most.</summary>
    const int ReadTime = 20;
    const int ReplyTime = 60;

    public override Dictionary<string, Func<Query, JsonNode>> Commands =>
        new()
        {
            ["clan/clan/get-timeline"] = TellPage,
            ["clan/clan/stick-timeline"] = Pin,
            ["clan/clan/unstick-timeline"] = query => SetPinned(Moderator(query), null),
            ["clan/clan-user/send-message"] = SendMessage,
            ["clan/clan-user/send-sticker"] = SendSticker,
            ["clan/clan-user/ping"] = Ping,
        };

    Feed Feed => Of<Feed>();

    /// <summary>By a figure, if the clan has one besides the newcomer.</summary>
    public void Greet(long clan, long newcomer, long time)
    {
        if (Of<Troupe>().FiguresOf(clan).FindAll(figure => figure != newcomer) is [_, ..] figures)
            Address(new(clan, ItemType.Message, Troupe.Pick(figures, newcomer, time), time), "greeting", newcomer);
    }

    public override IEnumerable<Happening> Happenings(Interval interval) =>
        [
            .. interval.Acts(TalkPause, (figure, time) => Feed.Post(Talk(interval.Clan, figure, time))),
            .. Replies(interval),
            .. Rules.Extras ? Extras(interval) : [],
        ];

    FeedItem Talk(long clan, long figure, long time) =>
        Rivals.Chance(clan, time + 1) % StickerRarity == 0
            ? Sticker(clan, figure, time, Troupe.Pick(Rules.Stickers, figure, time))
            : new(clan, ItemType.Message, figure, time) { Line = Troupe.SmallTalk(clan, time / TalkPause) };

    /// <summary>To what people have written last.</summary>
    IEnumerable<Happening> Replies(Interval interval) =>
        from message in Feed.Read(
            """
            select id from (select id, type, occasion, time from feed where clan = $1 order by id desc limit 40)
            where type = $2 and occasion is null and time > $3
            """,
            interval.Clan,
            (int)ItemType.Message,
            interval.From - ReplyTime
        )
        let time = message.Time
            + ReadTime
            + (long)(Rivals.Chance(message.Player, message.Time) % (ReplyTime - ReadTime))
        where interval.Holds(time)
        select new Happening(time, () => Reply(message, interval.Figures, time));

    /// <summary>Every other message gets one, beginning with the first.</summary>
    void Reply(FeedItem message, List<long> figures, long time)
    {
        var count = Store.Number(
            "select count(*) from feed where clan = $1 and player = $2 and type = $3 and id <= $4",
            message.Clan,
            message.Player,
            (int)ItemType.Message,
            message.Id
        );
        if (count % 2 == 0 || figures is [])
            return;
        var asked = Feed.Find(message.Clan, message.About)?.Player ?? 0;
        var figure = figures.Contains(asked) ? asked : Troupe.Pick(figures, message.Player, time);
        Feed.Post(
            new(message.Clan, ItemType.Message, figure, time)
            {
                Line = new(message.Text.Contains('?') ? "answer" : "reply", message.Player + count / 2),
                About = message.Id,
            }
        );
    }

    IEnumerable<Happening> Extras(Interval interval) =>
        [
            .. interval.Acts(
                Day,
                (figure, time) => Feed.Post(new(interval.Clan, ItemType.RatingRise, figure, time)),
                3 * Hour
            ),
            .. interval.Acts(
                Day,
                (figure, time) => Feed.Post(new(interval.Clan, ItemType.Photo, figure, time)),
                11 * Hour
            ),
            .. interval.Acts(Day, (figure, time) => Feed.Post(Duel(interval.Clan, figure, time)), 19 * Hour),
        ];

    /// <summary>Against another figure, which loses two times of three.</summary>
    FeedItem Duel(long clan, long figure, long time)
    {
        const int Health = 500;
        var enemies = Store.Read("select id from rivals where id != $1", row => row.GetInt64(0), figure);
        var chance = (int)(Rivals.Chance(figure, time) % 1_000_000);
        var (isWon, rest) = (chance % 3 > 0, 1 + chance % Health);
        return new(clan, ItemType.Duel, figure, time)
        {
            Info = new()
            {
                ["win"] = isWon ? 1 : 0,
                ["player_tower"] = 1 + chance % 7,
                ["player_hp"] = isWon ? rest : 0,
                ["player_max_hp"] = Health,
                ["attacked_id"] = TextOf(Troupe.Pick(enemies, clan, time)),
                ["attacked_tower"] = 1 + chance % 11,
                ["attacked_hp"] = isWon ? 0 : rest,
                ["attacked_max_hp"] = Health,
            },
        };
    }

    JsonObject TellPage(Query query)
    {
        var reader = BySecret(query, "player_id", "player_id", "clan_id").In(query.Number("clan_id")).InChat();
        var items = Feed.Read(
            """
            select id from feed where clan = $1 and not (iif(player = $2, $3, $3 | $4) >> (type - 300)) & 1
            order by id desc limit $5 offset $6
            """,
            reader.Clan,
            reader.Id,
            Filtered(query, state: "0"),
            Filtered(query, state: "1"),
            PageLength,
            Skipped(query)
        );
        var readTo = Store.Number("select read_to from members where player = $1", reader.Id);
        var page = new JsonObject
        {
            ["timeline"] = new JsonArray([.. items.Select(item => Tell(item, query.Language))]),
            ["filtered_count"] = items.Count(item => item.Id > readTo && item.Player != reader.Id),
        };
        if (Feed.Read("select pinned from clans where id = $1", reader.Clan) is [var pinned])
            page["sticked"] = Tell(pinned, query.Language);
        if (Skipped(query) == 0)
            Store.Write(
                "update members set read_to = $2 where player = $1 and read_to < $2",
                reader.Id,
                Feed.Newest(reader.Clan)
            );
        return page;
    }

    /// <summary>A bit for each type whose filter has this state: 0 drops the type, 1 keeps only the reader's own.</summary>
    static long Filtered(Query query, string state)
    {
        var types = 0L;
        for (var i = 0; query.Has($"filter[{i}][type]"); i++)
            if (
                query[$"filter[{i}][state]"] == state
                && query.Number($"filter[{i}][type]") is > 300 and < 360 and var type
            )
                types |= 1L << (int)(type - 300);
        return types;
    }

    JsonObject Tell(FeedItem item, string language)
    {
        var info = item.Type == ItemType.Request ? Of<Donations>().TellInChat(item) : item.Info ?? [];
        if (item.Type is ItemType.Message or ItemType.Announcement)
            info["message"] = Feed.WordsOf(item, language);
        if (item.About != 0)
        {
            var quoted = Feed.Find(item.Clan, item.About);
            info["mentioned_message_id"] = quoted?.Id ?? 0;
            info["mentioned_player_id"] = TextOf(quoted?.Player ?? 0);
            info["mentioned_message"] = quoted == null ? "" : Feed.WordsOf(quoted, language);
        }
        var told = Feed.Tell(item);
        told["info"] = info;
        return told;
    }

    JsonObject SendMessage(Query query)
    {
        var sender = ByPlayer(query).InChat();
        var quoted = MessageOf(sender.Clan, query.Id("mentioned_message_id"));
        Feed.Post(
            new(sender.Clan, ItemType.Message, sender.Id, Now)
            {
                Text = query.Typed("message", 1, Feed.LongestMessage),
                About = quoted?.Id ?? (query["mentioned_player"] == "" ? 0 : -1),
            }
        );
        return Yes("sent_successful");
    }

    JsonObject SendSticker(Query query)
    {
        var sender = ByPlayer(query).InChat();
        Feed.Post(Sticker(sender.Clan, sender.Id, Now, query.Typed("sticker_id", 1, 64)));
        return Yes();
    }

    /// <summary>A figure answers in the chat. A person would get a push, which this server cannot send.</summary>
    JsonObject Ping(Query query)
    {
        var clan = query.Number("clan_id");
        var sender = BySecret(query, "player_id", "player_id", "receiver_id").In(clan).AtLeast(Role.Member);
        var receiver = Of<Membership>().Find(query.Number("receiver_id")).In(clan).AtLeast(Role.Member);
        if (receiver == sender)
            throw new RefusedException(Refusal.NotAllowed, "Nobody pings himself.");
        if (Of<Troupe>().FiguresOf(clan).Contains(receiver.Id))
            Address(new(clan, ItemType.Message, receiver.Id, Now), "ping", sender.Id);
        return Yes("ping_sent");
    }

    JsonObject Pin(Query query)
    {
        var moderator = Moderator(query);
        var message =
            MessageOf(moderator.Clan, query.Number("timeline_id"))
            ?? throw new RefusedException(Refusal.Invalid, "The clan has no such message.");
        return SetPinned(moderator, message.Id);
    }

    JsonObject SetPinned(Caller moderator, long? message)
    {
        Store.Write("update clans set pinned = $2 where id = $1", moderator.Clan, message);
        return Yes();
    }

    Caller Moderator(Query query) => ByPlayer(query).In(query.Number("clan_id")).InChat().AtLeast(Role.Moderator);

    FeedItem? MessageOf(long clan, long id) => Feed.Find(clan, id) is { Type: ItemType.Message } item ? item : null;

    void Address(FeedItem message, string occasion, long player) =>
        Feed.Post(
            message with
            {
                Line = new(occasion, message.Player + player),
                Text = Store.Read("select nick from players where id = $1", row => row.GetString(0), player).Single(),
            }
        );

    static FeedItem Sticker(long clan, long player, long time, string id) =>
        new(clan, ItemType.Sticker, player, time) { Info = new() { ["sticker_id"] = id } };
}
