using Vendral.Game.Battle.Components;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Views;

/// <summary>Gives every new obstacle its view.</summary>
sealed class CreateObstacleViewSystem : CreateViewSystem
{
    [With(typeof(ObstacleData)), Without(typeof(RenderedTag))]
    readonly Filter obstacles = null!;

    protected override Filter Newcomers => obstacles;
}

/// <summary>The same for units.</summary>
sealed class CreateUnitViewSystem : CreateViewSystem
{
    [With(typeof(UnitTag)), Without(typeof(RenderedTag), typeof(Destroy))]
    readonly Filter units = null!;

    protected override Filter Newcomers => units;
}

/// <summary>Views come from pools and are there at once, so nobody has to wait for his turn. One that fails is tried again.</summary>
abstract class CreateViewSystem : ISystem
{
    const int MostAttempts = 5;
    const int FramesBetweenAttempts = 30;

    readonly LazyInject<BattleUnitsController> viewController = new();

    protected abstract Filter Newcomers { get; }

    public void Run()
    {
        foreach (var entity in Newcomers)
            Create(entity);
    }

    void Create(Entity entity)
    {
        if (entity.Has<RenderedTag>() || viewController.OrNull is not { } views)
            return;
        if (entity.Has<FailedView>() && --entity.Get<FailedView>().FramesToWait > 0)
            return;
        entity.Tag<RenderedTag>();
        try
        {
            views.SpawnSkeletonViewUnit(entity);
        }
        catch (Exception e)
        {
            // the others get theirs
            Log.Error(entity.ToString(), e);
            ref var failed = ref entity.Get<FailedView>();
            failed.FramesToWait = FramesBetweenAttempts;
            if (++failed.Attempts < MostAttempts)
                entity.Remove<RenderedTag>();
        }
    }

    record struct FailedView(int Attempts, int FramesToWait);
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
            viewController.OrNull?.ReleaseController(entity.Get<UnitController>().View);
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
            if (vfxController.OrNull is not { } vfx)
                return;
            projectile.Tag<RenderedTag>();
            vfx.CreateProjectile(projectile);
        }
    }
}

/// <summary>Takes back the views of those that go. A bomb bursts on empty ground, too.</summary>
sealed class DestroyProjectileViewSystem : ISystem
{
    [With(typeof(ProjectileController), typeof(Destroy))]
    readonly Filter projectiles = null!;
    readonly World world = null!;
    readonly LazyInject<BattleVfxController> vfxController = new();

    public void Run()
    {
        foreach (var projectile in projectiles)
        {
            var (move, view) = projectile.Get<ProjectileController>();
            if (move.Reached && FoundNobody(projectile))
                Burst(projectile);
            view.ReleaseRender();
            projectile.Remove<ProjectileController>();
        }
    }

    static bool FoundNobody(Entity projectile) =>
        projectile.Try<Skills>(out var skills)
        && skills.BaseSkill.Get<Skill>().Finds<AreaSelectTargetsTask>()
        && !skills.BaseSkill.Has<SelectedTargets>();

    void Burst(Entity projectile)
    {
        if (
            projectile.Try<ProjectileViewAsset>(out var look)
            && look.Hit != null
            && vfxController.OrNull is { IsCrowded: false } vfx
        )
            vfx.CreateEffect(look.Hit, projectile.Get<Position>(), world);
    }
}
