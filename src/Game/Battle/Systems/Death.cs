using R3;
using Vendral.Game.Battle.Bonuses;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Systems;

// Who has no health left is dead from the next frame on: skills and rewards see it first, then its view plays the death
// and marks it to be destroyed.

/// <summary>Ends those whose time is over.</summary>
sealed class LifetimeSystem : ISystem
{
    [With(typeof(Lifetime), typeof(Health)), Without(typeof(DeadTag))]
    readonly Filter filter = null!;

    public void Run()
    {
        foreach (var entity in filter)
        {
            if (entity.Get<Lifetime>().Alive)
                continue;
            entity.Get<Health>().SetValue(0);
            entity.Tag<LifeTimeDeadTag>();
        }
    }
}

/// <summary>Declares those dead who have no health left.</summary>
sealed class HealthCheckSystem : ISystem
{
    [With(typeof(Health)), Without(typeof(DeadTag))]
    readonly Filter filter = null!;

    public void Run()
    {
        foreach (var entity in filter)
        {
            if (entity.Get<Health>().CurrentValue > 0)
                continue;
            entity.Tag<DeadTag>();
            entity.Tag<VampirismTag>();
            entity.Tag<ReceivedDeathBlowTag>();
        }
    }
}

/// <summary>Shows each death and tells of it, once. Who has no view to show it goes at once.</summary>
/// <param name="onKill">Gets each enemy that fell in the fight.</param>
sealed class CheckDeadSystem(Subject<Entity> onKill) : ISystem
{
    [With(typeof(Position), typeof(DeadTag)), Without(typeof(Destroy), typeof(DeathHandledTag))]
    readonly Filter dead = null!;
    readonly LazyInject<BonusManager> bonusManager = new();

    public void Run() => dead.EachApart(this, static (system, unit) => system.Handle(unit));

    void Handle(Entity unit)
    {
        // a bomb that went off and the man on a fallen castle were nobody's kill
        var isFall = !unit.Has<CastleTag>() && !unit.Has<NotTargetTag>();
        unit.Tag<DeathHandledTag>();
        unit.Tag<NotTargetTag>();
        if (unit.Try<UnitController>(out var view))
        {
            view.Move?.SetDeathState(true);
            view.Animation?.PlayAnimation(AnimationType.Death, forceAnimation: true, ignoreLastLoopTrack: true);
        }
        else
            unit.Tag<Destroy>();
        if (unit.Has<HeroTag>())
            AskForReturn(unit);
        if (isFall && (unit.Has<AITag>() || unit.Has<PlayerTag>()))
            bonusManager.OrNull?.BonusHandler(unit, unit.World);
        if (isFall && unit.Has<AITag>() && !unit.Has<PrepareBattleUnitTag>())
            onKill.OnNext(unit);
    }

    static void AskForReturn(Entity hero)
    {
        var request = hero.World.CreateEntity(EntityType.Battle);
        request.Set(new SpawnHeroEvent(hero.Get<UnitData>().UnitInfo.Id, hero.Get<AssignedLine>().Value));
        request.Tag<StartSpawnTimer>();
    }
}
