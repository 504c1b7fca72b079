/*
 * Takes messages and clan advertisements for one chat of all players and reads it back in pages,
 * whole or for one country. The items lie in the common feed under Feed.Global, and the table
 * global_chat keeps a mark, moved, up to which the troupe has spoken. Before sending and before
 * reading, CatchUp posts the lines that DueLines finds between that mark and now, then moves the
 * mark. Unread counts those lines without posting them, so the mark stays for whoever opens the
 * chat next.
 */
using System.Text.Json.Nodes;

namespace Vendral.Server.Clans;

/// <summary>The chat of all players, which can also be read for one country. Clans advertise in it.</summary>
sealed class GlobalChat : ClanSubject
{
    /// <summary>
    /// Twelve hours of the past hold 72 of these pauses but just two of those between
    /// advertisements, so a chat without a mark begins mostly with talk.
    /// </summary>
    const int TalkPause = 10 * Minute;
    const int AdvertisementPause = 6 * Hour;

    /// <summary>The first reader finds the talk of so long.</summary>
    const int Past = 12 * Hour;

    public override Dictionary<string, Func<Query, JsonNode>> Commands =>
        new()
        {
            ["clan/chat/send"] = query =>
                Send(ByPlayer(query, "player_id", "player_id", "country"), ItemType.GlobalMessage, query),
            ["clan/chat/send-clan"] = query => Send(ByPlayer(query).InChat(), ItemType.Advertisement, query),
            ["clan/chat/read-all"] = ReadAll,
            ["clan/chat/read-region"] = ReadRegion,
        };

    Feed Feed => Of<Feed>();

    /// <summary>What the troupe has still to say is only counted, for most players never open this chat.</summary>
    public long Unread(Caller reader, long lastRead) =>
        Feed.CountNewer(Feed.Global, lastRead, reader.Id) + DueLines(Now).Count;

    JsonObject Send(Caller sender, ItemType type, Query query)
    {
        // The troupe's due lines go in first: pages are ordered by id, so lines posted after this
        // message would stand as newer, though their time is earlier.
        CatchUp();
        Feed.Post(
            new(Feed.Global, type, sender.Id, Now)
            {
                Text = query.Typed("message", type == ItemType.Advertisement ? 0 : 1, Feed.LongestMessage),
                Country = query.Country("country"),
                About = sender.IsMember ? sender.Clan : 0,
            }
        );
        return Yes();
    }

    JsonObject ReadAll(Query query)
    {
        SignerOf(query);
        return TellPage(query, "clan = $1", Feed.Global);
    }

    /// <summary>
    /// Goes by country and not by clan number, so it relies on clan items being posted without one.
    /// An empty country in the query finds nothing.
    /// </summary>
    JsonObject ReadRegion(Query query)
    {
        SignerOf(query, "player_id", "player_id", "country");
        return TellPage(query, "country = $1 and country != ''", query.Country("country"));
    }

    /// <summary>
    /// The condition becomes part of the SQL, so it must be fixed text from the code, with $1 for
    /// its value; $2 and $3 belong to the page.
    /// </summary>
    JsonObject TellPage(Query query, string condition, object value)
    {
        CatchUp();
        var items = Feed.Read(
            $"select id from feed where {condition} order by id desc limit $2 offset $3",
            value,
            PageLength,
            Skipped(query)
        );
        // only an advertisement shows a place
        var ranking = items.Exists(item => item.Type == ItemType.Advertisement) ? Of<ClanTops>().Rank() : new([]);
        // A clan is asked for once, however many items name it. Where none is found for About, as
        // with 0 for a writer without a clan, Tell gets null.
        var clans = Of<ClanRegister>()
            .Tell(items.Select(item => item.About).Distinct(), ranking, query.Language)
            .OfType<JsonObject>()
            .ToDictionary(clan => (long?)clan["id"] ?? 0);
        return new()
        {
            ["messages"] = new JsonArray([
                .. items.Select(item =>
                    Tell(item, Feed.WordsOf(item, query.Language), clans.GetValueOrDefault(item.About))
                ),
            ]),
        };
    }

    /// <param name="clan">The writer's, as it is today.</param>
    static JsonObject Tell(FeedItem item, string words, JsonObject? clan)
    {
        var told = Feed.Tell(item);
        var message = new JsonObject { [item.Type == ItemType.Advertisement ? "text" : "message"] = words };
        // Attached by reference, so the fields that an advertisement adds below still arrive in
        // the answer.
        told["message"] = message;
        if (clan == null)
            return told;
        told["clan_id"] = item.About;
        // A JSON node can have just one parent, and one clan may serve several items of the page;
        // hence the copies.
        told["clan_title"] = clan["title"]?.DeepClone();
        told["clan_icon"] = clan["icon"]?.ToJsonString();
        told["clan_deleted"] = clan["is_deleted"]?.DeepClone();
        if (item.Type != ItemType.Advertisement)
            return told;
        message["clan_id"] = item.About;
        message["icon"] = clan["icon"]?.ToJsonString();
        foreach (var key in (string[])["title", "country", "amount_users", "local_place", "join_requirement"])
            message[key] = clan[key]?.DeepClone();
        return told;
    }

    /// <summary>The figures of the troupe's own clans talk here, since those never change; their leaders also advertise.</summary>
    void CatchUp()
    {
        var now = Now;
        // If the clock was set back, a mark in the future would hold the troupe silent until that
        // time came round again.
        Store.Write("update global_chat set moved = $1 where moved > $1", now);
        if (DueLines(now) is not [_, ..] due)
            return;
        var figures = Store.Read(
            """
            select id, country, m.clan, m.role = 3 from rivals cross join players using (id)
            cross join members as m on m.player = id
            where m.clan in (select id from clans where description is null) order by id
            """,
            row => (Id: row.GetInt64(0), Country: row.GetString(1), Clan: row.GetInt64(2), IsLeader: row.GetBoolean(3))
        );
        var leaders = figures.FindAll(figure => figure.IsLeader);
        Feed.PostLines(
            due.Select(item =>
            {
                var figure = Troupe.Pick(
                    item.Type == ItemType.Advertisement ? leaders : figures,
                    Feed.Global,
                    item.Time
                );
                // The copy keeps the time of the line's slot, so talk posted hours late still
                // shows when it was due.
                return item with { Player = figure.Id, Country = figure.Country, About = figure.Clan };
            })
        );
        // Comes after the posting; without it the same lines would be due again at the next call.
        Store.Write("update global_chat set moved = $1", now);
    }

    /// <summary>Still without their speakers; the oldest first.</summary>
    List<FeedItem> DueLines(long now)
    {
        var interval = new Interval(
            Feed.Global,
            Store.Number("select coalesce(moved, $1) from global_chat", now - Past),
            now
        );
        // Dividing by the pause numbers the slots: times one pause apart get neighbouring numbers,
        // and a slot keeps its number whenever it is computed.
        var talk = interval
            .Every(TalkPause, 0)
            .Select(time => new FeedItem(Feed.Global, ItemType.GlobalMessage, 0, time)
            {
                Line = Troupe.SmallTalk(Feed.Global, time / TalkPause),
            });
        var advertisements = interval
            .Every(AdvertisementPause, 0)
            .Select(time => new FeedItem(Feed.Global, ItemType.Advertisement, 0, time)
            {
                Line = new("advertisement", time / AdvertisementPause),
            });
        // PostLines inserts in this order and pages go by id, so both kinds must be merged by time
        // here. The sort is stable: at equal times talk precedes the advertisement.
        return [.. talk.Concat(advertisements).OrderBy(item => item.Time)];
    }
}
