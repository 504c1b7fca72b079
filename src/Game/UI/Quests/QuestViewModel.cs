using R3;
using Vendral.Game.Data;
using Vendral.Game.Quests;
using Vendral.Game.UI.Battle.Rewards;
using Vendral.Game.UI.Shared;

namespace Vendral.Game.UI.Quests;

/// <summary>What a row shows of a quest in its present phase.</summary>
public sealed class QuestViewModel(Quest quest)
{
    readonly RewardsConfig views = EventsConfig.Current.RewardsConfig;
    readonly List<IRewardItem> spawnedRewards = [];

    public Quest Quest => quest;

    /// <summary>Its progress has moved, or begins again.</summary>
    public Observable<Quest> OnChanged => quest.OnUpdateProgress.Merge(quest.OnFailPhase);

    public string GetDescription() => quest.Task.GetDescription();

    public float GetProgress() => Math.Clamp(quest.Task.GetProgress, 0, 1);

    public string GetProgressText() => quest.Task.GetProgressText;

    /// <summary>What the next take gives, without the additional reward.</summary>
    public IReadOnlyList<BaseReward> GetRewards() =>
        quest.GetRewards(quest.IsAvailableTakeRewards ? quest.GetLastPhase.Value.Level : quest.Task.Level);

    /// <summary>Puts a view of each of them below a parent, in place of those that it had lent before.</summary>
    public void ShowRewards(Node parent)
    {
        ReleaseRewards();
        foreach (var look in GetRewards().Select(RewardLook.Of))
            if (views.GetInstance(RewardsConfig.RewardType.Currency, parent) is { } item)
            {
                item.Init(look.Icon ?? look.Card?.Description.PortraitAsset, look.Amount);
                spawnedRewards.Add(item);
            }
    }

    public void ReleaseRewards()
    {
        foreach (var item in spawnedRewards)
            views.Release(item);
        spawnedRewards.Clear();
    }
}
