using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.UI.Collections;

namespace Vendral.Game.UI.Chests;

/// <summary>One thing that was in a chest: so many cards of a unit, or so much of a currency.</summary>
public sealed record ChestPrize(double Amount, HeroCard? Card = null, CurrencyType Currency = CurrencyType.None)
{
    /// <summary>In the order in which they were granted. Rewards of other kinds have no picture, and are left out.</summary>
    public static IEnumerable<ChestPrize> In(ChestTakeResult chest) =>
        chest.Rewards.Select(r => Of(r.Key, r.Value)).OfType<ChestPrize>();

    static ChestPrize? Of(BaseReward reward, IBaseTakeResult? result) =>
        (reward, result) switch
        {
            (CurrencyReward money, _) => new(money.Amount, Currency: money.Currency),
            (_, SoftCurrencyTakeResult gold) => new(gold.Amount, Currency: CurrencyType.Soft),
            (_, RandomCardTakeResult cards) when HeroCard.Find(cards.Key) is { } card => new(cards.CardsAmount, card),
            _ => null,
        };
}
