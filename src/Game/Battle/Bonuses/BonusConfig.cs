using Vendral.Game.Battle.Components;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Bonuses;

/// <summary>When a battle offers a choice of bonuses, and of which. Without items it never does.</summary>
public sealed class BonusConfig : BaseConfig
{
    public BonusItem[] BonusItems { get; init; } = [];

    public void InitBonuses() => Array.ForEach(BonusItems, item => item.InitBonus());

    public void ResetBonuses() => Array.ForEach(BonusItems, item => item.ResetBonus());

    /// <summary>The offer of the first item that is due; null while none is.</summary>
    public List<RewardBonus>? CheckBonusesCondition(IReadOnlySet<TypeReward> excludedReward, int count)
    {
        foreach (var item in BonusItems)
            if (!item.IsGetReward && item.CheckCondition())
                return item.GetRewardsRandom(excludedReward, count);
        return null;
    }
}

/// <summary>One offer. It is made once a battle, as soon as all its conditions hold.</summary>
public sealed class BonusItem : ScriptableEntity
{
    public RewardBonus[] Rewards { get; init; } = [];
    public Condition[] Conditions { get; init; } = [];

    /// <summary>It was made in this battle.</summary>
    public bool IsGetReward { get; private set; }

    public bool CheckCondition() => Array.TrueForAll(Conditions, condition => condition.CheckCondition());

    /// <summary>Makes the offer, with the whole pool.</summary>
    public List<RewardBonus> GetRewards()
    {
        IsGetReward = true;
        return [.. Rewards];
    }

    /// <summary>
    /// Makes the offer, with so many of the pool at most, in the pool's order. The last one that serves the player's
    /// figures stays: they are what he cares for.
    /// </summary>
    public List<RewardBonus> GetRewardsRandom(IReadOnlySet<TypeReward> excludedReward, int count)
    {
        var rewards = GetRewards();
        rewards.RemoveAll(reward => excludedReward.Contains(reward.TypeReward));
        while (rewards.Count > count)
        {
            var isLast = rewards.Count(reward => reward.ServesFigures) == 1;
            var spare = rewards.FindAll(reward => !isLast || !reward.ServesFigures);
            rewards.Remove(spare[BattleRandom.Rng.Range(0, spare.Count)]);
        }
        return rewards;
    }

    public void InitBonus() => Array.ForEach(Conditions, condition => condition.Init());

    public void ResetBonus()
    {
        IsGetReward = false;
        Array.ForEach(Conditions, condition => condition.ResetCondition());
    }
}
