using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.UI.Currency;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Shop;

/// <summary>A row with a card for each item, named as the item.</summary>
public sealed class ShopCardsContainer : Component
{
    readonly List<ShopCardItem> cardItems = [];

    public IReadOnlyList<ShopCardItem> Cards => cardItems;

    /// <param name="purse">To which the goods fly.</param>
    public void Init(IReadOnlyList<ShopItem> shopItems, CountingCurrencyContainer purse, CompositeDisposable disp)
    {
        if (!cardItems.Select(card => card.ShopItem).SequenceEqual(shopItems))
        {
            cardItems.ForEach(card => card.Node.Destroy());
            cardItems.Clear();
            cardItems.AddRange(shopItems.Select(NewCard));
        }
        foreach (var (card, item) in cardItems.Zip(shopItems))
            card.Init(item, purse, disp);
    }

    ShopCardItem NewCard(ShopItem item)
    {
        var looks = ShopConfig.Looks;
        var template =
            item.Goods() is ChestReward
                ? looks.ChestItem
                : looks.GetCurrencyConfig(item.Goods().CurrencyOf()).Needed().CurrencyItem;
        var card = Templates.Build<ShopCardItem>(template.AssetGUID, Node);
        card.Node.Name = item.Name;
        return card;
    }
}
