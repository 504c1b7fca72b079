using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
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
        using var crowd = new Crowd(units, Crowd.Mixed);
        // until the armies have met and the first have fallen
        crowd.Run(15 * 60);
        return Cost.OfEach(Seconds * 60, () => crowd.Run(1));
    }

    /// <summary>Nobody comes or goes.</summary>
    static double Steady(string[] kinds, int after, int frames)
    {
        using var crowd = new Crowd(250, kinds) { IsImmortal = true };
        crowd.Run(after);
        return (double)Cost.Of(() => crowd.Run(frames)).Bytes / frames;
    }

    sealed class Crowd : IDisposable
    {
        public static readonly string[] Brawlers = ["tusker", "snatchers", "thud", "blade", "count", "rattlers"];
        public static readonly string[] Fighters = [.. Brawlers, "crook", "hag", "wraith", "dune"];
        public static readonly string[] Mixed = [.. Fighters, "dawn", "drummer"];

        readonly BattleTrial battle = new(new()) { HasPlayer = false };
        readonly int size;
        readonly UnitInfo[] kinds;
        readonly Filter living;
        readonly Filter castles;
        readonly Filter clocks;
        int entered;

        public Crowd(int size, string[] kinds)
        {
            this.size = size;
            this.kinds =
            [
                .. from kind in kinds
                from isPlayer in (bool[])[true, false]
                select battle.State.CreateUnit(kind, isPlayer),
            ];
            living = battle.World.Filter([typeof(UnitWaveInfo), typeof(Health)], typeof(DeadTag));
            castles = battle.World.Filter([typeof(CastleTag), typeof(Health)]);
            clocks = battle.World.Filter([typeof(BattleTimer)]);
            foreach (var opponent in battle.World.Having<SpawnEnemyCycle>())
                opponent.Destroy();
        }

        public bool IsImmortal { get; init; }

        public void Run(int frames)
        {
            for (var frame = 0; frame < frames; frame++)
            {
                for (var count = living.Count; count < size; count++)
                    Enter();
                Mend(castles);
                if (IsImmortal)
                    Mend(living);
                clocks.First.Get<BattleTimer>() = default;
                Loop.Frame();
            }
        }

        public void Dispose() => battle.Dispose();

        static void Mend(Filter units)
        {
            foreach (var unit in units)
                unit.Set(new Health(1e6f));
        }

        /// <summary>Sides, lanes and kinds take turns.</summary>
        void Enter()
        {
            var (unit, lane) = (kinds[(entered / 6 * 2 + entered % 2) % kinds.Length], entered / 2 % 3);
            entered++;
            battle.World.CreateEntity(EntityType.Battle).Set(new SpawnPlayerUnit(unit, lane, null, 1));
        }
    }
}
