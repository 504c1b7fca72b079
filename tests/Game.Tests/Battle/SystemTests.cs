/*
 * Tests the battle rules over whole frames: deaths, pushes, interruption of skills, failing skills
 * and the search for targets. BattleField supplies the world and its systems. Tests spawn units,
 * set components by hand and call Run with a number of frames, sixty to the second, before they
 * look at the result. EndlessAction supplies skills that stay busy or throw.
 */
using R3;
using Vendral.Game.Battle.Components;
using Vendral.Game.Blueprints;
using Vendral.GameCore.Core;
using Vendral.Toolkit.Battle;

namespace Vendral.Game.Tests.Battle;

/// <summary>What the rules do with units and skills from frame to frame.</summary>
public sealed class SystemTests : IDisposable
{
    readonly BattleField battle = new();

    public void Dispose() => battle.Dispose();

    [Fact]
    public void A_death_is_told_once_and_only_of_enemies()
    {
        List<bool> kills = [];
        // Each kill is recorded as whether the unit was a boss. Just one of the three units has
        // that tag, so a single true names the victim.
        battle.Systems.OnKill.Subscribe(unit => kills.Add(unit.Has<BossTag>()));
        var boss = battle.Spawn(Fighters.Troll, false, default);
        boss.Get<BossTag>();
        // Neither the player's knight nor the enemy with the castle tag may be reported when it
        // dies.
        Entity[] others = [battle.Spawn(Fighters.Knight, true, default), battle.Spawn(Fighters.Troll, false, default)];
        others[1].Get<CastleTag>();

        foreach (var unit in others.Append(boss))
            unit.Get<Health>().SetValue(0);
        battle.Run(2);

        Assert.True(boss.Has<NotTargetTag>());
        Assert.Equal([true], kills);
        battle.Run(60);
        Assert.Equal([true], kills);
        Assert.DoesNotContain(others.Append(boss), u => u.Exists);
    }

    [Theory]
    [InlineData(false, 2)]
    [InlineData(true, 4)]
    public void Only_a_walker_measures_to_the_edge_of_his_target(bool walks, float reach)
    {
        var (unit, target) = (battle.Spawn(Fighters.Knight, true, default), battle.New());
        var skill = unit.Get<Skills>().BaseSkill;
        target.Set(new ObjectRadius(2));
        skill.Set(new Range(2));
        skill.Get<Targets>().SetTargets([target]);

        (walks ? new MoveToTargetTask() : (ActionTask)new MoveTask()).Execute(unit, skill, battle.World);

        Assert.Equal(reach, skill.Get<InvokerMoveData>().Range);
    }

    /// <summary>Pushed by 2 at a speed of 2, where the unit is after half a second and in the end.</summary>
    [Theory]
    [InlineData(1, 1, 1.5, 2)]
    [InlineData(1, 0.5, 1, 1)]
    [InlineData(1, 0, 0, 0)]
    [InlineData(0, 1, 0, 0)]
    public void A_push_moves_a_unit_and_holds_it_until_it_is_over(float chance, float resist, float half, float end)
    {
        var unit = battle.Spawn(Fighters.Knight, true, default);
        unit.Set(new PushResist(resist));
        // The resistance works as a factor on the distance: 1 lets the whole 2 through, 0.5 half
        // of it and 0 nothing.
        unit.Set(new PushToApply(2, 2, Vector2.UnitX, chance));

        battle.Run(30);
        var isHeld = unit.Has<MoveDisabledTag>();
        // The view is read in mid-push. It stands at 1.5 after half the time, not at 1, so the
        // push is faster at its start.
        var place = unit.Get<UnitController>().View!.Node.World.X;
        battle.Run(31);

        // Just the push over the full 2 still holds the unit after 30 frames. The one shortened to
        // 1 is over by then.
        Assert.Equal((end > 1, half), (isHeld, MathF.Round(place, 3)));
        Assert.Equal((false, end), (unit.Has<MoveDisabledTag>(), MathF.Round(unit.Get<Position>().Value.X, 3)));
    }

