using Vendral.Game.Arena;
using Vendral.Game.Clans;
using Vendral.Game.Data;
using Vendral.Game.Meta.Chests;
using Vendral.Game.Meta.Offers;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Seasonal;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Flow;

/// <summary>What the end screen is told.</summary>
/// <param name="Points">Of the league: gained by a win, else lost.</param>
/// <param name="Level">That the player has reached; null when he stays on his.</param>
public sealed record EndBattleData(bool Won, int Points, int? Level);

/// <summary>
/// All that a fought battle changes for the player. It is saved before the end screen tells it, so that closing the
/// game there changes nothing.
/// </summary>
sealed class BattleOutcome
{
    readonly GameState state = DI.Need<GameState>();
    readonly ChestsManager chestsManager = DI.Need<ChestsManager>();
    readonly CurrencyMultiplyManager currencyManager = DI.Need<CurrencyMultiplyManager>();
    readonly Granter granter = DI.Need<Granter>();
    readonly bool isRehearsal = DI.Need<BattleManager>().IsRehearsal;
    readonly StorylineBattleInfo battle;

    public BattleOutcome() => battle = state.BattleState.BattleInfo.Needed();

    public EndBattleData Settle(BattleResult result)
    {
        var storyline = state.ActivitiesState.Storyline;
        var level = storyline.PlayerLevel;
        var won = result == BattleResult.Win;
        var points = isRehearsal ? 0 : DI.Need<ArenaManager>().EndBattle(won);
        if (won && !isRehearsal)
            chestsManager.IncrementWinCount();
        if (won)
            GetConfigReward();
        else
            battle.RewardInfo.TakeBack();
        if (!isRehearsal)
            CountForEvents(won);
        battle.Complete();
        if (!isRehearsal)
        {
            DI.Need<AnalyticsManager>().ReportBattleEnd(storyline.BattleCount++);
            OfferEvents.Raise(new BattleCountTriggerEvent(storyline.BattleCount));
        }
        DI.Need<BattleManager>().CountForQuests();
        state.ActivitiesState.ForceSave();
        return new(won, points, storyline.PlayerLevel > level ? storyline.PlayerLevel : null);
    }

    void CountForEvents(bool won)
    {
        if (won)
            Programme.CountWin((long)battle.RewardInfo.GetCurrency(CurrencyType.Soft).Value);
        DI.Need<LiveEvents>().Passes.BattleEnded(won);
        DI.Need<ClanWins>().BattleEnded(won);
        DI.Need<VersusBattles>().BattleEnded(won);
    }

    /// <summary>Pays what the won wave is worth.</summary>
    void GetConfigReward()
    {
        var currencies = currencyManager;
        foreach (var reward in battle.WaveData.Rewards.Where(r => !isRehearsal || IsGold(r)))
        {
            if (reward is CurrencyReward { Amount: not 0 } money)
            {
                var amount = money.Amount * currencies.GetUpgradeFactor(new(""), money.Currency);
                Pay(money.Currency, amount + currencies.TakePerkShare(money.Currency, amount));
            }
            else if (reward is ChestReward)
                GiveChest();
        }
        // without the property only the share that bonuses add to it would be left, and be paid as gold
        if (state.BattleState.PropertiesInfo.Needed().HasProperty(UnitPropertyKeys.rewardWaveSoft))
            Pay(CurrencyType.Soft, currencies.GetUpgradeValue(UnitPropertyKeys.rewardWaveSoft, CurrencyType.Soft));
        if (isRehearsal)
            return;
        Pay(CurrencyType.Keys, DI.Need<MapsDataConfig>().CountKeysPerWave);
        new KeysBox().Fill(battle.RewardInfo.GetCurrency(CurrencyType.Keys));

        // 40 times a factor of 1.4 is a hair below 56, and would be shown as 56 without paying for it
        void Pay(CurrencyType type, double amount)
        {
            var whole = Math.Round(amount);
            if (type == CurrencyType.Keys && whole > 0)
                whole = DI.Need<GameState>().ShopState.KeysStorageInfo.Add((int)whole);
            if (whole > 0)
                currencies.SetCurrency(type, whole);
        }
    }

    static bool IsGold(BaseReward? reward) => reward is CurrencyReward { Currency: CurrencyType.Soft };

    /// <summary>The first chests are fixed and count as tier 0. Without a free place there is none.</summary>
    void GiveChest()
    {
        var chests = chestsManager;
        if (!chests.HasFreePlace)
            return;
        var isFixed = !chests.CompletedTutorialChests;
        var tier = isFixed ? 0 : chests.GetWinChestTier();
        if (isFixed || tier > 0)
            battle.RewardInfo.AddChestReward(
                tier,
                granter.Grant(RewardCause.Battle, new ChestReward(tier)).Rewards[0].Result
            );
    }
}
