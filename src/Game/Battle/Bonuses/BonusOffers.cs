using Vendral.Game.Battle.Components;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Bonuses;

/// <summary>As long as an entity has it, the battle makes the offers that become due.</summary>
public struct CheckBonusTag;

/// <summary>A bonus that was picked and is to take effect.</summary>
public readonly record struct BonusReward(RewardBonus Reward);

/// <summary>Lets the player pick. Registered by the battle screen, or by who plays in the player's place.</summary>
public interface IBonusContainer
{
    /// <summary>No offer is open, and the player is busy with nothing else.</summary>
    bool CanShowBonus { get; }

    void ShowBonus(IReadOnlyList<RewardBonus> rewardBonus, World world);
}

/// <summary>
/// Makes each offer as soon as it is due and the player has his hands free, but none while a side's last castle falls.
/// </summary>
sealed class CheckConditionBonusSystem : ISystem
{
    [With(typeof(CheckBonusTag))]
    readonly Filter checkBonusFilter = null!;

    /// <summary>They still have to take effect, and what comes next depends on them.</summary>
    [With(typeof(BonusReward))]
    readonly Filter picked = null!;

    [With(typeof(MainPlayerCastleTag)), Without(typeof(DeadTag))]
    readonly Filter playerCastles = null!;

    [With(typeof(MainEnemyCastleTag)), Without(typeof(DeadTag))]
    readonly Filter enemyCastles = null!;
    readonly LazyInject<BonusManager> bonusManager = new();
    readonly LazyInject<IBonusContainer> bonusContainer = new();
    readonly World world = null!;

    public void Run()
    {
        if (
            checkBonusFilter.Count > 0
            && picked.Count == 0
            && playerCastles.Count > 0
            && enemyCastles.Count > 0
            && bonusContainer.OrNull is { CanShowBonus: true } player
            && bonusManager.Value.CheckBonuses() is { } offer
        )
            player.ShowBonus(offer, world);
    }
}

/// <summary>Marks each picked bonus for the system of its kind.</summary>
sealed class BonusRewardSystem : ISystem
{
    [With(typeof(BonusReward))]
    readonly Filter picked = null!;

    public void Run()
    {
        foreach (var bonus in picked)
            switch (bonus.Get<BonusReward>().Reward.TypeReward)
            {
                case TypeReward.Heal:
                    bonus.Tag<BonusHealTag>();
                    break;
                case TypeReward.MultiShot:
                    bonus.Tag<BonusMultiShotTag>();
                    break;
                case TypeReward.Power:
                    bonus.Tag<BonusPowerTag>();
                    break;
                case TypeReward.HP:
                    bonus.Tag<BonusHPTag>();
                    break;
                case TypeReward.DoubleAttack:
                    bonus.Tag<BonusDoubleAttackTag>();
                    break;
                case TypeReward.ExplosionEnemy:
                    bonus.Tag<BonusExplosionEnemyTag>();
                    break;
                case TypeReward.LifestealForKill:
                    bonus.Tag<BonusLifestealForKillTag>();
                    break;
                case TypeReward.Mana:
                    bonus.Tag<BonusManaTag>();
                    break;
                case TypeReward.Card:
                    bonus.Tag<BonusCardTag>();
                    break;
            }
    }
}

/// <summary>Lets the picked bonuses of one kind take effect, each once.</summary>
abstract class BonusSystem<TTag> : ISystem
    where TTag : struct
{
    protected readonly World world = null!;
    readonly LazyInject<BonusManager> bonusManager = new();
    Filter picked = null!;

    protected BonusManager Manager => bonusManager.Value;

    /// <summary>The player's own: his bonus is not for the enemy.</summary>
    protected Filter Castles { get; private set; } = null!;

    void ISystem.Init()
    {
        picked = world.Filter([typeof(BonusReward), typeof(TTag)]);
        Castles = world.Filter([typeof(MainPlayerCastleTag), typeof(Health), typeof(Power)], typeof(DeadTag));
    }

    public virtual void Run()
    {
        foreach (var bonus in picked)
        {
            var reward = bonus.Get<BonusReward>().Reward;
            bonus.Destroy();
            Apply(reward);
        }
    }

    protected abstract void Apply(RewardBonus reward);
}
