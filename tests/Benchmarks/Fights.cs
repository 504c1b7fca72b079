using Vendral.Game.Battle.Trials;

namespace Vendral.Benchmarks;

/// <summary>
/// Battles of the shipped units with their views, undrawn, on one core. Whoever falls is replaced, so the figures count
/// all that a fight brings: coming, walking, blows, shots, effects and going.
/// </summary>
sealed class Fights : IMeasurement
{
    const int Seconds = 20;

    public void Run(Report report)
    {
        // the largest first: after it the compiler is done
        var frames = Fight(1000).All.Select(c => c.Milliseconds).Order().ToList();
        report.Note("1,000 units, half of the frames", frames[frames.Count / 2], "ms");
        report.AtMost("1,000 units, 99 of 100 frames", frames[frames.Count * 99 / 100], 16, "ms");
        report.AtLeast("250 units, against real time", Pace(Fight(250)), 8, "times");
        var ordinary = Fight(60);
        report.AtLeast("60 units, against real time", Pace(ordinary), 50, "times");
        report.Note("their garbage a frame, with shots and newcomers", ordinary.Garbage, "bytes");
        report.AtMost("garbage of a frame in which 250 march", Steady(Crowd.Fighters, 90, 60), 0, "bytes");
        report.AtMost("garbage of a frame in which 250 trade blows", Steady(Crowd.Brawlers, 3000, 600), 0, "bytes");
    }

    static double Pace(Costs frames) => frames.All.Count * Loop.Step * 1000 / frames.All.Sum(c => c.Milliseconds);

    static Costs Fight(int units)
    {
        using var field = new Field(units, Crowd.Mixed);
        // until the armies have met and the first have fallen
        field.Run(15 * 60);
        return Cost.OfEach(Seconds * 60, () => field.Run(1));
    }

    /// <summary>Nobody comes or goes.</summary>
    static double Steady(string[] kinds, int after, int frames)
    {
        using var field = new Field(250, kinds, isImmortal: true);
        field.Run(after);
        return (double)Cost.Of(() => field.Run(frames)).Bytes / frames;
    }

    /// <summary>A battle of its own for a crowd.</summary>
    sealed class Field : IDisposable
    {
        readonly BattleTrial battle = new(new()) { HasPlayer = false };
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
