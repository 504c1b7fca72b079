using R3;
using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Quests;
using Vendral.GameCore.Features.Rewards;
using static Vendral.GameCore.Features.Quests.DefaultQuestsConfigsFactory;

namespace Vendral.Game.Seasonal;

/// <summary>The game's side of the framework's quest blocks: their quests count wins and the gold of battles.</summary>
public sealed class Programme : IGameQuestsModule
{
    Programme(QuestsFeature quests)
    {
        var parameters = VNGC.Features.LoadParams<DefaultQuestsFeatureParams>(QuestsFeatureConfig.ParamsFileName);
        FeatureParams = parameters;
        QuestBlockConfigs = quests.QuestConfigsFactory.CreateBlockConfigs(parameters.QuestBlocks) ?? [];
    }

    public IQuestsFeatureParams FeatureParams { get; }
    public IQuestsServiceCollection? ServiceCollection => null;
    public IReadOnlyList<IQuestBlockConfig> QuestBlockConfigs { get; }

    /// <summary>Before the game connects, to those features that are switched on.</summary>
    public static void HandOver(IFeatureStorage features)
    {
        var rewards = new FeatureRewards();
        features.Rewards()?.InitializeServices(rewards, rewards);
        if (features.Quests() is { } quests)
            quests.InitializeServices(new Programme(quests));
    }

    /// <summary>Saves a pack that has begun anew, so that a restart does not draw it again, and lets the stamp be heard.</summary>
    public static void Follow(QuestsFeature quests, LiveState state)
    {
        quests.OnCheckTimerUpdated.Subscribe(_ => state.ForceSave());
        quests.OnQuestRewardTaken.Subscribe(_ => Feedback.Play(SfxKeys.stamp));
    }

    /// <summary>Whoever calls saves the battle's result in the same frame.</summary>
    public static void CountWin(long gold)
    {
        if (VNGC.Features.Quests() is not { } quests)
            return;
        foreach (var quest in quests.QuestsBlocks.SelectMany(block => block.ActiveQuests))
        {
            PLong progress = quest.Type switch
            {
                QuestKeys.WaveKey => 1,
                QuestKeys.GoldKey => gold,
                _ => 0,
            };
            if (progress > 0)
                quests.UpdateQuest(quest.Id, progress);
        }
    }

    /// <summary>A chest opens at once, so it needs no place.</summary>
    public bool CanTakeChestReward(IQuestBlockChest chest) => true;

    public string GetQuestLocalization(IQuest quest) =>
        VNGC.Localization.Get($"PROGRAMME_QUEST_{quest.Type.ToUpperInvariant()}", (long)quest.ProgressCount);

    public void GoToRequest(IQuest quest) => EventRoutes.WhenPageHasClosed(EventRoutes.OpenArena);
}
