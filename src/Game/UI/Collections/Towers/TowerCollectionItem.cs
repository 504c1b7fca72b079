using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.UI.Currency;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Collections.Towers;

/// <summary>A card with its stars, which come for star cards alone.</summary>
public sealed class TowerCollectionItem : CollectionItem
{
    readonly TierContainer tierContainer = null!;
    readonly LazyInject<BuildingsManager> buildingsManager = new();

    public override ICardCollection Collection => buildingsManager.Value;

    /// <summary>Who stands on a post can change it for another.</summary>
    public override bool CanBeDragged => IsAvailable;

    public override void OpenInfo(IRouter router) =>
        router.GoTo(
            RoutKeys.Hub.towerInfo,
            LoadingScreenKeys.loading,
            routArgs: (RoutArgKeys.Hub.TowerInfo.buildingId, Key)
        );

    public override void ShowUpgrade(PriceTag tag, bool isOnlyForShort) => ShowStarPrice(tag, Rank);

    public override Task<bool> Rise(Node tapped) => Task.FromResult(buildingsManager.Value.UpgradeTier(Key));

    /// <summary>The button is there only when the star can be had.</summary>
    public static void ShowStarPrice(PriceTag tag, CardRank? rank)
    {
        tag.Node.Active = rank is { HasCards: true };
        tag.Node.Need<PriceView>().Show(new("art/icons#cards"), $"{rank?.Needed}");
        tag.SetAffordable(true);
    }

    protected override void ShowRank(int? rank) => tierContainer.SetTier(rank ?? 0);
}
