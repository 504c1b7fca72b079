using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.Quests;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Flow;

/// <summary>What a battle earned is in the player's purse as it comes. The battle's end may still change that.</summary>
public static class BattleGains
{
    /// <summary>
    /// After a defeat: each currency whole or not at all, once, however often the end screen is tried.
    /// </summary>
    public static void TakeBack(this BattleResultInfo gains)
    {
        if (gains.IsTakenBack)
            return;
        var wallet = DI.Need<MetaCurrencyManager>();
        gains.IsTakenBack = true;
        DI.Need<GameState>().ActivitiesState.Storyline.OpenGains = new();
        foreach (var (currency, amount) in gains.Currencies)
            if (amount > 0 && wallet.HasCurrency(currency) && wallet.Buy(new(currency, amount), "remove_lose"))
                Receipt.Write("defeat", (Receipt.Money(currency), -amount));
    }

    /// <summary>After a win: what an advertisement adds.</summary>
    public static void GrantAdsReward(this BattleResultInfo gains)
    {
        gains.IsTakeAdsReward = true;
        var events = new TakeBattleCurrencyEventModule();
        foreach (var (currency, amount) in gains.AdsCurrencies)
        {
            DI.Need<Granter>().Grant(RewardCause.Advertisement, new CurrencyReward(currency, amount));
            events.OnEvent(currency, amount);
        }
    }
}
