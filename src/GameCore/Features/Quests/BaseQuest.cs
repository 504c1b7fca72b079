/*
 * Ties a quest's configuration, saved state and rewards into one object that a block can hold,
 * advance and save. BaseQuest forwards the configuration, derives the status from progress and the
 * taken flag, and moves the state to and from JSON. A derived class decides how progress is
 * counted; DefaultQuest adds reported amounts to a number in its state. FromJson replaces the
 * whole state, so progress reported before loading is lost.
 */
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Rewards;

namespace Vendral.GameCore.Features.Quests;

/// <summary>Joins what a quest is, how far it has come and what it pays.</summary>
public abstract class BaseQuest<TState, TConfig, TProgressData>(TConfig config, RewardSet rewards)
    : IQuest,
        IQuestProgress<TProgressData>
    where TState : BaseQuestState, new()
    where TConfig : IQuestConfig
{
    public string Id => config.Id;
    public string Type => config.Type;
    public string ChestType => config.ChestType;
    public PInt KeysAmount => config.KeysAmount;
    public bool DisableGotoButton => config.DisableGotoButton;
    public RewardSet Rewards => rewards;
    public abstract double ProgressValue { get; }
    public abstract double MaxProgressValue { get; }
    public bool CanShowProgress => MaxProgressValue > 1;
    /// <summary>
    /// The configured count wins unless it is 0: a maximum of 100 with an override of 5 gives 5,
    /// without one 100. The status below still compares with MaxProgressValue.
    /// </summary>
    public double ProgressCount => config.ProgressCount != 0 ? config.ProgressCount : MaxProgressValue;

    /// <summary>
    /// Taken is tested first, since a quest whose reward was taken still has full progress and
    /// would otherwise be claimable again. A maximum of 0 is reached with no progress at all.
    /// </summary>
    public QuestRewardStatus QuestRewardStatus =>
        RewardTaken ? QuestRewardStatus.Taken
        : ProgressValue >= MaxProgressValue ? QuestRewardStatus.CanTake
        : QuestRewardStatus.NotEnoughProgress;

    protected TConfig Config => config;
    protected TState State { get; private set; } = new();
    protected abstract bool RewardTaken { get; }

    public abstract void SetRewardTaken();

    public abstract void UpdateProgress(TProgressData progressData);

    /// <summary>
    /// A node that yields no state gives a fresh one, so State is not null after loading.
    /// </summary>
    public void FromJson(JsonNode? node) => State = SaveJson.Read<TState>(node) ?? new();

    public JsonNode? ToJson() => SaveJson.Write(State);
}

public abstract class BaseQuestState;

/// <summary>Adds up the amounts that the game reports.</summary>
public sealed class DefaultQuest(DefaultQuestConfig config, RewardSet rewards)
    : BaseQuest<DefaultQuestState, DefaultQuestConfig, PLong>(config, rewards)
{
    public override double ProgressValue => State.ProgressValue.Value;
    public override double MaxProgressValue => Config.MaxProgressValue;

    protected override bool RewardTaken => State.RewardTaken;

    public override void SetRewardTaken() => State.RewardTaken = true;

    /// <summary>
    /// The sum is not capped: 8 plus 5 towards 10 is kept as 13, which still counts as reached.
    /// </summary>
    public override void UpdateProgress(PLong amount) => State.ProgressValue += amount;
}

public sealed class DefaultQuestState : BaseQuestState
{
    /// <summary>
    /// The name is a key in the save; changing it would lose the progress players have stored.
    /// </summary>
    [JsonPropertyName("progress_value")]
    public PLong ProgressValue { get; set; }

    [JsonPropertyName("reward_taken")]
    public bool RewardTaken { get; set; }
}
