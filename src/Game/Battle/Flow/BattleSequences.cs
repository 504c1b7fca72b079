using R3;
using Vendral.Game.Arena;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;
using Vendral.Game.Clans;
using Vendral.Game.Data;
using Vendral.Game.Live;
using Vendral.Game.Meta.Chests;
using Vendral.Game.Meta.Offers;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Shop;
using Vendral.Game.State;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.Battle.Flow;

/// <summary>What the end screen is told.</summary>
/// <param name="Points">Of the league: gained by a win, else lost.</param>
public sealed record EndBattleData(bool Won, int Points);

/// <summary>The player's way through a battle: in behind the curtain, on to the result, and back to the hub.</summary>
public sealed class BattleSequences : Component
{
    readonly LazyInject<GameState> gameState = new();
    readonly LazyInject<IRouter> router = new();
    readonly LazyInject<BattleController> controller = new();
    readonly LazyInject<BattlePreloadController> preload = new();
    readonly LazyInject<IMusicManager> musicManager = new();
    readonly LazyInject<ArenaManager> arenaManager = new();
    readonly LazyInject<ChestsManager> chestsManager = new();
    readonly LazyInject<Granter> granter = new();
    readonly LazyInject<CurrencyMultiplyManager> currencyManager = new();
    readonly LazyInject<AnalyticsManager> analyticsManager = new();
    LocationMode locationMode = null!;
    int nextSeed;

    BattleManager Manager => controller.Value.Manager;
    BattleState BattleState => gameState.Value.BattleState;
    StorylineState Storyline => gameState.Value.ActivitiesState.Storyline;

    public void Init()
    {
        nextSeed = Context.Current.Setup.Seed;
        locationMode = Own(new LocationMode(controller.Value));
        Own(Manager.OnStartBattle.Subscribe(location => StartBattleAsync(location).Forget()));
        Own(controller.Value.OnResult.Subscribe(result => ShowReward(result).Forget()));
        Own(Manager.OnEndBattle.Subscribe(_ => EndBattle().Forget()));
    }

    /// <summary>A battle that cannot begin costs nothing: the player is asked in the hub whether to try again.</summary>
    async Task StartBattleAsync(int locationIndex)
    {
        // what was won meanwhile is told in the hub
        VNGC.Features.Alerts().AddBlocker(this, AlertKinds.Badge);
        try
        {
            await RaiseCurtain(locationIndex);
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            Log.Error(nameof(BattleSequences), e);
            Storyline.IsBattleGoing = false;
            var retry = DI.Need<VersusBattles>().BattleCouldNotBegin() ?? arenaManager.Value.StartBattle;
            Manager.Leave();
            await ReturnToHub();
            var alerts = VNGC.Features.Alerts();
            // before his first battle the hub is not yet in the player's hands
            if (DI.Need<TutorialController>().IsBeforeFirstBattle)
                alerts.AddInitErrorAlert(() => Manager.StartBattle(locationIndex));
            else
                alerts.AddRetryQuestion(retry);
        }
    }

    async Task RaiseCurtain(int locationIndex)
    {
        router.Value.SetUserControlState(false);
        await router.Value.ShowLoadingScreen(LoadingScreenKeys.battle);
        // the arena's page, from which the player came
        VNGC.Features.Need<ScreensFeature>().CoreScreensSystem.CloseCurrentFragment();
        await locationMode.Work;
        await controller.Value.ClearCurrentBattle();
        var seed = nextSeed++;
        BattleRandom.Seed(seed);
        DI.Need<ClanWins>().BattleStarted();
        BattleState.CreateStorylineBattle(
            locationIndex,
            Storyline.Locations[locationIndex].SelectedWave,
            gameState.Value.SlotsState.HeroesSlots.ConvertAll(slot => slot.Key),
            DI.Need<VersusBattles>().DeckLead
        );
        await preload.Value.Preload();
        controller.Value.Enter();
        musicManager.Value.Play(MusicKeys.battleCommon);
        // once the castles stand, the fight waits for its page
        await NextFrame();
        using (Manager.HoldPause())
            await router.Value.GoToAsync(RoutKeys.Battle.main, LoadingScreenKeys.battle, isFirstRout: true);
        router.Value.SetUserControlState(true);
        DebugUtils.Log(nameof(BattleSequences), $"StartBattle with seed {seed}");
    }

