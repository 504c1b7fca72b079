using System.Globalization;
using System.Text.Json.Nodes;

namespace Vendral.Server;

/// <summary>Seasons in which players climb from league to league. One always runs, and points are kept after it.</summary>
sealed class Arena : Subject
{
    const int Offered = 3;
    const int RewardPause = Day;

    public override Dictionary<string, Func<Query, JsonNode>> Commands =>
        new()
        {
            ["game/player/activate-leagues"] = Activate,
            ["game/player/get-league"] = TellLeague,
            ["game/pvp-arena/info"] = query => Tell(Admit(query), isCut: query["is_cut"] == "1"),
            ["game/pvp-arena/start"] = Start,
            ["game/pvp-arena/roll"] = Roll,
            ["game/pvp-arena/finish"] = Finish,
            ["game/pvp-arena/buy-energy"] = BuyEnergy,
            ["game/pvp-arena/take-reward"] = TakeReward,
        };

    public override Step[] Steps => [new(5, CreateTables), new(12, () => Rivals.Begin(Store, Ladder))];

    Ladder Ladder => new(Store, Setup.Leagues);
    ArenaSeason Season => ArenaSeason.At(Now, Store.Number("select begun from arena"));

    /// <summary>A player brings his points along once: from a save older than the arena, or when the store was lost.</summary>
    JsonObject Activate(Query query)
    {
        var id = Admit(query, alsoSigned: query["score"]);
        var points = (long)Math.Clamp(query.Decimal("score"), 0, Ladder.Cap);
        var isFirst = Store.Write("update fighters set seen = $2 where id = $1 and seen is null", id, Now) > 0;
        if (isFirst)
            Ladder.SetPoints(id, points);
        return new() { ["success"] = isFirst };
    }

    JsonObject Start(Query query)
    {
        var id = Admit(query);
        // the answer to an earlier start may have been lost, or that battle could not begin
        var isFighting = Store.Number("select is_fighting from fighters where id = $1", id) != 0;
        if (Setup.HasEnergy && query["pvp_type"] != "1" && !isFighting)
            new Energy(Store, id, Now).Spend();
        Store.Write("update fighters set is_fighting = 1, rolls = 0 where id = $1", id);
        return Offer(id, skipped: 0);
    }

    JsonObject Roll(Query query)
    {
        var id = Admit(query);
        var rolls = Store.Number("update fighters set rolls = rolls + 1 where id = $1 returning rolls", id);
        return Offer(id, rolls * Offered % Math.Max(1, Store.Number("select count(*) from rivals")));
    }

    /// <summary>The rivals who are nearest in points.</summary>
    JsonObject Offer(long id, long skipped)
    {
        var points = Ladder.PointsOf(id);
        var league = Ladder.At(points);
        var rivals = Store.Read(
            "select id, points from rivals cross join players using (id) order by abs(points - $1), id limit $2 offset $3",
            row => new JsonObject
            {
                ["player_id"] = TextOf(row.GetInt64(0)),
                ["score"] = row.GetInt64(1),
                ["league"] = Ladder.NumberAt(row.GetInt64(1)),
                ["for_win_points"] = league.Win,
                ["for_defeat_points"] = league.Lose,
            },
            points,
            Offered,
            skipped
        );
        return new() { ["enemy_player_ids"] = new JsonArray([.. rivals]) };
    }

    /// <summary>Either form may come again when its answer was lost, and then changes nothing.</summary>
    JsonObject Finish(Query query)
    {
        var id = Admit(query);
        var points = Ladder.PointsOf(id);
        var (_, win, lose) = Ladder.At(points);
        var result = query.Number("result");
        var isOpen = Store.Write("update fighters set is_fighting = 0 where id = $1 and is_fighting", id) > 0;
        // without an enemy the game tells its new total, which one battle can change only so far
        if (query["enemy_id"] == "")
            Ladder.SetPoints(id, Math.Clamp(result, points - lose, points + win));
        else if (isOpen)
            BattlesOf(id).Count(query.Number("enemy_id"), result == 1 ? win : -lose, isAttack: true);
        return Tell(id, isCut: false);
    }

