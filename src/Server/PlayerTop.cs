using System.Globalization;
using System.Text.Json.Nodes;

namespace Vendral.Server;

/// <summary>The best players of all time, and those who gained most in the last seven days or today.</summary>
sealed class PlayerTop : Subject
{
    const int PageLength = 20;
    const int DaysInWeek = 7;
    const int MostMadeUpGain = 120;

    public override Dictionary<string, Func<Query, JsonNode>> Commands => new() { ["game/top/get-timed-top"] = Tell };

    /// <summary>Before a score changes. The first call of a day keeps the score with which he began it.</summary>
    public static void RememberScore(Store store, long id, long now)
    {
        store.Write("delete from score_days where player = $1 and day <= $2", id, now / Day - DaysInWeek);
        store.Write(
            "insert or ignore into score_days select id, $2, score from players where id = $1 and score > 0",
            id,
            now / Day
        );
    }

    /// <summary>0 for all time.</summary>
    public static int DaysOf(string period) =>
        period switch
        {
            "all_time" => 0,
            "weekly" => DaysInWeek,
            "daily" => 1,
            _ => throw new RefusedException(Refusal.Invalid, "There is no such period."),
        };

    /// <summary>Without a page only the player's own place is told. Who has no name has no place.</summary>
    JsonObject Tell(Query query)
    {
        var id = Players.Check(Store, query);
        var days = DaysOf(query["type"]);
        var all = Ranking(days, query["country"].ToLowerInvariant());
        var own = all.FindIndex(entry => entry.Id == id);
        var page = query["page"] == "" ? 0 : Math.Min(query.Number("page"), all.Count + 1);
        var shown = page < 1 ? [] : all.Index().Skip(((int)page - 1) * PageLength).Take(PageLength);
        return new()
        {
            ["player_stat"] = Entry(id, own + 1, own < 0 ? 0 : all[own].Score),
            ["top"] = new JsonArray([.. shown.Select(e => Entry(e.Item.Id, e.Index + 1, e.Item.Score))]),
        };
    }

    /// <param name="days">Up to today; 0 ranks by the whole score.</param>
    List<(long Id, double Score)> Ranking(int days, string country)
    {
        var firstDay = Now / Day - days + 1;
        var players = Store.Read(
            """
            select id, key = '', score, coalesce(
                (select score from score_days where player = id and day >= $1 order by day limit 1), score)
            from players where nick != '' and $2 in ('', country)
            """,
            r => (Id: r.GetInt64(0), IsMadeUp: r.GetBoolean(1), Score: r.GetDouble(2), Before: r.GetDouble(3)),
            firstDay,
            country
        );
        return
        [
            .. players
                .Select(p =>
                    (
                        p.Id,
                        Score: days == 0 ? p.Score
                        : p.IsMadeUp ? Math.Min(p.Score, MadeUpGain(p.Id, firstDay, days))
                        : Math.Max(0, p.Score - p.Before)
                    )
                )
                .OrderByDescending(p => p.Score)
                .ThenBy(p => p.Id),
        ];
    }

    /// <summary>The made-up players keep no diary: each has a gain for each day, the same whenever it is asked.</summary>
    public static long MadeUpGain(long id, long firstDay, int days) =>
        Enumerable.Range(0, days).Sum(day => (id * 7919 + (firstDay + day) * (id % 13 + 31)) % 1009 % MostMadeUpGain);

    static JsonObject Entry(long id, int place, double score) =>
        new()
        {
            ["player_id"] = id.ToString(CultureInfo.InvariantCulture),
            ["place"] = place,
            ["score"] = score,
        };
}
