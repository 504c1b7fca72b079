/*
 * Lets clan members ask for cards in the chat, give them to each other and collect what they were
 * given. A request is a feed item whose Info holds the wish, and RequestOf turns it into a Request
 * by adding up its rows in gifts. Players come in through Ask, Give, Check and Grab; figures ask
 * and give through Happenings, at times that may lie in the past. Both ways meet in Post and
 * AddGift, which also keep the counters of members and clans. A gift waits until its receiver
 * grabs it, while one to a figure is stored as grabbed.
 */
using System.Text.Json.Nodes;

namespace Vendral.Server.Clans;

/// <summary>Asking the clan for cards and giving them. A request is an item of the chat, and has that item's id.</summary>
sealed class Donations : ClanSubject
{
    /// <summary>A minute less than the game waits, whose clock may be a little ahead.</summary>
    const int RequestPause = 12 * Hour - Minute;
    const int OpenTime = 8 * Hour;
    const int MostCards = 6;
    const int MostGifts = 3;
    const int FiguresAskPause = 3 * Hour;
    /// <summary>
    /// Over the eight hours that a request is open, this fills at most 4 cards of a figure's
    /// request.
    /// </summary>
    const int FiguresGainPause = 2 * Hour;

    /// <summary>After which a player's request gets a card from a figure.</summary>
    static readonly int[] giftMinutes = [1, 5, 20, 60, 120, 240];

    public override Dictionary<string, Func<Query, JsonNode>> Commands =>
        new()
        {
            ["clan/clan-user/request-resource"] = Ask,
            ["clan/clan-user/give-resource"] = Give,
            ["clan/clan-user/check-resource"] = Check,
            ["clan/clan-user/grab-resources"] = Grab,
        };

    Feed Feed => Of<Feed>();

    public JsonObject TellInChat(FeedItem item) => Tell(RequestOf(item));

    public long CountWaiting(Caller receiver) =>
        Store.Number("select count(*) from gifts where receiver = $1 and not is_grabbed", receiver.Id);

    /// <summary>The gifts come also when the player stays away for longer than the talk is made up for.</summary>
    public override IEnumerable<Happening> Happenings(Interval interval)
    {
        // Starts from the clan's few members and looks up the requests of each through the partial
        // index, which is why type = 305 is repeated here. Looking back by the open time is
        // enough, as the last gift comes after 240 minutes. The second test of the clan leaves out
        // what a member asked for in another one.
        var asked = Feed.Read(
            """
            select id from members as m cross join feed as f indexed by requests on f.player = m.player
            where m.clan = $1 and not is_figure and type = 305 and time > $2 and f.clan = $1
            """,
            interval.Clan,
            interval.From - OpenTime
        );
        // A request of 10:00 is due gifts at 10:01, 10:05, 10:20, 11:00, 12:00 and 14:00, and the
        // interval picks those that fall into it. The request is read inside the action, so that
        // each gift sees the ones made before it.
        var gifts =
            from item in asked
            from minutes in giftMinutes
            let time = item.Time + minutes * Minute
            where interval.Holds(time)
            select new Happening(time, () => GiveByFigure(RequestOf(item), interval.Figures, time));
        return gifts.Concat(
            interval.Acts(
                FiguresAskPause,
                (figure, time) => Post(interval.Clan, figure, Troupe.Pick(Rules.WishedCards, figure, time), time),
                delay: 10 * Minute
            )
        );
    }

    JsonObject Ask(Query query)
    {
        var asker = ByPlayer(query).AtLeast(Role.Member);
        var wish = new Wish((int)query.Amount("resource_type"), query.Amount("resource_id"), Cards(query));
        // Goes by the player and not by the clan, so changing clans does not shorten the wait.
        if (AskedSince(asker.Id, Now - RequestPause) is not [])
            throw new RefusedException(Refusal.Invalid, "He has asked not long ago.");
        Post(asker.Clan, asker.Id, wish, Now);
        return Yes("requested");
    }

