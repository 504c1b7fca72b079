using R3;
using Vendral.Game.Arena;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;
using Vendral.Game.Clans;
using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.Battle.Flow;

/// <summary>The player's way through a battle: in behind the curtain, on to the result, and back to the hub.</summary>
public sealed class BattleSequences : Component, IAppQuitListener
{
    /// <summary>A figure that never comes must not hold up the rest.</summary>
    const int MostFramesToSetStage = 10;

    readonly LazyInject<GameState> gameState = new();
    readonly LazyInject<IRouter> router = new();
    readonly LazyInject<BattleController> controller = new();
    readonly LazyInject<BattlePreloadController> preload = new();
    readonly LazyInject<IMusicManager> musicManager = new();
    readonly LazyInject<ArenaManager> arenaManager = new();
    LocationMode locationMode = null!;
    int nextSeed;

    BattleManager Manager => controller.Value.Manager;
    BattleState BattleState => gameState.Value.BattleState;
    StorylineState Storyline => gameState.Value.ActivitiesState.Storyline;

    /// <summary>Before the game is saved.</summary>
    int IAppEventPriority.Priority => (int)AppEventPriority.Save;

    public void Init()
    {
        nextSeed = Context.Current.Setup.Seed;
        locationMode = Own(new LocationMode(controller.Value));
        Own(Manager.OnStartBattle.Subscribe(location => StartBattleAsync(location).Forget()));
        Own(controller.Value.OnResult.Subscribe(result => ShowReward(result).Forget()));
        Own(Manager.OnEndBattle.Subscribe(_ => EndBattle().Forget()));
        VNGC.AppEvents.AddAppQuitListener(this);
        Own(Disposable.Create(() => VNGC.AppEvents.RemoveAppQuitListener(this)));
    }

    /// <summary>Who leaves while the last castle is falling has won or lost by it.</summary>
    void IAppQuitListener.OnAppQuit()
    {
        if (controller.Value.DueResult is not BattleResult.None and var result)
            controller.Value.SetBattleResult(result);
    }

    /// <summary>A battle that cannot begin costs nothing: the player is asked in the hub whether to try again.</summary>
    async Task StartBattleAsync(int locationIndex)
    {
        // what was won meanwhile is told in the hub
        VNGC.Features.Alerts().AddBlocker(this, AlertKinds.Badge | AlertKinds.News);
        try
        {
            WayBack.Current.EnterBattle();
            await RaiseCurtain(locationIndex);
            // its first pictures may well be its last
            await Wait.Seconds(1, Loop.Real);
            WayBack.Current.Prove();
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            Log.Error(nameof(BattleSequences), e);
            Block? restart = WayBack.Current.Fail() ? Device.Restart : null;
            MarkGoing(false);
            var retry = Manager.IsRehearsal
                ? RehearseAgain(locationIndex)
                : DI.Need<VersusBattles>().BattleCouldNotBegin() ?? arenaManager.Value.StartBattle;
            Manager.Leave();
            await ReturnToHub();
            var alerts = VNGC.Features.Alerts();
            // before his first battle the hub is not yet in the player's hands
            if (DI.Need<TutorialController>().IsBeforeFirstBattle)
                alerts.AddInitErrorAlert(restart ?? (() => Manager.StartBattle(locationIndex)));
            else
                alerts.AddRetryQuestion(restart ?? retry);
        }
    }

    /// <summary>In the hub the wave is chosen anew.</summary>
    Block RehearseAgain(int locationIndex)
    {
        var (act, wave) = (Storyline.Locations[locationIndex], Storyline.Locations[locationIndex].SelectedWave);
        return () =>
        {
            act.SetSelectedWave(wave);
            Manager.StartBattle(locationIndex);
        };
    }

    async Task RaiseCurtain(int locationIndex)
    {
        MarkGoing(true);
        router.Value.SetUserControlState(false);
        await router.Value.ShowLoadingScreen(LoadingScreenKeys.battle);
        // the page from which the player came, and the calendar below it
        while (VNGC.Features.Need<ScreensFeature>().CoreScreensSystem.CloseCurrentFragment()) { }
        await locationMode.Work;
        await controller.Value.ClearCurrentBattle();
        var seed = nextSeed;
        nextSeed += Rng.Apart;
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
        // the fight waits for its page on a stage that is set
        for (var frames = 0; frames < MostFramesToSetStage && !controller.Value.IsStageSet; frames++)
            await NextFrame();
        using (Manager.HoldPause("BattleSequences.RaiseCurtain"))
            await router.Value.GoToAsync(RoutKeys.Battle.main, LoadingScreenKeys.battle, isFirstRout: true);
        router.Value.SetUserControlState(true);
        DebugUtils.Log(nameof(BattleSequences), $"StartBattle with seed {seed}");
    }

    /// <summary>Who closes the game in a battle that goes on has lost it. A rehearsal costs nothing.</summary>
    void MarkGoing(bool isGoing)
    {
        Storyline.IsBattleGoing = isGoing && !Manager.IsRehearsal;
        gameState.Value.ActivitiesState.ForceSave();
    }

    async Task ShowReward(BattleResult result)
    {
        var data = new BattleOutcome().Settle(result);
        router.Value.SetUserControlState(false);
        // the result may come in the middle of a pass, and a choice of the player may still stand open
        await NextFrame();
        // one that fails to close stays below the end screen
        while (router.Value.CurrentRouts.Count > 1 && await router.Value.GoBackAsync())
            await NextFrame();
        // the battle is over whether its end screen opens or not
        await router.Value.OpenOrAsk(
            () =>
                router.Value.GoToAsync(RoutKeys.Battle.endBattle, routArgs: (RoutArgKeys.Battle.EndBattle.data, data)),
            Manager.EndBattle
        );
        router.Value.SetUserControlState(true);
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