    /// <summary>All is paid and saved before the end screen shows it, so that closing the game there loses nothing.</summary>
    async Task ShowReward(BattleResult result)
    {
        var battle = BattleState.BattleInfo.Needed();
        var won = result == BattleResult.Win;
        var data = new EndBattleData(won, arenaManager.Value.EndBattle(won));
        if (won)
        {
            chestsManager.Value.IncrementWinCount();
            GetConfigReward(battle);
        }
        DI.Need<LiveEvents>().Passes.BattleEnded(won);
        DI.Need<ClanWins>().BattleEnded(won);
        DI.Need<VersusBattles>().BattleEnded(won);
        // the gold of a lost battle is taken back, so only a win moves a quest
        if (won)
            Programme.CountWin((long)battle.RewardInfo.GetCurrency(CurrencyType.Soft).Value);
        battle.Complete();
        analyticsManager.Value.ReportBattleEnd(Storyline.BattleCount++);
        OfferEvents.Raise(new BattleCountTriggerEvent(Storyline.BattleCount));
        Manager.CountForQuests();
        gameState.Value.ActivitiesState.ForceSave();

        router.Value.SetUserControlState(false);
        // the result may come in the middle of a pass, and a choice of the player may still stand open
        await NextFrame();
        while (router.Value.CurrentRouts.Count > 1)
        {
            router.Value.GoBack();
            await NextFrame();
        }
        // the battle is over whether its end screen opens or not
        await router.Value.OpenOrAsk(
            () =>
                router.Value.GoToAsync(RoutKeys.Battle.endBattle, routArgs: (RoutArgKeys.Battle.EndBattle.data, data)),
            Manager.EndBattle
        );
        router.Value.SetUserControlState(true);
    }

    /// <summary>Pays what the won wave is worth.</summary>
    void GetConfigReward(StorylineBattleInfo battle)
    {
        var currencies = currencyManager.Value;
        foreach (var reward in battle.WaveData.Rewards)
        {
            if (reward is CurrencyReward { Amount: not 0 } money)
            {
                var amount = money.Amount * currencies.GetUpgradeFactor(new(""), money.Currency);
                Pay(money.Currency, amount + currencies.TakePerkShare(money.Currency, amount));
            }
            else if (reward is ChestReward)
                GiveChest(battle.RewardInfo);
        }
        // without the property only the share that bonuses add to it would be left, and be paid as gold
        if (BattleState.PropertiesInfo.Needed().HasProperty(UnitPropertyKeys.rewardWaveSoft))
            Pay(CurrencyType.Soft, currencies.GetUpgradeValue(UnitPropertyKeys.rewardWaveSoft, CurrencyType.Soft));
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

    /// <summary>The first chests are fixed and count as tier 0. Without a free place there is none.</summary>
    void GiveChest(BattleResultInfo rewards)
    {
        var chests = chestsManager.Value;
        if (!chests.HasFreePlace)
            return;
        var isFixed = !chests.CompletedTutorialChests;
        var tier = isFixed ? 0 : chests.GetWinChestTier();
        if (isFixed || tier > 0)
            rewards.AddChestReward(
                tier,
                granter.Value.Grant(RewardCause.Battle, new ChestReward(tier)).Rewards[0].Result
            );
    }

    async Task EndBattle()
    {
        await ReturnToHub();
        DebugUtils.Log(nameof(BattleSequences), "EndBattle");
    }

    async Task ReturnToHub()
    {
        router.Value.SetUserControlState(false);
        await router.Value.ShowLoadingScreen(LoadingScreenKeys.battle);
        await controller.Value.ClearCurrentBattle();
        BattlePreloadController.Sweep();
        musicManager.Value.Play(MusicKeys.mainScreen);
        await router.Value.OpenOrAsk(() =>
            router.Value.GoToAsync(RoutKeys.Hub.hubBattlePage, LoadingScreenKeys.battle, isFirstRout: true)
        );
        router.Value.SetUserControlState(true);
        VNGC.Features.Alerts().RemoveBlocker(this);
    }
}
