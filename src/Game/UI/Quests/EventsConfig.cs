using Vendral.Game.UI.Battle.Rewards;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.UI.Quests;

/// <summary>How quests are shown.</summary>
public sealed class EventsConfig : BaseConfig
{
    public static EventsConfig Current => DI.Need<IConfigsProvider>().GetConfig<EventsConfig>().Needed();

    public RewardsConfig RewardsConfig { get; init; } = new();
}

/// <summary>Lends the views of the rewards in the quests' rows.</summary>
public sealed class RewardsConfig : RewardViewFamily<RewardsConfig.RewardType, QuestRewardViewConfig>
{
    public enum RewardType
    {
        Currency = 0,
    }
}

public sealed class QuestRewardViewConfig : RewardViewEntry<RewardsConfig.RewardType>;
