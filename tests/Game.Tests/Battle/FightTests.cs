/*
 * Lets units from Fighters fight on a bare battlefield and looks at the battle as a whole. Fight
 * writes down every change of health with its frame and place, so two runs can be compared line by
 * line for the same and for another seed. The other test measures what the thread allocates while
 * two armies march.
 */
using Vendral.Game.Battle.Components;

namespace Vendral.Game.Tests.Battle;

/// <summary>Whole fights of authored units.</summary>
public sealed class FightTests
{
    [Fact]
    public void Two_squads_fight_until_one_is_gone_and_the_same_way_for_the_same_seed()
    {
        var fight = Fight(1);

        Assert.Equal(fight, Fight(1));
        Assert.NotEqual(fight, Fight(2));
        Assert.Contains("is gone", fight[^1]);
    }

    /// <summary>Two armies on the march, and castles that mend themselves.</summary>
    [Fact]
    public void A_steady_frame_makes_no_garbage()
    {
        using var battle = new BattleField();
        // Two castles and eighteen knights a side. At speed 2 the knights cover less than 13 of
        // the 36 units between the armies in all 380 frames, so no fight breaks into the
        // measurement.
        for (var i = 0; i < 40; i++)
        {
            var isPlayer = i % 2 == 0;
            battle.Spawn(i < 4 ? Fighters.Castle : Fighters.Knight, isPlayer, new(isPlayer ? -18 : 18, i / 4f - 5));
        }
        // Whatever is allocated at the start, such as buffers that still grow, must be over before
        // the count begins.
        battle.Run(200);

        var before = GC.GetAllocatedBytesForCurrentThread();
        battle.Run(180);

        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    static List<string> Fight(int seed)
    {
        using var battle = new BattleField(new() { Seed = seed });
        var log = new List<string>();
        var units = new List<(string Name, Entity Entity)>();
        for (var i = 0; i < 4; i++)
        {
            units.Add(($"knight {i}", battle.Spawn(Fighters.Knight, true, new(-6, i - 2))));
            units.Add(($"troll {i}", battle.Spawn(i == 0 ? Fighters.Archer : Fighters.Troll, false, new(6, i - 2))));
        }
        var health = units.ConvertAll(u => u.Entity.Get<Health>().CurrentValue);
        for (var frame = 0; frame < 3600; frame++)
        {
            battle.Run();
            for (var i = 0; i < units.Count; i++)
            {
                // A unit without Health counts as -1. That value is kept like any other, so its
                // end is told once, and its position is not read any more.
                var now = units[i].Entity.Try<Health>(out var left) ? left.CurrentValue : -1;
                if (now == health[i])
                    continue;
                health[i] = now;
                log.Add(
                    now < 0
                        ? $"{frame} {units[i].Name} is gone"
                        : $"{frame} {units[i].Name} at {units[i].Entity.Get<Position>().Value} has {now}"
                );
            }
        }
        return log;
    }
}
