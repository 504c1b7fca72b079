using Vendral.Game.Live;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Quests;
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
        var payers = quests.Concat(blocks.Select(block => block.Get(ChestKey)));
        foreach (var reward in payers.SelectMany(payer => payer.Get("rewards").Items()))
        {
            goods.Reward(Path, reward);
            if (new FeatureRewards().CreateReward(reward) == null)
                goods.Report(Path, reward.ToJsonString(), "a quest block pays only currencies and chests");
        }
    }
}
