using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Systems;

/// <summary>Flies all projectiles on by a frame. Where the view went is where the projectile is.</summary>
sealed class ProjectileMoveSystem : ISystem
{
    [With(typeof(ProjectileController), typeof(Position))]
    readonly Filter projectiles = null!;

    public void Run()
    {
        foreach (var projectile in projectiles.Each<ProjectileController, Position>())
        {
            projectile.One.Move.UpdatePosition();
            projectile.Two = projectile.One.Move.Node.World;
        }
    }
}
