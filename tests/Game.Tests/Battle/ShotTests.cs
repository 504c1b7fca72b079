using Vendral.Game.Battle.Blueprints;
using Vendral.Game.Battle.Components;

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
        var flight = new BallisticPath(speed, angle, 9.81f).Aim(default, new(x, y));
        Assert.Equal(time, flight.Time, 0.001f);
        Assert.Equal(0, Vector2.Distance(new(x, y), flight.At(flight.Time)), 0.001f);
        if (flight.Velocity.Length() > 0.001f)
            Assert.Equal(launch, MathF.Atan2(flight.Velocity.Y, flight.Velocity.X) * 180 / MathF.PI, 0.1f);
    }

    [Fact]
    public void Bonuses_fire_at_another_target_and_once_more_after_a_while()
    {
        using var battle = new BattleField();
        var (shooter, skill, first, second) = (battle.New(), battle.New(), battle.New(), battle.New());
        skill.Set(new Range(5));
        skill.Get<Targets>().SetTargets([first, second]);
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
        Assert.Equal([first, second, first], Targets());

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
        skill.Get<SelectedTargets>().Init(Enumerable.Repeat(target, 20));
        new CreateProjectileAction { Projectile = arc }
            .Create(null)
            .Execute(target, skill, theatre.World);
        theatre.Run(120);
        var before = GC.GetAllocatedBytesForCurrentThread();
        theatre.Run(180);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.Equal(20, theatre.World.Having<ProjectileMoveTag>().Count());
    }
}
