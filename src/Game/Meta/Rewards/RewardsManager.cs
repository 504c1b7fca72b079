using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Rewards;

/// <summary>Knows what each kind of reward does; <see cref="Granter"/> is the way to it. Found in the root "core".</summary>
public sealed class RewardsManager
{
    readonly Dictionary<RewardType, IBaseTakeReward> takeRewards;
    readonly Goods goods = new();

    /// <summary>Comes after all who keep what players receive.</summary>
    public RewardsManager(GameState state)
    {
        var currency = new CurrencyTakeReward();
        takeRewards = new()
        {
            [RewardType.Chest] = new ChestTakeReward(),
            [RewardType.Currency] = currency,
            [RewardType.Keys] = currency,
            [RewardType.SoftCurrency] = new SoftCurrencyTakeReward(),
            [RewardType.Hero] = new HeroTakeReward(),
            [RewardType.Building] = new BuildingTakeReward(state.HubState),
            [RewardType.RandomCard] = new RandomCardTakeReward(state.HeroesState),
            [RewardType.PropertiesUpgrade] = new PropertiesUpgradeTakeReward(),
            [RewardType.CategoryUpgrade] = new CategoryUpgradeTakeReward(),
            [RewardType.BattleSpeed] = new BattleSpeedTakeReward(state.MetaState.BattleSpeedInfo, state.ShopState),
            [RewardType.BattlePassExperience] = new BattlePassExperienceTakeReward(),
        };
        DI.Add(this, "core");
        DebugUtils.Log(nameof(RewardsManager), "Initialized");
    }

    /// <summary>Null where the reward itself tells all.</summary>
    public IBaseTakeResult? TakeReward(BaseReward reward) => Find(reward)?.TakeReward(reward);

    /// <summary>False when it would give the player nothing.</summary>
    public bool CheckCanTakeReward(BaseReward reward) => Find(reward)?.CheckCanTakeReward(reward) ?? false;

    IBaseTakeReward? Find(BaseReward reward)
    {
        if (!goods.Exists(reward))
            return null;
        if (takeRewards.TryGetValue(reward.RewardType, out var take))
            return take;
        DebugUtils.Error(nameof(RewardsManager), $"Nobody grants rewards of the kind {reward.RewardType}.");
        return null;
    }
}

/// <summary>Grants one kind of rewards.</summary>
public interface IBaseTakeReward
{
    IBaseTakeResult? TakeReward(BaseReward reward);

    bool CheckCanTakeReward(BaseReward reward);
}
