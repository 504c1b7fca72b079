/*
 * Ties a collection card to HeroesManager: the rank is written as a level, and the info page gets
 * the card's key as its route argument. The price on the tag and the purchase in Rise both start
 * from NextLevel for the same key, so they speak of the same step.
 */
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.UI.Currency;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Collections;

/// <summary>A card with its level, which rises for cards and gold.</summary>
public sealed class HeroCollectionItem : CollectionItem
{
    const string levelLocalizationKey = "LEVEL_CUSTOM";

    readonly Label level = null!;
    readonly LazyInject<HeroesManager> heroesManager = new();

    public override ICardCollection Collection => heroesManager.Value;

    public override void OpenInfo(IRouter router) =>
        router.GoTo(RoutKeys.Hub.heroInfo, LoadingScreenKeys.loading, routArgs: (RoutArgKeys.Hub.HeroInfo.key, Key));

    /// <summary>It names the price only where the cards are there.</summary>
    public override void ShowUpgrade(PriceTag tag, bool isOnlyForShort) =>
        tag.Show(isOnlyForShort && Collection.CanRise(Key) ? null : heroesManager.Value.NextLevel(Key)?.Price);

    public override Task<bool> Rise(Node tapped) => Checkout.Buy(heroesManager.Value.NextLevel(Key), tapped);

    protected override void ShowRank(int? rank)
    {
        // A card without a rank hides its label; the text set next is then formatted from null and
        // stays unseen.
        level.Node.Active = rank != null;
        level.Localize(levelLocalizationKey, data: $"{rank}");
    }
}
