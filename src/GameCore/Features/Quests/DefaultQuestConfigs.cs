/*
 * Holds the parameters of quests, blocks and chests as plain data, with the JSON names used to
 * read them. A block keeps its JSON unread in Data, and DefaultQuestBlock takes chest and quests
 * out of it later, when the configuration is applied. The keys below are shared by the code that
 * creates the blocks and the code that reads them.
 */
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Quests;

/// <summary>The file of parameters.</summary>
public sealed class DefaultQuestsFeatureParams : IQuestsFeatureParams
{
    public PDouble ResetPrice { get; init; }

    /// <summary>By id, for the game's module to hand to <see cref="IQuestConfigsFactory.CreateBlockConfigs"/>.</summary>
    [JsonPropertyName(DefaultQuestsConfigKeys.QuestBlocksKey)]
    public JsonObject? QuestBlocks { get; init; }
}

public sealed record DefaultQuestBlockConfig(string Id, int Order, bool CanUserReset, JsonObject Data)
    : IQuestBlockConfig;

public sealed class DefaultQuestConfig : IQuestConfig
{
    public string Id { get; init; } = "";
    /// <summary>
    /// Empty for a quest that waits for no other; otherwise the id of the one that must be
    /// completed first.
    /// </summary>
    public string PreviousId { get; init; } = "";
    public string Type { get; init; } = "";
    public string ChestType { get; init; } = "";
    public PInt KeysAmount { get; init; }
    /// <summary>
    /// The weight of this quest in the random draw of a time block; other blocks do not read it.
    /// </summary>
    public float Probability { get; init; }
    public JsonNode? Rewards { get; init; }
    /// <summary>
    /// Left at 0, the quest can be claimed without any progress.
    /// </summary>
    public double MaxProgressValue { get; init; }

    [JsonPropertyName("progress_override")]
    public double ProgressCount { get; init; }

    [JsonPropertyName("disable_goto")]
    public bool DisableGotoButton { get; init; }
}

public sealed class DefaultChestConfig : IQuestChestConfig
{
    public string Type { get; init; } = "";
    public JsonNode? Rewards { get; init; }
    public bool ResetAfterComplete { get; init; } = true;
    public PInt KeysAmountToComplete { get; init; } = 1;
}

public static class DefaultQuestsConfigKeys
{
    public const string QuestBlocksKey = "quest_blocks";

    // members of a block
    public const string OrderKey = "order";
    public const string CanUserResetKey = "can_user_reset";
    public const string RandomQuestsCount = "random_quests_count";
    public const string ResetBringsOthers = "reset_brings_others";
    public const string TimeDuration = "time_duration";
    public const string ChestKey = "chest";
    public const string QuestsKey = "quests";

    // ids of blocks
    public const string MainQuestsKey = "main_quests";
    /// <summary>
    /// An id selects the class of the block in CreateBlock and is also its save key, so changing
    /// one cuts players off from their saved block.
    /// </summary>
    public const string EventQuestsKey = "event_quests";
    public const string DailyBlockSaveKey = "daily_pack";
    public const string WeeklyBlockSaveKey = "week_pack";
}
