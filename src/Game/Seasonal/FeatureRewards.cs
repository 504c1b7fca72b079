using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Rewards;

namespace Vendral.Game.Seasonal;

/// <summary>
/// Lends the framework the game's currencies and chests as rewards. It is there before the managers, and so looks for
/// them only when it is asked for an amount or to pay.
/// </summary>
public sealed class FeatureRewards : IRewardsFactory, IRewardsAdapter
{
    public IReward? CreateReward(JsonNode node) => Granter.Read(node) is [var reward] ? Wrap(reward) : null;

    public void TakeRewards(RewardSet rewardSet) =>
        DI.Need<Granter>()
            .Grant(RewardCause.Programme, rewardSet.Rewards.Cast<FeatureReward>().Select(reward => reward.Goods));

    /// <summary>Null for what the framework's screens have no view of, or only a newer version of the game has.</summary>
    static IReward? Wrap(BaseReward? reward) =>
        reward switch
        {
            CurrencyReward money when !Enum.IsDefined(money.Currency) => null,
            SoftCurrencyReward gold when !Enum.IsDefined(gold.HardCoefficient) => null,
            CurrencyReward money => new FeatureCurrency(money, money.Currency, () => money.Amount),
            SoftCurrencyReward gold => new FeatureCurrency(gold, CurrencyType.Soft, () => GoldOf(gold)),
            ChestReward chest => new FeatureChest(chest),
            _ => null,
        };

    static double GoldOf(SoftCurrencyReward gold) =>
        DI.Need<MetaCurrencyManager>().GetSoftValueByHard(gold.HardCoefficient, gold.Amount, -1);
}

public abstract class FeatureReward(BaseReward goods, string type) : IReward
{
    public BaseReward Goods => goods;
    public string Type => type;
}

/// <param name="amount">Gold grows with the acts that are won.</param>
public sealed class FeatureCurrency(BaseReward goods, CurrencyType currency, Func<double> amount)
    : FeatureReward(goods, "currency"),
        IRewardWithAmount
{
    public CurrencyType Currency => currency;
    public double Amount => amount();
    public double Multiplier => 1;
}

public sealed class FeatureChest(ChestReward chest) : FeatureReward(chest, "chest"), IRewardWithId
{
    public int Id { get; } = chest.Tier - 1;
}
