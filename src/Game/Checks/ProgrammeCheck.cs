using System.Text.Json.Nodes;
using Vendral.Game.Seasonal;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Quests;
using Vendral.GameCore.Shell;
using static Vendral.GameCore.Features.Quests.DefaultQuestsConfigKeys;

namespace Vendral.Game.Checks;

/// <summary>Finds the quests of the quest blocks that would never come, or would not pay.</summary>
static class ProgrammeCheck
{
    const string Path = $"params/{QuestsFeatureConfig.ParamsFileName}";

    public static void Run(GoodsCheck goods)
    {
        if (!Json.TryParse(goods.Text(Path), out var file))
            return;
        var blocks = file[QuestBlocksKey].Items().ToList();
        var quests = blocks.SelectMany(block => block.Get(QuestsKey).Items()).ToList();
        var ids = quests.ConvertAll(quest => quest.Text("id"));
        foreach (var quest in quests)
        {
            var (id, previous) = (quest.Text("id"), quest.Text("previous_id"));
            Need(id.Length > 0 && ids.Count(other => other == id) == 1, "it needs an id of its own");
            Need(previous.Length == 0 || ids.Contains(previous), $"there is no quest \"{previous}\"");
            Need(DefaultQuestsConfigsFactory.QuestKeys.IsKnown(quest.Text("type")), "its type is unknown");
            Need(quest.Double("max_progress_value") > 0, "it asks for nothing");

            void Need(bool fine, string text)
            {
                if (!fine)
                    goods.Report(Path, $"\"id\":\"{id}\"", $"the quest \"{id}\": {text}");
            }
        }
        foreach (var (id, block) in file[QuestBlocksKey] as JsonObject ?? [])
            CheckBlock(goods, id, block);
        var payers = quests.Concat(blocks.Select(block => block.Get(ChestKey)));
        foreach (var reward in payers.SelectMany(payer => payer.Get("rewards").Items()))
        {
            goods.Reward(Path, reward);
            if (new FeatureRewards().CreateReward(reward) == null)
                goods.Report(Path, reward.ToJsonString(), "a quest block pays only currencies and chests");
        }
    }

    static void CheckBlock(GoodsCheck goods, string id, JsonNode? block)
    {
        var near = $"\"{id}\":{{";
        var isPack = id is DailyBlockSaveKey or WeeklyBlockSaveKey;
        if (!isPack && id is not (MainQuestsKey or EventQuestsKey))
            goods.ReportSlip(Path, near, $"there is no block \"{id}\"");
        else if (isPack && block.Int(RandomQuestsCount) <= 0)
            goods.ReportSlip(Path, near, $"the block \"{id}\" has no quests without a \"{RandomQuestsCount}\"");
        else if (isPack && block.Long(TimeDuration) <= 0)
            goods.Report(Path, near, $"the block \"{id}\" begins anew each second without a \"{TimeDuration}\"");
        var chest = block.Get(ChestKey);
        if (chest.Int("keys_amount_to_complete", 1) <= 0 && chest.Bool("reset_after_complete", true))
            goods.Report(Path, near, $"the chest of \"{id}\" would open without a key, again and again");
    }

    /// <summary>Finds the quests and chests whose place for a picture would stay empty.</summary>
    public static void FindPictures(Action<Fault> report)
    {
        var goods = new GoodsCheck(new Dictionary<Type, object>(), path => Assets.Find(path)?.Text ?? "", report);
        if (
            !Json.TryParse(goods.Text(Path), out var file)
            || GCConfig.Read(new("config")).Block<QuestsFeatureConfig>()?.ViewConfig is not { } view
        )
            return;
        var stage = new Node(active: false);
        foreach (var block in file[QuestBlocksKey].Items())
        {
            Need(block.Get(QuestsKey).Items(), "chest_type", view.QuestChestPrefab);
            Need([block.Get(ChestKey)], "type", view.BlockChestPrefab);
        }
        stage.Destroy();

        void Need(IEnumerable<JsonNode?> chests, string member, string template)
        {
            var pictures = Templates.Build(template, stage).Children.Select(picture => picture.Name).ToList();
            foreach (var chest in chests.OfType<JsonNode>().Where(chest => !pictures.Contains(chest.Text(member))))
                goods.Report(Path, chest.ToJsonString(), $"{template} has no picture \"{chest.Text(member)}\"");
        }
    }
}
