using Vendral.Game.Battle.Trials;

namespace Vendral.Benchmarks;

/// <summary>
/// Battles of the shipped units with their views, undrawn, on one core. Whoever falls is replaced, so the figures count
/// all that a fight brings: coming, walking, blows, shots, effects and going.
/// </summary>
sealed class Fights : IMeasurement
{
    const int Seconds = 20;

    static readonly string[] deck = ["guard", "finch", "tumblers", "ember", "bramble", "brann", "arrows", "post"];

    public void Run(Report report)
    {
        // the largest first: after it the compiler is done
        var (thousand, half, quarter) = (Fight(1000), Fight(500), Fight(250));
        var frames = thousand.All.Select(c => c.Milliseconds).Order().ToList();
        report.Note("1,000 units, half of the frames", frames[frames.Count / 2], "ms");
        report.AtMost("1,000 units, 99 of 100 frames", frames[frames.Count * 99 / 100], 16, "ms");
        report.AtLeast("250 units, against real time", Pace(quarter), 8, "times");
        report.AtMost("500 units, against 250", Pace(quarter) / Pace(half), 2.3, "times");
        report.AtMost("1,000 units, against 500", Pace(half) / Pace(thousand), 2.3, "times");
        report.AtLeast("battles of the storyline, against real time", StorylinePace(), 200, "times");
        var ordinary = Fight(60);
        report.AtLeast("60 units, against real time", Pace(ordinary), 50, "times");
        report.Note("their garbage a frame, with shots and newcomers", ordinary.Garbage, "bytes");
        // now and then a list still grows to its size
        var march = Steady(Crowd.Fighters, 90, 100);
        report.AtMost("garbage while 250 march, 9 of 10 frames", march[march.Count * 9 / 10], 0, "bytes");
        var blows = Steady(Crowd.Brawlers, 3000, 600);
        report.AtMost("garbage while 250 trade blows, 99 of 100 frames", blows[blows.Count * 99 / 100], 0, "bytes");
    }

    static double Pace(Costs frames) => frames.All.Count * Loop.Step * 1000 / frames.All.Sum(c => c.Milliseconds);

    /// <summary>Whole battles of the fourth act, without the loading before them.</summary>
    static double StorylinePace()
    {
        var (played, spent) = (0.0, 0.0);
        for (var seed = 1; seed <= 10; seed++)
        {
            using var battle = new BattleTrial(
                new()
                {
                    Seed = seed,
                    Act = 4,
                    Wave = 10,
                    Points = 1200,
                    Level = 5,
                    Deck = deck,
                }
            );
            spent += Cost.Of(() => battle.Run()).Milliseconds;
            played += battle.Time * 1000;
        }
        return played / spent;
    }

    static Costs Fight(int units)
    {
        using var field = new Field(units, Crowd.Mixed);
        // until the armies have met and the first have fallen
        field.Run(15 * 60);
        return Cost.OfEach(Seconds * 60, () => field.Run(1));
    }

    /// <summary>The garbage of frames in which nobody comes or goes, the least first.</summary>
    static List<long> Steady(string[] kinds, int after, int frames)
    {
        using var field = new Field(250, kinds, isImmortal: true);
        field.Run(after);
        return [.. Enumerable.Range(0, frames).Select(_ => Cost.Of(() => field.Run(1)).Bytes).Order()];
    }

    /// <summary>A battle of its own for a crowd.</summary>
    sealed class Field : IDisposable
    {
        readonly BattleTrial battle = new(new() { Player = PlayerKind.Nobody });
        readonly Crowd crowd;

        public Field(int size, string[] kinds, bool isImmortal = false) =>
            crowd = new(battle.World, battle.State, size, kinds) { IsImmortal = isImmortal };

        public void Run(int frames)
        {
            for (var frame = 0; frame < frames; frame++)
            {
                crowd.Refill();
                Loop.Frame();
            }
        }

        public void Dispose() => battle.Dispose();
    }
}
