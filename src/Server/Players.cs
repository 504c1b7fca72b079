/*
 * Holds the table of players, real and made up, told apart by the key: it is empty for the made-up
 * ones. Create hands out an id and a key, and later requests prove themselves through Check, which
 * mixes that key into the signature. Update then stores score and profile, after PlayerTop has
 * noted the old score. The steps build the table, seed it with made-up players for each league,
 * and later give those profiles and badges. Other subjects use KeyOf and Tell for the same table.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Vendral.Server;

/// <summary>Everyone who plays; besides the player of this computer the program makes some up.</summary>
sealed class Players : Subject
{
    /// <summary>
    /// As many as there are manners, so no two made-up players of a league share a nick.
    /// </summary>
    const int InLeague = 15;
    const int MostGameData = 16_000;
    /// <summary>
    /// Below the 64 levels that JsonNode.Parse takes by default, so Tell can read back what
    /// GameData has let through.
    /// </summary>
    const int DeepestGameData = 32;

    static readonly string[] manners =
    [
        "Tin",
        "Brass",
        "Little",
        "Old",
        "Lucky",
        "Merry",
        "Silent",
        "Rusty",
        "Velvet",
        "Paper",
        "Crooked",
        "Golden",
        "Sleepy",
        "Mad",
        "Sir",
    ];
    static readonly string[] names =
    [
        "Fiddler",
        "Drummer",
        "Fox",
        "Baron",
        "Moth",
        "Badger",
        "Juggler",
        "Goose",
        "Miller",
        "Cat",
    ];

    /// <summary>Of badges with three levels.</summary>
    static readonly string[] badgeIds =
    [
        "player_total_messages",
        "player_events_enter",
        "player_life_time",
        "player_patron",
        "player_warehouse_resource_request_answer",
        "player_events_top_1",
        "player_warehouse_resource_request",
    ];

    static readonly string[] countries = ["us", "gb", "de", "fr", "it", "es", "ru", "pl", "kz", "br", "jp", "tr"];

    public override Dictionary<string, Func<Query, JsonNode>> Commands =>
        new()
        {
            ["game/player/create"] = Create,
            ["game/player/update"] = Update,
            ["game/player/getByIds"] = query => new JsonObject
            {
                ["players"] = Tell(Store, Setup, query.Players("player_ids")),
            },
            // nobody here has an account with a social network
            ["game/player/getBySoc"] = _ => new JsonObject { ["players"] = new JsonArray() },
        };

    /// <summary>
    /// The later two steps change rows that CreateTable has seeded, and GiveBadges writes to the
    /// data column that AddProfiles adds, so their order matters.
    /// </summary>
    public override Step[] Steps => [new(1, CreateTable), new(3, AddProfiles), new(9, GiveBadges)];

    /// <summary>The player with this id, if the request is signed with his key, too.</summary>
    /// <param name="alsoSigned">Stands between the id and the key, as a score does.</param>
    public static long Check(Store store, Query query, string alsoSigned = "", string idField = "player_id")
    {
        // An id that is missing or no number becomes 0. The id is signed as the text that was
        // sent, not as the parsed number, so "007" and "7" need different signatures.
        var id = query.Player(idField);
        query.CheckKey(query[idField] + alsoSigned + KeyOf(store, id));
        return id;
    }

    /// <summary>Refuses an id that is unknown or a made-up player's.</summary>
    public static string KeyOf(Store store, long id) =>
        store.Read("select key from players where id = $1 and key != ''", r => r.GetString(0), id).FirstOrDefault()
        ?? throw new RefusedException(Refusal.BadSignature, "There is no such player.");

    /// <summary>What everybody may know of these players, in this order. Unknown ones are left out.</summary>
    public static JsonArray Tell(Store store, ServerSetup setup, IEnumerable<long> ids) =>
        [
            .. store.Read(
                """
                select p.id, nick, country, icon, points, time - days_before * $2, score, data
                from json_each($1) as asked join players as p on p.id = asked.value order by asked.key
                """,
                row => new JsonObject
                {
                    ["player_id"] = row.GetInt64(0).ToString(CultureInfo.InvariantCulture),
                    ["nick"] = row.GetString(1),
                    ["country"] = row.GetString(2),
                    ["icon"] = row.GetString(3),
                    ["league"] = 1 + setup.Leagues.SkipLast(1).Count(league => league.Points <= row.GetInt64(4)),
                    ["time"] = row.GetInt64(5),
                    ["score"] = row.GetDouble(6),
                    ["data"] = JsonNode.Parse(row.GetString(7)),
                },
                JsonSerializer.Serialize(ids.Distinct()),
                Day
            ),
        ];

    JsonObject Create(Query query)
    {
        // There is no player key yet, so only the random key and the server's secret are signed.
        query.CheckKey("");
        // 32 hex digits, or 16 random bytes. It must not be empty, as that would mark the player
        // as made up.
        var key = RandomNumberGenerator.GetHexString(32, lowercase: true);
        var id = Store.Number("insert into players (key, time) values ($1, $2) returning id", key, Now);
        return new() { ["player_id"] = id.ToString(CultureInfo.InvariantCulture), ["privk"] = key };
    }

    /// <summary>What is not sent stays as it was; one who has not registered sends no name.</summary>
    JsonObject Update(Query query)
    {
        // The score is signed as the text that was sent, before it is parsed or raised to 0.
        var id = Check(Store, query, query["Player[score]"], "Player[player_id]");
        // A score of "-5" is stored and answered as 0; text that is no finite number is refused.
        var score = Math.Max(0, query.Decimal("Player[score]"));
        // Must run before the update, because it copies the score from the players table;
        // afterwards it would keep the new score as the day's beginning, and that gain would be
        // lost from the ranking.
        PlayerTop.RememberScore(Store, id, Now);
        // A null parameter makes coalesce keep the old value. The checks below run before the
        // statement does, so one bad field leaves this row untouched.
        Store.Write(
            """
            update players set score = $2, nick = coalesce($3, nick), country = coalesce($4, country),
                icon = coalesce($5, icon), data = coalesce($6, data) where id = $1
            """,
            id,
            score,
            Text(query, "Player[nick]", 3, 15, Setup.PlainName),
            Text(query, "Player[country]", 2, 3)?.ToLowerInvariant(),
            Text(query, "Player[icon]", 2, 64),
            GameData(query)
        );
        // The score is the stored one, which can differ from what was sent.
        return new() { ["recalc_id"] = query["recalc_id"], ["score"] = score };
    }

    /// <summary>It goes into the answers to others as it is, so it must be JSON that everybody can read there.</summary>
    static string? GameData(Query query)
    {
        // The length is checked before parsing; 2 is just enough for "{}".
        var data = Text(query, "Player[data]", 2, MostGameData);
        try
        {
            if (data != null)
                JsonDocument.Parse(data, new() { MaxDepth = DeepestGameData }).Dispose();
            return data;
        }
        catch (JsonException)
        {
            throw new RefusedException(Refusal.Invalid, "Player[data] is no JSON, or nested too deeply.");
        }
    }

    /// <summary>Null when it was not sent.</summary>
    static string? Text(Query query, string field, int least, int most, Func<string, string>? plain = null)
    {
        // Empty counts as not sent, so a field that has been filled cannot be emptied again by an
        // update.
        if (query[field] is "")
            return null;
        // The limits apply to what the plain function returns, since that is what gets stored.
        var text = plain == null ? query[field] : plain(query[field]);
        return text.Length >= least && text.Length <= most
            ? text
            : throw new RefusedException(Refusal.Invalid, $"{field} must have {least} to {most} characters.");
    }

    /// <summary>
    /// The made-up players get all faces and a past, and their score follows their points as that of a real one does.
    /// </summary>
    void AddProfiles() =>
        Store.Write(
            """
            alter table players add column data text not null default '{}';
            alter table players add column days_before integer not null default 0;
            create table score_days (player integer, day integer, score real not null, primary key (player, day));
            update players set icon = json_object('t', 0, 'id', id * 5 % 22), score = max(100, points),
                days_before = 2 + id + id * 37 % 29 where key = '';
            create trigger made_up_score after update of points on players when new.key = ''
            begin update players set score = max(100, new.points) where id = new.id; end
            """
        );

    /// <summary>Every fourth of the made-up players is a subscriber, and wears one of his badges.</summary>
    void GiveBadges()
    {
        foreach (var id in Store.Read("select id from players where key = '' and id % 4 = 0", row => row.GetInt64(0)))
        {
            // Id 8 gives number 2 and so 2 + 2 % 4 = 4 badges, from badgeIds[2] to badgeIds[5],
            // with levels 3, 1, 2 and 3. There are at most 5 of the 7 badges, so the index cannot
            // come round to one already used, which ToDictionary would refuse.
            var number = (int)id / 4;
            var badges = Enumerable
                .Range(0, 2 + number % 4)
                .ToDictionary(i => badgeIds[(number + i) % badgeIds.Length], i => 1 + (number + i) % 3);
            // Taken from the same dictionary, so the worn badge also stands in the list, with the
            // same level.
            var worn = badges.First();
            var data = new JsonObject
            {
                ["subscription_id"] = "house",
                ["active_badge"] = new JsonObject { ["id"] = worn.Key, ["level"] = worn.Value },
                ["badge_list"] = new JsonObject(
                    badges.Select(badge =>
                        KeyValuePair.Create(badge.Key, (JsonNode?)new JsonObject { ["tp"] = 1, ["lvl"] = badge.Value })
                    )
                ),
            };
            // Replaces the whole data, which is "{}" for a made-up player after AddProfiles.
            Store.Write("update players set data = $2 where id = $1", id, data.ToJsonString());
        }
    }

    void CreateTable()
    {
        // Has neither data nor days_before; AddProfiles adds them, so Seed must not name them.
        Store.Write(
            """
            create table players (
                id integer primary key, key text not null, nick text not null default '',
                country text not null default '', icon text not null default '', score real not null default 0,
                time integer not null, points integer not null default 0)
            """
        );
        Seed();
    }

    /// <summary>So many in each league, spread over its points.</summary>
    void Seed()
    {
        // Everything is worked out from i without chance, so the same leagues give the same
        // players.
        for (var i = 0; i < Setup.Leagues.Count * InLeague; i++)
        {
            // Leagues count from 0 here, unlike in Ladder: i = 17 is place 2 of league 1.
            var (league, place) = (i / InLeague, i % InLeague);
            // A league begins where the one before it ends, and the first begins at 0.
            var (from, to) = (league == 0 ? 0 : Setup.Leagues[league - 1].Points, Setup.Leagues[league].Points);
            // The empty key marks the player as made up. As 7 and 15 share no factor, each place
            // gets another fifteenth of the league: from 100 to 400, place 2 has 2 * 7 % 15 = 14
            // and so 100 + 300 * 14 / 15 = 380. The fraction stays below 1, so nobody reaches the
            // next league. AddProfiles later replaces icon and score.
            Store.Write(
                "insert into players (key, nick, country, icon, score, time, points) values ('', $1, $2, $3, $4, $5, $6)",
                $"{manners[place % manners.Length]} {names[(place + league) % names.Length]}",
                countries[i * 7 % countries.Length],
                $$"""{"t":0,"id":{{i * 5 % 12}}}""",
                100 + 40 * i,
                Now,
                from + (to - from) * (place * 7 % InLeague) / InLeague
            );
        }
    }
}
