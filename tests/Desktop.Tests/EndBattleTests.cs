using Vendral.Desktop.Tours;
using Vendral.Game;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.Quests;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Ads;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.DebugMode;
using static Vendral.Desktop.Tests.Fight;
using static Vendral.Game.Data.CurrencyType;

namespace Vendral.Desktop.Tests;

/// <summary>What the player owns after the end screen, whichever way he takes through it.</summary>
public sealed class EndBattleTests
{
    const int StartGold = 100;
    const int WaveGold = 48;

    [Fact]
    public void Each_win_is_listed_and_can_be_doubled_once()
    {
        using var visit = InSecondAct();
        var gold = StartGold;
        foreach (var loot in new[] { 12, 30 })
        {
            Earn((Soft, loot), (Battle, 5));
            visit.Decide(BattleResult.Win);
            visit.Stage.Run(3);
            var won = $"{WaveGold + loot}";
            Assert.Equal(["Tin chest", won, "1"], visit.Texts("rewardContainer"));

            Watch(visit, seconds: 6, "rewardButton");
            Assert.Equal(["Tin chest", won, "1", won], visit.Texts("rewardContainer"));
            Assert.Null(visit.Stage.Find("adsButton"));
            visit.Leave();
            Assert.Equal(gold += 2 * (WaveGold + loot), Owned(Soft));
            visit.EnterBattle();
        }
        Assert.Empty(visit.Stage.Errors);
    }

    [Theory]
    [InlineData(BattleResult.Win, 1280, 720)]
    [InlineData(BattleResult.Win, 1024, 768)]
    [InlineData(BattleResult.Defeat, 1720, 720)]
    public void Who_plays_on_when_the_battle_has_ended_does_not_close_its_result(
        BattleResult result,
        int width,
        int height
    )
    {
        using var visit = InSecondAct();
        visit.Stage.Resize(width, height);
        visit.Stage.Run(.5f);
        var table = new CardTable(visit);
        List<Rect> pressed =
        [
            .. table.Hand.Select(slot => slot.Node.WorldRect),
            visit.Stage["upgradesButton"].WorldRect,
            visit.Stage["speedContainer"].WorldRect,
        ];

        visit.Decide(result);
        // the last figure for the lower lane
        for (var tap = 0; tap < 5; tap++)
        {
            visit.Stage.ClickAt(Screen.Size / 2 + new Vector2(158, -196));
            visit.Stage.Run(.25f);
        }
        visit.Stage.Run(1);

        Assert.True(visit.IsAt(RoutKeys.Battle.endBattle));
        var ways = visit.Stage["buttons"].Below<UIButton>().Select(button => button.Node.WorldRect).ToList();
        Assert.Equal(result == BattleResult.Win ? 2 : 1, ways.Count);
        Assert.All(ways, way => Assert.DoesNotContain(pressed, way.Overlaps));
        visit.Leave();
    }

    [Theory]
    [InlineData(4, "playbill/closeButton", 1)]
    [InlineData(30, "failButton", 1)]
    [InlineData(6, "playbill/closeButton", 2)]
    public void Only_an_advertisement_that_ran_to_its_end_pays(float seconds, string way, int times)
    {
        using var visit = InSecondAct();
        VNGC.Features.DebugMode()!.ActivateDebugMode();
        visit.Decide(BattleResult.Win);

        Watch(visit, seconds, way);
        Assert.Equal(StartGold + times * WaveGold, Owned(Soft));
        if (times == 1)
            Watch(visit, seconds: 6, "rewardButton");

        Assert.Equal(StartGold + 2 * WaveGold, Owned(Soft));
        Assert.Empty(visit.Stage.Errors);
    }

