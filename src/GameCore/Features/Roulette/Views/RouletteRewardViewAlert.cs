using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Roulette.Views;

public sealed class RouletteRewardViewAlert(RouletteFeature roulette, RouletteReward reward) : Alert
{
    public RouletteFeature Roulette => roulette;
    public RouletteReward Reward => reward;
}

/// <summary>One reward, large.</summary>
public sealed class RouletteRewardViewAlertController : SlidingAlertController<RouletteRewardViewAlert>
{
    readonly RewardViewController reward = null!;
    readonly Label nameText = null!;
    readonly Label rarityText = null!;
    readonly Label descriptionText = null!;

    protected override float SlideTime => .2f;
    protected override bool ReturnsAtOnce => true;

    protected override void UpdateView(RouletteRewardViewAlert alert)
    {
        reward.Inject(alert.Reward.AdditionalInfo.ToJsonString());
        nameText.Text = reward.Title;
        rarityText.Localize(alert.Roulette.ViewConfig.BorderOf(alert.Reward.Rarity).NameKey);
        descriptionText.Node.Active = reward.DescriptionKey != null;
        if (reward.DescriptionKey is { } key)
            descriptionText.Localize(key);
    }
}