    [Theory]
    [InlineData("Base", "Base", "Base")]
    [InlineData("Base", "Passive", "Passive")]
    [InlineData("Passive", "Base", "Passive")]
    [InlineData("Base", "Ultimate Passive", "Passive")]
    [InlineData("Ultimate", "Passive", "Ultimate")]
    [InlineData("Base", "Hidden", "Base Hidden")]
    [InlineData("Base", "Hidden Passive", "Passive Hidden")]
    public void The_ready_skill_of_the_highest_type_interrupts(string first, string then, string running)
    {
        // The action never finishes, so a skill that has begun runs until something interrupts it.
        // The manual trigger keeps it from beginning before the test says so.
        var endless = new SkillBlueprintData
        {
            ActivationTriggers = new() { Components = [new ManualActivationTriggerComponent()] },
            ActionsOnExecute = new() { Components = [new EndlessAction()] },
        };
        var skills = new SkillBlueprintData?[14];
        // Four slots are filled, which gives the unit the four types that the rows name.
        skills[0] = skills[1] = skills[2] = skills[13] = endless;
        var unit = battle.Spawn(new() { Skills = skills }, true, default);
        unit.Set(new Health(1));

        foreach (var ready in new[] { first, then })
        {
            // Getting the component adds it, which makes the skill ready. All skills named in one
            // word list become ready together, and the higher type wins: Passive over Ultimate
            // over Base. Hidden runs beside the others.
            foreach (var skill in unit.Get<Skills>())
                if (ready.Contains($"{skill.Get<Skill>().Type}"))
                    skill.Get<ManualActivation>();
            battle.Run(4);
        }

        Assert.Equal(running, string.Join(' ', unit.Get<Skills>().CurrentSkills.Select(s => s.Get<Skill>().Type)));
    }

    [Fact]
    public void A_skill_that_fails_costs_only_itself()
    {
        var bad = new SkillBlueprintData
        {
            ActionsOnExecute = new() { Components = [new EndlessAction { Fails = true }] },
        };
        var (unit, other) = (
            battle.Spawn(new() { Skills = [bad, bad] }, true, default),
            battle.Spawn(Fighters.Knight, true, default)
        );
        unit.Set(new Health(1));
        var logged = 0;
        Log.Written += l => logged += l.Text.Contains("is taken off") ? 1 : 0;

        // Ten frames pass but each of the two skills is logged once, so a failed skill is not
        // tried again.
        battle.Run(10);

        Assert.Equal(2, logged);
        Assert.True(unit.Exists);
        Assert.False(unit.Get<Skills>().BaseSkill.Exists);
        Assert.True(other.Get<Skills>().BaseSkill.Exists);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(9)]
    [InlineData(50)]
    public void However_many_search_each_soon_sees_a_new_target(int count)
    {
        var units = Enumerable
            .Range(0, count)
            .Select(i => battle.Spawn(Fighters.Knight, true, new(0, i / 10f)))
            .ToList();
        // The units first search an empty field for 20 frames, so the enemy appears while their
        // searches are already under way. The ten frames allowed afterwards are the same for 1
        // unit and for 50.
        battle.Run(20);

        var enemy = battle.Spawn(Fighters.Troll, false, new(10, 0));
        battle.Run(10);

        Assert.All(units, u => Assert.Equal(enemy, u.Get<Skills>().BaseSkill.Get<Targets>().GetTarget()));
    }

    sealed class EndlessAction : ActionComponent<EndlessTask>
    {
        public bool Fails { get; init; }

        protected override EndlessTask CreateTask(OverridesContainer? overrides) => new(Fails);
    }

    /// <summary>
    /// Answering false means not done yet, so the action is executed again in the next step. With
    /// fails set it throws at its first execution.
    /// </summary>
    sealed class EndlessTask(bool fails) : ActionTask
    {
        public override bool Execute(Entity invoker, Entity skill, World world) =>
            fails ? throw new InvalidOperationException("bad data") : false;
    }
}
