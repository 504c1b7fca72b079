using Vendral.Desktop.Tours;
using Vendral.Game.Arena;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Quests;
using Vendral.Game.Scenery;
using Vendral.Game.State;
using Vendral.Game.UI.Acts;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Features.DebugMode;
using Vendral.Toolkit.Battle;

namespace Vendral.Desktop.Tests;

public sealed class ActsTests
{
    static int Count<T>()
        where T : struct
    {
        var count = 0;
        foreach (var _ in Visit.Get<GameSystems>().World.Having<T>())
            count++;
        return count;
    }

    [Fact]
    public void After_a_battle_the_next_one_can_begin_from_here()
    {
        using var visit = new Visit();
        visit.OpenHub(state => state.ActivitiesState.Storyline.SetLocationState(0, 1));
        visit.EnterBattle();
        visit.Decide(BattleResult.Win);
        visit.Stage.Run(4);
        visit.Stage.Click("continueButton");
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        visit.Stage.Run(2);
        ActsTour.Enter(visit);
        visit.Stage.Click("startButton");
        visit.Stage.Run(2);
        visit.Stage.Click("attackButton");
        visit.WaitFor(RoutKeys.Battle.main);
        visit.Stage.Run(2);
        Assert.Equal(BattleResult.None, visit.State.BattleState.BattleInfo?.BattleResult.Value);
    }

    [Fact]
    public void The_place_follows_the_arrows_without_a_result_and_the_chosen_wave_is_fought()
    {
        using var visit = new Visit();
        ActsTour.OpenHub(visit);
        var (stage, battle, storyline) = (visit.Stage, visit.State.BattleState, visit.State.ActivitiesState.Storyline);
        ActsTour.Enter(visit);
        Assert.False(stage["wave8"].Need<Button>().Interactable);
        var (shop, prizes) = (visit.State.ShopState, new BattleButtonViewModel(visit.State));
        Assert.Contains(CurrencyType.Keys, prizes.GetAvailableCurrencyTypes(2));
        shop.KeysStorageInfo.Add(shop.KeysStorageInfo.MaxKeys);
        Assert.DoesNotContain(CurrencyType.Keys, prizes.GetAvailableCurrencyTypes(2));
        shop.SubscriptionInfo.SetDays(1);
        Assert.Contains(CurrencyType.Keys, prizes.GetAvailableCurrencyTypes(2));
        shop.SubscriptionInfo.SetDays(0);
        stage.Click("rightButton");
        stage.Run(.1f);
        Assert.False(stage["startButton"].Need<Button>().Interactable);
        Assert.Equal(0, storyline.Locations[3].CurrentWave);
        stage.Click("leftButton");
        stage.Click("wave6");
        Assert.Equal([CurrencyType.Soft], prizes.GetAvailableCurrencyTypes(2));
        stage.Run(.1f);
        Assert.All(
            Visit.Get<LocationsController>().CurrentLocation.Node.Below<SceneryView>(),
            s => Assert.Equal(5, s.Scene.Wave)
        );
        stage.Click("leftButton");
        stage.Click("leftButton");
        stage.Click("speedBox");
        stage.Run(.5f);
        var money = visit.Router.CurrentRout.Value!.Node.Below<CurrencyContainer>().Single();
        Assert.Equal([CurrencyType.Soft, CurrencyType.Hard], money.CurrencyTypes);
        stage.Press(Key.Escape);
        stage.Run(.5f);
        Assert.Equal("Act 1", stage["locationTitle"].Need<Label>().Text);
        Assert.Equal((true, 0, 6), (battle.IsLocationOpen, battle.BattleInfo?.CurrentLocation, Count<CastleTag>()));
        Assert.False(stage["leftButton"].Need<Button>().Interactable);

        var mode = Visit.Get<LocationMode>();
        mode.StartSpawnHubEnemy();
        mode.StartSpawnHubEnemy();
        Assert.Equal(1, Count<SpawnEnemyHubTag>());
        mode.EndSpawnHubEnemy();
        stage.Run(.1f);
        Assert.Equal(0, Count<SpawnEnemyHubTag>());

        stage.Press(Key.Escape);
        stage.Run(.3f);
        Assert.Equal((false, null, 0), (battle.IsLocationOpen, battle.BattleInfo, Count<CastleTag>()));
        Assert.Equal((3, 6), (storyline.BattleCount, storyline.CurrentLocation.SelectedWave));

        ActsTour.Enter(visit);
        stage.Click("wave6");
        stage.Click("startButton");
        visit.WaitFor(RoutKeys.Battle.main);
        Assert.Equal(
            (2, 5, 6),
            (battle.BattleInfo?.CurrentLocation, battle.BattleInfo?.CurrentWave, Count<CastleTag>())
        );
        visit.Decide(BattleResult.Win);
        Assert.Equal((1, 6), (storyline.LastPassedLocation, storyline.CurrentLocation.CurrentWave));
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void A_new_day_brings_keys_to_who_looks_at_the_acts()
    {
        using var visit = new Visit();
        ActsTour.OpenHub(visit);
        var today = visit.State.ShopState.KeysStorageInfo;
        today.Add(today.MaxKeys);
        ActsTour.Enter(visit);
        var prizes = visit.Stage["startButton/rootRewards"];
        Assert.Equal(("30/30", 1), (visit.Stage["locationInfo/keys"].Need<Label>().Text, prizes.Children.Count));

        visit.Pass(TimeSpan.FromDays(1));

        Assert.Equal(("0/30", 2), (visit.Stage["locationInfo/keys"].Need<Label>().Text, prizes.Children.Count));
    }

    /// <param name="result">Null: the game is killed in the battle.</param>
    [Theory]
    [InlineData(BattleResult.Win, 30 + 48)]
    [InlineData(BattleResult.Defeat, 0)]
    [InlineData(BattleResult.None, 0)]
    [InlineData(null, 0)]
    public void A_wave_won_before_pays_gold_and_changes_nothing_else(BattleResult? result, int gold)
    {
        using var visit = new Visit();
        ActsTour.OpenHub(visit);
        Visit.Get<ArenaManager>().EndBattle(isWin: true);
        visit.Stage.Run(1);
        var (standing, purse) = (Standing(), Money(CurrencyType.Soft));
        List<EventKey?> told = [];
        ActsTour.Enter(visit);
        visit.Stage.Click("leftButton");
        Visit.Get<QuestsManager>().Executed += (key, _) => told.Add(key);
        visit.Stage.Click("startButton");
        visit.WaitFor(RoutKeys.Battle.main);
        new KillEnemyEventModule().OnEvent(isBoss: true);
        Visit.Get<CurrencyMultiplyManager>().SetCurrency(CurrencyType.Soft, 30);
        if (result is { } known)
        {
            visit.Decide(known);
            Visit.Get<BattleManager>().EndBattle();
        }
        else
        {
            Visit.Get<ISaveManager>().ForceSave();
            visit.Restart(isKilled: true);
        }
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);

        Assert.Equal(standing, Standing());
        Assert.Equal(purse + gold, Money(CurrencyType.Soft));
        Assert.DoesNotContain(told, key => key != null);

        double Money(CurrencyType type) => visit.State.CurrenciesState.GetCurrency(type).Value;

        object Standing() =>
            (
                (visit.State.PlayerState.ArenaPoints, visit.State.PlayerState.AbandonedPoints),
                (Money(CurrencyType.Hard), Money(CurrencyType.Keys), visit.State.PlayerState.Spheres),
                (visit.State.ChestsState.Chests.Count, (int)visit.State.ChestsState.Progress.WinCount),
                PassTour.Pass(PassTour.FirstNight).Points,
                visit.State.ActivitiesState.Storyline.PlayerLevel,
                visit.State.ActivitiesState.Storyline.BattleCount,
                visit.State.MetaState.RandomHardUpgradeInfo.CreateSaveData().ToJsonString()
            );
    }

