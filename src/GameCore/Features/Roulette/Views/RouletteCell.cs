using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Roulette.Views;

/// <summary>A reward in the frame of its rarity. A tap shows it large.</summary>
public sealed class RouletteCell : Component
{
    readonly Panel border = null!;
    readonly RewardViewController reward = null!;
    readonly Label title = null!;
    readonly Node shadow = null!;

    /// <summary>Tells that a tap has more to say.</summary>
    readonly Node? infoContainer;
    RouletteFeature roulette = null!;
    bool isTopReward;

    public RewardChoice<RouletteReward> Item { get; private set; } = null!;

    /// <summary>The one that it shows.</summary>
    public RouletteReward Reward { get; private set; } = null!;

    /// <param name="isTopReward">It keeps its main reward, shaded, when that can no longer be won.</param>
    public void Inject(RouletteFeature roulette, RewardChoice<RouletteReward> item, bool isTopReward = false)
    {
        (this.roulette, Item, this.isTopReward) = (roulette, item, isTopReward);
        Node.Need<Button>().Clicked += () =>
            VNGC.Features.Alerts().AddAlert(new RouletteRewardViewAlert(roulette, Reward));
        UpdateView();
    }

    public void UpdateView()
    {
        Reward = isTopReward ? Item.MainReward.Needed() : roulette.RewardOf(Item);
        shadow.Active = isTopReward && !roulette.Adapter.CanTakeMainReward(Reward);
        border.Style = Styles.Get(roulette.ViewConfig.BorderOf(Reward.Rarity).Border);
        reward.Inject(Reward.AdditionalInfo.ToJsonString());
        reward.UpdateView(isShadowActive: !isTopReward || shadow.Active);
        title.Text = reward.Title;
        infoContainer?.Active = reward.DescriptionKey != null;
    }

    public void ShowShadow() => shadow.Active = true;

    public void Fly() => reward.Fly(isPrize: true);

    public void Celebrate()
    {
        Node.Index = int.MaxValue;
        new Sequence(this).Then(Node.Grow(1.14f, .15f)).Then(Node.Grow(1, .6f).Ease(Ease.OutBounce)).On(Loop.Real);
    }
}
