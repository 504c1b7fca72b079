/*
 * Counts a block's keys and settles when its chest can be opened. Completed quests add keys to the
 * shared QuestBlocksKeysState under the block's id, and the chest reads its count back from there;
 * only the taken flag is its own. The two are therefore saved and loaded apart, the flag with the
 * chest and the keys as one dictionary for the blocks together.
 */
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Rewards;

namespace Vendral.GameCore.Features.Quests;

public sealed class QuestBlockChest(
    IQuestChestConfig config,
    RewardSet rewards,
    string blockId,
    QuestBlocksKeysState keys
) : IQuestBlockChest
{
    QuestChestState state = new();

    public string Type => config.Type;
    public PInt KeysAmountToComplete => config.KeysAmountToComplete;
    public PInt StoredKeysCount => keys.GetBlockKeys(blockId) ?? 0;
    public bool RewardAchieved => StoredKeysCount >= KeysAmountToComplete;
    public RewardSet Rewards => rewards;
    public bool RewardTaken => state.RewardTaken;

    public void AddCompletedQuest(IQuest quest) => keys.AddKeys(blockId, quest.KeysAmount);

    public void SetRewardTaken()
    {
        // A chest that resets pays with its keys and leaves the flag alone, so 12 stored with 10
        // needed leaves 2 towards the next. The other kind keeps its keys, and the flag is what
        // stops a second taking.
        if (config.ResetAfterComplete)
            keys.RemoveKeys(blockId, KeysAmountToComplete);
        else
            state.RewardTaken = true;
    }

    public void ParseSaveData(JsonNode? node) => state = SaveJson.Read<QuestChestState>(node) ?? state;

    public JsonNode? GenerateSaveData() => SaveJson.Write(state);
}

public sealed class QuestChestState
{
    [JsonPropertyName("reward_taken")]
    public bool RewardTaken { get; set; }
}

/// <summary>Keys belong to a block's id, so they outlast its renewal and its reset.</summary>
public sealed class QuestBlocksKeysState
{
    Dictionary<string, PInt> idToKeysDictionary = [];

    public PInt? GetBlockKeys(string blockId) =>
        idToKeysDictionary.TryGetValue(blockId, out var count) ? count : (PInt?)null;

    public void AddKeys(string blockId, PInt count) =>
        idToKeysDictionary[blockId] = idToKeysDictionary.GetValueOrDefault(blockId) + count;

    public void RemoveKeys(string blockId, PInt count) =>
        idToKeysDictionary[blockId] = GetBlockKeys(blockId) is { } stored ? stored - count : 0;

    public void ResetKeys(string blockId) => idToKeysDictionary[blockId] = 0;

    public JsonNode? GenerateSaveData() => SaveJson.Write(idToKeysDictionary);

    /// <summary>
    /// Replaces the whole dictionary, so keys added before loading are lost; where nothing is read
    /// it starts empty.
    /// </summary>
    public void ParseSaveData(JsonNode? node) =>
        idToKeysDictionary = SaveJson.Read<Dictionary<string, PInt>>(node) ?? [];
}
