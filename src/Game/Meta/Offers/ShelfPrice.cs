using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Offers;

/// <summary>What the goods of an offer cost one by one. What nobody can buy alone counts for nothing.</summary>
static class ShelfPrice
{
    /// <summary>In dollars; 0 where the shop has nothing to compare with.</summary>
    public static double Of(IReadOnlyList<BaseReward> goods)
    {
        var shelf = DI.Need<GameState>().ShopState.ShopItems;
        var price =
            goods.Sum(reward => InCrystals(reward, shelf))
            * ForOne(shelf.Packs(CurrencyType.Hard), pack => pack.DollarEquivalent);
        // an empty pack would make it endless, and no save could be written with that
        return double.IsFinite(price) ? price : 0;
    }

    static double InCrystals(BaseReward reward, IReadOnlyList<ShopItem> shelf) =>
        reward switch
        {
            CurrencyReward { Currency: CurrencyType.Hard } crystals => crystals.Amount,
            CurrencyReward or SoftCurrencyReward => AmountOf(reward)
                * ForOne(ForCrystals(shelf.Packs(reward.CurrencyOf())), pack => pack.Data.Price),
            HeroReward cards => DI.Need<HeroesManager>().NewCard(cards.HeroKey)?.Price.Value ?? 0,
            ChestReward chest => ForCrystals(shelf)
                .FirstOrDefault(item => item.Goods() is ChestReward same && same.Tier == chest.Tier)
                ?.Data.Price
                ?? 0,
            _ => 0,
        };

    static IEnumerable<ShopItem> ForCrystals(IEnumerable<ShopItem> items) =>
        items.Where(item => item.Data is { CurrencyType: CurrencyType.Hard, RealPurchaseOn: false });

    /// <summary>In the pack where it is cheapest; 0 where there is none.</summary>
    static double ForOne(IEnumerable<ShopItem> packs, Func<ShopItem, double> priceOf) =>
        packs.Select(pack => priceOf(pack) / AmountOf(pack.Goods())).DefaultIfEmpty().Min();

    static double AmountOf(BaseReward? goods) =>
        goods switch
        {
            CurrencyReward money => money.Amount,
            SoftCurrencyReward gold => DI.Need<MetaCurrencyManager>()
                .GetSoftValueByHard(gold.HardCoefficient, gold.Amount, -1),
            _ => 0,
        };
}
