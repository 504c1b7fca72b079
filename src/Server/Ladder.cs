using System.Text.Json.Nodes;

namespace Vendral.Server;

/// <param name="Points">Where it ends.</param>
/// <param name="Lose">Taken for a defeat.</param>
public sealed record League(int Points, int Win, int Lose);

/// <summary>The leagues, counted from 1, and where everybody stands in them.</summary>
sealed class Ladder(Store store, IReadOnlyList<League> leagues)
{
    /// <summary>So many of a league are told, however many it has.</summary>
    const int TopLength = 50;

    public long Cap => leagues[^1].Points;

    /// <summary>The league of a player with these points, counted from 1.</summary>
    public int NumberAt(long points) => 1 + leagues.SkipLast(1).Count(league => league.Points <= points);

    public League At(long points) => leagues[NumberAt(points) - 1];

    public long Floor(int number) => number > 1 ? leagues[number - 2].Points : 0;

    public long PointsOf(long id) => store.Number("select coalesce((select points from players where id = $1), 0)", id);

    /// <summary>Answers what he has afterwards, which is never below 0 or above the cap.</summary>
    public long SetPoints(long id, long points) =>
        store.Number("update players set points = $2 where id = $1 returning points", id, Math.Clamp(points, 0, Cap));

    public List<(long Id, long Points)> Best(int number) =>
        store.Read(
            "select id, points from players where points >= $1 and points < $2 order by points desc, id limit $3",
            row => (row.GetInt64(0), row.GetInt64(1)),
            Floor(number),
            Ceiling(number),
            TopLength
        );

    /// <summary>The best of each league. Who asks finds himself in his own, also when he is not among them.</summary>
    public JsonArray TellTop(long asker)
    {
        var points = PointsOf(asker);
        var top = new JsonArray();
        for (var number = 1; number <= leagues.Count; number++)
        {
            var best = Best(number);
            JsonArray players = [.. best.Select((player, index) => Entry(player.Id, player.Points, index + 1))];
            if (number == NumberAt(points) && !best.Contains((asker, points)))
                players.Add(Entry(asker, points, PlaceOf(asker, points)));
            top.Add(new JsonObject { ["league"] = number, ["players"] = players });
        }
        return top;
    }

    long Ceiling(int number) => number < leagues.Count ? leagues[number - 1].Points : long.MaxValue;

    long PlaceOf(long id, long points) =>
        store.Number(
            "select count(*) from players where points >= $2 and points < $3 and (points > $2 or id <= $1)",
            id,
            points,
            Ceiling(NumberAt(points))
        );

    static JsonObject Entry(long id, long points, long place) =>
        new()
        {
            ["player_id"] = Arena.TextOf(id),
            ["score"] = points,
            ["place"] = place,
        };
}
