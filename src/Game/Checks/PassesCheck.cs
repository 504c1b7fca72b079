using Vendral.Game.Data;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.BattlePass;

namespace Vendral.Game.Checks;

/// <summary>Holds the passes against the items that sell them, the triggers that start them and the goods that there are.</summary>
public static class PassesCheck
{
    const string Path = $"params/{BattlePassFeatureConfig.ShippedParams}";

    /// <summary>Each is a flame on the season's page.</summary>
    const int MostWins = 100;

    public static void Run(GoodsCheck goods)
    {
        var config = goods.ReadParams<BattlePassConfig>(BattlePassFeatureConfig.ShippedParams);
        var passes = config.BattlePassData ?? [];
        var items = config.ShopDataList.ConvertAll(item => item.Int("id"));
        items.ForEach(id => goods.Item(Path, id));
        foreach (var id in items.Where(id => passes.Count(pass => pass.Id == id) != 1))
            goods.Report(Path, $"\"id\":{id},", $"the item {id} must sell exactly one pass");
        foreach (var pass in passes)
            CheckPass(goods, pass, isSold: items.Contains(pass.Id));
        foreach (var id in goods.Get<MainConfig>().BattlePassTriggers.Select(trigger => trigger.BattlePassId))
            if (!passes.Exists(pass => pass.Id == id && pass.Type == BattlePassType.Default))
                goods.Report(
                    BalanceFile.PathOf(TrzaFilenames.MainConfig),
                    $"\"battle_pass_id\":{id},",
                    $"there is no regular pass {id}"
                );
    }

    static void CheckPass(GoodsCheck goods, BattlePassDataConfig pass, bool isSold)
    {
        Need(isSold, "no item sells it");
        Need(Enum.IsDefined(pass.Type), "its type is unknown");
        Need(pass.StagesList.Count > 0, "it has no stages");
        Need(pass.WinCountToComplete <= MostWins, $"it takes more than {MostWins} wins");
        foreach (var (index, stage) in pass.StagesList.Index())
        {
            Need(stage.Id == index + 1, $"its stage {index + 1} has the id {stage.Id}");
            foreach (var line in new[] { stage.FreeReward, stage.PaidReward })
            foreach (var reward in new[] { line?.BaseReward, line?.AlternateReward }.OfType<RewardConfig>())
                goods.Reward(Path, reward.AdditionalInfo);
        }

        void Need(bool fine, string text)
        {
            if (!fine)
                goods.Report(Path, $"\"id\":{pass.Id},\"type\"", $"the pass {pass.Id}: {text}");
        }
    }
}
