/*
 * Checks that effects change a unit while they last and leave no trace when they end. A knight is
 * the invoker and a castle the usual target; Apply and Select run an action on them directly
 * through the knight's base skill, without waiting for a trigger. The battle then runs for some
 * frames, and the tests read power, health, armour or tags before and after the effect's time.
 * Durations are in seconds and runs in frames, so 70 frames outlast a duration of 1.
 */
using Vendral.Game.Battle.Components;
using Vendral.Game.Blueprints;

namespace Vendral.Game.Tests.Battle;

public sealed class EffectTests : IDisposable
{
    readonly BattleField battle = new();
    readonly Entity invoker;
    readonly Entity target;
    readonly Entity skill;

    public EffectTests()
    {
        invoker = battle.Spawn(Fighters.Knight, true, default);
        target = battle.Spawn(Fighters.Castle, true, default);
        skill = invoker.Get<Skills>().BaseSkill;
        // The effects in the list below that bring no Percent of their own take it from here: 20
        // gives a factor of 1.2, or 0.8 where a cooldown gets shorter. It is put on both the skill
        // and the invoker.
        skill.Set(new Percent(20));
        invoker.Set(new Percent(20));
        // Pool expects just one mana pool in the world, and the player's tag puts it on the side
        // of the invoker and the target.
        var pool = battle.New();
        pool.Get<PlayerTag>();
        pool.Set(new ManaPool(10));
        pool.Set(new ManaRegeneration(1));
    }

    public void Dispose() => battle.Dispose();

    /// <summary>
    /// Each row holds an effect, the way to read the value that it changes, and the factor expected
    /// while it is in force.
    /// </summary>
    public static TheoryData<EffectComponent, Func<Entity, float>, float> Buffs =>
        new()
        {
            {
                new PowerEffectComponent { Percent = 50 },
                t => t.Get<Power>(),
                1.5f
            },
            { new BuffAttackSpeedUnitsEffectComponent(), Cooldown, 0.8f },
            { new BuffAttackSpeedTowerEffectComponent(), Cooldown, 0.8f },
            { new BuffAttackSpeedCastleEffectComponent(), Cooldown, 0.8f },
            { new BuffDamageTowerEffectComponent(), t => t.Get<Power>(), 1.2f },
            { new BuffHealthTowerEffectComponent(), t => t.Get<Health>().TotalValue, 1.2f },
            { new BuffRangeBaseAttackCastleEffectComponent(), t => t.Get<Skills>().BaseSkill.Get<Range>(), 1.2f },
            { new BuffRegenerationCastleComponent(), t => t.Get<Skills>().PassiveSkill.Get<Power>(), 1.2f },
            { new BuffHeroSquadEffectComponent(), t => t.Get<Health>().TotalValue, 1.2f },
            {
                new ManaRegenEffectComponent { Percent = 50 },
                t => Pool(t).Get<ManaRegeneration>(),
                1.5f
            },
            {
                new ManaTotalEffectComponent { Percent = 50 },
                t => Pool(t).Get<ManaPool>().TotalValue,
                1.5f
            },
        };

    /// <summary>The first of two applications changes the value, and all is as before when both are gone.</summary>
    [Theory]
    [MemberData(nameof(Buffs))]
    public void A_buff_holds_while_it_lasts(EffectComponent effect, Func<Entity, float> value, float factor)
    {
        var before = value(target);

        Apply(new() { Effects = [effect], Duration = 1 });
        battle.Run();
        Assert.Equal(before * factor, value(target), 3);
        // Power is applied just once; for the others the second application must not multiply the
        // value again, so 1.2 may not become 1.44.
        if (effect is not PowerEffectComponent)
            Apply(new() { Effects = [effect], Duration = 1 });
        battle.Run();
        Assert.Equal(before * factor, value(target), 3);

        // The invoker dies while the buff is still in force, so taking it back may not depend on a
        // living invoker.
        invoker.Get<Health>().SetValue(0);
        battle.Run(70);
        Assert.Equal(before, value(target), 3);
    }

    /// <summary>Power comes with a buff that is there already, that does not suit, or that is for castles only.</summary>
    [Theory]
    [InlineData("twice", 15)]
    [InlineData("main castle", 15)]
    [InlineData("no castle", 10)]
    public void A_buff_that_does_nothing_leaves_nothing_behind(string why, float meanwhile)
    {
        EffectComponent buff =
            why == "no castle" ? new BuffRangeBaseAttackCastleEffectComponent() : new BuffHealthTowerEffectComponent();
        if (why == "main castle")
            target.Get<MainPlayerCastleTag>();
        // The tag goes in all three cases, so the target no longer passes for a castle. That alone
        // is enough to rule out the range buff, and the power that comes along in the same
        // container is withheld with it.
        target.Remove<CastleTag>();

        // When applied twice, power stays at 15: the second container is dropped whole, its share
        // of power included, because the health buff is there already.
        for (var i = 0; i < (why == "twice" ? 2 : 1); i++)
            Apply(new() { Effects = [new PowerEffectComponent { Percent = 50 }, buff], Duration = 1 });
        battle.Run(2);
        Assert.Equal(meanwhile, target.Get<Power>().Value);
        battle.Run(70);

        Assert.Equal(10, target.Get<Power>().Value);
        Assert.Empty(target.Get<ActiveEffects>().Effects);
    }

