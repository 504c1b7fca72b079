/*
 * Shows a card's figure, its crew and its stars on the info page. The button asks BuildingsManager
 * for the star, and the page reacts only to the manager's report for this key, not to the tap
 * itself.
 */
using R3;
using Vendral.Game.Meta.Cards;
using Vendral.Game.UI.Currency;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Collections.Towers;

/// <summary>The stars on the post, and the button for the next one.</summary>
public sealed class TowerInfoItem : CardInfoItem
{
    readonly InfoTierContainer tierContainer = null!;
    readonly SkeletonView equipSkeleton = null!;
    readonly PriceTag upgradeTierButton = null!;
    readonly LazyInject<BuildingsManager> buildingsManager = new();

    protected override ICardCollection Collection => buildingsManager.Value;

    public override void Init(HeroCard card, CompositeDisposable disp)
    {
        base.Init(card, disp);
        // DressCrew answers false where nobody stands on the tower, and the crew's node is then
        // hidden.
        equipSkeleton.Node.Active = card.DressCrew(equipSkeleton);
        equipSkeleton.Auto = Loop.Real;
        upgradeTierButton.OnClick.Subscribe(_ => buildingsManager.Value.UpgradeTier(Key)).AddTo(disp);
        buildingsManager.Value.OnUpdateBuilding.Where(risen => risen == Key).Subscribe(_ => Grow()).AddTo(disp);
    }

    protected override void ShowRank(CardRank? rank)
    {
        TowerCollectionItem.ShowStarPrice(upgradeTierButton, rank);
        if (rank is { } stars)
            tierContainer.SetTier(stars.Value, stars.HasCards);
        else
            tierContainer.SetLocked();
    }

    /// <summary>
    /// The newest star is driven in first, and the base celebration follows as the callback after
    /// the last knock. A rank must exist by then: Nail takes the star at place rank minus one, so
    /// rank 3 moves the third.
    /// </summary>
    protected override void Celebrate() => tierContainer.Nail(Collection.GetRank(Key).Needed().Value, base.Celebrate);
}
