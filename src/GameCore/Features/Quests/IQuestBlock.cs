using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Rewards;

namespace Vendral.GameCore.Features.Quests;

/// <summary>A named group of quests. When it runs out or is reset, a new object takes its place.</summary>
public interface IQuestBlock
{
    IQuestBlockChest? QuestBlockChest { get; }
    IReadOnlyList<IQuest> ActiveQuests { get; }
    string SaveKey { get; }
    string Id { get; }
    int Order { get; }
    bool CanUserReset { get; }
    bool CanTakeAnyReward { get; }

    /// <summary>How many of its quests wait to be taken.</summary>
    int RewardsCount { get; }
    bool AllQuestsCompleted { get; }

    void Initialize(
        IQuestConfigsFactory questConfigsFactory,
        IQuestsFactory questsFactory,
        IQuestsActivationVerifier activationVerifier,
        RewardsFeature rewardsFeature
    );

    /// <summary>Completed means that its reward was taken.</summary>
    bool IsQuestCompleted(string questId);

    /// <summary>False unless the quest is active here and counts progress of this type.</summary>
    bool UpdateProgress<T>(string questId, T progressData);

    /// <summary>Notes the quest and its keys, once. Granting is for the caller.</summary>
    bool TakeReward(IQuest quest);

    bool AddCompletedQuest(IQuest quest);

    bool DeactivateQuest(IQuest quest);

    bool ActivateNewQuests();

    void ApplyConfig(IQuestBlockConfig? config);

    void ParseSaveData(JsonNode? node);

    JsonNode GenerateSaveData();
}

public interface IQuestBlockConfig
{
    string Id { get; }
    bool CanUserReset { get; }
    int Order { get; }
}

public interface IQuestBlockState
{
    IReadOnlyList<string> CompletedQuests { get; }
    bool QuestsActivated { get; }

    void AddCompletedQuest(IQuest quest);
}

/// <summary>A block that runs out. Its times are seconds of play time.</summary>
public interface IQuestTimeBlock
{
    long TimeDuration { get; }
    long StartTime { get; }

    void SetStartTime(long startTime);
}

/// <summary>Opens for the keys that the quests of its block earn.</summary>
public interface IQuestBlockChest
{
    /// <summary>Its picture.</summary>
    string Type { get; }
    PInt KeysAmountToComplete { get; }
    PInt StoredKeysCount { get; }
    bool RewardAchieved { get; }
    RewardSet Rewards { get; }
    bool RewardTaken { get; }

    void AddCompletedQuest(IQuest quest);

    void SetRewardTaken();

    void ParseSaveData(JsonNode? node);

    JsonNode? GenerateSaveData();
}

public interface IQuestChestConfig
{
    string Type { get; }

    /// <summary>It takes its keys and can be earned again; else it opens once in the life of its block.</summary>
    bool ResetAfterComplete { get; }
    PInt KeysAmountToComplete { get; }
    JsonNode? Rewards { get; }
}
