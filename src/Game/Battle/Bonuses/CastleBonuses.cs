using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Bonuses;

// The bonuses that change the player's castles at once.

public struct BonusHealTag;

sealed class BonusHealSystem : BonusSystem<BonusHealTag>
{
    protected override void Apply(RewardBonus reward)
    {
        foreach (var castle in Castles)
            castle.Get<Health>().AddValue(reward.GetValue(TypeRewardData.HP));
    }
}

public struct BonusHPTag;

sealed class BonusHPSystem : BonusSystem<BonusHPTag>
{
    protected override void Apply(RewardBonus reward)
    {
        var value = reward.GetValue(TypeRewardData.HP);
        foreach (var castle in Castles)
            castle.Get<Health>().ApplyEffect(new AbsoluteData(value));
        Manager.AddHPBonus(value);
    }
}

public struct BonusPowerTag;

sealed class BonusPowerSystem : BonusSystem<BonusPowerTag>
{
    protected override void Apply(RewardBonus reward)
    {
        var value = reward.GetValue(TypeRewardData.Damage);
        foreach (var castle in Castles)
            castle.Get<Power>().ApplyEffect(new AbsoluteData(value));
        Manager.AddPowerBonus(value);
    }
}

public struct BonusMultiShotTag;

sealed class BonusMultiShotSystem : BonusSystem<BonusMultiShotTag>
{
    protected override void Apply(RewardBonus reward)
    {
        foreach (var castle in Castles)
            castle.Set(new BonusMultiShot(reward.GetValue(TypeRewardData.Procent)));
        Manager.AddExcludedBonuses(TypeReward.MultiShot);
    }
}

public struct BonusDoubleAttackTag;

sealed class BonusDoubleAttackSystem : BonusSystem<BonusDoubleAttackTag>
{
    protected override void Apply(RewardBonus reward)
    {
        var seconds = MathF.Truncate(reward.GetValue(TypeRewardData.Delay)) / 1000;
        foreach (var castle in Castles)
            castle.Set(new BonusDoubleAttack(seconds, reward.GetValue(TypeRewardData.Procent)));
        Manager.AddExcludedBonuses(TypeReward.DoubleAttack);
    }
}
