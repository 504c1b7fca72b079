using Vendral.Game.Battle.Components;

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
