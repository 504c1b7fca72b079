using R3;
using Vendral.Game.Battle.Components;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Battle.Bonuses;

/// <summary>Knows what may still be offered in this battle, and what the picked bonuses make of a kill. Found in the root "core".</summary>
public sealed class BonusManager
{
    const int OfferSize = 3;

    readonly BonusConfig bonusConfig = DI.Need<IConfigsProvider>().GetConfig<BonusConfig>().Needed();
    readonly Subject<float> onAddPower = new();
    readonly Subject<float> onAddHP = new();
    readonly HashSet<TypeReward> excludedReward = [];

    public BonusManager()
    {
        DI.Add(this, "core");
        DebugUtils.Log(nameof(BonusManager), "Initialized");
    }

    /// <summary>The share of a fallen enemy's health that the castles get.</summary>
    public float BonusLifestealPercentStack { get; private set; }

    /// <summary>Null until the player picks it.</summary>
    public RewardExplisonEnemy? ExplosionEnemyData { get; private set; }

    /// <summary>What the picked bonuses have added to each castle.</summary>
    public float Power { get; private set; }

    /// <inheritdoc cref="Power"/>
    public float HP { get; private set; }

    /// <summary>Both with the amount, when a bonus has reached the castles.</summary>
    public Observable<float> OnAddPower => onAddPower;
    public Observable<float> OnAddHP => onAddHP;

    public void InitBonuses() => bonusConfig.InitBonuses();

    public void ResetBonuses()
    {
        bonusConfig.ResetBonuses();
        excludedReward.Clear();
        (BonusLifestealPercentStack, ExplosionEnemyData) = (0, null);
        (Power, HP) = (0, 0);
    }

    /// <summary>The offer that is due, or null. Each is given only once.</summary>
    public List<RewardBonus>? CheckBonuses() => bonusConfig.CheckBonusesCondition(excludedReward, OfferSize);

    /// <summary>For those that would do nothing more a second time.</summary>
    public void AddExcludedBonuses(TypeReward type) => excludedReward.Add(type);

    public void AddPowerBonus(float power)
    {
        Power += power;
        onAddPower.OnNext(power);
    }

    public void AddHPBonus(float power)
    {
        HP += power;
        onAddHP.OnNext(power);
    }

    public void EnableBonusExplosionEnemy(RewardExplisonEnemy data) => ExplosionEnemyData = data;

    public void EnableBonusLifestealForKill(RewardLifestealForKill data) =>
        BonusLifestealPercentStack += data.GetProcentHeal();

    /// <summary>Asks for the explosion and the healing that a unit's fall brings.</summary>
    public void BonusHandler(Entity entity, World world)
    {
        if (ExplosionEnemyData != null && !entity.Has<TakeBonusExplisionDamageTag>())
            world.CreateEntity(EntityType.Battle).Set(new BonusExplosionEnemyData(entity.Get<Position>()));
        if (BonusLifestealPercentStack > 0 && !entity.Has<PlayerTag>())
            world.CreateEntity(EntityType.Battle).Set(new BonusLifestealKillData(entity.Get<Health>().TotalValue));
        entity.Remove<TakeBonusExplisionDamageTag>();
    }
}
