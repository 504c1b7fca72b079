/*
 * Ranks the clans by score or by recent gain and answers the game's commands for the top list,
 * recommendations and search. Rank is the base of all three: it brings the troupe's scores up to
 * date, then joins the gains recorded in clan_gains with gains made up for figures. The resulting
 * Ranking is a snapshot in order of score, from which places are worked out without another query.
 * CountGain feeds the recorded gains, and RivalsIn picks a contest's opponents once and keeps
 * them.
 */
using System.Text.Json.Nodes;

namespace Vendral.Server.Clans;

/// <summary>The best clans, those that would suit a player, and the search for one.</summary>
sealed class ClanTops : ClanSubject
{
    const int BestCountries = 10;
    const int RivalCount = 4;

    public override Dictionary<string, Func<Query, JsonNode>> Commands =>
        new()
        {
            ["clan/top/get-top"] = TellTop,
            ["clan/clan/search-recommend"] = Recommend,
            ["clan/clan/search"] = Search,
        };

    /// <param name="days">Up to today, over which the gains are counted.</param>
    public Ranking Rank(int days = 1)
    {
        Of<Troupe>().CatchUpScores();
        // Today counts as one of the days: 1 gives today alone, 7 gives today and the six days
        // before.
        var firstDay = Now / Day - days + 1;
        // Gains of figures are computed here and not read from clan_gains. The cap at the figure's
        // score keeps it from having gained more than it owns.
        var byFigures = Store
            .Read(
                "select clan, id, score from rivals cross join members on player = id where role > 0",
                row =>
                    (
                        Clan: row.GetInt64(0),
                        Gain: Math.Min(row.GetInt64(2), PlayerTop.MadeUpGain(row.GetInt64(1), firstDay, days))
                    )
            )
            .AggregateBy(figure => figure.Clan, 0L, (sum, figure) => sum + figure.Gain)
            .ToDictionary();
        // Ranking takes its places from the position in this list, so the order matters; equal
        // scores go by the lower id.
        return new(
            Store.Read(
                """
                select id, country, score, (select coalesce(sum(gain), 0) from clan_gains where clan = id and day >= $1)
                from clans where not is_deleted order by score desc, id
                """,
                row =>
                {
                    var id = row.GetInt64(0);
                    return new RankedClan(
                        id,
                        row.GetString(1),
                        row.GetInt64(2),
                        row.GetInt64(3) + byFigures.GetValueOrDefault(id)
                    );
                },
                firstDay
            )
        );
    }

    /// <summary>The clans that were nearest in score when this was first asked; the weakest first.</summary>
    public List<long> RivalsIn(Contest contest)
    {
        // The first call fixes the choice, and later calls find rows and skip it. For a clan with
        // 1000, others at 900, 1150, 1300, 600 and 2000 are 100, 150, 300, 400 and 1000 away, so
        // the last stays out. The result is then 600, 900, 1150, 1300, sorted by the scores saved
        // here and not by later ones.
        if (Store.Number("select count(*) from contest_rivals where contest = $1", contest.Id) == 0)
        {
            Of<Troupe>().CatchUpScores();
            Store.Write(
                """
                insert into contest_rivals select $1, id, score from clans where id != $2 and not is_deleted
                order by abs(score - (select score from clans where id = $2)), id limit $3
                """,
                contest.Id,
                contest.Clan,
                RivalCount
            );
        }
        return Store.Read(
            "select clan from contest_rivals where contest = $1 order by score, clan",
            r => r.GetInt64(0),
            contest.Id
        );
    }

    /// <summary>
    /// Keeps seven days, today and the six before, so Rank cannot count recorded gains over a
    /// longer span. A second gain on the same day is added to that day's row.
    /// </summary>
    public void CountGain(long clan, long gain) =>
        Store.Write(
            """
            delete from clan_gains where clan = $1 and day <= $2 - 7;
            insert into clan_gains values ($1, $2, $3) on conflict do update set gain = gain + $3
            """,
            clan,
            Now / Day,
            gain
        );

