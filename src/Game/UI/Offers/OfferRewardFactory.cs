using Vendral.Game.Data;

namespace Vendral.Game.UI.Offers;

/// <summary>The row of an offer's rewards, joined by plus signs.</summary>
public sealed class OfferRewardFactory : Component
{
    /// <summary>One preview for each kind of reward that has one.</summary>
    readonly Node[] templateList = [];
    readonly Node plusTemplate = null!;
    readonly Node parentToSpawn = null!;

    public bool CanShow(BaseReward reward) => TemplateOf(reward) != null;

    /// <summary>In place of those that it showed before.</summary>
    public void Show(IEnumerable<BaseReward> rewards)
    {
        foreach (var shown in parentToSpawn.Children.ToList())
            shown.Destroy();
        foreach (var (i, reward) in rewards.Where(CanShow).Index())
        {
            if (i > 0)
                plusTemplate.Copy(parentToSpawn);
            TemplateOf(reward).Needed().Copy(parentToSpawn).Need<BaseOfferRewardController>().Init(reward);
        }
    }

    Node? TemplateOf(BaseReward reward) =>
        templateList.FirstOrDefault(preview => preview.Need<BaseOfferRewardController>().Shows(reward));
}
