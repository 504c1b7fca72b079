using Vendral.Game.Battle.Components;
using Vendral.Game.Blueprints;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Bonuses;

/// <summary>When a battle offers a choice of bonuses, and of which. Without items it never does.</summary>
public sealed class BonusConfig : BaseConfig
{
    /// <summary>So many battles are remembered, which is far more than it takes until all bonuses have come.</summary>
    const int Memory = 12;

    /// <summary>
    /// Each offer has of each group what has rested longest, and its bonuses do not come together again for many battles.
    /// </summary>
    public bool Varies { get; init; }
    public BonusItem[] BonusItems { get; init; } = [];

    /// <summary>By battles, of which this one is the last; the ids of each offer with spaces between them.</summary>
    static List<List<string>> Past => DI.Need<GameState>().ActivitiesState.Storyline.Encores;

    public void InitBonuses()
    {
        Past.RemoveAll(battle => battle.Count == 0);
        Past.RemoveRange(0, Math.Max(0, Past.Count - Memory));
        Past.Add([]);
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
        if (Array.Find(BonusItems, item => !item.IsGetReward && item.CheckCondition()) is not { } due)
            return null;
        // for three that have not come together it looks back less far each time
        var span = Varies ? Memory : 0;
        var offer = Draw();
        while (span > BonusItem.FullRest && Past.Exists(battle => battle.Contains(Name(offer))))
        {
            span--;
            offer = Draw();
        }
        Past[^1].Add(Name(offer));
        return offer;

        List<RewardBonus> Draw() => due.GetRewardsRandom(excludedReward, count, bonus => Math.Min(span, Rest(bonus)));
    }

    static string Name(List<RewardBonus> offer) => string.Join(' ', offer.Select(bonus => bonus.Id));

    /// <summary>Battles since it was last offered.</summary>
    static int Rest(RewardBonus bonus) =>
        Past.Count - 1 - Past.FindLastIndex(battle => battle.Exists(offer => offer.Split(' ').Contains(bonus.Id)));
}

/// <summary>One offer. It is made once a battle, as soon as all its conditions hold.</summary>
public sealed class BonusItem : ScriptableEntity
{
    /// <summary>Whoever has rested for so many battles may come rather than a second one of a group.</summary>
    public const int FullRest = 2;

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
    /// this battle and the last one, then those of whose group there are several, and of these the ones that have rested
    /// least.
    /// </summary>
    /// <param name="rest">Battles since it was last offered.</param>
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
            var spare = Least(rewards, reward => Math.Min(rest(reward), FullRest));
            var doubled = spare.FindAll(reward => rewards.Count(other => other.Group == reward.Group) > 1);
            spare = Least(doubled.Count > 0 ? doubled : spare, rest);
            rewards.Remove(spare[BattleRandom.Rng.Range(0, spare.Count)]);
        }
        return rewards;

        static List<RewardBonus> Least(List<RewardBonus> rewards, Func<RewardBonus, int> order) =>
            [.. rewards.GroupBy(order).MinBy(equals => equals.Key)!];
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
