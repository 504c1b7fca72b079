using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.UI.Currency;

namespace Vendral.Game.UI.Shop;

/// <summary>A row with a card for each item, named as the item.</summary>
public sealed class ShopCardsContainer : Component
{
    readonly List<(ShopCardItem Card, ShopItem Item)> cardItems = [];
    List<ShopItem> goods = [];

    public IEnumerable<ShopCardItem> Cards => cardItems.Select(row => row.Card);

    /// <param name="purse">To which the goods fly.</param>
    public void Init(IReadOnlyList<ShopItem> shopItems, CountingCurrencyContainer purse, CompositeDisposable disp)
    {
        if (!goods.SequenceEqual(shopItems))
        {
            cardItems.ForEach(row => row.Card.Node.Destroy());
            cardItems.Clear();
            goods = [.. shopItems];
            goods.ForEach(AddCard);
        }
        foreach (var (card, item) in cardItems)
            card.Init(item, purse, disp);
    }

    void AddCard(ShopItem item)
    {
        if (ShopConfig.Looks.GetInstance(item.Goods(), Node) is not { } card)
            return;
        card.Node.Name = item.Name;
        cardItems.Add((card, item));
    }
}
