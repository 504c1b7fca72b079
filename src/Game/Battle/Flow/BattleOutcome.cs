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
/// <param name="IsActOver">The act was won with it, for the first time.</param>
public sealed record EndBattleData(bool Won, int Points, int? Level, bool IsActOver);

/// <summary>
/// All that a fought battle changes for the player. It is saved before the end screen tells it, so that closing the
/// game there changes nothing. A step that fails is told and costs only itself: the battle cannot be fought again.
/// </summary>
sealed class BattleOutcome
{
    readonly GameState state = DI.Need<GameState>();
    readonly ChestsManager chestsManager = DI.Need<ChestsManager>();
    readonly CurrencyMultiplyManager currencyManager = DI.Need<CurrencyMultiplyManager>();
    readonly Granter granter = DI.Need<Granter>();
    readonly AnalyticsManager analytics = DI.Need<AnalyticsManager>();
    readonly bool isRehearsal = DI.Need<BattleManager>().IsRehearsal;
    readonly StorylineBattleInfo battle;

    public BattleOutcome() => battle = state.BattleState.BattleInfo.Needed();

    StorylineState Storyline => state.ActivitiesState.Storyline;

    public EndBattleData Settle(BattleResult result)
    {
        var (won, points, level) = (result == BattleResult.Win, 0, Storyline.PlayerLevel);
        var passed = Storyline.LastPassedLocation;
        if (!isRehearsal)
            Do(() => points = DI.Need<ArenaManager>().EndBattle(won));
        if (won && !isRehearsal)
            Do(chestsManager.IncrementWinCount);
        if (won)
            GetConfigReward();
        else
            Do(battle.RewardInfo.TakeBack);
        if (!isRehearsal)
            CountForEvents(won);
        if (won)
            Advance();
        if (Storyline.LastPassedLocation >= 0 && battle.CurrentLocation > 0)
            battle.RewardInfo.AddAdsReward(CurrencyType.Soft, battle.RewardInfo.GetCurrency(CurrencyType.Soft));
        // who loses or gives up has not seen what a battle is worth, and an old wave is worth less
        if (won && !isRehearsal)
            Storyline.LastSpoils = battle.RewardInfo.Spoils;
        Storyline.UpdateLastResult(battle.RewardInfo);
        if (!isRehearsal)
            CountBattle();
        Do(DI.Need<BattleManager>().CountForQuests);
        Do(state.ActivitiesState.ForceSave);
        return new(
            won,
            points,
            Storyline.PlayerLevel > level ? Storyline.PlayerLevel : null,
            Storyline.LastPassedLocation > passed
        );
    }

    static void Do(Action step)
    {
        try
        {
            step();
        }
        catch (Exception e)
        {
            Log.Error(nameof(BattleOutcome), e);
        }
    }

    void CountForEvents(bool won)
    {
        if (won)
            Do(() => Programme.CountWin((long)battle.RewardInfo.GetCurrency(CurrencyType.Soft).Value));
        Do(() => DI.Need<LiveEvents>().Passes.BattleEnded(won));
        Do(() => DI.Need<ClanWins>().BattleEnded(won));
        Do(() => DI.Need<VersusBattles>().BattleEnded(won));
        Do(() => OfferEvents.Raise(new BattleStartTriggerEvent()));
    }

    void CountBattle()
    {
        Do(state.MetaState.RandomHardUpgradeInfo.OnEndBattle);
        var earlier = Storyline.BattleCount++;
        Do(() => analytics.ReportBattleEnd(earlier));
        Do(() => OfferEvents.Raise(new BattleCountTriggerEvent(earlier + 1)));
    }

    /// <summary>A win leads to the next wave, that of the last one to the next act.</summary>
    void Advance()
    {
        Storyline.OpenGains = new();
        if (isRehearsal)
            return;
        var (act, wave) = (battle.CurrentLocation, battle.CurrentWave);
        Do(() => analytics.ReportWaveComplete(act, wave));
        Do(() => OfferEvents.Raise(new WavePassedTriggerEvent(act, wave)));
        if (Storyline.SetLocationState(act, wave + 1) || !Storyline.SetPassedLocation(act, false))
            return;
        Do(() => OfferEvents.Raise(new LocationPassedTriggerEvent(act)));
        Do(() => analytics.ReportLocationComplete(act));
        Do(() => DI.Need<LiveEvents>().Passes.LocationPassed(act));
    }

    /// <summary>Pays what the won wave is worth.</summary>
    void GetConfigReward()
    {
        foreach (var reward in battle.WaveData.Rewards.Where(r => !isRehearsal || IsGold(r)))
            Do(() => Give(reward));
        // without the property only the share that bonuses add to it would be left, and be paid as gold
        if (state.BattleState.PropertiesInfo.Needed().HasProperty(UnitPropertyKeys.rewardWaveSoft))
            Do(() =>
                Pay(
                    CurrencyType.Soft,
                    currencyManager.GetUpgradeValue(UnitPropertyKeys.rewardWaveSoft, CurrencyType.Soft)
                )
            );
        if (isRehearsal)
            return;
        Do(() => Pay(CurrencyType.Keys, DI.Need<MapsDataConfig>().CountKeysPerWave));
        Do(() => new KeysBox().Fill(battle.RewardInfo.GetCurrency(CurrencyType.Keys)));
    }

    void Give(BaseReward? reward)
    {
        if (reward is CurrencyReward { Amount: not 0 } money)
        {
            var amount = money.Amount * currencyManager.GetUpgradeFactor(new(""), money.Currency);
            Pay(money.Currency, amount + currencyManager.TakePerkShare(money.Currency, amount));
        }
        else if (reward is ChestReward chest)
            GiveChest(chest);
    }

    /// <summary>In whole numbers: 40 times a factor of 1.4 is a hair below 56, and would be shown as 56 without paying for it.</summary>
    void Pay(CurrencyType type, double amount)
    {
        var whole = Math.Round(amount);
        if (type == CurrencyType.Keys && whole > 0)
            whole = state.ShopState.KeysStorageInfo.Add((int)whole);
        if (whole > 0)
            currencyManager.SetCurrency(type, whole);
    }

    static bool IsGold(BaseReward? reward) => reward is CurrencyReward { Currency: CurrencyType.Soft };

    /// <summary>The first chests are fixed and count as tier 0. Without a free place there is none.</summary>
    void GiveChest(ChestReward reward)
    {
        if (!chestsManager.HasFreePlace)
            return;
        var isFixed = !chestsManager.CompletedTutorialChests;
        var chest = reward.OutOfTurn ? reward : new(isFixed ? 0 : chestsManager.GetWinChestTier());
        if (isFixed || chest.Tier > 0)
            battle.RewardInfo.AddChestReward(chest.Tier, granter.Grant(RewardCause.Battle, chest).Rewards[0].Result);
    }
}