    JsonObject BuyEnergy(Query query)
    {
        var energy = new Energy(Store, Admit(query), Now);
        energy.Buy(query.Number("energy_count"), (EnergySource)query.Number("buy_type"), query["purchase_id"]);
        return new() { ["energy"] = energy.Tell() };
    }

    JsonObject TakeReward(Query query)
    {
        const string Take = "update fighters set next_reward = $2 + $3 where id = $1 and next_reward <= $2";
        return new() { ["got_reward"] = Store.Write(Take, Admit(query), Now, RewardPause) > 0 };
    }

    JsonObject Tell(long id, bool isCut)
    {
        var state = new JsonObject();
        if (Setup.HasEnergy)
        {
            state["offline"] = BattlesOf(id).FightOffline();
            state["history"] = BattlesOf(id).TellHistory();
            state["energy"] = new Energy(Store, id, Now).Tell();
        }
        var (season, points) = (Season, Ladder.PointsOf(id));
        state["season"] = season.Number;
        state["end_time"] = season.End;
        state["player_league"] = Ladder.NumberAt(points);
        state["player_points"] = points;
        state["can_take_reward"] = false;
        if (!isCut)
            state["top_data"] = Ladder.TellTop(id);
        return state;
    }

    /// <summary>Anybody may ask; one who names no player is told of the first league.</summary>
    JsonObject TellLeague(Query query)
    {
        Rivals.CatchUp(Store, Ladder, Now);
        var number = Ladder.NumberAt(Ladder.PointsOf(query.Player("player_id")));
        var bounds = Setup.Leagues.Select(
            (league, index) =>
                new JsonObject
                {
                    ["type"] = index + 1,
                    ["start_bound"] = Ladder.Floor(index + 1),
                    ["end_bound"] = league.Points,
                }
        );
        return new()
        {
            ["players"] = Players.Tell(Store, Setup, Ladder.Best(number).Select(player => player.Id)),
            ["league_num"] = number,
            ["league_type"] = 0,
            ["next_recalc_time"] = Season.End,
            ["flags_delta"] = new JsonArray(),
            ["leagues_boundaries"] = new JsonArray([.. bounds]),
        };
    }

    /// <summary>Who has signed the request. The world moves on to this moment before he is answered.</summary>
    long Admit(Query query, string alsoSigned = "")
    {
        var id = Players.Check(Store, query, alsoSigned);
        Store.Write("insert or ignore into fighters (id) values ($1)", id);
        if (Setup.HasEnergy)
            new Energy(Store, id, Now).LimitWaits();
        Rivals.CatchUp(Store, Ladder, Now);
        return id;
    }

    ArenaBattles BattlesOf(long id) => new(Store, Ladder, id, Now);

    internal static string TextOf(long id) => id.ToString(CultureInfo.InvariantCulture);

    /// <summary>A fighter's "seen" is null until he has brought his points along.</summary>
    void CreateTables() =>
        Store.Write(
            """
            create index players_by_points on players (points desc, id);
            create table arena (begun integer not null, rivals_moved integer not null);
            insert into arena select min(time), min(time) from players;
            create table rivals (id integer primary key, home integer not null);
            insert into rivals select id, points from players where key = '';
            create table fighters (
                id integer primary key, seen integer, is_fighting integer not null default 0,
                rolls integer not null default 0, next_reward integer not null default 0,
                energy_full integer not null default 0, next_ad integer not null default 0,
                buy_day integer not null default 0, buys integer not null default 0);
            create table energy_purchases (player integer, id text, primary key (player, id));
            create table battles (
                number integer primary key, player integer not null, enemy integer not null, points integer not null,
                change integer not null, time integer not null, is_attack integer not null);
            create index battles_by_player on battles (player, number)
            """
        );
}

/// <param name="Number">From 1.</param>
/// <param name="Gone">The share of it that is over.</param>
readonly record struct ArenaSeason(long Number, long End, double Gone)
{
    const long Length = 7 * Subject.Day;

    /// <param name="begun">When the first one did.</param>
    public static ArenaSeason At(long time, long begun)
    {
        // a clock that was put back may show a time before the first one; that has an end within a week, too
        var over = (long)Math.Floor((time - begun) / (double)Length);
        var end = begun + (over + 1) * Length;
        return new(Math.Max(1, over + 1), end, 1 - (end - time) / (double)Length);
    }
}
