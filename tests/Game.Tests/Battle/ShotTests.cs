/*
 * Tests shots from the reckoning of their path to their life in a battle. The first three tests
 * call the path and spawn position types directly and compare numbers. The others build a
 * ProjectileBlueprintData, run a create action on a skill whose SelectedTargets were filled
 * beforehand, and then look in the world for the shots that exist. DontDestroyCondition serves
 * there to keep shots from ending by their own conditions, so that they can be counted.
 */
using Vendral.Game.Battle.Components;
using Vendral.Game.Blueprints;

namespace Vendral.Game.Tests.Battle;

public sealed class ShotTests
{
    /// <summary>Fired from the origin. The speed counts only where the angle does not lead there.</summary>
    [Theory]
    [InlineData(10, 0, 45, 10, 1.428f, 45)]
    [InlineData(-10, 0, 45, 10, 1.428f, 135)]
    [InlineData(10, -3, 60, 10, 2.036f, 60)]
    [InlineData(0, -5, 45, 10, 1.010f, 0)] // straight below: it drops
    [InlineData(10, 0, 0, 10, 1.294f, 39.4f)] // the flatter of two arcs
    [InlineData(0, 5, 45, 12, 0.533f, 90)] // straight above
    [InlineData(0, 5, 45, 5, 1, 90)] // too slow for any arc
    public void An_arc_comes_down_on_its_target(float x, float y, float angle, float speed, float time, float launch)
    {
        // For the first row, 45 degrees and 10 across need a speed of sqrt(9.81 * 10) = 9.9, of
        // which 7 goes sideways: 10 / 7 = 1.428 s. The given speed of 10 plays no part.
        var flight = new BallisticPath(speed, angle, 9.81f).Aim(default, new(x, y));
        Assert.Equal(time, flight.Time, 0.001f);
        Assert.Equal(0, Vector2.Distance(new(x, y), flight.At(flight.Time)), 0.001f);
        // A shot that simply drops has no launch direction, so the 0 in that row is not compared.
        if (flight.Velocity.Length() > 0.001f)
            Assert.Equal(launch, MathF.Atan2(flight.Velocity.Y, flight.Velocity.X) * 180 / MathF.PI, 0.1f);
    }

    /// <summary>At a target 10 away that walks off by 1 a second; the two guesses take 1 and 1.1 s, or 1.428 and 1.526.</summary>
    [Theory]
    [InlineData(0, 11.1f)]
    [InlineData(45, 11.526f)]
    public void A_shot_aims_ahead_of_its_target(float angle, float x)
    {
        // Angle 0 stands for the straight path here, though a BallisticPath could take it too.
        ProjectilePath path = angle == 0 ? new LinearPath(10, 0) : new BallisticPath(10, angle, 9.81f);
        var flight = path.Aim(default, new(10, 0), new(1, 0));
        // The target's place after the second guess: 10 + 1.1 = 11.1 or 10 + 1.526 = 11.526.
        Assert.Equal(x, flight.At(flight.Time).X, 0.001f);
    }

    [Theory]
    [InlineData(true, 1.5f)]
    [InlineData(false, 3.5f)]
    public void What_falls_at_an_angle_begins_behind_its_shooter(bool isPlayer, float x)
    {
        using var battle = new BattleField();
        var shooter = battle.Spawn(Fighters.Knight, isPlayer, new(2, 3));
        // The expected places lie 1 to either side of 2.5, the shooter's 2 plus the offset of 0.5:
        // 1.5 for the player's side, 3.5 for the other.
        Assert.Equal(x, new ProjectileSpawnPosition(90, new(0.5f, 0)).From(shooter).X, 0.001f);
    }

