using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Rewards;

namespace Vendral.GameCore.Features.Quests;

public interface IQuest
{
    /// <summary>No other quest has it, in whatever block.</summary>
    string Id { get; }

    /// <summary>What it counts.</summary>
    string Type { get; }

    /// <summary>The picture on its row.</summary>
    string ChestType { get; }

    /// <summary>What it earns towards the chest of its block.</summary>
    PInt KeysAmount { get; }

    /// <summary>Goes on growing past the maximum.</summary>
    double ProgressValue { get; }
    double MaxProgressValue { get; }

    /// <summary>1 and more when it is done; 0 for a quest that needs nothing.</summary>
    double ProgressShare => MaxProgressValue > 0 ? ProgressValue / MaxProgressValue : 0;
    bool CanShowProgress { get; }

    /// <summary>The number that its text names.</summary>
    double ProgressCount { get; }
    bool DisableGotoButton { get; }
    QuestRewardStatus QuestRewardStatus { get; }
    RewardSet Rewards { get; }

    void SetRewardTaken();

    void FromJson(JsonNode? node);

    JsonNode? ToJson();
}

/// <summary>A quest that moves by progress of this type.</summary>
public interface IQuestProgress<in TProgressData>
{
    void UpdateProgress(TProgressData progressData);
}

public interface IQuestConfig
{
    string Id { get; }

    /// <summary>The quest that has to be completed first; empty for none.</summary>
    string PreviousId { get; }
    string Type { get; }
    string ChestType { get; }
    PInt KeysAmount { get; }

    /// <summary>0 stands for the progress that is needed.</summary>
    double ProgressCount { get; }
    bool DisableGotoButton { get; }

    /// <summary>Its weight where quests are drawn.</summary>
    float Probability { get; }
    JsonNode? Rewards { get; }
}

public enum QuestRewardStatus
{
    NotEnoughProgress,
    CanTake,
    Taken,
}

public static class QuestStateEnumExtension
{
    public static bool RewardTaken(this QuestRewardStatus status) => status == QuestRewardStatus.Taken;

    public static bool RewardNotAchieved(this QuestRewardStatus status) =>
        status == QuestRewardStatus.NotEnoughProgress;

    public static bool CanTakeReward(this QuestRewardStatus status) => status == QuestRewardStatus.CanTake;
}
