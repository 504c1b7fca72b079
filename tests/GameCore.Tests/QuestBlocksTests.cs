using System.Text.Json.Nodes;
using Vendral.GameCore.Features.Quests;
using Vendral.GameCore.Features.Rewards;

namespace Vendral.GameCore.Tests;

public sealed class QuestBlocksTests
{
    [Theory]
    [InlineData(true, 2, false)]
    [InlineData(false, 7, true)]
    public void A_chest_either_takes_its_keys_or_stays_open_also_in_the_save(bool resets, int keysLeft, bool isTaken)
    {
        var config = new DefaultChestConfig { KeysAmountToComplete = 5, ResetAfterComplete = resets };
        var (keys, readKeys) = (new QuestBlocksKeysState(), new QuestBlocksKeysState());
        var (chest, read) = (Chest(keys), Chest(readKeys));
        keys.AddKeys("day", 7);

        chest.SetRewardTaken();
        readKeys.ParseSaveData(keys.GenerateSaveData());
        read.ParseSaveData(chest.GenerateSaveData());

        Assert.Equal((keysLeft, isTaken), (read.StoredKeysCount.Value, read.RewardTaken));

        QuestBlockChest Chest(QuestBlocksKeysState its) =>
            new(config, new([], RewardContext.QuestsChestContext), "day", its);
    }

    [Theory]
    [InlineData(null, "{}", "a b")]
    [InlineData("""{"data": {"c": {}, "gone": {}}}""", "{}", "c a")]
    [InlineData("""{"data": {"c": {}}, "state": {"quests_activated": true}}""", "{}", "c")]
    [InlineData("""{"data": 5, "state": []}""", """{"random_quests_count": 9}""", "a b c")]
    [InlineData(
        null,
        """{"chest": {"keys_amount_to_complete": "x"}, "quests": [{"id": 5, "rewards": "x"}, {"id": "a", "type": "wave", "max_progress_value": "many"}, {"id": "b", "type": "gold"}]}""",
        "b"
    )]
    public void A_pack_without_weights_is_filled_once_in_the_order_of_its_file(string? saved, string change, string ids)
    {
        using var stage = new Stage();
        var json = Json.Parse(
            """
            {"random_quests_count": 2, "quests": [
              {"id": "a", "type": "wave"}, {"id": "odd", "type": "dance"}, {"id": "b", "type": "gold"}, {"id": "c", "type": "wave"}]}
            """
        );
        foreach (var (key, value) in Json.Parse(change))
            json[key] = value?.DeepClone();
        var pack = new DefaultTimeQuestBlock(new());
        var verifier = new DefaultQuestsActivationVerifier(new(new()));
        pack.Initialize(new DefaultQuestsConfigsFactory(), new UnpaidQuests(), verifier, new(new()));
        pack.ApplyConfig(DefaultQuestsConfigsFactory.CreateBlock("daily_pack", json));

        pack.ParseSaveData(saved == null ? null : JsonNode.Parse(saved));
        pack.ActivateNewQuests();

        Assert.Equal(ids, string.Join(' ', pack.ActiveQuests.Select(quest => quest.Id)));
    }

    sealed class UnpaidQuests : IQuestsFactory
    {
        public IQuest CreateQuest(IQuestConfig? config) =>
            new DefaultQuest((DefaultQuestConfig)config.Needed(), new([], RewardContext.QuestContext));

        public IQuestBlock? CreateBlock(IQuestBlockConfig config) => null;
    }
}
