using System.Globalization;
using System.Text.Json.Nodes;

namespace Vendral.Server;

/// <param name="Points">Where it ends.</param>
/// <param name="Lose">Taken for a defeat.</param>
public sealed record League(int Points, int Win, int Lose);

/// <summary>Seasons in which players climb from league to league. One always runs, and points are kept after it.</summary>
sealed class Arena : Subject
{
    const long SeasonLength = 7 * 24 * 3600;

    public override Dictionary<string, Func<Query, JsonNode>> Commands =>
        new()
        {
            ["game/pvp-arena/info"] = query => Tell(Players.Check(Store, query)),
            ["game/pvp-arena/finish"] = Finish,
        };

    /// <summary>The game tells its new total; a battle may not change it by more than its league allows.</summary>
    JsonObject Finish(Query query)
    {
        var id = Players.Check(Store, query);
        var points = Points(id);
        var (most, win, lose) = Setup.Leagues[LeagueOf(points) - 1];
        var total = Math.Clamp(
            query.Number("result"),
            Math.Max(0, points - lose),
            Math.Min(points + win, Setup.Leagues[^1].Points)
        );
        Store.Write("update players set points = $1 where id = $2", total, id);
        return Tell(id);
    }

    JsonObject Tell(long id)
    {
        var begun = Store.Number("select min(time) from players");
        var season = Math.Max(0, Now - begun) / SeasonLength;
        var points = Points(id);
        return new()
        {
            ["season"] = season + 1,
            ["player_league"] = LeagueOf(points),
            ["player_points"] = points,
            ["end_time"] = begun + (season + 1) * SeasonLength,
            ["can_take_reward"] = false,
            ["top_data"] = Top(),
        };
    }

    JsonArray Top() =>
        [
            .. Store
                .Read(
                    "select id, points from players order by points desc, id",
                    r => (Id: r.GetInt64(0), Points: r.GetInt64(1))
                )
                .GroupBy(p => LeagueOf(p.Points))
                .OrderBy(l => l.Key)
                .Select(l => new JsonObject
                {
                    ["league"] = l.Key,
                    ["players"] = new JsonArray([
                        .. l.Select(
                            (p, i) =>
                                new JsonObject
                                {
                                    ["player_id"] = p.Id.ToString(CultureInfo.InvariantCulture),
                                    ["score"] = p.Points,
                                    ["place"] = i + 1,
                                }
                        ),
                    ]),
                }),
        ];

    long Points(long id) => Store.Number("select points from players where id = $1", id);

    /// <summary>The first one that ends beyond these points, counted from 1, or the last one.</summary>
    int LeagueOf(long points)
    {
        var league = 1;
        while (league < Setup.Leagues.Count && Setup.Leagues[league - 1].Points <= points)
            league++;
        return league;
    }
}
