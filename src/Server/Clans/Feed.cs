using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;

namespace Vendral.Server.Clans;

/// <summary>The items of all chats, numbered by one counter.</summary>
sealed class Feed : ClanSubject
{
    /// <summary>In place of a clan's id.</summary>
    public const long Global = 0;
    public const int LongestMessage = 10_000;

    /// <summary>The screens write "100+" long before.</summary>
    const int MostCounted = 999;
    const string Columns = "id, clan, type, player, time, text, occasion, line, about, info";

    public void Post(FeedItem item)
    {
        Store.Write(
            """
            insert into feed (clan, type, player, time, country, text, occasion, line, about, info)
            values ($1, $2, $3, $4, $5, $6, $7, $8, $9, $10)
            """,
            item.Clan,
            (int)item.Type,
            item.Player,
            item.Time,
            item.Country,
            item.Text,
            item.Line?.Occasion,
            item.Line?.Number ?? 0,
            item.About,
            item.Info?.ToJsonString()
        );
        // others tell of somebody who may be away
        if (
            item.Type
            is ItemType.Message
                or ItemType.Request
                or ItemType.Sticker
                or ItemType.RatingRise
                or ItemType.Photo
                or ItemType.Duel
        )
            Of<Membership>().See(item.Player, item.Time);
    }

    /// <summary>Hundreds of the troupe's lines in one statement.</summary>
    public void PostLines(IEnumerable<FeedItem> items) =>
        Store.Write(
            """
            insert into feed (clan, type, player, time, country, text, occasion, line, about)
            select value ->> 0, value ->> 1, value ->> 2, value ->> 3, value ->> 4, '', value ->> 5, value ->> 6, value ->> 7
            from json_each($1);
            update members set online = max(online, said.time)
            from (select value ->> 2 as player, max(value ->> 3) as time from json_each($1) group by 1) as said
            where members.player = said.player and is_figure
            """,
            JsonSerializer.Serialize(
                items.Select(item =>
                    (object?[])
                        [
                            item.Clan,
                            (int)item.Type,
                            item.Player,
                            item.Time,
                            item.Country,
                            item.Line?.Occasion,
                            item.Line?.Number,
                            item.About,
                        ]
                )
            )
        );

    /// <param name="ids">A query that answers them. It stands in the code: values come as $1, $2, …</param>
    /// <returns>The newest first.</returns>
    public List<FeedItem> Read(string ids, params object?[] values) =>
        Store.Read($"select {Columns} from feed where id in ({ids}) order by id desc", ItemOf, values);

    public FeedItem? Find(long clan, long id) => Read("$1", id).Find(item => item.Clan == clan);

    public long Newest(long clan) => Store.Number("select coalesce(max(id), 0) from feed where clan = $1", clan);

    /// <summary>What the reader has written himself is not new to him.</summary>
    public long CountNewer(long clan, long id, long reader) =>
        Store.Number(
            """
            select count(*) from (select player, type from feed where clan = $1 and id > $2 order by id desc limit $4)
            where player != $3
            """,
            clan,
            id,
            reader,
            MostCounted
        );

    public void DropApplication(long player) =>
        Store.Write("delete from feed where type = 303 and player = $1", player);

    /// <summary>A line of the troupe is put into the reader's language only now.</summary>
    public string WordsOf(FeedItem item, string language) =>
        item.Line is var (occasion, number)
            ? Rules.Line(language, occasion, number).Replace("{0}", item.Text)
            : item.Text;

    /// <summary>What the items of both chats have.</summary>
    public static JsonObject Tell(FeedItem item) =>
        new()
        {
            ["id"] = item.Id,
            ["player_id"] = TextOf(item.Player),
            ["date"] = item.Time,
            ["type"] = (int)item.Type,
        };

    static FeedItem ItemOf(SqliteDataReader row) =>
        new(row.GetInt64(1), (ItemType)row.GetInt32(2), row.GetInt64(3), row.GetInt64(4))
        {
            Id = row.GetInt64(0),
            Text = row.GetString(5),
            Line = row.IsDBNull(6) ? null : new(row.GetString(6), row.GetInt64(7)),
            About = row.GetInt64(8),
            Info = row.IsDBNull(9) ? null : JsonNode.Parse(row.GetString(9))?.AsObject(),
        };
}

/// <param name="Player">Who wrote it, or whom it is about; 0 for the Prompter.</param>
sealed record FeedItem(long Clan, ItemType Type, long Player, long Time)
{
    public long Id { get; init; }

    /// <summary>With a <see cref="Line"/>, the name that it addresses.</summary>
    public string Text { get; init; } = "";
    public Line? Line { get; init; }

    /// <summary>In a clan the message that it answers, -1 for one that is gone; in the global chat the writer's clan.</summary>
    public long About { get; init; }

    /// <summary>Only in the global chat, and only for posting.</summary>
    public string Country { get; init; } = "";
    public JsonObject? Info { get; init; }
}

/// <summary>One of the troupe's script.</summary>
sealed record Line(string Occasion, long Number);

enum ItemType
{
    GlobalMessage = 301,

    /// <summary>In the global chat; a clan's has another meaning for the number.</summary>
    Advertisement = 302,
    Kicked = 302,
    Application,
    Joined,
    Request,
    Promoted = 309,
    Demoted,
    Message,
    Left,
    Accepted,
    Announcement,
    BattleLeaders,
    RatingRise,
    Photo,
    Duel,
    Sticker,
    PerkPoint,
    PerkRaised,
    PlayerBadge,
    ClanBadge,
}