    /// <summary>Whether it is still there after a second, and once what is named has come about.</summary>
    [Theory]
    [InlineData(false, 0.5f, "", false, false)]
    [InlineData(false, 0, "", true, true)]
    [InlineData(false, 0, "dispelled", true, false)]
    [InlineData(false, 0, "target dead", true, false)]
    [InlineData(true, 0.5f, "", true, true)]
    [InlineData(true, 0, "blow", true, false)]
    [InlineData(true, 0, "shot", true, false)]
    public void An_effect_ends_in_its_time(bool isSingleUse, float duration, string cause, bool lasts, bool stays)
    {
        Apply(
            new()
            {
                Effects = [new PowerEffectComponent { Percent = 50 }],
                EffectType = SkillEffectType.Buff,
                IsSingleUse = isSingleUse,
                Duration = duration,
            }
        );
        battle.Run(60);
        // The handle is taken before the cause comes about, so that its end can be seen
        // afterwards. With no effect left, SingleOrDefault gives the default entity, which does
        // not exist.
        var effect = target.Get<ActiveEffects>().Effects.SingleOrDefault();
        Assert.Equal(lasts, effect.Exists);

        // The blow and the shot are carried out by the target itself, for a single-use buff is
        // spent when its bearer acts. A duration of 0 sets no end, and a single-use effect
        // outlives even its 0.5 seconds.
        if (cause == "dispelled")
            new DispelEffectsAction().Create(null).Execute(invoker, Select(), battle.World);
        else if (cause == "target dead")
            target.Get<Health>().SetValue(0);
        else if (cause == "blow")
            new ChangeHealthAction().Create(null).Execute(target, Select(), battle.World);
        else if (cause == "shot")
            new CreateProjectileAction { Projectile = new() { Skill = new() } }
                .Create(null)
                .Execute(target, Select(), battle.World);
        battle.Run(2);

        Assert.Equal(stays, effect.Exists);
        Assert.Equal(stays ? 15 : 10, target.Get<Power>().Value);
    }

    [Fact]
    public void An_effect_takes_back_what_it_gave_whatever_was_upgraded_since()
    {
        var component = new PhysicalArmorEffectComponent { Absolute = 8 };
        // The targets must be selected before the container is made, for the effects go to whoever
        // is selected, here the unit itself.
        var blueprint = new SkillBlueprintData
        {
            ActivationTriggers = new() { Components = [new ManualActivationTriggerComponent()] },
            ActionsOnExecute = new()
            {
                Components =
                [
                    new SelectTargetsAction { Type = TargetType.Invoker },
                    new CreateEffectsContainerAction { Effects = [component], Duration = 1 },
                ],
            },
        };
        var unit = battle.Spawn(
            new() { Components = [new HealthComponent { Value = 1 }], Skills = [blueprint] },
            true,
            default
        );
        var armour = unit.Get<Skills>().BaseSkill;

        Assert.Equal(8, Cast());
        // Raises the amount on the skill from 8 to 20 while the first cast is still in force. The
        // next cast then shows 20 and not 28, so the two do not add up.
        component.Apply(armour, 12);
        Assert.Equal(20, Cast());
        // The skill is back at 8 while an effect of 20 is running. Its end must take back the 20
        // that it gave; taking the present 8 would leave 12 behind.
        component.Remove(armour, 12);
        battle.Run(70);
        Assert.Equal(0, unit.Get<PhysicalArmor>().Value);
        Assert.Equal(8, Cast());

        float Cast()
        {
            // Get puts the activation on the skill if it is not there, and the three frames let
            // the skill run and its effect take hold.
            armour.Get<ManualActivation>();
            battle.Run(3);
            return unit.Get<PhysicalArmor>();
        }
    }

    [Fact]
    public void Resistance_shortens_a_mute_for_each_skill_that_it_reaches()
    {
        target.Set(new MuteResist(0.5f));

        Apply(new() { Effects = [new MuteEffectComponent()], Duration = 4 });
        battle.Run();

        Assert.All(target.Get<Skills>().Entries.ToArray(), l => Assert.True(l.Entity.Has<MutedTag>()));
        // The resistance of one half counts once for each of the castle's two skills: 4 seconds
        // become 2 and then 1.
        Assert.Equal(1, target.Get<ActiveEffects>().Effects[0].Get<Timer>().TimeLeft, 1);
        battle.Run(70);
        Assert.All(target.Get<Skills>().Entries.ToArray(), l => Assert.False(l.Entity.Has<MutedTag>()));
    }

    [Fact]
    public void Who_changed_sides_comes_back_and_who_sleeps_stays_where_he_is()
    {
        var (knight, troll) = (
            battle.Spawn(Fighters.Knight, true, new(3, 0)),
            battle.Spawn(Fighters.Troll, false, new(9, 0))
        );
        battle.Run(30);
        Apply(new() { Effects = [new SleepingEffectComponent()], Duration = 1 }, knight);
        Apply(new() { Effects = [new SwitchSidesEffectComponent()], Duration = 2 }, troll);

        battle.Run(2);
        var place = knight.Get<Position>().Value;
        // By now 52 frames have gone by, so the sleep of one second and the change of sides of two
        // are both in force. The 80 frames that follow go past the end of both.
        battle.Run(50);
        Assert.True(troll.Has<PlayerTag>());
        Assert.True(Vector2.Distance(place, knight.Get<Position>()) < 0.1f);
        battle.Run(80);
        Assert.False(troll.Has<PlayerTag>());
        Assert.True(troll.Has<AITag>());
        Assert.True(knight.Get<Position>().Value.X > place.X + 0.1f);
    }

    void Apply(CreateEffectsContainerAction action, Entity to = default) =>
        action.Create(null).Execute(invoker, Select(to), battle.World);

    Entity Select(Entity entity = default)
    {
        // Init replaces the targets of the call before, and the default entity stands for the
        // castle.
        skill.Get<SelectedTargets>().Init([entity == default ? target : entity]);
        return skill;
    }

    static float Cooldown(Entity unit) => unit.Get<Skills>().BaseSkill.Get<CooldownTrigger>().Value;

    static Entity Pool(Entity unit) => unit.World.Having<ManaPool>().Single();
}
