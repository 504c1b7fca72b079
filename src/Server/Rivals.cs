using System.Runtime.CompilerServices;

namespace Vendral.Server;

/// <summary>
/// The made-up players of the arena. They fight only when somebody asks, but then all battles since the last time, and
/// with the same outcome however often it was asked in between.
/// </summary>
static class Rivals
{
    const int StepLength = 60;

    /// <summary>In each step another part of them may fight, so that a table never changes all over at once.</summary>
    const int Turns = 5;

    /// <summary>A week; whatever lies further back is skipped.</summary>
    const int MostSteps = 7 * 24 * 60;

    /// <summary>A rival passes one or two others with it, not half a league.</summary>
    const int Stake = 10;
    const int WinsBelowGoal = 70;
    const int WinsAboveGoal = 30;

    /// <summary>In how many of a hundred turns a rival fights, by his id.</summary>
    static readonly int[] eagerness = [3, 8, 20];

    public static void CatchUp(Store store, Ladder ladder, long now)
    {
        var (begun, moved) = store
            .Read("select begun, rivals_moved from arena", row => (row.GetInt64(0), row.GetInt64(1)))
            .Single();
        var last = now / StepLength;
        var first = Math.Max(moved / StepLength, last - MostSteps) + 1;
        // they do not stand still until a clock that was put back has caught up
        if (moved > now)
            store.Write("update arena set rivals_moved = $1", now);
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

    /// <summary>The same two numbers always give the same one, spread evenly.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static ulong Chance(long id, long moment)
    {
        var mixed = (ulong)id * 0x9E3779B97F4A7C15 + (ulong)moment * 0xD1B54A32D192ED03;
        mixed = (mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9;
        mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EB;
        return mixed ^ (mixed >> 31);
    }

    /// <summary>He is drawn to a goal that rises through the season, round the points with which he was made.</summary>
    /// <param name="seasonGone">At each step, from the first one on.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static long Fight(long id, long home, long points, long firstStep, double[] seasonGone, Ladder ladder)
    {
        var rise = (ladder.At(home).Points - ladder.Floor(ladder.NumberAt(home))) / 3.0;
        var (fights, cap) = (eagerness[id % eagerness.Length], ladder.Cap);
        for (var i = (int)((Turns - (id + firstStep) % Turns) % Turns); i < seasonGone.Length; i += Turns)
        {
            var chance = Chance(id, firstStep + i);
            if ((int)(chance % 100) >= fights)
                continue;
            var wins = points < home + (seasonGone[i] - .5) * rise ? WinsBelowGoal : WinsAboveGoal;
            points = Math.Clamp(points + ((int)(chance / 100 % 100) < wins ? Stake : -Stake), 0, cap);
        }
        return points;
    }
}
