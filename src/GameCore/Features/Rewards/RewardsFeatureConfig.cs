using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Rewards;

public sealed class RewardsFeatureConfig : AlwaysOnFeatureConfig
{
    public RewardsCollections RewardsCollections { get; init; } = new();

    public override Feature CreateFeature(IAppEvents appEvents) => new RewardsFeature(this);
}

public sealed class RewardsCollections
{
    public List<RewardCollection> RewardCollections { get; init; } = [];
}

/// <summary>The views of one type of reward.</summary>
public sealed class RewardCollection
{
    public string RewardType { get; init; } = "";

    /// <summary>For who asks for no size.</summary>
    public RewardPrefabConfig? DefaultRewardConfig { get; init; }

    /// <summary>One for each size.</summary>
    public List<RewardPrefabConfig> RewardPrefabConfig { get; init; } = [];
}

public sealed class RewardPrefabConfig
{
    /// <summary>The size, such as "small".</summary>
    public string PrefabType { get; init; } = "";

    /// <summary>A template with a <see cref="BaseRewardController"/> at its root.</summary>
    public string Prefab { get; init; } = "";
    public bool EnableQuestionButton { get; init; }
    public bool EnableDecorations { get; init; }
}
