using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Systems;

/// <summary>Decides for each shot once whether it will leap on.</summary>
sealed class ProjectileReboundSystem : ISystem
{
    [With(typeof(Rebound), typeof(MovementSpeed), typeof(ProjectileTag)), Without(typeof(ProjectileRebound))]
    readonly Filter projectiles = null!;

    public void Run()
    {
        foreach (var projectile in projectiles)
        {
            if (projectile.Get<Rebound>().Chance.Check)
                projectile.Tag<ProjectileRebound>();
            else
                projectile.Remove<Rebound>();
        }
    }
}
