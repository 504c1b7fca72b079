/*
 * Fills a list from the probabilities in the roulette's current parameters, the same chances by
 * which RouletteDraw first picks a rarity. The alert only carries the feature; its controller
 * pairs each chance with the look of its rarity and hands both to a RarityItem. A rarity without a
 * look of its own gets the first border's style and name.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Lists;

namespace Vendral.GameCore.Features.Roulette.Views;

public sealed class RouletteChancesRewardsAlert(RouletteFeature roulette) : Alert
{
    public RouletteFeature Roulette => roulette;
}

/// <summary>The chance of each rarity.</summary>
public sealed class RouletteChancesRewardsAlertController : SlidingAlertController<RouletteChancesRewardsAlert>
{
    readonly Node itemsContainer = null!;
    readonly Node rarityItemTemplate = null!;

    protected override float SlideTime => .2f;
    protected override bool ReturnsAtOnce => true;

    protected override void UpdateView(RouletteChancesRewardsAlert alert) =>
        itemsContainer.Fill(
            alert.Roulette.Config.ProbabilityConfigs,
            rarityItemTemplate,
            (row, chance) =>
                row.Need<RarityItem>().Inject(alert.Roulette.ViewConfig.BorderOf(chance.Rarity), chance.Probability)
        );
}

public sealed class RarityItem : Component
{
    readonly Panel icon = null!;
    readonly Label nameText = null!;
    readonly Label probabilityText = null!;

    public void Inject(BorderView rarity, float probability)
    {
        icon.Style = Styles.Get(rarity.Border);
        nameText.Localize(rarity.NameKey);
        // The chance is a share of 1, shown to two decimals: 0.12345 becomes 12.345 and then
        // 12.34, since Math.Round sends a half to the even digit.
        probabilityText.Text = AmountUtils.ToPercentString(
            AmountUtils.ToPlainString((double)Math.Round((decimal)probability * 100, 2))
        );
    }
}
