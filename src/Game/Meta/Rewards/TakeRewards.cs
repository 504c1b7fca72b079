/*
 * Carries out the grant of a reward, with one handler for a kind, each turning the reward into a
 * change in the manager or state that keeps such goods. RewardsManager builds the handlers once
 * and picks one by RewardType; the base class checks the record's type and passes it on to Take or
 * CanTake. Handlers look up their managers as they are built, so these must be registered before
 * RewardsManager is. A result is answered only where the reward leaves something open, such as
 * which card was drawn, and Granter reads it for the receipt and for the welcome of new heroes.
 */
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Chests;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.BattlePass;
using Vendral.GameCore.Features.Notifications;

namespace Vendral.Game.Meta.Rewards;

/// <summary>A reward whose record is not that of its kind gives nothing.</summary>
abstract class BaseTakeReward<T> : IBaseTakeReward
    where T : BaseReward
{
    /// <summary>
    /// Does not ask CanTake first. Null may mean that the reward tells all or that nothing was
    /// given, so who needs to know asks CheckCanTakeReward beforehand.
    /// </summary>
    public IBaseTakeResult? TakeReward(BaseReward reward) => reward is T own ? Take(own) : null;

    public bool CheckCanTakeReward(BaseReward reward) => reward is T own && CanTake(own);

    protected abstract IBaseTakeResult? Take(T reward);

    protected virtual bool CanTake(T reward) => true;
}

/// <summary>
/// One instance serves both the Currency and the Keys kind, so it goes by the reward's own
/// currency.
/// </summary>
sealed class CurrencyTakeReward : BaseTakeReward<CurrencyReward>
{
    readonly ShoppingManager shoppingManager = DI.Need<ShoppingManager>();

    protected override IBaseTakeResult? Take(CurrencyReward reward)
    {
        // An amount that is zero, negative or not finite is refused there with a warning, and the
        // answer is still null.
        shoppingManager.AddCurrency(reward.Currency, reward.Amount);
        return null;
    }
}

sealed class SoftCurrencyTakeReward : BaseTakeReward<SoftCurrencyReward>
{
    readonly MetaCurrencyManager wallet = DI.Need<MetaCurrencyManager>();

    protected override IBaseTakeResult Take(SoftCurrencyReward reward)
    {
        // Worked out once, so that the sum added and the sum on the receipt are the same.
        var gold = wallet.GetSoftValueByHard(reward.HardCoefficient, reward.Amount, -1);
        wallet.AddCurrency(CurrencyType.Soft, gold);
        return new SoftCurrencyTakeResult(gold);
    }
}

/// <summary>A chest to wait for. The first ones are fixed, whatever the reward says.</summary>
sealed class ChestTakeReward : BaseTakeReward<ChestReward>
{
    readonly ChestsManager chests = DI.Need<ChestsManager>();

    protected override IBaseTakeResult? Take(ChestReward reward)
    {
        // The condition spans both sides of the "or": before the first chests are completed, a
        // reward of tier 3 adds tier 0, but tier 3 if it is out of turn.
        chests.AddChest(reward.OutOfTurn || chests.CompletedTutorialChests ? reward.Tier : 0, ChestStatus.Locked);
        return null;
    }
}

sealed class HeroTakeReward : BaseTakeReward<HeroReward>
{
    readonly HeroesManager heroes = DI.Need<HeroesManager>();

    protected override IBaseTakeResult Take(HeroReward reward) => Give(heroes, reward.HeroKey, reward.CardsAmount);

    internal static RandomCardTakeResult Give(HeroesManager heroes, string key, int amount)
    {
        // Asked before the cards are added, since they may open the hero. IsNew needs both: closed
        // before and open after.
        var isNew = !heroes.CheckOpenHero(key);
        heroes.AddCards(key, amount);
        return new(key, amount, heroes.GetRank(key), isNew && heroes.CheckOpenHero(key));
    }
}

/// <summary>Who skips stages of a pass may have such cards before the watch posts' time, which then comes with them.</summary>
sealed class BuildingTakeReward(HubState met) : BaseTakeReward<BuildingReward>
{
    readonly BuildingsManager buildings = DI.Need<BuildingsManager>();

