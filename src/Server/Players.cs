using System.Globalization;
using System.Security.Cryptography;
using System.Text.Json.Nodes;

namespace Vendral.Server;

/// <summary>Everyone who plays; besides the player of this computer the program makes some up.</summary>
sealed class Players : Subject
{
    const int InLeague = 15;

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
    static readonly string[] countries = ["us", "gb", "de", "fr", "it", "es", "ru", "pl", "kz", "br", "jp", "tr"];

    public override Dictionary<string, Func<Query, JsonNode>> Commands => new() { ["game/player/create"] = Create };

    public override Step[] Steps => [new(1, CreateTable)];

    /// <summary>The player with this id, if the request is signed with his key, too.</summary>
    public static long Check(Store store, Query query)
    {
        var id = query.Number("player_id");
        var key =
            store.Read("select key from players where id = $1 and key != ''", r => r.GetString(0), id).FirstOrDefault()
            ?? throw new RefusedException(Refusal.BadSignature, "There is no such player.");
        query.CheckKey(query["player_id"] + key);
        return id;
    }

    JsonObject Create(Query query)
    {
        query.CheckKey("");
        var key = RandomNumberGenerator.GetHexString(32, lowercase: true);
        var id = Store.Number("insert into players (key, time) values ($1, $2) returning id", key, Now);
        return new() { ["player_id"] = id.ToString(CultureInfo.InvariantCulture), ["privk"] = key };
    }

    void CreateTable()
    {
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
        for (var i = 0; i < Setup.Leagues.Count * InLeague; i++)
        {
            var (league, place) = (i / InLeague, i % InLeague);
            var (from, to) = (league == 0 ? 0 : Setup.Leagues[league - 1].Points, Setup.Leagues[league].Points);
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
