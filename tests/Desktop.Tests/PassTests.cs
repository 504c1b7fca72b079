/*
 * Plays battle passes in a running visit of the game and checks what the player owns afterwards:
 * rewards taken, passes and skips bought, deliveries that come late, the last chance of a season,
 * and points from quests and battles. A test opens the hub with some acts won, changes a pass
 * directly or by clicks, lets frames or whole days go by, and then compares. The game is reached
 * through static lookups, so a visit has to be open before Season, Passes or Owned are asked.
 * Goods puts what a pass can hand out into one text, so that a loss and a second gift both show as
 * a difference.
 */
using System.Text.Json.Nodes;
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Seasonal;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.BattlePass;
using Vendral.GameCore.Features.DailyLogin;
using Vendral.GameCore.Features.DebugMode;
using static Vendral.Desktop.Tests.Fight;
using static Vendral.Desktop.Tours.PassTour;
using static Vendral.Game.Data.CurrencyType;

namespace Vendral.Desktop.Tests;

public sealed class PassTests
{
    /// <summary>
    /// Looked up on each access and not held, so that a test which restarts its visit asks the game
    /// that runs now.
    /// </summary>
    static Passes Passes => Visit.Get<LiveEvents>().Passes;
    static SeasonBattlePassInstance Season => (SeasonBattlePassInstance)Pass(GalaSeason);

    [Fact]
    public void Killed_after_each_take_skip_and_purchase_the_player_has_its_goods_exactly_once()
    {
        using var visit = new Visit();
        visit.OpenHub(ActsWon(1));
        StandIns.All["purse"] = 10;
        Visit.Get<ShoppingManager>().AddCurrency(Hard, 1000);
        // A pass begins at level 1 and 70 points fill a stage here, so 350 points bring it to
        // level 6. The single skip among the steps then has to end at level 7.
        Pass(FirstNight).AddPoints(5 * 70);
        // what is done; by how many crystals it leaves the player richer, where chance has no say; what it leaves of the pass
        (Action Step, int? Crystals, Func<bool> Holds)[] steps =
        [
            (() => Take(false, 5), 10, () => !Pass(FirstNight).TakeReward(new(false, 5))),
            (() => Take(false, 4), null, () => !Pass(FirstNight).TakeReward(new(false, 4))),
            (() => Pass(FirstNight).TryPurchaseSkipStage().Forget(), -20, () => Pass(FirstNight).Level == 7),
            (() => Buy(FirstNight), 0, () => Pass(FirstNight).Purchased),
            (() => Take(true, 1), 20, () => !Pass(FirstNight).TakeReward(new(true, 1))),
            (BuySeasonAndWaitForItsLastChance, 0, () => Season is { PurchasedInPrimeTime: true, Level: 2 }),
            (SkipAllTwice, -150, () => Season.IsComplete),
            (LetThePageCollect, null, () => Season is { Level: 1, Purchased: false, IsBattlePassStarted: true }),
        ];
        // Each step starts from what the earlier ones left, so their order matters: the skip
        // counts on the points added above, SkipAllTwice on the season bought one step before, and
        // LetThePageCollect on the season which that completed.
        foreach (var (step, crystals, holds) in steps)
        {
            var before = (Crystals: Owned(Hard), Goods: Goods(visit));
            step();
            visit.Stage.Run(.05f);
            // Read after the short run of frames, which is all the time the step gets to reach the
            // save, and before the kill. The same text is asked for again after the restart, so a
            // lost good fails the test as surely as one given twice.
            var after = Goods(visit);
            Kill();
            // Asked of the restarted game. For a taken reward this tries to take it once more, and
            // the loaded pass has to refuse.
            Assert.True(holds());
            Assert.Equal(after, Goods(visit));
            // Where no sum is given, it is enough that the goods have changed. Otherwise the
            // crystals have to match exactly, such as 20 fewer for one skipped stage.
            if (crystals == null)
                Assert.NotEqual(before.Goods, after);
            else
                Assert.Equal(before.Crystals + crystals.Value, Owned(Hard));
        }
        Assert.Empty(visit.Errors);

        void Take(bool isPaid, int level) => Assert.True(Pass(FirstNight).TakeReward(new(isPaid, level)));

        // The purchase is not awaited, because it can end only after the click on the pay button
        // further down. The frames in between let the box office open.
        void Buy(int id)
        {
            Pass(id).TryPurchaseBattlePass().Forget();
            visit.Stage.Run(.6f);
            visit.Stage.Click("boxOffice/payButton");
            visit.Stage.Until(() => Pass(id).Purchased);
        }

        // The added level takes the season from 1 to 2, and the purchase comes before the 13 days
        // go by. The step therefore expects it to count as made in prime time although the last
        // chance has begun.
        void BuySeasonAndWaitForItsLastChance()
        {
            Season.TriggerBattlePass();
            Season.AddLevel();
            Buy(GalaSeason);
            visit.Pass(TimeSpan.FromDays(13));
        }

        // The second request comes .05 seconds after the first, and the 150 crystals the step
        // allows have to cover both.
        void SkipAllTwice()
        {
            // the older pass would stand in the way of the next season
            Pass(FirstNight).Reset();
            Season.TryPurchaseFullSkip().Forget();
            visit.Stage.Run(.05f);
            Season.TryPurchaseFullSkip().Forget();
        }

        // The page of the completed season collects by itself what waits there. Three more days
        // make 16 since the start of the season, by which time a new one has to run, at level 1
        // and not bought.
        void LetThePageCollect()
        {
            visit.Stage.Run(1);
            visit.Stage.Click("passButton");
            visit.Stage.Until(() => Season.GetWaitingRewards().Count == 0);
            visit.Pass(TimeSpan.FromDays(3));
        }

        // Comes back only when the hub is open again, so the checks that follow see what was
        // loaded from the save.
        void Kill()
        {
            visit.Restart(isKilled: true);
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        }
    }

