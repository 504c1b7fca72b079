/*
 * Checks the frame loop around battles: how entities are cleared away, how timers run, and how the
 * time scale is announced. The tests share the shape of BattleField: they prepare entities in its
 * World, set switches on its Systems, Time or TimeState, and let Run carry out a number of frames.
 * Marks such as Destroy take effect in that Run, so the checks come after it. xunit makes a new
 * instance for each case, so no case sees the entities of another.
 */
using R3;
using Vendral.Game.Battle.Components;

namespace Vendral.Game.Tests.Battle;

public sealed class PipelineTests : IDisposable
{
    readonly BattleField battle = new();

    public void Dispose() => battle.Dispose();

    [Fact]
    public void What_belongs_to_a_marked_entity_goes_with_it_in_the_same_frame()
    {
        var (unit, skill, timer, gone, other) = (
            battle.New(),
            battle.New(),
            default(Entity),
            battle.New(),
            battle.New()
        );
        // The entry that is destroyed beforehand stands first in the list, so a dead entity must
        // not keep the cleaning from reaching the skill behind it.
        unit.Get<RelatedEntities>().Add(gone);
        unit.Get<RelatedEntities>().Add(skill);
        // The timer belongs to the skill and the skill to the unit, so the mark has to pass down
        // two steps within one Run.
        skill.CreateTimer(ref timer, EntityType.Battle, 1, 1, true);
        gone.Destroy();

        unit.Get<Destroy>();
        battle.Run();

        Assert.Equal([false, false, false, true], new[] { unit, skill, timer, other }.Select(e => e.Exists));
    }

    [Fact]
    public void A_battle_that_is_left_leaves_nothing()
    {
        var (unit, lasting) = (battle.New(), battle.World.CreateEntity(EntityType.Const));
        // Both groups of systems are off before the removal, so it has to work without them.
        battle.Systems.SetBattleSystemsState(false);
        battle.Systems.SetPreBattleSystemsState(false);

        battle.Systems.RemoveAllEntities<BattleEntity>();
        battle.Run();

        Assert.False(unit.Exists);
        Assert.True(lasting.Exists);
    }

    /// <summary>Seconds that are left of one after a quarter of a second.</summary>
    [Theory]
    [InlineData(EntityType.Battle, true, true, 1f, 2f, 0.5f)]
    [InlineData(EntityType.Battle, true, false, 1f, 2f, 0.75f)] // not the battle's speed
    [InlineData(EntityType.Battle, true, true, 3f, 1f, 0.25f)] // its own speed
    [InlineData(EntityType.Battle, false, true, 1f, 1f, 1f)] // no battle runs
    [InlineData(EntityType.Const, false, true, 1f, 1f, 0.75f)]
    [InlineData(EntityType.Const, false, true, 9f, 1f, 0f)]
    public void Timers_count(EntityType type, bool isBattle, bool isScalable, float rate, float speed, float left)
    {
        var timer = battle.World.CreateEntity(type);
        timer.Get<Timer>().Init(1, 1, isScalable);
        timer.Get<Timer>().SetTimescale(rate);
        battle.Systems.SetBattleSystemsState(isBattle);
        battle.Time.SetTimeScale(speed);

        // Fifteen frames are the quarter of a second. A scalable timer loses 0.25 * rate * speed:
        // rate 3 leaves 1 - 0.75 = 0.25, and rate 9 would take 2.25 but stops at 0.
        battle.Run(15);

        Assert.Equal(left, timer.Get<Timer>().TimeLeft, 3);
    }

    [Fact]
    public void Absence_counts_for_the_timers_that_observe_it()
    {
        var (observer, other) = (
            battle.World.CreateEntity(EntityType.Const),
            battle.World.CreateEntity(EntityType.Const)
        );
        foreach (var timer in new[] { observer, other })
        {
            timer.Get<Timer>().Init(100, 100, true);
            // Paused timers lose nothing in the frames below, so the 30 that are missing from the
            // observer can only come from the absence.
            timer.Get<Timer>().SetPauseState(true);
        }
        observer.Get<OfflineTickObserver>();
        battle.TimeState.OfflineTime = 30;

        battle.Time.OfflineTick(battle.World);
        // Two frames show that the absence is taken off once: 70 is left, not 40.
        battle.Run(2);

        Assert.Equal(70, observer.Get<Timer>().TimeLeft);
        Assert.Equal(100, other.Get<Timer>().TimeLeft);
    }

    [Fact]
    public void An_override_holds_in_place_of_the_time_scale_until_it_is_reset()
    {
        var told = new List<float>();
        using var subscription = battle.Time.OnTimeScaleChanged.Subscribe(told.Add);

        battle.Time.SetCustomTimeScale(0.5f);
        // While the override holds, this announces 0.5 a second time. The 3 is kept and comes out
        // with the reset.
        battle.Time.SetTimeScale(3);
        battle.Time.ResetCustomTimeScale();
        battle.Time.SetCustomTimeScale(0);
        // A negative override counts as none, so the 3 is announced again, while the 0 before it
        // is a real override that stops time.
        battle.Time.SetCustomTimeScale(-5);

        Assert.Equal([0.5f, 0.5f, 3, 0, 3], told);
        Assert.Equal(3, Loop.TimeScale);
    }
}