    /// <summary>An older save may own one from the start, and an offer sells others early.</summary>
    [Fact]
    public void An_act_to_come_promises_only_cards_that_the_player_lacks()
    {
        using var visit = new Visit();
        visit.OpenHub(state => state.ActivitiesState.Storyline.SetLocationState(0, 1));
        Visit.Get<HeroesManager>().OpenHero(CardKeys.Post);
        ActsTour.Enter(visit);
        visit.Stage.Click("rightButton");
        visit.Stage.Run(.1f);
        Assert.Equal(
            ["Lantern Blade", "Frost Lamp"],
            visit
                .Stage["newcomers"]
                .Below<GameRewardView>()
                .Select(card => card.Node.Child("rewardText")!.Need<Label>().Text)
        );
    }

    [Fact]
    public void As_shipped_no_key_wipes()
    {
        using var visit = new Visit();
        visit.OpenHub();
        VNGC.Features.DebugMode().Needed().ActivateDebugMode();
        visit.Stage.Press(Key.Q);
        visit.Stage.Run(.5f);
        Assert.Null(visit.Stage.Find("okButton"));
    }

    /// <summary>It would take the player to the main menu, which chooses the next wave.</summary>
    [Fact]
    public void Escape_changes_nothing_while_a_battle_begins()
    {
        using var visit = new Visit();
        ActsTour.OpenHub(visit);
        ActsTour.Enter(visit);
        visit.Stage.Click("wave5");
        visit.Stage.Click("startButton");
        visit.Stage.Press(Key.Escape);
        visit.WaitFor(RoutKeys.Battle.main);
        Assert.Equal(
            (4, true),
            (visit.State.BattleState.BattleInfo?.CurrentWave, Visit.Get<BattleManager>().IsRehearsal)
        );
        Assert.Empty(visit.Errors);
    }
}