    protected override IBaseTakeResult Take(BuildingReward reward)
    {
        buildings.AddCards(reward.BuildingKey, reward.CardsAmount);
        met.Meet(nameof(Attraction.WatchPosts));
        VNGC.Features.Notifications()
            ?.ShowNotification(NotificationType.Positive, VNGC.Localization.Get("POSTS_CARDS_GIVEN"));
        // Without IsNew, so no newcomers' chest is made for a building.
        return new RandomCardTakeResult(reward.BuildingKey, reward.CardsAmount);
    }
}

sealed class RandomCardTakeReward(HeroesState collection) : BaseTakeReward<RandomCardReward>
{
    readonly CardsConfig config = DI.Need<CardsConfig>();
    readonly HeroesManager heroes = DI.Need<HeroesManager>();
    readonly BuildingsManager buildings = DI.Need<BuildingsManager>();

    protected override IBaseTakeResult? Take(RandomCardReward reward)
    {
        if (heroes.Draw(Candidates(reward)) is not { } card)
            return null;
        // A drawn card that is not among the heroes is taken for a building's.
        if (collection.HeroesAvailable.Contains(card))
            return HeroTakeReward.Give(heroes, card.Key, reward.CardsAmount);
        buildings.AddCards(card.Key, reward.CardsAmount);
        return new RandomCardTakeResult(card.Key, reward.CardsAmount);
    }

    protected override bool CanTake(RandomCardReward reward) => Candidates(reward).Count > 0;

    List<CardsData> Candidates(RandomCardReward reward) =>
        config.Cards.FindAll(c => c.IsAvailable && c.Rarity == reward.Rarity);
}

sealed class PropertiesUpgradeTakeReward : BaseTakeReward<PropertyUpgradeReward>
{
    readonly MetaUpgradeManager upgrades = DI.Need<MetaUpgradeManager>();

    protected override IBaseTakeResult? Take(PropertyUpgradeReward reward)
    {
        var key = UnitPropertyKey.Parse(reward.PropertyId);
        // The event goes out only for an upgrade that took place, and reads the property after it.
        if (upgrades.Upgrade(key, "", reward.UpgradeCount, true))
            upgrades.SendUpgradeEvent(key, upgrades.State.PropertiesInfo.GetProperty(key).Needed());
        return null;
    }

    protected override bool CanTake(PropertyUpgradeReward reward)
    {
        var key = UnitPropertyKey.Parse(reward.PropertyId);
        // The whole count must fit: at level 8 of 10, two upgrades pass and three do not.
        return upgrades.State.PropertiesInfo.GetProperty(key) is { } property
            && property.Level + reward.UpgradeCount <= property.MaxLevel
            && upgrades.IsAvailableUnitPropertyInCategory(key);
    }
}

sealed class BattleSpeedTakeReward(BattleSpeedInfo speed, ShopState shop) : BaseTakeReward<BattleSpeedReward>
{
    readonly BattleRewardConfig config = DI.Need<BattleRewardConfig>();

    protected override IBaseTakeResult? Take(BattleSpeedReward reward)
    {
        speed.AddTimeValue(reward.Amount);
        return null;
    }

    /// <summary>
    /// Only the check looks at these settings; Take adds the time regardless.
    /// </summary>
    protected override bool CanTake(BattleSpeedReward reward) =>
        config.UseSpeedX2Timer && (config.GivesSpeedToSubscribers || !shop.HasSubscription);
}

sealed class BattlePassExperienceTakeReward : BaseTakeReward<BattlePassExperienceReward>
{
    /// <summary>A pass that is full gains nothing, so it must not keep the player from an alternative.</summary>
    static IEnumerable<IBattlePassInstance> Open =>
        VNGC.Features.BattlePass()
            ?.BattlePassInstances.Values.Where(p => p is { IsBattlePassStarted: true, TakesPoints: true })
        ?? [];

    protected override IBaseTakeResult? Take(BattlePassExperienceReward reward)
    {
        // Open is evaluated lazily, and points may fill a pass, so the list is fixed first. Each
        // open pass gets the full amount: 50 points with two open passes are 50 for both.
        foreach (var pass in Open.ToList())
            pass.AddPoints(reward.Amount);
        return null;
    }

    protected override bool CanTake(BattlePassExperienceReward reward) => Open.Any();
}
