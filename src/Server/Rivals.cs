using System.Runtime.CompilerServices;

namespace Vendral.Server;

/// <summary>
/// The made-up players of the arena. They fight only when somebody asks, but then all battles since the last time, and
/// with the same outcome however often it was asked in between.
/// </summary>
static class Rivals
{
    const int StepLength = 60;

    /// <summary>Before the first season.</summary>
    const int MostBattles = 1000;

    /// <summary>In each step another part of them may fight, so that a table never changes all over at once.</summary>
    const int Turns = 5;

    /// <summary>A week; whatever lies further back is skipped.</summary>
    const int MostSteps = 7 * 24 * 60;

    /// <summary>A clock that falls back by more was wrong before; by less it is one that begins anew at each start.</summary>
    const int LongestSession = Subject.Day;

    /// <summary>Of a hundred battles.</summary>
    const int WinsBelowGoal = 70;
    const int WinsAboveGoal = 15;

    /// <summary>
    /// The first leagues take nothing from a player, and would soon have lost all their rivals upwards. It goes into no
    /// win, or all of them would have round points.
    /// </summary>
    const int LeastLoss = 11;

    /// <summary>In how many of a hundred turns a rival fights, by his id.</summary>
    static readonly int[] eagerness = [2, 6, 15];

    public static void CatchUp(Store store, Ladder ladder, long now)
    {
        var (begun, moved) = store
            .Read("select begun, rivals_moved from arena", row => (row.GetInt64(0), row.GetInt64(1)))
            .Single();
        var last = now / StepLength;
        var first = Math.Max(moved / StepLength, last - MostSteps) + 1;
        // they do not stand still until a clock that was put back has caught up, nor does a season last for ever that never
        // sees the clock pass its first evening
        if (moved > now)
        {
            var repeated = moved - now <= LongestSession ? moved - now : 0;
            store.Write("update arena set rivals_moved = $1, begun = begun - $2", now, repeated);
        }
        if (first > last)
            return;
        var seasonGone = new double[last - first + 1];
        for (var i = 0; i < seasonGone.Length; i++)
            seasonGone[i] = ArenaSeason.At((first + i) * StepLength, begun).Gone;
        var rivals = store.Read(
            "select id, home, points from rivals cross join players using (id)",
            row => (Id: row.GetInt64(0), Home: row.GetInt64(1), Points: row.GetInt64(2))
        );
        var after = rivals.Select(r => $"\"{r.Id}\":{Fight(r.Id, r.Home, r.Points, first, seasonGone, ladder)}");
        store.Write(
            """
            update players set points = after.value from json_each($1) as after
            where players.id = cast(after.key as integer) and points != after.value;
            update arena set rivals_moved = $2
            """,
            $"{{{string.Join(',', after)}}}",
            now
        );
    }

    /// <summary>Gives each one points near those that he was made with, but such as battles bring.</summary>
    public static void Begin(Store store, Ladder ladder)
    {
        var rivals = store.Read(
            "select id, points from rivals cross join players using (id)",
            row => (row.GetInt64(0), row.GetInt64(1))
        );
        foreach (var (id, made) in rivals)
        {
            var (league, points) = (ladder.NumberAt(made), 0L);
            var goal = Math.Min(made + (long)(Chance(id, 0) % 60) - 30, ladder.At(made).Points - ladder.At(made).Win);
            for (var battle = 1; points < Math.Max(goal, ladder.Floor(league)) && battle < MostBattles; battle++)
                points = After(points, isWon: Chance(id, battle) % 3 > 0, ladder);
            ladder.SetPoints(id, points);
        }
    }

    /// <summary>The same two numbers always give the same one, spread evenly.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static ulong Chance(long id, long moment)
    {
        var mixed = (ulong)id * 0x9E3779B97F4A7C15 + (ulong)moment * 0xD1B54A32D192ED03;
        mixed = (mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9;
        mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EB;
        return mixed ^ (mixed >> 31);
    }

    static long After(long points, bool isWon, Ladder ladder)
    {
        var league = ladder.At(points);
        return Math.Clamp(points + (isWon ? league.Win : -Math.Max(league.Lose, LeastLoss)), 0, ladder.Cap);
    }

    /// <summary>He is drawn to a goal that rises through the season, round the points with which he was made.</summary>
    /// <param name="seasonGone">At each step, from the first one on.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static long Fight(long id, long home, long points, long firstStep, double[] seasonGone, Ladder ladder)
    {
        var rise = (ladder.At(home).Points - ladder.Floor(ladder.NumberAt(home))) / 3.0;
        var fights = eagerness[id % eagerness.Length];
        for (var i = (int)((Turns - (id + firstStep) % Turns) % Turns); i < seasonGone.Length; i += Turns)
        {
            var chance = Chance(id, firstStep + i);
            if ((int)(chance % 100) >= fights)
                continue;
            var wins = points < home + (seasonGone[i] - .5) * rise ? WinsBelowGoal : WinsAboveGoal;
            points = After(points, isWon: (int)(chance / 100 % 100) < wins, ladder);
        }
        return points;
    }
}
