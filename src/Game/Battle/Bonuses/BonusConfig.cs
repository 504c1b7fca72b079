using Vendral.Game.Battle.Components;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Bonuses;

/// <summary>When a battle offers a choice of bonuses, and of which. Without items it never does.</summary>
public sealed class BonusConfig : BaseConfig
{
    List<RewardBonus> lastOffer = [];

    /// <summary>What one offer had, the next has only for want of others, also in another battle.</summary>
    public bool Varies { get; init; }
    public BonusItem[] BonusItems { get; init; } = [];

    public void InitBonuses() => Array.ForEach(BonusItems, item => item.InitBonus());

    public void ResetBonuses() => Array.ForEach(BonusItems, item => item.ResetBonus());

    /// <summary>The offer of the first item that is due; null while none is.</summary>
    public List<RewardBonus>? CheckBonusesCondition(IReadOnlySet<TypeReward> excludedReward, int count)
    {
        foreach (var item in BonusItems)
            if (!item.IsGetReward && item.CheckCondition())
                return lastOffer = item.GetRewardsRandom(excludedReward, count, Varies ? lastOffer : []);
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
    /// Makes the offer, with so many of the pool at most, in the pool's order. Chance removes the others, first those of
    /// whose group there are several, and of these the stale ones.
    /// </summary>
    public List<RewardBonus> GetRewardsRandom(
        IReadOnlySet<TypeReward> excludedReward,
        int count,
        IReadOnlyCollection<RewardBonus> stale
    )
    {
        var rewards = GetRewards();
        rewards.RemoveAll(reward => excludedReward.Contains(reward.TypeReward) || !reward.CheckCondition());
        while (rewards.Count > count)
        {
            var spare = rewards.FindAll(reward => rewards.Count(other => other.Group == reward.Group) > 1);
            if (spare.Count == 0)
                spare = rewards;
            if (spare.FindAll(stale.Contains) is { Count: > 0 } seen)
                spare = seen;
            rewards.Remove(spare[BattleRandom.Rng.Range(0, spare.Count)]);
        }
        return rewards;
    }

    public void InitBonus()
    {
        foreach (var condition in AllConditions)
            condition.Init();
    }

    public void ResetBonus()
    {
        IsGetReward = false;
        foreach (var condition in AllConditions)
            condition.ResetCondition();
    }

    IEnumerable<Condition> AllConditions => Conditions.Concat(Rewards.SelectMany(reward => reward.Conditions));
}