    [Fact]
    public void The_sign_of_a_pass_stays_the_same_from_second_to_second()
    {
        using var visit = new Visit();
        visit.OpenHub(ActsWon(1));
        var sign = visit.Stage["passButton/icon"].Need<Image>();
        var picture = sign.Sprite.Needed();

        // Two and a half seconds cross at least two full seconds, so a picture drawn anew with
        // each of them would be another object than the one kept above.
        visit.Stage.Run(2.5f);

        Assert.Same(picture, sign.Sprite);
    }

    [Fact]
    public void A_pass_that_the_store_delivers_only_at_the_next_start_is_the_players()
    {
        using var visit = new Visit();
        visit.OpenHub(ActsWon(1));
        VNGC.Features.Need<DebugModeFeature>().ActivateDebugMode();
        visit.Stage.Click("passButton");
        visit.Stage.Run(.5f);
        visit.Stage.Click("purchaseButton");
        visit.Stage.Run(.6f);
        visit.Stage.Click("boxOffice/laterButton");
        visit.Stage.Run(.5f);
        // Choosing to pay later closes the box office without delivering, so the pass is not his
        // yet while the payment stays open.
        Assert.False(Pass(FirstNight).Purchased);
        // he cannot pay for it twice
        visit.Stage.Click("purchaseButton");
        visit.Stage.Run(.6f);
        Assert.Null(visit.Stage.Find("boxOffice"));

        // The open payment has to outlast a kill. The next start hands over the pass and tells him
        // so in a window of its own.
        visit.Restart(isKilled: true);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        visit.Stage.Run(2);
        visit.Stage.Click("passPurchased/confirmButton");

        Assert.True(Pass(FirstNight).Purchased);
        Assert.Contains("core_battle_pass_purchase", Files.ReadText("analytics.log"));
        Assert.Empty(visit.Errors);
    }