    JsonObject Give(Query query)
    {
        var caller = ByPlayer(query, "player_id", "player_id", "request_id");
        // Must come before the checks below, which would refuse a repeated call once the giver has
        // left or the request has closed.
        if (FindRepeated(query, caller) is { } given)
            return given;
        var giver = caller.AtLeast(Role.Member);
        if (Feed.Find(giver.Clan, query.Id("request_id")) is not { Type: ItemType.Request } item)
            throw new RefusedException(Refusal.UnknownRequest, "The clan has no such request.");
        var request = RequestOf(item);
        if (item.Player == giver.Id)
            throw new RefusedException(Refusal.NotAllowed, "It is his own request.");
        if (query.Number("resource_type") != request.Wish.Type || query.Number("resource_id") != request.Wish.Id)
            throw new RefusedException(Refusal.Invalid, "Another card is asked for.");
        if (!request.IsOpen(Now))
            throw new RefusedException(Refusal.RequestClosed, "The request is closed.");
        var part = GiftsOf(giver.Id, request) + 1;
        if (part > MostGifts)
            throw new RefusedException(Refusal.GiftLimit, "He has given all that one member may.");
        // Never more than is missing: an offer of 5 where 2 are missing books 2. The open request
        // and the lower bound in Cards make it at least 1.
        var value = Math.Min(Cards(query), request.Missing);
        AddGift(request, giver.Id, value, Now);
        // The request was read before the gift was added, so its value has to be put on top.
        return new() { ["resource_collected"] = request.Collected + value, ["part"] = part };
    }

    /// <summary>
    /// A game that never heard the answer asks again, perhaps when the request is closed or the giver has left. "part" says
    /// which of his gifts it means.
    /// </summary>
    JsonObject? FindRepeated(Query query, Caller giver)
    {
        // Without "part" the call counts as a new gift. If he has given twice, part 2 is a repeat
        // and is answered without booking anything, while part 3 goes on as new.
        var part = query.Has("part") ? query.Number("part") : 0;
        if (part < 1)
            return null;
        // Looks the item up by its id alone, without the clan, so that it is found after he has
        // left. The amount told is the present one, which later gifts may have raised.
        return
            Feed.Read("$1", query.Id("request_id")) is [{ Type: ItemType.Request } item]
            && RequestOf(item) is var request
            && GiftsOf(giver.Id, request) >= part
            ? new() { ["resource_collected"] = request.Collected, ["part"] = part }
            : null;
    }

    /// <summary>
    /// Those of his requests that hold gifts, also after he has left the clan, and the one that he has to wait for before he
    /// may ask again.
    /// </summary>
    JsonObject Check(Query query)
    {
        var id = ByPlayer(query).Id;
        var withGifts = Feed.Read("select request from gifts where receiver = $1 and not is_grabbed", id);
        var requests = new JsonObject();
        // A recent request with waiting gifts is in both lists and must be told once. One without
        // gifts gets an empty list of donations.
        foreach (
            var request in withGifts.Concat(AskedSince(id, Now - RequestPause)).DistinctBy(i => i.Id).Select(RequestOf)
        )
        {
            var gifts = Store.Read(
                "select id, giver, value from gifts where request = $1 and not is_grabbed order by id",
                row => new JsonObject
                {
                    ["donation_id"] = TextOf(row.GetInt64(0)),
                    ["player_id"] = TextOf(row.GetInt64(1)),
                    ["value"] = row.GetInt64(2),
                    ["resource_type"] = request.Wish.Type,
                    ["resource_id"] = request.Wish.Id,
                },
                request.Item.Id
            );
            var told = Tell(request);
            told["donations"] = new JsonArray([.. gifts]);
            requests[TextOf(request.Item.Id)] = told;
        }
        return new() { ["requests"] = requests };
    }

    JsonObject Grab(Query query)
    {
        var receiver = ByPlayer(query);
        // The receiver in the condition keeps him from grabbing gifts of others. Unknown ids and
        // repeats change nothing, and the answer is the same.
        foreach (var id in query.Ids("donations"))
            Store.Write("update gifts set is_grabbed = 1 where id = $1 and receiver = $2", id, receiver.Id);
        return Yes("grabbed");
    }

    /// <summary>
    /// Ask passes the present moment, figures the time at which they are said to have asked. The
    /// keys of Info must match those that RequestOf reads.
    /// </summary>
    void Post(long clan, long asker, Wish wish, long time)
    {
        Feed.Post(
            new(clan, ItemType.Request, asker, time)
            {
                Info = new()
                {
                    ["resource_type"] = wish.Type,
                    ["resource_id"] = wish.Id,
                    ["value"] = wish.Value,
                },
            }
        );
        Store.Write("update members set asked = asked + $2 where player = $1", asker, wish.Value);
    }

