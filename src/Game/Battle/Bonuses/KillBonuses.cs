using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Bonuses;

// The bonuses that act whenever somebody falls.

public struct BonusLifestealForKillTag;

/// <summary>An enemy fell who had so much health in all.</summary>
public readonly record struct BonusLifestealKillData(float HealthUnit);

/// <summary>Heals the player's castles by a share of each fallen enemy's health.</summary>
sealed class BonusLifestealForKillSystem : BonusSystem<BonusLifestealForKillTag>
{
    [With(typeof(BonusLifestealKillData))]
    readonly Filter kills = null!;

    public override void Run()
    {
        base.Run();
        foreach (var kill in kills)
        {
            var healing = kill.Get<BonusLifestealKillData>().HealthUnit * Manager.BonusLifestealPercentStack;
            kill.Destroy();
            foreach (var castle in Castles)
                castle.Get<Health>().AddValue(healing);
        }
    }

    protected override void Apply(RewardBonus reward) =>
        Manager.EnableBonusLifestealForKill((RewardLifestealForKill)reward);
}

public struct BonusExplosionEnemyTag;

/// <summary>Somebody fell here.</summary>
public readonly record struct BonusExplosionEnemyData(Vector2 PositionExplosion);

/// <summary>An explosion felled the unit, so it makes none itself.</summary>
public struct TakeBonusExplisionDamageTag;

/// <summary>Whoever falls, on either side, hurts the enemies around him by the castle's power, through any armour.</summary>
sealed class BonusExplosionEnemySystem : BonusSystem<BonusExplosionEnemyTag>
{
    [With(typeof(BonusExplosionEnemyData))]
    readonly Filter explosions = null!;

    [With(typeof(UnitTag), typeof(Health), typeof(Position)), Without(typeof(NotTargetTag), typeof(PlayerTag))]
    readonly Filter enemies = null!;
    readonly LazyInject<BattleVfxController> vfx = new();

    public override void Run()
    {
        base.Run();
        foreach (var explosion in explosions)
        {
            var place = explosion.Get<BonusExplosionEnemyData>().PositionExplosion;
            explosion.Destroy();
            Explode(place, Manager.ExplosionEnemyData.Needed());
        }
    }

    protected override void Apply(RewardBonus reward)
    {
        Manager.EnableBonusExplosionEnemy((RewardExplisonEnemy)reward);
        Manager.AddExcludedBonuses(TypeReward.ExplosionEnemy);
    }

    void Explode(Vector2 place, RewardExplisonEnemy bonus)
    {
        var damage = (Castles.First.Try<Power>(out var power) ? power.Value : 0) * bonus.GetProcentDamage();
        foreach (var enemy in enemies)
        {
            if (!PositionUtils.InRange(place, enemy.Get<Position>(), bonus.GetRadius()))
                continue;
            enemy.Get<Health>().AddValue(-damage);
            if (enemy.Get<Health>().CurrentValue <= 0)
                enemy.Tag<TakeBonusExplisionDamageTag>();
        }
        vfx.Value.CreateVfx(VfxKeys.Base.barrelExplosion, place, world);
    }
}
