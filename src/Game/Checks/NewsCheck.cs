using Vendral.Game.Seasonal;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.AppUpdate;

namespace Vendral.Game.Checks;

/// <summary>Finds a gift of the update news that would not be paid.</summary>
static class NewsCheck
{
    const string Path = $"params/{AppUpdateFeatureParams.FileName}";

    public static void Run(GoodsCheck goods)
    {
        if (!Json.TryParse(goods.Text(Path), out var file))
            return;
        foreach (var reward in file.Get("rewards").Items())
        {
            goods.Reward(Path, reward);
            if (new FeatureRewards().CreateReward(reward) == null)
                goods.Report(Path, reward.ToJsonString(), "the news gives only currencies and chests");
        }
    }
}