    /// <summary>
    /// What counts is the day of payment, not that of delivery. A pass paid for on day 1 and
    /// delivered on day 21 can still be played, and so can First Night when paid for on day 13. A
    /// season paid for on day 13 is already in its last chance, so on day 33 it arrives complete
    /// and takes no points.
    /// </summary>
    [Theory]
    [InlineData(FirstNight, 13, 2, true)]
    [InlineData(FirstNight, 1, 20, true)]
    [InlineData(GalaSeason, 1, 20, true)]
    [InlineData(GalaSeason, 13, 20, false)]
    public void A_pass_delivered_after_its_end_is_worth_what_was_paid_for(
        int id,
        int paidOnDay,
        int deliveredAfter,
        bool isToBePlayed
    )
    {
        using var visit = new Visit();
        visit.OpenHub(ActsWon(1));
        VNGC.Features.Need<DebugModeFeature>().ActivateDebugMode();
        Pass(id).TriggerBattlePass();
        visit.Pass(TimeSpan.FromDays(paidOnDay));
        Pass(id).TryPurchaseBattlePass().Forget();
        visit.Stage.Run(.6f);
        visit.Stage.Click("boxOffice/laterButton");
        visit.Stage.Run(.5f);

        visit.Restart(TimeSpan.FromDays(deliveredAfter));
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        visit.Stage.Run(1);

        Assert.True(Pass(id).Purchased);
        // One of the two has to hold and the other not: a delivered pass either takes points or is
        // complete.
        Assert.Equal((isToBePlayed, !isToBePlayed), (Pass(id).TakesPoints, Pass(id).IsComplete));
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void A_skip_without_crystals_can_be_tried_again_and_a_double_click_buys_one_stage()
    {
        using var visit = new Visit();
        visit.OpenHub(ActsWon(1));
        var purse = Visit.Get<ShoppingManager>();
        // Empties the purse whatever it holds, so that the first try has to end at the alert that
        // sells crystals, and the 50 added later are all he has.
        purse.TakeCurrency(Hard, Owned(Hard));
        Click("passButton");
        Click("skipButton");
        Click("skipAlert/purchaseButton");
        visit.WaitFor(RoutKeys.Alerts.extraMoneyAlert);
        visit.Stage.Run(.5f);
        visit.Stage.Press(Key.Escape);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        visit.Stage.Run(2);
        // Leaving the alert must not have skipped anything, and the skip window is still there to
        // be clicked again.
        Assert.Equal(1, Pass(FirstNight).Level);

        purse.AddCurrency(Hard, 50);
        // The 50 crystals would pay for two stages at 20 each. Level 2 with 30 crystals left
        // therefore shows that the second click bought nothing.
        Click("skipAlert/purchaseButton");
        Click("skipAlert/purchaseButton");
        visit.Stage.Until(() => visit.Stage.Find("skipAlert") == null);
        Assert.Equal((2, 30), (Pass(FirstNight).Level, (int)Owned(Hard)));
        Assert.Contains("""{"1":{"hard":true}}""", Files.ReadText("analytics.log"));
        Assert.Empty(visit.Errors);

        void Click(string button)
        {
            visit.Stage.Click(button);
            visit.Stage.Run(.4f);
        }
    }

    [Fact]
    public void Every_reward_of_every_pass_gives_something()
    {
        using var visit = new Visit();
        visit.OpenHub(ActsWon(1));
        var passes = VNGC.Features.Need<BattlePassFeature>().BattlePassInstances.Values;
        foreach (var pass in passes)
        {
            pass.TriggerBattlePass();
            pass.MarkPurchased();
            pass.AddPoints(10_000);
            Assert.NotNull(pass.MainViewConfig);
            // A stage has one free and one paid reward, so a bought pass of 20 stages would have
            // 40 waiting. The equality also shows that 10,000 points were enough to fill the pass.
            Assert.Equal(pass.StageCount * 2, pass.GetWaitingRewards().Count);
            foreach (var reward in pass.GetWaitingRewards())
            {
                var before = Goods(visit);
                Assert.True(pass.TakeReward(reward));
                // Compared around each single reward, since a sum over the whole pass would hide
                // one that gives nothing. The message names the pass and the reward.
                Assert.True(before != Goods(visit), $"{pass.Id}: {reward}");
            }
        }
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void A_daily_quests_points_fill_the_pass_and_a_reward_that_would_give_nothing_yields_to_its_alternate()
    {
        using var visit = new Visit();
        visit.OpenHub(ActsWon(1));
        // The first stage is replaced in place below. This works only as long as GetStagesList
        // hands out the very list the pass reads from, and as long as that is a List.
        var pass = Pass(FirstNight);
        ((List<StageConfig>)pass.GetStagesList())[0] = new()
        {
            Id = 1,
            CompletionPoints = 20,
            FreeReward = new()
            {
                BaseReward = Reward("""{"reward_type":7,"amount":60}"""),
                AlternateReward = Reward("""{"reward_type":0,"currency":3,"amount":4}"""),
            },
        };
        // With this timer off the base reward has nothing to give. Taking level 1 then has to
        // bring the alternate, 4 of Soft2, and leave the battle speed timer at 0.
        Visit.Get<BattleRewardConfig>().UseSpeedX2Timer = false;

        // The quest's reward has to bring at least the 20 points that the stage above asks for, or
        // the reward of level 1 could not be taken.
        Visit
            .Get<Granter>()
            .Grant(RewardCause.Quest, Visit.Get<QuestsConfig>().QuestsParameters!.dailyAdditionalReward);

        Assert.True(pass.TakeReward(new(IsPaid: false, 1)));
        Assert.Equal((4, 0), ((int)Owned(Soft2), (int)visit.State.MetaState.BattleSpeedInfo.Timer));

        static RewardConfig Reward(string json) => new() { AdditionalInfo = JsonNode.Parse(json)! };
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whom_time_at_double_speed_would_give_nothing_gets_another_gift(bool isPatron)
    {
        using var visit = new Visit();
        // ActsWon returns a change to the state, so it is applied by hand here to be joined with a
        // second one.
        visit.OpenHub(state =>
        {
            ActsWon(2)(state);
            CalendarAndCarouselTour.FightEightBattles(state);
        });
        var calendar = VNGC.Features.Need<DailyLoginFeature>();

        // Two states with the same outcome: a patron's subscription still runs for two days, or
        // the timer is switched off in the config.
        if (isPatron)
            visit.State.ShopState.SubscriptionInfo.SetDays(2);
        else
            Visit.Get<BattleRewardConfig>().UseSpeedX2Timer = false;

        // Asks for the reward as it would be handed out, not for the entry in the config, so that
        // the exchange for another gift is part of the check. The passes below are asked the same
        // way, for the free and the paid side of each stage.
        Assert.All(calendar.CurrentElementConfig!.RewardsList, day => IsGift(calendar.RewardOf(day.Day)));
        foreach (var pass in new[] { Pass(FirstNight), Pass(GalaSeason) })
        foreach (var stage in pass.GetStagesList())
            Assert.All([false, true], isPaid => IsGift(pass.GetReward(new(isPaid, stage.Id))));

        static void IsGift(RewardConfig? reward) =>
            Assert.NotEqual("BattleSpeed", reward.Needed().AdditionalInfo.Text("reward_type"));
    }

    [Fact]
    public void Points_that_no_pass_would_take_yield_to_their_alternative()
    {
        using var visit = new Visit();
        visit.OpenHub(ActsWon(1));
        var points = JsonNode.Parse("""{"reward_type":8,"amount":60}""")!;
        Assert.True(Visit.Get<Granter>().CanGrant(points));

        Pass(FirstNight).AddPoints(10_000);
        // The pass still runs, but it is full. Being started is thus not enough for points to be
        // granted.
        Assert.True(Pass(FirstNight).IsBattlePassStarted);
        Assert.False(Visit.Get<Granter>().CanGrant(points));
    }

    [Fact]
    public void A_bought_season_without_a_stage_still_gives_its_last_chance()
    {
        using var visit = new Visit();
        visit.OpenHub(ActsWon(1));
        Visit.Get<ShoppingManager>().AddCurrency(Hard, 150);
        Season.TriggerBattlePass();
        Season.MarkPurchased();
        visit.Stage.Until(() => visit.Stage.Find("passPurchased/confirmButton") != null);
        visit.Stage.Run(3);
        visit.Stage.Click("passPurchased/confirmButton");
        visit.Pass(TimeSpan.FromDays(13));

        visit.Stage.Click("passButton");
        visit.Stage.Run(2);
        // A season without points and without a purchase would have begun anew by now. The
        // purchase alone keeps this one open at level 1.
        Assert.True(Season is { Level: 1, IsBattlePassStarted: true });
        visit.Stage.Click("takeAllRewardHardButton");
        visit.Stage.Run(.5f);
        // The click has only opened a question. The 150 crystals added above and the 50 he had
        // before are untouched until he confirms.
        Assert.Equal(200, Owned(Hard));
        visit.Stage.Click("confirmation/okButton");
        visit.Stage.Until(() => Season.IsComplete && Season.GetWaitingRewards().Count == 0);
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void Who_has_completed_a_season_without_its_pass_can_still_buy_it_in_the_last_chance()
    {
        using var visit = new Visit();
        visit.OpenHub(ActsWon(1));
        StandIns.All["purse"] = 10;
        Season.TriggerBattlePass();
        // Fills the whole season while it is not bought, so that only the purchase is left for the
        // last chance.
        Season.AddPoints(10_000);
        visit.Pass(TimeSpan.FromDays(13));
        Assert.Contains("Last chance", visit.Texts("passButton"));

        visit.Stage.Click("passButton");
        visit.Stage.Run(5);
        visit.Stage.Click("takeAllRewardButton");
        visit.Stage.Run(1);
        ShopTour.AgreeToPay(visit);
        visit.Stage.Click("boxOffice/payButton");

        // Paying in the last chance does everything at once: the season is bought, its rewards are
        // collected, and it ends.
        visit.Stage.Until(() => Season is { Purchased: true, IsBattlePassStarted: false });
        Assert.Empty(Season.GetWaitingRewards());
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void An_older_save_gets_the_passes_of_its_acts_in_turn_and_leaving_an_ended_one_collects_it()
    {
        using var visit = new Visit();
        visit.OpenHub(ActsWon(7));
        // Fills one stage, whose free reward then waits. Without it, leaving the page later would
        // have nothing to collect.
        Pass(FirstNight).AddPoints(70);
        var gold = Owned(Soft);
        visit.Pass(TimeSpan.FromDays(15));
        // After 15 days the pass has ended, yet it stays the present one until its page has been
        // opened and left.
        Assert.Equal(FirstNight, Passes.Present?.Id);

        visit.Stage.Click("passButton");
        visit.Stage.Run(.5f);
        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(.1f);
        Assert.True(Owned(Soft) > gold);
        visit.Stage.Until(() => Passes.Present?.Id == 102);

        // a season in which he did nothing has no last chance, either
        foreach (var (next, days) in new[] { (103, 15), (GalaSeason, 15), (GalaSeason, 13) })
        {
            // Pass 102 gives way to 103 after 15 days, and 103 to the season after another 15.
            // Just 13 days later the season has to take points again, because an untouched one
            // starts over at once.
            visit.Pass(TimeSpan.FromDays(days));
            visit.Stage.Until(() => Passes.Present is { TakesPoints: true } pass && pass.Id == next);
        }
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void The_page_of_a_pass_leads_to_all_others_that_run()
    {
        using var visit = new Visit();
        visit.OpenHub(ActsWon(1));
        Season.TriggerBattlePass();
        Pass(OnTour).TriggerBattlePass();
        Pass(OnTour).AddPoints(10_000);
        // Gives the button time to count. On Tour is complete but not bought, so it adds one free
        // reward for each stage to what waits in First Night.
        visit.Stage.Run(1.5f);
        // all of them wait there
        Assert.Equal(
            $"{Pass(OnTour).StageCount + Pass(FirstNight).GetWaitingRewards().Count}",
            visit.Stage["passButton/counter/counter"].Need<Label>().Text
        );
        visit.Stage.Click("passButton");
        visit.Stage.Run(1);
        List<string> seen = [Title()];
        // The page opens with the season, so the walk goes over the other two and back, which also
        // shows that the season can be reached from another pass.
        foreach (var id in new[] { OnTour, FirstNight, GalaSeason })
        {
            visit.Stage.Click($"pass{id}");
            visit.Stage.Run(1);
            seen.Add(Title());
        }

        Assert.Equal(["Gala Season", "On Tour", "First Night", "Gala Season"], seen);
        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(1);
        // One press of Escape leaves the page altogether and does not go back through the passes
        // seen before.
        Assert.Null(visit.Stage.Find("pass/topBar"));

        string Title() => visit.Stage["pass/topBar/title"].Need<Label>().Text;
    }

    [Fact]
    public void The_last_win_of_an_act_starts_its_pass_beside_the_season_and_only_a_won_gala_battle_counts_as_one()
    {
        using var visit = new Visit();
        visit.OpenHub(state =>
        {
            ActsWon(3)(state);
            var storyline = state.ActivitiesState.Storyline;
            // Puts the location one win before its end: with ten waves its state would be 9, and
            // the next won battle finishes the act.
            storyline.SetLocationState(3, storyline.Locations[3].Data.Waves.Count - 1);
        });
        Season.TriggerBattlePass();

        Fight(Season.TryStartAttack, BattleResult.Defeat);
        Fight(visit.EnterBattle, BattleResult.Win);
        // The lost gala battle does not count as an attack, and neither does the ordinary win,
        // which brings 10 points to each pass that was running. On Tour starts with this very win
        // and gets nothing for it.
        Assert.Equal((0, 10, 10), (Season.AttackCounter, Season.Points, Pass(FirstNight).Points));
        Assert.True(Pass(OnTour) is { IsBattlePassStarted: true, Points: 0 });

        // The gala win takes the season from 10 to 50 points and gives On Tour its first 10. After
        // it no further gala battle can be started.
        Fight(Season.TryStartAttack, BattleResult.Win);
        Assert.Equal(
            (1, 50, 10, false),
            (Season.AttackCounter, Season.Points, Pass(OnTour).Points, Season.IsCanStartBattle)
        );
        Assert.Empty(visit.Errors);

        // Takes the way into battle as an argument, so gala and ordinary battles share the rest.
        // It ends at the hub, from where the next one can start.
        void Fight(Action start, BattleResult result)
        {
            start();
            visit.WaitFor(RoutKeys.Battle.main);
            visit.Decide(result);
            Visit.Get<BattleManager>().EndBattle();
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        }
    }

    /// <summary>All that a pass can give, in one text.</summary>
    static string Goods(Visit visit) =>
        string.Join(
            ' ',
            Owned(Soft),
            Owned(Hard),
            Owned(Soft2),
            visit.State.HeroesState.CreateSave(),
            visit.State.BuildingsState.CreateSave(),
            visit.State.MetaState.BattleSpeedInfo.Timer
        );
}
