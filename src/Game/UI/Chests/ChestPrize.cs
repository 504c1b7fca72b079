using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.UI.Collections;
using Vendral.Game.UI.Shared;

namespace Vendral.Game.UI.Chests;

/// <summary>One thing that was in a chest: so many cards of a unit, so much of a currency, or another reward.</summary>
public sealed record ChestPrize(double Amount, HeroCard? Card = null, CurrencyType Currency = CurrencyType.None)
{
    public RewardLook Look =>
        Other != null ? RewardLook.Of(Other)
        : Card != null ? RewardLook.Of(Card, Amount)
        : RewardLook.Of(Currency, Amount) with { Amount = RewardLook.Times(Amount) };

    /// <summary>How far the card had come with this prize; null for what has no rank.</summary>
    public CardRank? Rank { get; private init; }

    /// <summary>A hero who joins the troupe.</summary>
    public bool IsNew { get; private init; }

    BaseReward? Other { get; init; }

    /// <summary>In the order in which they were granted.</summary>
    public static IEnumerable<ChestPrize> In(ChestTakeResult chest) => chest.Rewards.Select(r => Of(r.Key, r.Value));

    /// <summary>Cards of one unit that came in several lots are one prize, in the place of the first.</summary>
    public static IEnumerable<ChestPrize> Gather(IEnumerable<ChestPrize> prizes) =>
        prizes
            .GroupBy(prize => prize.Card?.Key ?? (object)new())
            .Select(lots =>
                lots.Last() with
                {
                    Amount = lots.Sum(lot => lot.Amount),
                    IsNew = lots.Any(lot => lot.IsNew),
                }
            );

    static ChestPrize Of(BaseReward reward, IBaseTakeResult? result) =>
        (reward, result) switch
        {
            (CurrencyReward money, _) => new(money.Amount, Currency: money.Currency),
            (_, SoftCurrencyTakeResult gold) => new(gold.Amount, Currency: CurrencyType.Soft),
            // star cards are a tower's, not the unit's own
            (BuildingReward, _) => new(1) { Other = reward },
            (_, RandomCardTakeResult cards) when HeroCard.Find(cards.Key) is { } card => new(cards.CardsAmount, card)
            {
                Rank = cards.Rank,
                IsNew = cards.IsNew,
            },
            _ => new(1) { Other = reward },
        };
}