    void GiveByFigure(Request request, List<long> figures, long time)
    {
        // The limit per giver holds for figures too, and whether the request is open is judged at
        // the time of the gift, not now.
        var givers = figures.FindAll(figure => GiftsOf(figure, request) < MostGifts);
        if (!request.IsOpen(time) || givers is [])
            return;
        var giver = Troupe.Pick(givers, request.Item.Clan, time);
        AddGift(request, giver, 1, time);
        Of<Membership>().See(giver, time);
    }

    /// <summary>A figure takes its gifts at once.</summary>
    void AddGift(Request request, long giver, long value, long time)
    {
        // The member's count rises by the cards, the clan's by one for each gift, whatever its
        // value.
        Store.Write(
            """
            insert into gifts (request, giver, receiver, value, is_grabbed) values ($1, $2, $3, $4, $5);
            update members set given = given + $4 where player = $2;
            update clans set gifts = gifts + 1 where id = $6
            """,
            request.Item.Id,
            giver,
            request.Item.Player,
            value,
            request.IsFigures,
            request.Item.Clan
        );
        Of<Badges>().Review(request.Item.Clan, time);
    }

    /// <summary>That of a figure also fills by itself.</summary>
    Request RequestOf(FeedItem item)
    {
        var wish = new Wish(Field("resource_type"), Field("resource_id"), Field("value"));
        var (given, isFigures) = Store
            .Read(
                "select (select coalesce(sum(value), 0) from gifts where request = $1), key = '' from players where id = $2",
                row => (row.GetInt64(0), row.GetBoolean(1)),
                item.Id,
                item.Player
            )
            .Single();
        // One card for each full two hours since the request, by the clock of now: after 5 hours
        // 2, from 8 hours on 4. With 3 given and 4 wished, 3 + 2 is cut to 4 below, so Missing
        // does not fall under 0.
        var gained = isFigures ? Math.Clamp(Now - item.Time, 0, OpenTime) / FiguresGainPause : 0;
        return new(item, wish, Math.Min(wish.Value, given + gained), isFigures);

        int Field(string key) => (int?)item.Info?[key] ?? 0;
    }

    /// <summary>
    /// The lower bound is exclusive: a request exactly as old as the pause no longer blocks a new
    /// one.
    /// </summary>
    List<FeedItem> AskedSince(long player, long time) =>
        Feed.Read(
            "select id from feed where type = 305 and player = $1 and time > $2 and time <= $3",
            player,
            time,
            Now
        );

    /// <summary>
    /// Counts gifts and not cards, so three gifts of one card use up the limit just as three of six
    /// do.
    /// </summary>
    long GiftsOf(long giver, Request request) =>
        Store.Number("select count(*) from gifts where request = $1 and giver = $2", request.Item.Id, giver);

    /// <summary>
    /// Amount cuts off fractions first, so 6.9 passes as 6, while 0.5 becomes 0 and is refused.
    /// </summary>
    static int Cards(Query query) =>
        query.Amount("value") is >= 1 and <= MostCards and var cards
            ? (int)cards
            : throw new RefusedException(Refusal.Invalid, $"value must be 1 to {MostCards}.");

    /// <summary>
    /// Despite its name, "expires_in" carries the moment of closing, on the same clock as "date",
    /// and not a span.
    /// </summary>
    static JsonObject Tell(Request request) =>
        new()
        {
            ["request_id"] = TextOf(request.Item.Id),
            ["requester_id"] = TextOf(request.Item.Player),
            ["clan_id"] = request.Item.Clan,
            ["resource_type"] = request.Wish.Type,
            ["resource_id"] = request.Wish.Id,
            ["value"] = request.Wish.Value,
            ["cur_value"] = request.Collected,
            ["expires_in"] = request.End,
            ["date"] = request.Item.Time,
        };

    sealed record Request(FeedItem Item, Wish Wish, long Collected, bool IsFigures)
    {
        public long End => Item.Time + OpenTime;
        public long Missing => Wish.Value - Collected;

        /// <summary>
        /// Closed from the very second of End on, or earlier once the wish is filled.
        /// </summary>
        public bool IsOpen(long time) => time < End && Missing > 0;
    }
}
