using Vendral.Game.Battle.Components;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Views;

/// <summary>Gives every new obstacle and unit its view.</summary>
sealed class CreateViewSystem : ISystem
{
    [With(typeof(ObstacleData)), Without(typeof(RenderedTag))]
    readonly Filter obstacles = null!;

    [With(typeof(UnitTag)), Without(typeof(RenderedTag))]
    readonly Filter units = null!;
    readonly LazyInject<BattleUnitsController> viewController = new();

    public void Run()
    {
        foreach (var obstacle in obstacles)
            Create(obstacle);
        foreach (var unit in units)
            Create(unit);
    }

    void Create(Entity entity)
    {
        if (entity.Has<RenderedTag>() || viewController.Value is not { } views)
            return;
        entity.Get<RenderedTag>();
        try
        {
            views.SpawnSkeletonViewUnit(entity);
        }
        catch (Exception e)
        {
            // the others get theirs
            Log.Error(entity.ToString(), e);
        }
    }
}

/// <summary>Takes back the views of those who go.</summary>
sealed class DestroyUnitViewSystem : ISystem
{
    [With(typeof(UnitController), typeof(Destroy))]
    readonly Filter filter = null!;
    readonly LazyInject<BattleUnitsController> viewController = new();

    public void Run()
    {
        foreach (var entity in filter)
        {
            viewController.Value?.ReleaseController(entity.Get<UnitController>().View);
            entity.Remove<UnitController>();
        }
    }
}

/// <summary>Moves all figures on by a frame. The skills that wait for a moment of an animation go on in the next one.</summary>
sealed class AnimationSystem : ISystem
{
    [With(typeof(AnimationSystemEntity))]
    readonly Filter figures = null!;

    public void Run()
    {
        foreach (var entity in figures)
            entity.Get<AnimationSystemEntity>().View.Run();
    }
}

/// <summary>Shows every new projectile.</summary>
sealed class CreateProjectileViewSystem : ISystem
{
    [With(typeof(ProjectileTag)), Without(typeof(RenderedTag))]
    readonly Filter projectiles = null!;
    readonly LazyInject<BattleVfxController> vfxController = new();

    public void Run()
    {
        foreach (var projectile in projectiles)
        {
            if (vfxController.Value is not { } vfx)
                return;
            projectile.Get<RenderedTag>();
            vfx.CreateProjectile(projectile);
        }
    }
}

/// <summary>Takes back the views of those that go.</summary>
sealed class DestroyProjectileViewSystem : ISystem
{
    [With(typeof(ProjectileController), typeof(Destroy))]
    readonly Filter projectiles = null!;

    public void Run()
    {
        foreach (var projectile in projectiles)
        {
            projectile.Get<ProjectileController>().View.Release();
            projectile.Remove<ProjectileController>();
        }
    }
}