    [Fact]
    public void Who_waits_in_vain_for_an_advertisement_gets_its_reward_for_nothing()
    {
        using var visit = InSecondAct();
        // one that never ends keeps the next from loading
        VNGC.Features.Ads()!.ShowRewarded(null, null, null, null, null, "");
        VNGC.Features.Alerts().HideAlerts();
        visit.Decide(BattleResult.Win);

        visit.Stage.Run(8);
        visit.Stage.Click("adsButton");
        Assert.Equal(StartGold + WaveGold, Owned(Soft));
        Assert.Single(visit.Texts("endBattle/tips"));
        visit.Stage.Run(1.5f);
        Assert.Empty(visit.Texts("endBattle/tips"));
        visit.Stage.Click("adsButton");
        Assert.Equal(StartGold + 2 * WaveGold, Owned(Soft));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_lost_battle_takes_back_what_the_purse_still_covers(bool givesUp)
    {
        using var visit = InSecondAct();
        var wallet = Visit.Get<MetaCurrencyManager>();
        Earn((Hard, 4), (Battle, 0), (Soft, 25));
        wallet.Buy(new(Hard, Owned(Hard) - 3), "");

        if (givesUp)
        {
            visit.Stage.Click("back");
            visit.Stage.Run(.5f);
            visit.Stage.Click("backButton");
            visit.Stage.Run(.5f);
            visit.Stage.Click("okButton");
            visit.WaitFor(RoutKeys.Battle.endBattle);
        }
        else
            visit.Decide(BattleResult.Defeat);
        visit.Stage.Run(1);
        Assert.Empty(visit.Texts("rewardContainer"));
        Assert.Null(visit.Stage.Find("adsButton"));
        // as when the end screen is tried again
        visit.State.BattleState.BattleInfo!.RewardInfo.TakeBack();
        visit.Leave();

        Assert.Equal((StartGold, 3), (Owned(Soft), Owned(Hard)));
        Assert.False(wallet.HasCurrency(Battle));
        Assert.Empty(visit.Stage.Errors);
    }

    [Theory]
    [InlineData(1, 5, true, "Baron Tollgate leaves the stage!", "Act 1 is over. The curtain rises: Maple Fair")]
    [InlineData(2, 5, true, "Chief Stomp leaves the stage!")]
    [InlineData(2, 5, false)]
    [InlineData(7, 65, false, "Act 7 is over, and with it the whole play. Bravo!")]
    public void A_win_tells_which_boss_is_beaten_and_where_the_show_goes_on(
        int act,
        int wave,
        bool meetsBoss,
        params string[] news
    )
    {
        using var visit = new Visit();
        visit.OpenHub();
        _ = new CardTable(visit, act, wave, "guard", "finch", "ember", "post");
        if (meetsBoss)
            RewardsTour.MeetBoss(visit);

        visit.Decide(BattleResult.Win);

        Assert.Equal(news, visit.Texts("finale"));
        Assert.Empty(visit.Stage.Errors);
    }

    /// <summary>Nobody defends: giants are let loose on one lane, or only time decides.</summary>
    [Theory]
    [InlineData("thud", 0, "Your upper lane fell.\nWorst of them: Thud.", "The strong ones")]
    [InlineData("thud", 2, "Your lower lane fell.\nWorst of them: Thud.", "The strong ones")]
    [InlineData("baron", 1, "Baron Tollgate brought the house down.", "boss", 10)]
    [InlineData(null, 1, "Time is up, and their castle was the stronger one.", "crumble")]
    public void A_defeat_tells_what_decided_it(string? enemy, int line, string cause, string tip, int wave = 0)
    {
        using var visit = InSecondAct(state => state.ActivitiesState.Storyline.SetLocationState(1, wave));
        var battle = visit.State.BattleState;
        var gate = Visit.Get<LocationsController>().Lines[line].PlayerCastlePoint.World;
        if (enemy != null)
            CardTable
                .World.CreateEntity(EntityType.Battle)
                .Set(new SpawnPlayerUnit(battle.CreateUnit(enemy, false), line, gate + new Vector2(4, 0), 15));
        else
            new CardTable(visit).Clock.ElapsedTime = 200;
        while (!visit.IsAt(RoutKeys.Battle.endBattle))
        {
            BattleTour.AnswerInterruption(visit);
            visit.Stage.Run(1);
        }
        var words = visit.Texts("lesson");
        Assert.Equal(cause, words[0]);
        Assert.Contains(tip, words[1]);
        Assert.Empty(visit.Stage.Errors);
    }

    [Fact]
    public void A_defeat_tells_how_near_the_player_was_and_what_is_his_record_for_the_wave()
    {
        using var visit = InSecondAct();
        foreach (
            var (left, feat) in new[]
            {
                (.9f, "castles had 90% left."),
                (.4f, "castles had 40% left: your best yet!"),
                (.6f, "60% left. Your best: down to 40%."),
                (1, "You held out for 00:01."),
                (.2f, "castles had 20% left: your best yet!"),
            }
        )
        {
            new CardTable(visit).HurtOpponent(left);
            visit.Stage.Run(1.2f);
            visit.Decide(BattleResult.Defeat);
            Assert.EndsWith(feat, visit.Texts("lesson")[2]);
            visit.Leave();
            visit.EnterBattle();
        }
    }

    [Fact]
    public void A_defeat_tells_what_it_has_done_for_a_quest_but_a_rehearsal_does_nothing_for_any()
    {
        using var visit = InSecondAct();
        for (var felled = 0; felled < 100; felled++)
            new KillEnemyEventModule().OnEvent(isBoss: false);
        visit.Decide(BattleResult.Defeat);
        Assert.EndsWith("done, the reward is waiting!", visit.Texts("finale")[1]);
        visit.Leave();

        Visit.Get<BattleManager>().StartBattle(0);
        visit.WaitFor(RoutKeys.Battle.main);
        visit.Decide(BattleResult.Defeat);
        Assert.Empty(visit.Texts("finale"));
    }

    /// <summary>Nobody hurts the castles, so that there is only a general word for the fight.</summary>
    [Theory]
    [InlineData(new[] { "tumblers", "ember", "finch" }, "Finch can rise", "Keep some mana", "Finch can rise")]
    [InlineData(new[] { "dune", "rime", "brann" }, "Lady Rime waits in the wings", "Keep some mana", "Lady Rime waits")]
    [InlineData(new string[0], "Keep some mana", "Late in a battle", "Keep some mana")]
    public void Each_defeat_in_a_row_gives_other_advice_and_names_the_card_that_helps_most(
        string[] cards,
        params string[] tips
    )
    {
        using var visit = InSecondAct(state =>
        {
            state.CurrenciesState.SetCurrency(Soft, 1000);
            foreach (var card in cards)
                state.HeroesState.AddCards(
                    CardTable.IdOf(card),
                    state.HeroesState.GetSaveData(CardTable.IdOf(card)) == null ? 1 : 4
                );
        });
        foreach (var tip in tips)
        {
            visit.Decide(BattleResult.Defeat);
            Assert.StartsWith(tip, visit.Texts("lesson")[1]);
            visit.Leave();
            visit.EnterBattle();
        }
    }

    [Fact]
    public void A_defeat_names_also_whom_another_called()
    {
        using var visit = InSecondAct();
        var battle = visit.State.BattleState;
        var summoned = new DataSet("config", "blueprints").Get<UnitBlueprintData>("units/baron_kid");
        battle.BattleInfo!.Toll.Add(2, battle.CreateUnit(summoned!, false), 1e6f);

        visit.Decide(BattleResult.Defeat);

        Assert.Equal("Your lower lane fell.\nWorst of them: Toll-keeper.", visit.Texts("lesson")[0]);
    }

    /// <summary>The last wave of an act was fought for, whoever fails to hear of it, and its boss's chest takes no other's turn.</summary>
    [Fact]
    public void What_fails_while_a_battle_is_settled_costs_only_itself()
    {
        using var visit = new Visit();
        visit.OpenHub(state => state.ActivitiesState.Storyline.SetLocationState(0, 4));
        DI.Add<ITakeBattleCurrencyListener>(new Stumbler(), "core");
        var (storyline, keys) = (visit.State.ActivitiesState.Storyline, Owned(Keys));
        visit.EnterBattle();

        visit.Decide(BattleResult.Win);
        visit.Leave();

        Assert.Equal((0, 1, 1), (storyline.LastPassedLocation, storyline.GetNextLocation(), storyline.BattleCount));
        Assert.Equal((140, keys + 1), (Owned(Soft), Owned(Keys)));
        var chests = visit.State.ChestsState;
        Assert.Equal((30, 0), (chests.Chests.Single().Tier, chests.TutorialChestIndex));
        Assert.All(visit.Errors, error => Assert.Contains(nameof(Stumbler), error));
    }

    sealed class Stumbler : ITakeBattleCurrencyListener
    {
        public void OnEvent(CurrencyType type, PDouble value) => throw new InvalidOperationException(nameof(Stumbler));
    }

    /// <summary>A defeat cannot be dodged by leaving the game before it is told.</summary>
    [Theory]
    [InlineData(BattleResult.None, StartGold)]
    [InlineData(BattleResult.Defeat, StartGold)]
    [InlineData(BattleResult.Win, StartGold + WaveGold + 25)]
    public void Who_leaves_the_game_before_the_end_screen_owns_what_he_would_have_after_it(
        BattleResult result,
        int gold
    )
    {
        using var visit = InSecondAct();
        Earn((Soft, 25));
        visit.Stage.Run(1.5f);
        if (result != BattleResult.None)
            Visit.Get<BattleController>().SetBattleResult(result);
        visit.Stage.Run(Loop.Step);

        for (var start = 0; start < 2; start++)
        {
            visit.Restart(isKilled: true);
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
            Assert.Equal(gold, Owned(Soft));
        }
        Assert.Empty(visit.Errors);
    }

    [Theory]
    [InlineData(false, StartGold + WaveGold)]
    [InlineData(true, StartGold)]
    public void Who_leaves_the_game_while_the_last_castle_falls_has_won_or_lost_by_it(bool isPlayers, int gold)
    {
        using var visit = InSecondAct();
        var losers = CardTable.World.Having<CastleTag>().Where(castle => castle.Has<PlayerTag>() == isPlayers);
        losers.First().Get<Gauge<HealthRule>>().SetValue(0);
        visit.Stage.Run(1);

        visit.Restart();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);

        Assert.Equal(gold, Owned(Soft));
        Assert.Equal(isPlayers ? 0 : 30, visit.State.PlayerState.ArenaPoints);
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void The_first_act_offers_nothing_and_escape_closes_only_the_explanation()
    {
        using var visit = new Visit();
        visit.OpenHub();
        visit.EnterBattle();
        visit.Decide(BattleResult.Win);
        visit.Stage.Run(3);
        Assert.Null(visit.Stage.Find("adsButton"));

        visit.Stage.Click("rewardContainer/info");
        visit.WaitFor(RoutKeys.Battle.rewardInfo);
        Assert.Equal(["40"], visit.Texts("infoContainer"));
        for (var presses = 0; presses < 2; presses++)
        {
            visit.Stage.Press(Key.Escape);
            Assert.True(visit.IsAt(RoutKeys.Battle.endBattle));
        }
        Assert.Empty(visit.Stage.Errors);
    }

    [Fact]
    public void Doubled_gold_is_saved_before_the_player_leaves_the_screen()
    {
        using var user = new TempFolder();
        using (var visit = InSecondAct(user: user))
        {
            visit.Decide(BattleResult.Win);
            Watch(visit, seconds: 6, "rewardButton");
        }
        using var again = new Visit(user: user);
        again.OpenHub();
        Assert.Equal(StartGold + 2 * WaveGold, Owned(Soft));
    }

    static void Earn(params (CurrencyType Type, double Amount)[] gains)
    {
        foreach (var (type, amount) in gains)
            Visit.Get<CurrencyMultiplyManager>().SetCurrency(type, amount);
    }

    static void Watch(Visit visit, float seconds, string way)
    {
        visit.Stage.Run(2);
        visit.Stage.Click("adsButton");
        visit.Stage.Run(seconds);
        visit.Stage.Click(way);
        visit.Stage.Run(2);
    }
}
