/*
 * Shows a sample of each reward in a large and a small view, and price tags in their different
 * states. Samples builds the rewards, partly from the configured cards, and Show hands each one to
 * the GameRewardView of its copy. Created fills both sets and then sets the prices.
 */
using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Lists;

namespace Vendral.Desktop.Gallery;

/// <summary>Every kind of reward, large and small, and a price in each of its looks.</summary>
public sealed class GalleryRewards : Component
{
    readonly Node large = null!;
    readonly Node small = null!;
    readonly Node largeTemplate = null!;
    readonly Node smallTemplate = null!;
    readonly PriceTag[] affordable = [];
    readonly PriceTag[] tooHigh = [];
    readonly PriceTag free = null!;
    readonly LocalizeKey freeKey = new();
    readonly PriceTag money = null!;

    /// <summary>
    /// Needs a CardsConfig registered in DI, with at least one legendary card, or First throws.
    /// Each read builds new rewards, so the two sets don't share objects.
    /// </summary>
    public static BaseReward[] Samples
    {
        get
        {
            var cards = DI.Need<CardsConfig>().Cards;
            return
            [
                new CurrencyReward(CurrencyType.Soft, 1500),
                new CurrencyReward(CurrencyType.Hard, 20),
                new CurrencyReward(CurrencyType.Soft2, 4),
                new CurrencyReward(CurrencyType.Keys, 2),
                new ChestReward(3),
                new HeroReward(cards.First(card => card.Rarity == RaritySlot.Legendary).Key, 2),
                new BuildingReward(cards[0].Key, 6),
                new RandomCardReward(RaritySlot.Epic, 3),
                new BattleSpeedReward { RewardType = RewardType.BattleSpeed, Amount = 900 },
                new BattlePassExperienceReward { RewardType = RewardType.BattlePassExperience, Amount = 60 },
            ];
        }
    }

    protected override void Created()
    {
        large.Fill(Samples, largeTemplate, Show);
        small.Fill(Samples, smallTemplate, Show);
        foreach (var price in affordable.Concat(tooHigh))
        {
            // The array a tag is in decides its look: 250 Soft as affordable, 900 Hard as too
            // high. The state is set by hand and no purse is asked.
            var canPay = affordable.Contains(price);
            price.SetPrice(canPay ? new Price(CurrencyType.Soft, 250) : new(CurrencyType.Hard, 900));
            price.SetAffordable(canPay);
        }
        // This tag takes a key for localized text, while the one for money takes its text as it
        // is.
        free.SetPrice(freeKey);
        money.SetPrice("4.99");
    }

    /// <summary>
    /// One method serves both sets, so the large and the small template each need a GameRewardView.
    /// </summary>
    static void Show(Node view, BaseReward reward) => view.Need<GameRewardView>().Show(reward);
}
