using Vendral.Game.Seasonal;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.AppUpdate;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.Checks;

/// <summary>Finds a gift of the update news that would not be paid, and lines without a text.</summary>
static class NewsCheck
{
    const string Path = $"params/{AppUpdateFeatureParams.FileName}";

    public static void Run(GoodsCheck goods)
    {
        if (!Json.TryParse(goods.Text(Path), out var file))
            return;
        CheckTexts(goods);
        foreach (var reward in file.Get("rewards").Items())
        {
            goods.Reward(Path, reward);
            if (new FeatureRewards().CreateReward(reward) == null)
                goods.Report(Path, reward.ToJsonString(), "the news gives only currencies and chests");
        }
    }

    /// <summary>A server may send the texts after the news.</summary>
    static void CheckTexts(GoodsCheck goods)
    {
        var news = goods.ReadParams<AppUpdateFeatureParams>(AppUpdateFeatureParams.FileName);
        var texts = new StringTableLocalizator();
        string[] keys = [news.HeaderKey, news.DescriptionKey, .. news.ChangeKeysList];
        foreach (var key in keys.Where(key => key.Length > 0 && !texts.HasTranslation(key)))
            goods.ReportSlip(Path, $"\"{key}\"", $"there is no text \"{key}\"");
    }
}