    [Fact]
    public void A_shot_without_targets_goes_unless_it_circles_and_each_new_ring_is_spread()
    {
        using var battle = new QuietBattle();
        var shot = new ProjectileBlueprintData
        {
            Skill = new() { Components = [new FindTargetComponent { TargetFilters = [new SummonsFilter()] }] },
            DestroyConditions = new() { Components = [new DontDestroyCondition()] },
            ActionsOnMove = new() { Components = [new CircleAction()] },
        };
        var skill = battle.Castle.Get<Skills>().BaseSkill;
        skill.Get<SelectedTargets>().Init([battle.Castle]);
        new CreateProjectileAction { Projectile = shot }
            .Create(null)
            .Execute(battle.Castle, skill, battle.World);
        battle.Run(0.1f);
        // The skill had a target when it fired, but the shot looks for summoned units and there
        // are none. Its destroy condition would have kept it.
        Assert.Empty(battle.World.Having<ProjectileTag>());

        // Standing still, the circling shots keep the angles at which they were spread.
        skill.Set(new MovementSpeed(0));
        for (var ring = 0; ring < 2; ring++)
        {
            for (var i = 0; i < 3; i++)
                new CreateCircleProjectileAction { Projectile = shot }
                    .Create(null)
                    .Execute(battle.Castle, skill, battle.World);
            battle.Run(0.5f);
            // Three shots share the circle, 360 / 3 = 120 apart. The second round must give the
            // same angles, not go on from the first.
            Assert.Equal(
                [120, 240, 360],
                battle.World.Having<CircleMoveComponent>().Select(s => s.Get<CircleMoveComponent>().Angle).Order()
            );
            // Takes the first ring away; otherwise the second round would find six shots.
            battle.Clear();
        }
    }

    [Fact]
    public void Bonuses_fire_at_another_target_and_once_more_after_a_while()
    {
        using var battle = new BattleField();
        var (shooter, skill, first, second) = (battle.New(), battle.New(), battle.New(), battle.New());
        skill.Set(new Range(5));
        skill.Get<Targets>().SetTargets([first, second]);
        // Only the first target is selected; the second is merely within the skill's knowledge, so
        // a shot at it must come from BonusMultiShot.
        skill.Get<SelectedTargets>().Init([first]);
        shooter.Set(new BonusMultiShot(1));
        shooter.Set(new BonusDoubleAttack(0.5f, 1));
        var shot = new ProjectileBlueprintData
        {
            Skill = new(),
            DestroyConditions = new() { Components = [new DontDestroyCondition()] },
        };
        new CreateProjectileAction { Projectile = shot }
            .Create(null)
            .Execute(shooter, skill, battle.World);
        Assert.Equal([first, second], Targets());
        battle.Run(35);
        // The third shot, again at the first target, comes from BonusDoubleAttack and was not
        // there at once.
        Assert.Equal([first, second, first], Targets());

        // Reads the target from each shot's own skill, not from the shooter's.
        List<Entity> Targets() =>
            [.. battle.World.Having<ProjectileTag>().Select(s => s.Get<Skills>().BaseSkill.Get<Targets>().GetTarget())];
    }

    [Fact]
    public void Shots_in_flight_make_no_garbage()
    {
        using var theatre = new Theatre();
        var arc = new ProjectileBlueprintData
        {
            Skill = new() { ExecutionConditions = new() { Components = [new ProjectileHasReachedCondition()] } },
            DestroyConditions = new() { Components = [new HitCheckCondition()] },
            ActionsOnMove = new() { Components = [new BallisticAction { LaunchAngle = 60, SpeedMod = 0.1f }] },
        };
        var target = theatre.Enter("guard", false, new(9, 0));
        var skill = theatre.New();
        skill.Set(new Invoker(target));
        // The same target twenty times gives twenty shots; the guard is shooter and target at
        // once.
        skill.Get<SelectedTargets>().Init(Enumerable.Repeat(target, 20));
        new CreateProjectileAction { Projectile = arc }
            .Create(null)
            .Execute(target, skill, theatre.World);
        // Run before measuring, so that compiling and the first growth of collections are not
        // counted.
        theatre.Run(120);
        var before = GC.GetAllocatedBytesForCurrentThread();
        theatre.Run(180);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        // Shows that the shots were still flying, without which zero bytes would prove nothing.
        Assert.Equal(20, theatre.World.Having<ProjectileMoveTag>().Count());
    }
}
