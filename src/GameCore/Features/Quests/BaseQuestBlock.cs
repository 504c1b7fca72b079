/*
 * Keeps the quests of a block: the configured ones by id, the active ones as a list, and an
 * optional chest. Initialize must come first, then ApplyConfig, because Id and the configured
 * quests depend on it, then ParseSaveData, which revives quests from those configurations.
 * ActivateNewQuests adds what may start now. BaseQuestBlock puts a saved state on top that lists
 * completed quests, and by overriding IsQuestCompleted it changes the checks made in the stateless
 * base.
 */
using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Rewards;

namespace Vendral.GameCore.Features.Quests;

/// <summary>A block that remembers which of its quests were completed.</summary>
public abstract class BaseQuestBlock<TState> : BaseQuestStatelessBlock
    where TState : class, IQuestBlockState, new()
{
    const string StateKey = "state";

    protected TState State { get; private set; } = new();

    public override bool IsQuestCompleted(string questId) => State.CompletedQuests.Contains(questId);

    public override bool AddCompletedQuest(IQuest quest)
    {
        if (!QuestConfigs.ContainsKey(quest.Id) || IsQuestCompleted(quest.Id))
            return false;
        State.AddCompletedQuest(quest);
        return true;
    }

    /// <summary>
    /// The base call must run first. It refuses completed quests, so recording the completion
    /// before it would make it return false and the chest would not hear of the quest.
    /// </summary>
    public override bool TakeReward(IQuest quest) => base.TakeReward(quest) && AddCompletedQuest(quest);

    public override void ParseSaveData(JsonNode? node)
    {
        base.ParseSaveData(node);
        // Where the state is missing or cannot be read as TState, the present one stays.
        if ((node as JsonObject)?[StateKey] is { } saved)
            State = SaveJson.Read<TState>(saved) ?? State;
    }

    public override JsonNode GenerateSaveData()
    {
        var data = base.GenerateSaveData();
        // Stored beside the members that the base wrote, so the key must differ from "data" and
        // "chest_state".
        data[StateKey] = SaveJson.Write(State);
        return data;
    }
}

/// <summary>A block of quests with its chest: all that it may offer, and those that the player has now.</summary>
public abstract class BaseQuestStatelessBlock : IQuestBlock
{
    const string ChestKey = "chest_state";
    const string QuestsKey = "data";

    readonly List<IQuest> activeQuests = [];
    IQuestsFactory questsFactory = null!;
    IQuestsActivationVerifier activationVerifier = null!;
    IQuestBlockConfig? config;

    public string SaveKey => Id;
    public string Id => config.Needed().Id;
    public int Order => config.Needed().Order;
    public bool CanUserReset => config.Needed().CanUserReset;
    public IQuestBlockChest? QuestBlockChest { get; protected set; }
    public IReadOnlyList<IQuest> ActiveQuests => activeQuests;
    public virtual bool CanTakeAnyReward => RewardsCount > 0;
    public virtual int RewardsCount => activeQuests.Count(quest => quest.QuestRewardStatus.CanTakeReward());
    /// <summary>
    /// True for an empty list as well, so a block without active quests counts as completed.
    /// </summary>
    public virtual bool AllQuestsCompleted => activeQuests.All(quest => quest.QuestRewardStatus.RewardTaken());

    protected IQuestConfigsFactory QuestConfigsFactory { get; private set; } = null!;
    protected RewardsFeature RewardsFeature { get; private set; } = null!;

    /// <summary>A derived class fills it from its configuration.</summary>
    protected OrderedDictionary<string, IQuestConfig> QuestConfigs { get; } = [];
    /// <summary>
    /// A new list on each read, so quests can be activated while a caller walks through it. A
    /// configuration counts as inactive while no active quest has its id.
    /// </summary>
    protected List<IQuestConfig> InactiveConfigs => [.. QuestConfigs.Values.Where(quest => Find(quest.Id) == null)];

    public virtual void Initialize(
        IQuestConfigsFactory questConfigsFactory,
        IQuestsFactory questsFactory,
        IQuestsActivationVerifier activationVerifier,
        RewardsFeature rewardsFeature
    )
    {
        (QuestConfigsFactory, RewardsFeature) = (questConfigsFactory, rewardsFeature);
        (this.questsFactory, this.activationVerifier) = (questsFactory, activationVerifier);
    }

    /// <summary>
    /// Null keeps the configuration from before. Id, Order and SaveKey need one to have been
    /// applied.
    /// </summary>
    public virtual void ApplyConfig(IQuestBlockConfig? config) => this.config = config ?? this.config;

    public virtual bool IsQuestCompleted(string questId) => false;

    public virtual bool AddCompletedQuest(IQuest quest) => false;

    public virtual bool DeactivateQuest(IQuest quest) => false;

    public virtual bool UpdateProgress<T>(string questId, T progressData)
    {
        // T must match the quest's progress type exactly: DefaultQuest takes PLong, so a call with
        // a plain long finds no match and returns false.
        if (Find(questId) is not IQuestProgress<T> quest)
            return false;
        quest.UpdateProgress(progressData);
        return true;
    }

    public virtual bool TakeReward(IQuest quest)
    {
        if (!QuestConfigs.ContainsKey(quest.Id) || IsQuestCompleted(quest.Id))
            return false;
        // The chest learns of the quest here; the quest's own taken flag is not touched, that is
        // what SetRewardTaken is for.
        QuestBlockChest?.AddCompletedQuest(quest);
        return true;
    }

    public virtual bool ActivateNewQuests()
    {
        var before = activeQuests.Count;
        // The filter runs lazily, so each quest is checked after those before it in the
        // configuration have been activated.
        foreach (var quest in InactiveConfigs.Where(CanActivate))
            Activate(quest);
        return activeQuests.Count > before;
    }

    /// <summary>Quests that the configuration has no more are dropped.</summary>
    public virtual void ParseSaveData(JsonNode? node)
    {
        if ((node as JsonObject)?[QuestsKey] is not JsonObject quests)
            return;
        // Activate appends without looking for duplicates, so this expects a block with no active
        // quests. They end up in the order of the save, not of the configuration.
        foreach (var (id, saved) in quests)
            if (QuestConfigs.TryGetValue(id, out var quest))
                Activate(quest)?.FromJson(saved);
        QuestBlockChest?.ParseSaveData(node[ChestKey]);
    }

    public virtual JsonNode GenerateSaveData()
    {
        JsonObject data = [];
        if (QuestBlockChest != null)
            data[ChestKey] = QuestBlockChest.GenerateSaveData();
        data[QuestsKey] = new JsonObject(activeQuests.Select(quest => KeyValuePair.Create(quest.Id, quest.ToJson())));
        return data;
    }

    protected virtual bool CanActivate(IQuestConfig quest) => activationVerifier.CanActivateQuest(quest);

    /// <summary>Null where the factory makes no quest of it.</summary>
    protected IQuest? Activate(IQuestConfig questConfig)
    {
        var quest = questsFactory.CreateQuest(questConfig);
        if (quest != null)
            activeQuests.Add(quest);
        return quest;
    }

    /// <summary>
    /// The configuration stays, so the quest shows up in InactiveConfigs again and CanActivate must
    /// keep it out if it is not to return.
    /// </summary>
    protected void RemoveActive(string questId) => activeQuests.RemoveAll(quest => quest.Id == questId);

    IQuest? Find(string questId) => activeQuests.Find(quest => quest.Id == questId);
}