    /// <summary>A page below 1 tells only the place of the asker's clan.</summary>
    JsonObject TellTop(Query query)
    {
        var days = PlayerTop.DaysOf(query["type"]);
        var (country, own) = (query["country"].ToLowerInvariant(), query.Id("clan_id"));
        // With 0 days the whole score counts, otherwise the gain takes its place, with losses
        // shown as 0. The sort is stable, so clans with equal gains stay in order of their whole
        // score.
        var all = Rank(Math.Max(1, days))
            .Clans.Where(clan => country == "" || clan.Country == country)
            .Select(clan => days == 0 ? clan : clan with { Score = Math.Max(0, clan.Gain) })
            .OrderByDescending(clan => clan.Score)
            .ToList();
        // Skipped treats a page below 1 as the first, so it is Take that must leave such a page
        // empty. Places run on across pages: the second begins at 21.
        var page = all.Index()
            .Skip(Skipped(query))
            .Take(query.Number("page") < 1 ? 0 : PageLength)
            .Select(row => new JsonObject
            {
                ["clan_id"] = row.Item.Id,
                ["score"] = row.Item.Score,
                ["place"] = row.Index + 1,
            });
        // The place is 0 when the asker's clan is not in the list, be it gone or of another
        // country than the one asked for.
        return new() { ["top"] = new JsonArray([.. page]), ["place"] = all.FindIndex(clan => clan.Id == own) + 1 };
    }

    /// <summary>Those that he can join: first the public ones, then those of his country, then the strong ones.</summary>
    JsonObject Recommend(Query query)
    {
        var (ranking, own) = (Rank(), query.Id("clan_id"));
        var suiting = Store.Read(
            """
            select id from clans where not is_deleted and size < $1 and requirement <= $2 and id != $3
            order by is_public desc, country = $4 desc, score desc, id limit $5
            """,
            row => row.GetInt64(0),
            ClanRegister.MostMembers,
            query.Amount("score"),
            own,
            query["country"].ToLowerInvariant(),
            PageLength
        );
        var countries = ranking
            .Clans.GroupBy(clan => clan.Country, (country, clans) => (Code: country, Total: clans.Sum(c => c.Score)))
            .OrderByDescending(country => country.Total)
            .Take(BestCountries)
            .Select(country => new JsonObject { ["country"] = country.Code, ["total"] = country.Total });
        var answer = new JsonObject
        {
            ["clans"] = Of<ClanRegister>().Tell(suiting, ranking, query.Language),
            ["country_top"] = new JsonArray([.. countries]),
        };
        // A JSON node can have only one parent, and the card already belongs to the array that
        // Tell returned, hence the clone.
        if (Of<ClanRegister>().Tell([own], ranking, query.Language) is [{ } card])
            answer["user_clan"] = card.DeepClone();
        return answer;
    }

    /// <summary>By a part of the title or the tag, in any case of letters.</summary>
    JsonObject Search(Query query)
    {
        var ranking = Rank();
        // An empty search matches every title. The '#' before the tag lets both "#ABC" and "ABC"
        // find it. Without "public" set to 1 the comparison is with 0 and lets closed clans
        // through too; without a score, full clans and demanding ones are also found.
        var found = Store.Read(
            """
            select id from clans where not is_deleted and (instr(searched, $1) or instr('#' || tag, $1))
                and $2 in ('', country) and is_public >= $3 and ($4 is null or requirement <= $4 and size < $5)
            order by score desc, id limit $6 offset $7
            """,
            row => row.GetInt64(0),
            query.Typed("search", 0, int.MaxValue).ToUpperInvariant(),
            query["country"].ToLowerInvariant(),
            query["public"] == "1",
            query.Has("score") ? query.Amount("score") : null,
            ClanRegister.MostMembers,
            PageLength,
            Skipped(query)
        );
        return new() { ["clans"] = Of<ClanRegister>().Tell(found, ranking, query.Language) };
    }
}

/// <param name="Gain">Of score, in the last days.</param>
sealed record RankedClan(long Id, string Country, long Score, long Gain);

/// <summary>Places count from 1; a clan that is gone has 0.</summary>
/// <param name="Clans">The best first.</param>
sealed record Ranking(List<RankedClan> Clans)
{
    public int Place(long id) => Clans.FindIndex(clan => clan.Id == id) + 1;

    /// <summary>
    /// Counts the clans of the same country down to and including this one: in the order gb, us, gb
    /// the third clan has local place 2.
    /// </summary>
    public int LocalPlace(long id) =>
        Find(id) is { } own ? Clans.Take(Place(id)).Count(clan => clan.Country == own.Country) : 0;

    /// <summary>
    /// Takes the gains off again and counts the clans that then stood no lower, itself included; on
    /// a tie the lower id is ahead. A clan with 500 and a gain of 200 had 300, so one with 400 and
    /// a gain of 50, at 350, was before it. This means yesterday only if the ranking was made for
    /// one day.
    /// </summary>
    public int PlaceYesterday(long id) =>
        Find(id) is { } own
            ? Clans.Count(clan => (own.Score - own.Gain, clan.Id).CompareTo((clan.Score - clan.Gain, id)) <= 0)
            : 0;

    RankedClan? Find(long id) => Clans.Find(clan => clan.Id == id);
}
