using System.Text.Json.Nodes;

namespace Vendral.GameCore.Features.Rewards;

/// <summary>Something that the game can give. The framework only carries it and finds its view.</summary>
public interface IReward
{
    /// <summary>Chooses the view.</summary>
    string Type { get; }
}

public interface IRewardWithAmount : IReward
{
    double Amount { get; }
    double Multiplier { get; }
}

public interface IRewardWithId : IReward
{
    /// <summary>Which of its view's icons shows it.</summary>
    int Id { get; }
}

public interface IRewardsFactory
{
    /// <summary>Null for what the game does not know as a reward.</summary>
    IReward? CreateReward(JsonNode node);
}

public interface IRewardsAdapter
{
    /// <summary>The game saves the goods at the end of the frame, together with whatever marks them as taken.</summary>
    void TakeRewards(RewardSet rewardSet);
}

/// <summary>Rewards that are given together.</summary>
public sealed record RewardSet(IReadOnlyList<IReward> Rewards, RewardContext Context);

/// <summary>Where rewards come from.</summary>
public sealed record RewardContext(string Context)
{
    public static readonly RewardContext AppUpdateContext = new("AppUpdateFeature");
    public static readonly RewardContext QuestContext = new("Quest");
    public static readonly RewardContext QuestsChestContext = new("QuestsChest");

    public override string ToString() => Context;
}
