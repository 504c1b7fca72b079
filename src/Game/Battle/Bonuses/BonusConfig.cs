using Vendral.Game.Battle.Components;
using Vendral.Game.Blueprints;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Bonuses;

/// <summary>When a battle offers a choice of bonuses, and of which. Without items it never does.</summary>
public sealed class BonusConfig : BaseConfig
{
    HashSet<string> offeredLast = [];

    /// <summary>What one battle has offered, it and the next offer again only for want of others.</summary>
    public bool Varies { get; init; }
    public BonusItem[] BonusItems { get; init; } = [];

    /// <summary>In this battle.</summary>
    static HashSet<string> Offered => DI.Need<GameState>().ActivitiesState.Storyline.Encores;

    public void InitBonuses()
    {
        offeredLast = [.. Offered];
        Offered.Clear();
        Array.ForEach(BonusItems, item => item.InitBonus());
    }

    public void ResetBonuses() => Array.ForEach(BonusItems, item => item.ResetBonus());

    /// <summary>All who may come on in a battle because of a bonus. The first battles offer none.</summary>
    public IEnumerable<UnitBlueprintData> GetCards(int location, int wave) =>
        BonusItems
            .Where(item => item.Conditions.OfType<ConditionCheckWave>().All(c => c.IsReachedBy(location, wave)))
            .SelectMany(item => item.Rewards)
            .OfType<RewardCard>()
            .Select(bonus => bonus.Card)
            .Distinct();

    /// <summary>The offer of the first item that is due; null while none is.</summary>
    public List<RewardBonus>? CheckBonusesCondition(IReadOnlySet<TypeReward> excludedReward, int count)
    {
        foreach (var item in BonusItems)
            if (!item.IsGetReward && item.CheckCondition())
            {
                var offer = item.GetRewardsRandom(excludedReward, count, Varies ? Rest : _ => 0);
                Offered.UnionWith(offer.Select(bonus => bonus.Id));
                return offer;
            }
        return null;
    }

    /// <summary>Battles since it was last offered, of which more than two count as two.</summary>
    int Rest(RewardBonus bonus) =>
        Offered.Contains(bonus.Id) ? 0
        : offeredLast.Contains(bonus.Id) ? 1
        : 2;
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
    /// Makes the offer, with so many of the pool at most, in the pool's order. Chance removes the others, first those that
    /// have rested least, and of these the ones of whose group there are several.
    /// </summary>
    public List<RewardBonus> GetRewardsRandom(
        IReadOnlySet<TypeReward> excludedReward,
        int count,
        Func<RewardBonus, int> rest
    )
    {
        var rewards = GetRewards();
        rewards.RemoveAll(reward => excludedReward.Contains(reward.TypeReward) || !reward.CheckCondition());
        while (rewards.Count > count)
        {
            var least = rewards.Min(rest);
            var spare = rewards.FindAll(reward => rest(reward) == least);
            if (
                spare.FindAll(reward => rewards.Count(other => other.Group == reward.Group) > 1) is
                { Count: > 0 } doubled
            )
                spare = doubled;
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
