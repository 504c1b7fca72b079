using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Shop;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Offers;

/// <summary>What the goods of an offer cost one by one. What nobody can buy alone counts for nothing.</summary>
static class ShelfPrice
{
    /// <summary>How many times the price of the offer that is.</summary>
    public static double TimesPrice(ActiveOffer offer)
    {
        var shelf = DI.Need<GameState>().ShopState.ShopItems;
        var crystals = offer.Rewards.Sum(reward => InCrystals(reward, shelf));
        // the largest heap is the cheapest; a shop that sells none has no price to compare with
        var moneyForOne = shelf
            .Packs(CurrencyType.Hard)
            .Select(p => p.DollarEquivalent / ((CurrencyReward)p.Goods()!).Amount)
            .DefaultIfEmpty()
            .Min();
        return crystals * moneyForOne / offer.ShopItem.DollarEquivalent;
    }

    static double InCrystals(BaseReward reward, IEnumerable<ShopItem> shelf) =>
        reward switch
        {
            CurrencyReward { Currency: CurrencyType.Hard } crystals => crystals.Amount,
            HeroReward cards => DI.Need<HeroesManager>().NewCard(cards.HeroKey)?.Price.Value ?? 0,
            ChestReward chest => shelf
                .Where(item => item.Data.CurrencyType == CurrencyType.Hard)
                .FirstOrDefault(item => item.Goods() is ChestReward same && same.Tier == chest.Tier)
                ?.Data.Price
                ?? 0,
            _ => 0,
        };
}
