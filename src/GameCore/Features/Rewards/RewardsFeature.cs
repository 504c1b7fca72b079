using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Rewards;

/// <summary>Lets other features read, show and grant rewards without knowing any kind of them.</summary>
public sealed class RewardsFeature(RewardsFeatureConfig config)
    : Feature(FeatureDependencyType.Rewards, "Rewards Feature")
{
    public const string SmallView = "small";

    IRewardsAdapter? rewardsAdapter;
    IRewardsFactory? rewardsFactory;

    public override FeatureDependencyType[] DependencyMask => [FeatureDependencyType.TRZAFiles];

    /// <summary>Before the game connects, which is when other features read their rewards.</summary>
    public void InitializeServices(IRewardsAdapter rewardsAdapter, IRewardsFactory rewardsFactory) =>
        (this.rewardsAdapter, this.rewardsFactory) = (rewardsAdapter, rewardsFactory);

    /// <param name="node">An array of rewards, or an object whose values they are.</param>
    public RewardSet GenerateRewardsFromJson(JsonNode? node, RewardContext context)
    {
        if (rewardsFactory == null)
            Logger.Error(LogTag, $"The game has given no factory for the rewards of '{context}'.");
        List<IReward> rewards = [.. node.Items().Select(item => rewardsFactory?.CreateReward(item)).OfType<IReward>()];
        Logger.Log(LogTag, $"Created '{rewards.Count}' rewards for '{context}'");
        return new(rewards, context);
    }

    public void TakeRewards(RewardSet rewardSet) => rewardsAdapter.Needed().TakeRewards(rewardSet);

    /// <summary>Null where the reward has no view. Only the first collection of its type counts.</summary>
    public RewardPrefabConfig? GetRewardPrefabConfig(IReward reward, string? viewSize)
    {
        if (config.RewardsCollections.RewardCollections.Find(c => c.RewardType == reward.Type) is not { } collection)
        {
            Logger.Error(LogTag, $"Prefab '{reward.Type}' not found!");
            return null;
        }
        if (string.IsNullOrEmpty(viewSize))
            return collection.DefaultRewardConfig;
        var view = collection.RewardPrefabConfig.Find(view => view.PrefabType == viewSize);
        if (view == null)
            Logger.Error(LogTag, $"Prefab with prefabType:'{viewSize}' not found!");
        return view;
    }

    /// <summary>Null where the reward has no view of this size.</summary>
    public BaseRewardController? CreateView(IReward reward, string? viewSize, Node parent)
    {
        if (GetRewardPrefabConfig(reward, viewSize) is not { } look)
            return null;
        var view = Templates.Build<BaseRewardController>(look.Prefab, parent);
        view.SetReward(reward, look);
        return view;
    }
}

public static class RewardsFeatureExtensions
{
    public static RewardsFeature? Rewards(this IFeatureStorage storage) => storage.GetFeature<RewardsFeature>();
}
