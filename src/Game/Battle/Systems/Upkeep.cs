/*
 * Three small systems that share nothing with each other: one starts the Move process for each
 * skill of a unit, one adds mana by the time passed, and one settles the rebound of new
 * projectiles.
 */
using Vendral.Game.Battle.Components;
using Vendral.Game.Meta;

namespace Vendral.Game.Battle.Systems;

/// <summary>Asks each skill of all that move where it wants its owner.</summary>
sealed class MoveSystem : ISystem
{
    [With(typeof(Move), typeof(Skills)), Without(typeof(StunnedTag), typeof(DeadTag))]
    readonly Filter movers = null!;
    readonly World world = null!;

    public void Run()
    {
        foreach (var mover in movers)
        foreach (var skill in mover.Get<Skills>())
            SkillSteps.Run(mover, skill, world, static (m, s, w) => m.Get<Move>().StartProcess(m, s, w), skill);
    }
}

/// <summary>Fills the mana of both sides.</summary>
sealed class RegenerateManaSystem : ISystem
{
    [With(typeof(ManaPool), typeof(ManaRegeneration))]
    readonly Filter pools = null!;
    readonly ITimeManager time = null!;

    public void Run()
    {
        // The regeneration is per scaled second: 2 over a step of 0.05 s adds 0.1, and a stopped
        // clock adds nothing.
        foreach (var pool in pools)
            pool.Get<ManaPool>().AddValue(pool.Get<ManaRegeneration>() * time.ScaledDeltaTime);
    }
}

/// <summary>Decides for each shot once whether it will leap on.</summary>
sealed class ProjectileReboundSystem : ISystem
{
    [With(typeof(Rebound), typeof(MovementSpeed), typeof(ProjectileTag)), Without(typeof(ProjectileRebound))]
    readonly Filter projectiles = null!;

    public void Run()
    {
        foreach (var projectile in projectiles)
        {
            // Both outcomes take the shot out of the filter, or the chance would be drawn again in
            // each run. Get is called here to put the component on, so its result is dropped.
            if (projectile.Get<Rebound>().Chance.Check)
                projectile.Get<ProjectileRebound>();
            else
                projectile.Remove<Rebound>();
        }
    }
}
