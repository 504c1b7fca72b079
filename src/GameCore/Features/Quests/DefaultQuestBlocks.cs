/*
 * Builds blocks from JSON and gives each kind its own rule for which quests are listed.
 * ApplyConfig passes the block's data to Read, which makes the chest and collects the quest
 * configurations. The main block drops a quest once its reward is taken, while the event block
 * keeps it. The time block draws a limited number at random and records in its saved state that it
 * has done so. When one time block takes the place of another, Replace has to be called before
 * ActivateNewQuests to have any effect.
 */
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Rewards;
using static Vendral.GameCore.Features.Quests.DefaultQuestsConfigKeys;

namespace Vendral.GameCore.Features.Quests;

/// <summary>A block that reads its chest and quests from a <see cref="DefaultQuestBlockConfig"/>.</summary>
public abstract class DefaultQuestBlock<TState>(QuestBlocksKeysState keys) : BaseQuestBlock<TState>
    where TState : DefaultQuestBlockState, new()
{
    public sealed override void ApplyConfig(IQuestBlockConfig? config)
    {
        // Must precede Read, which uses Id in its messages and for the chest, and Id comes from
        // the stored configuration.
        base.ApplyConfig(config);
        if (config is DefaultQuestBlockConfig { Data: var data })
            Read(data);
    }

    protected virtual void Read(JsonObject data)
    {
        if (data[ChestKey] is JsonObject json)
            QuestBlockChest = Entries.Read($"The chest of {Id}", () => CreateChest(json));
        foreach (var item in data[QuestsKey].Items())
            if (
                Entries.Read($"A quest of {Id}", () => QuestConfigsFactory.CreateQuest(item.ToJsonString())) is
                { } quest
            )
                if (!QuestConfigs.TryAdd(quest.Id, quest))
                    Logger.Error(Id, $"The quest \"{quest.Id}\" stands twice; the first one counts.");
    }

    QuestBlockChest CreateChest(JsonObject json)
    {
        var chest = RemoteParameters.Read<DefaultChestConfig>(json);
        var rewards = RewardsFeature.GenerateRewardsFromJson(chest.Rewards, RewardContext.QuestsChestContext);
        return new(chest, rewards, Id, keys);
    }
}

/// <summary>A chain, of which only what is still to be done or taken is listed.</summary>
public sealed class DefaultMainQuestBlock(QuestBlocksKeysState keys) : DefaultQuestBlock<DefaultQuestBlockState>(keys)
{
    public override bool TakeReward(IQuest quest)
    {
        if (!base.TakeReward(quest))
            return false;
        RemoveActive(quest.Id);
        return true;
    }

    /// <summary>
    /// A taken quest has left the active list and so counts as inactive again; this check keeps it
    /// from coming back.
    /// </summary>
    protected override bool CanActivate(IQuestConfig quest) => !IsQuestCompleted(quest.Id) && base.CanActivate(quest);
}

/// <summary>A chain whose quests stay listed when they are taken.</summary>
public sealed class DefaultEventQuestBlock(QuestBlocksKeysState keys) : DefaultQuestBlock<DefaultQuestBlockState>(keys);

/// <summary>A pack for a day or a week, which draws its quests once.</summary>
public sealed class DefaultTimeQuestBlock(QuestBlocksKeysState keys)
    : DefaultQuestBlock<DefaultTimeQuestBlockState>(keys),
        IQuestTimeBlock
{
    int randomQuestsCount;

    /// <summary>Whoever pays for new quests gets back old ones only where the others do not suffice.</summary>
    bool resetBringsOthers;
    /// <summary>
    /// Not part of the save; it matters just for the next draw.
    /// </summary>
    IReadOnlyList<IQuest> replaced = [];

    public long TimeDuration { get; private set; }
    public long StartTime => State.StartTime;

    public void SetStartTime(long startTime) => State.StartTime = startTime;

    /// <summary>The player has paid for this block in place of that one.</summary>
    public void Replace(IQuestBlock old) => replaced = resetBringsOthers ? old.ActiveQuests : [];

    public override bool ActivateNewQuests()
    {
        // The flag is saved with the state, so loading a block does not draw again. The answer is
        // true here although nothing was added.
        if (State.QuestsActivated)
            return true;
        var before = ActiveQuests.Count;
        // Restored quests count towards the total: with 10 configured, 3 wanted and 1 active
        // already, 2 are drawn.
        var count = Math.Min(QuestConfigs.Count, randomQuestsCount) - before;
        if (count < 1)
            return false;
        for (var candidates = InactiveConfigs; count > 0; count--)
        {
            // With 5 candidates of which 3 were in the old block, the first two draws take the 2
            // others. A third finds none left and falls back on the remaining candidates.
            var others = candidates.FindAll(quest => replaced.All(old => old.Id != quest.Id));
            var pick = RandomUtils
                .GetRandomItem(others.Count > 0 ? others : candidates, quest => quest.Probability)
                .Needed();
            // An activated quest leaves the candidates, so that it cannot be drawn twice.
            if (Activate(pick) != null)
                candidates.Remove(pick);
        }
        State.QuestsActivated = true;
        return ActiveQuests.Count > before;
    }

    protected override void Read(JsonObject data)
    {
        // The base fills QuestConfigs; the members read below just set how the block draws and how
        // long it lasts.
        base.Read(data);
        randomQuestsCount = data[RandomQuestsCount].GetIntOrDefault();
        resetBringsOthers = data.Bool(ResetBringsOthers);
        TimeDuration = data[DefaultQuestsConfigKeys.TimeDuration].GetLongOrDefault();
    }
}

public class DefaultQuestBlockState : IQuestBlockState
{
    [JsonPropertyName("quests_activated")]
    public bool QuestsActivated { get; set; }

    [JsonPropertyName("completed_quests")]
    public IReadOnlyList<string> CompletedQuests { get; set; } = [];

    /// <summary>
    /// Adds without looking for duplicates; the block's AddCompletedQuest has checked that before.
    /// </summary>
    public void AddCompletedQuest(IQuest quest) => CompletedQuests = [.. CompletedQuests, quest.Id];
}

public sealed class DefaultTimeQuestBlockState : DefaultQuestBlockState
{
    [JsonPropertyName("start_time")]
    public long StartTime { get; set; }
}
