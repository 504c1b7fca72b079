/*
 * Checks four battle calculations on bare entities: the health change a power asks for, percent
 * bonuses on power, tags with several givers, and the time of a straight flight. No battle loop
 * runs. Each test sets components on entities of a fresh World, calls the action, effect or path
 * directly, and reads the result from the components or the returned flight.
 */
using Vendral.Game.Battle.Components;

namespace Vendral.Game.Tests.Battle;

public sealed class HealthTests : IDisposable
{
    readonly Context game = new();
    readonly World world = new();

    public void Dispose() => game.Dispose();

    /// <summary>The invoker was made by a skill that reaches so far; its side has a range modifier of 5.</summary>
    [Theory]
    [InlineData(ChangeStatType.Subtract, 1, -40)]
    [InlineData(ChangeStatType.Subtract, 2, -45)]
    [InlineData(ChangeStatType.Add, 1, 40)]
    [InlineData(ChangeStatType.Add, 2, 35)]
    public void Power_becomes_a_request_for_each_selected_target(ChangeStatType type, float range, float change)
    {
        var (invoker, skill, parent) = (world.New(), world.New(), world.New());
        skill.Get<Skill>().Blueprint = new(default, new(), null);
        skill.Set(new DamageTypeInfo(DamageType.Magic));
        parent.Set(new Range(range));
        invoker.Set(new Power(40));
        invoker.Set(new ParentSkill(parent));
        // Only the 5 counts, and only at range 2. The 3 is from the same side but isn't added,
        // since 8 would give -48, and the 9 is from a giver with PlayerTag, which the invoker
        // lacks. For Add the modifier lowers the amount: 40 - 5 = 35.
        foreach (var (value, isPlayer) in new[] { (5f, false), (3f, false), (9f, true) })
        {
            var (giver, modificator) = (world.New(), world.New());
            if (isPlayer)
                giver.Get<PlayerTag>();
            modificator.Set(new Invoker(giver));
            modificator.Set(new RangeModificator(value));
        }
        Entity[] targets = [world.New(), world.New()];
        skill.Get<SelectedTargets>().Init(targets);

        Assert.True(
            new ChangeHealthAction { ChangeStatType = type }
                .Create(null)
                .Execute(invoker, skill, world)
        );

        var request = skill.Get<CreateChangeHealth>();
        Assert.Equal(DamageType.Magic, request.DamageType);
        Assert.Equal(targets.Select(t => (t, change)), request.Items.ToArray().Select(i => (i.Target, i.Value)));
    }

    [Fact]
    public void Each_blow_uses_up_the_oldest_single_use_effect()
    {
        var unit = world.New();
        unit.Set(new Power(10));
        var effect = new PowerEffectComponent { Percent = 50 }.Create(null);
        var applied = Enumerable.Range(0, 3).Select(_ => world.New()).ToArray();
        // Percents are summed before they are applied: 10 * (1 + 3 * 0.5) = 25, where compounding
        // would give 33.75. With one revoked it is 10 * (1 + 2 * 0.5) = 20.
        foreach (var each in applied)
            effect.Apply(unit, default, default, each, world);
        applied[1].Get<SingleUseEffectTag>();
        applied[2].Get<SingleUseEffectTag>();
        Assert.Equal(25, unit.Get<Power>().Value);

        // The first effect is older but not single-use, so the second is the one to be tagged.
        unit.Get<ActiveEffects>().MarkAsUsed<Power>();

        Assert.Equal([false, true, false], applied.Select(e => e.Has<UsedEffectTag>()));
        effect.Revoke(unit, default, default, applied[1], world);
        Assert.Equal(20, unit.Get<Power>().Value);
    }

    [Fact]
    public void A_tag_stays_while_one_of_those_who_gave_it_exists()
    {
        var (unit, one, two) = (world.New(), world.New(), world.New());
        ref var sources = ref unit.Get<ActiveEffectSources>();
        sources.AddEffectSource<MutedTag>(one, unit);
        sources.AddEffectSource<MutedTag>(two, unit);

        sources.RevokeEffectSource<MutedTag>(one, unit);
        Assert.True(unit.Has<MutedTag>());
        sources.RevokeEffectSource<MutedTag>(two, unit);
        Assert.False(unit.Has<MutedTag>());
    }

    [Theory]
    [InlineData(10, 0, 1)]
    [InlineData(10, 20, 0.618)]
    [InlineData(0, 0, 10000)]
    [InlineData(1, -100, 10)] // brakes too hard
    public void A_straight_shot_is_at_its_target_when_its_time_is_over(float speed, float acceleration, float time)
    {
        // The way is 10 long, from sides of 6 and 8. Speed 10 with acceleration 20 solves 10t +
        // 10t * t = 10, so t is 0.618. Speed 1 with -100 would stop after 0.005, and the expected
        // time is then plain 10 / 1.
        var flight = new LinearPath(speed, acceleration).Aim(new(1, 1), new(7, 9));

        Assert.Equal(time, flight.Time, 3);
        Assert.True(Vector2.Distance(new(7, 9), flight.At(flight.Time)) < 1e-3f);
    }
}
