/*
 * Settles a player's arena battles and keeps a short record of them. Attacks and battles fought in
 * his absence both go through Count, which moves his points on the ladder and writes the history.
 * FightOffline turns the time since he was last seen into battles, so it has to run before
 * TellHistory for these to show there.
 */
using System.Text.Json.Nodes;

namespace Vendral.Server;

/// <summary>One player's battles against rivals: those that he began, and those that found him away.</summary>
sealed class ArenaBattles(Store store, Ladder ladder, long id, long now)
{
    /// <summary>
    /// Attacks and defences share this limit.
    /// </summary>
    const int HistoryLength = 20;
    const int AwayForBattle = 8 * Subject.Hour;
    /// <summary>
    /// Reached after 24 hours away; a longer absence adds none.
    /// </summary>
    const int MostOffline = 3;
    const int OfflineWin = 10;
    const int OfflineLoss = -5;

    /// <summary>Answers by how much his points did change, which is less at the ends of the ladder.</summary>
    public long Count(long enemy, int stake, bool isAttack)
    {
        var before = ladder.PointsOf(id);
        var points = ladder.SetPoints(id, before + stake);
        // Numbers grow with each insert, so the delete keeps the player's newest rows, this one
        // included.
        store.Write(
            """
            insert into battles (player, enemy, points, change, time, is_attack) values ($1, $2, $3, $4, $5, $6);
            delete from battles where player = $1
                and number not in (select number from battles where player = $1 order by number desc limit $7)
            """,
            id,
            enemy,
            points,
            points - before,
            now,
            isAttack,
            HistoryLength
        );
        return points - before;
    }

    /// <summary>Those since he was last told his state, so each is told once.</summary>
    public JsonArray FightOffline()
    {
        // Must be read before the update below, which would make it zero. A null "seen" counts as
        // now, so nobody attacks.
        var away = now - store.Number("select coalesce(seen, $2) from fighters where id = $1", id, now);
        // SQLite's max with a null gives null, so a player who has not brought his points stays
        // marked as such.
        store.Write("update fighters set seen = max(seen, $2) where id = $1", id, now);
        // 20 hours away give 20 / 8 = 2 rivals, those nearest in points before the first battle.
        // The clamp also takes a negative time to none.
        var attackers = store.Read(
            "select id from rivals cross join players using (id) order by abs(points - $1), id limit $2",
            row => row.GetInt64(0),
            ladder.PointsOf(id),
            Math.Clamp(away / AwayForBattle, 0, MostOffline)
        );
        return [.. attackers.Select(Defend)];
    }

    /// <summary>The newest first.</summary>
    public JsonArray TellHistory() =>
        [
            .. store.Read(
                "select enemy, points, change, time, is_attack from battles where player = $1 order by number desc",
                row => new JsonObject
                {
                    ["player_id"] = Arena.TextOf(id),
                    ["enemy_id"] = Arena.TextOf(row.GetInt64(0)),
                    ["pvp_score"] = row.GetInt64(1),
                    ["score"] = row.GetInt64(2),
                    ["time"] = row.GetInt64(3),
                    ["attack"] = row.GetBoolean(4),
                },
                id
            ),
        ];

    JsonObject Defend(long enemy)
    {
        var isWon = Rivals.Chance(enemy, now) % 2 == 0;
        return new()
        {
            ["enemy_id"] = Arena.TextOf(enemy),
            ["result"] = isWon ? "win" : "lose",
            ["score"] = Count(enemy, isWon ? OfflineWin : OfflineLoss, isAttack: false),
        };
    }
}
