/*
 * Checks the daily calendar and the prize carousel: what they pay, when they pay it, and that
 * nothing is paid twice or lost. The tests act through the buttons or directly on DailyLogin and
 * Roulette, and move time with Pass, TurnClock and restarts. Purse and Goods take a snapshot of
 * what the player owns, which is compared before and after a step. Several tests replace the
 * configuration by a JSON patch to force a certain prize. Both features need progress first, so
 * the hub is opened with acts won or battles fought.
 */
using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.Game.Meta;
using Vendral.Game.Meta.Shop;
using Vendral.Game.UI.Currency;
using Vendral.GameCore.Features.Roulette;
using Vendral.GameCore.Features.Roulette.Views;
using static Vendral.Desktop.Tests.Fight;
using static Vendral.Desktop.Tours.CalendarAndCarouselTour;
using static Vendral.Game.Data.CurrencyType;
using static Vendral.GameCore.Features.Roulette.RouletteRewardSource;

namespace Vendral.Desktop.Tests;

public sealed class CalendarAndCarouselTests
{
    const long Day = 86400;

    /// <summary>
    /// Runs a chain in which each step builds on the one before, and kills the game right after
    /// each. The gain must have been saved by then, and repeating the step must bring nothing.
    /// </summary>
    [Fact]
    public void Killed_after_each_take_payment_and_spin_the_player_has_its_goods_exactly_once()
    {
        using var visit = new Visit();
        visit.OpenHub(state =>
        {
            PassTour.ActsWon(2)(state);
            FightEightBattles(state);
        });
        // Covers the purchase for 25 crystals at the end of the chain.
        Visit.Get<ShoppingManager>().AddCurrency(Hard, 100);
        // Three days on it is day 4, so the days before it are missed and can only be had for an
        // advertisement.
        visit.Pass(TimeSpan.FromDays(3));
        // what is done; how many crystals, tickets and keys it brings, where chance has no say; what it leaves
        (Action Step, (int, int, int)? Gain, Func<bool> Holds)[] steps =
        [
            (() => Click("calendarButton", "day4/takeButton"), (15, 0, 0), () => !DailyLogin.TakeReward(4, false)),
            (TakeMissedDay, (0, 4, 0), () => !DailyLogin.TakeReward(2, true)),
            (() => Click("carouselButton", "tutorialSpin", "manualSpin"), (20, 0, 0), () => !Roulette.IsTutorialDue),
            (() => BuyWithBoth(Tickets, Crystals), (0, -1, 0), () => Roulette.SpinSource == Tickets),
            (
                () => Click("carouselButton", "manualSpin"),
                null,
                () => Roulette.GetSpinCount() == 2 && Roulette.Spin() == null
            ),
            (RideUnseen, null, () => Roulette.ReadyChests.Count == 1),
            (TakeChest, (0, 0, 3), () => Roulette.ReadyChests.Count == 0),
            (() => BuyWithBoth(Crystals, Tickets), (-25, 0, 0), () => Roulette.SpinSource == Crystals),
        ];
        // The first purchase, for example, has the gain (0, -1, 0): one of the 4 tickets from the
        // missed day is spent, and the crystals stay as they were.
        foreach (var (step, gain, holds) in steps)
        {
            var (crystals, tickets, keys) = Purse();
            var before = Goods(visit);
            step();
            // Only a moment passes before the kill, so a save that waited for the end of an
            // animation would come too late.
            visit.Stage.Run(.05f);
            var after = Goods(visit);
            Restart(visit, isKilled: true);
            // Set anew after each restart, so that this popup does not get in the way of the next
            // step's clicks.
            Visit.Get<HubPopups>().Set(HubPopup.Takings, () => false, () => Task.CompletedTask);
            // Some of these checks try to take the same thing again. They come before the
            // comparison of goods, so a second payment would show there.
            Assert.True(holds());
            Assert.Equal(after, Goods(visit));
            // The pattern does not match null, so steps whose prize is left to chance go to the
            // other branch, which only asks that something has changed.
            if (gain is var (moreCrystals, moreTickets, moreKeys))
                Assert.Equal((crystals + moreCrystals, tickets + moreTickets, keys + moreKeys), Purse());
            else
                Assert.NotEqual(before, after);
        }
        Assert.Empty(visit.Errors);

        void Click(params string[] buttons)
        {
            foreach (var button in buttons)
            {
                visit.Stage.Run(.7f);
                visit.Stage.Click(button);
            }
        }

        // Day 1 is missed as well and comes first. Hiding it leaves the advertisement to day 2,
        // the day that the step's check asks for.
        void TakeMissedDay()
        {
            Click("calendarButton");
            visit.Stage.Run(.6f);
            visit.Stage["day1"].Active = false;
            EarningsTour.WatchAdvertisement(visit);
        }

        void TakeChest() => Click("carouselButton", "chest1/fullButton", "chest1/fullButton", "takeChestButton");

        // Both purchases start without waiting for each other, as two quick clicks would. Only the
        // first may be charged and become the source of the spin.
        void BuyWithBoth(RouletteRewardSource first, RouletteRewardSource second)
        {
            Roulette.BuySpin(first).Forget();
            Roulette.BuySpin(second).Forget();
        }
    }

    /// <summary>
    /// Two claims are checked: the cell under the middle is the prize that was paid, and the
    /// chances on the screen are those of the real draw.
    /// </summary>
    [Fact]
    public void The_wheel_stops_at_what_it_paid_and_as_often_as_its_screen_says()
    {
        const int Spins = 40_000;
        using var visit = new Visit();
        visit.OpenHub(PassTour.ActsWon(2));
        visit.Stage.Run(1);
        visit.Stage.Click("carouselButton");
        visit.Stage.Run(.6f);
        visit.Stage.Click("tutorialSpin");
        // Read while the wheel turns. The shown balances must keep these values until it stops, or
        // they would give the prize away.
        var balances = visit.Texts("carousel/currencyContainer");
        // Neither dragging the strip nor Escape may disturb a running spin or start another one.
        visit.Stage.Drag("strip", new(700, 0));
        visit.Stage.Run(2);
        visit.Stage.Press(Key.Escape);
        Assert.Equal(1, Roulette.GetSpinCount());
        Assert.Equal(balances, visit.Texts("carousel/currencyContainer"));
        WaitForTheWheel(visit);
        visit.Stage.Run(2);
        Assert.NotEqual(balances, visit.Texts("carousel/currencyContainer"));
        var middle = visit.Stage["carousel/strip"].WorldRect.Centre.X;
        // Just one cell may have its centre within one unit of the middle of the strip, so a wheel
        // that stops between two cells fails here.
        var stop = visit
            .Stage["carousel/strip"]
            .Below<RouletteCell>()
            .Single(c => Math.Abs(c.Node.WorldRect.Centre.X - middle) < 1);
        Assert.Same(Roulette.Items.Single(item => item.TutorialReward), stop.Item);

        visit.Stage.Click("descriptionButton");
        visit.Stage.Run(.5f);
        var shown = visit
            .Texts("chancesAlert")
            .Where(t => t.EndsWith('%'))
            .Select(t => double.Parse(t[..^1]) / 100)
            .ToList();
        // Draws from the roulette directly, without the wheel, and counts how often each item
        // comes. An item that never came would have no entry and make the lookup below throw.
        var wins = Enumerable.Range(0, Spins).CountBy(_ => Roulette.GetItem()!).ToDictionary();
        Assert.Equal(1, shown.Sum(), 6);
        // Pairs each rarity with a percentage by position, so the screen has to list the rarities
        // in the order in which they first appear among the items.
        foreach (var (rarity, chance) in Roulette.Items.GroupBy(item => item.MainReward!.Rarity).Zip(shown))
        foreach (var item in rarity)
        {
            // The chance of a rarity is shared among its items by their own probability. A rarity
            // of 10% with two equal items gives 40,000 * .1 / 2 = 2000 wins for each.
            var expected = Spins * chance * item.MainReward!.Probability / rarity.Sum(i => i.MainReward!.Probability);
            // Allows four times the square root of the expected count, roughly four standard
            // deviations. For 2000 that is about 179 either way, so chance alone hardly ever fails
            // the test.
            Assert.InRange(wins[item], expected - 4 * Math.Sqrt(expected), expected + 4 * Math.Sqrt(expected));
        }
    }

    [Fact]
    public void A_new_season_pays_the_chests_that_were_reached_and_keeps_a_bought_spin()
    {
        using var visit = new Visit();
        visit.OpenHub(PassTour.ActsWon(2));
        // Three rides are enough for one chest, which is left untaken on purpose.
        for (var rides = 0; rides < 3; rides++)
            RideUnseen();
        // Adds a spin that is paid but not yet used, and it has to survive the change of season.
        Roulette.BoughtSpin(Crystals);
        var keys = Owned(Keys);
        visit.Pass(TimeSpan.FromDays(15));
        visit.Stage.Run(1.1f);

        // The chest pays its 3 keys without a click and the spin count starts again from 0, while
        // the bought spin is still there.
        Assert.Equal((keys + 3, 0, true), (Owned(Keys), Roulette.GetSpinCount(), Roulette.CheckBoughtSpin()));
        // The new season has its full 14 days ahead, less a few seconds that have run since.
        Assert.InRange(Roulette.SecondsToEnd, 14 * Day - 5, 14 * Day);
    }

    [Fact]
    public void A_chest_that_is_won_waits_for_the_wheel_and_a_missing_ticket_buys_nothing()
    {
        using var visit = new Visit();
        visit.OpenHub(PassTour.ActsWon(2));
        // With the tutorial marked as done, the carousel offers its paid spins at once.
        visit.State.LiveState.RouletteTutorial = true;
        // Leaves a single prize on the wheel, so the spin is certain to win the chest.
        Roulette.ApplyConfigurationPatch(
            Json.Parse(
                """
                {"roulette_list": [{"id": "carousel", "ticket_roll_price": 1, "hard_roll_price": 25,
                  "rewards": [{"main_reward": {"additional_info": {"reward_type": 1, "tier": 3}}}]}]}
                """
            )
        );
        var crystals = Owned(Hard);
        // The player has no ticket, so the ticket button must do nothing. Had it bought a spin,
        // the crystal button would not take its 25 afterwards.
        foreach (var button in new[] { "carouselButton", "ticketsSpin", "crystalsSpin", "manualSpin" })
        {
            visit.Stage.Run(.8f);
            visit.Stage.Click(button);
            if (button == "crystalsSpin")
                Assert.Equal(crystals - 25, Owned(Hard));
        }
        visit.Stage.Run(3.5f);
        // The chest is won by now but must not have opened over the turning wheel.
        Assert.True(visit.IsAt(RoutKeys.Hub.hubBattlePage));
        PassTour.SeeChests(visit);
        visit.Stage.Run(.5f);
        // The carousel has to be on screen again after the chest, or this button could not be
        // clicked.
        visit.Stage.Click("descriptionButton");
        Assert.Empty(visit.Errors);
    }

    /// <summary>
    /// The hero key and currency 42 are unknown to the game, so the calendar has to fall back on
    /// its alternative and the carousel on the one prize it can give.
    /// </summary>
    [Fact]
    public void Prizes_that_only_a_newer_version_has_give_way_to_others()
    {
        const string Hero = """{"additional_info": {"reward_type": 2, "hero_key": "new", "cards_amount": 1}}""";
        const string Money = """{"additional_info": {"reward_type": 0, "currency": 42, "amount": 1}}""";
        // This local constant hides the currency of the same name, which is why the currency is
        // written out in full below.
        const string Keys = """{"additional_info": {"reward_type": 0, "currency": 5, "amount": 2}}""";
        using var visit = new Visit();
        visit.OpenHub(state =>
        {
            PassTour.ActsWon(2)(state);
            FightEightBattles(state);
        });
        DailyLogin.ApplyConfigurationPatch(
            Json.Parse(
                $$"""
                {"dl_list": [{"id": 1, "day_time_duration": 2, "rewards": [
                  {"day": 1, "main_reward": {{Hero}}, "alternative_reward": {{Keys}}},
                  {"day": 2, "main_reward": {{Hero}}, "alternative_reward": {{Money}}}]}]}
                """
            )
        );
        Roulette.ApplyConfigurationPatch(
            Json.Parse(
                $$"""
                {"roulette_list": [{"id": "carousel", "hard_roll_price": 1, "rewards": [
                  {"main_reward": {{Hero}}}, {"main_reward": {{Money}}}, {"main_reward": {{Keys}}}]}]}
                """
            )
        );
        var keys = Owned(CurrencyType.Keys);
        // Grants a spin directly, so the carousel needs no payment and only the prize changes the
        // wallet.
        Roulette.BoughtSpin(Crystals);
        string[] buttons =
        [
            "calendarButton",
            "day1/takeButton",
            "calendar/closeButton",
            "carouselButton",
            "manualSpin",
        ];
        foreach (var button in buttons)
        {
            visit.Stage.Run(1);
            visit.Stage.Click(button);
        }
        WaitForTheWheel(visit);

        // Day 1 pays its alternative of 2 keys, and the wheel can only stop at its own 2 keys.
        Assert.Equal(keys + 4, Owned(CurrencyType.Keys));
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void A_season_that_left_the_parameters_yields_to_the_default_one_and_an_alternatives_keys_reach_a_counter()
    {
        using var visit = new Visit();
        visit.OpenHub(PassTour.ActsWon(2));
        // Without the timer the main prize of the patched season is of no use, so the spin pays
        // the alternative of 2 keys.
        Visit.Get<BattleRewardConfig>().UseSpeedX2Timer = false;
        // One ticket, the price of a spin in the patched season.
        Visit.Get<ShoppingManager>().AddCurrency(Soft2, 1);
        Roulette.ApplyConfigurationPatch(
            Json.Parse(
                """
                {"only_by_tickets": true, "roulette_list": [{"id": "default", "duration": 60, "ticket_roll_price": 1,
                  "rewards": [{"main_reward": {"additional_info": {"reward_type": 7, "amount": 60}},
                    "alternative_reward": {"additional_info": {"reward_type": 0, "currency": 5, "amount": 2}}}]}]}
                """
            )
        );
        visit.Stage.Run(2);
        visit.Stage.Click("carouselButton");
        // Time passes while the carousel is open, so the change of season has to reach a screen
        // that is already shown.
        visit.Pass(TimeSpan.FromDays(1));
        visit.Stage.Run(.6f);
        // The patched season sells spins for tickets only, so the crystal button has to be gone.
        Assert.Null(visit.Stage.Find("crystalsSpin"));
        var counter = visit.Stage["carousel"].Below<CurrencyItem>().Single(item => item.Type == Keys);
        var (keys, arrived) = (Owned(Keys), 0);
        // Joined before the spin starts, so that no key flying to the counter is missed.
        counter.AddReceiver().OnItemDelivered += () => arrived++;

        visit.Stage.Click("ticketsSpin");
        visit.Stage.Run(.1f);
        visit.Stage.Click("manualSpin");
        WaitForTheWheel(visit);
        visit.Stage.Run(3);

        // The counter has to be fully visible by the time the keys arrive.
        Assert.Equal((keys + 2, 1), (Owned(Keys), counter.Node.Need<Fade>().Alpha));
        // The number of icons that fly is not the amount: 2 keys come as 5 to 9 deliveries.
        Assert.InRange(arrived, 5, 9);
    }

    [Fact]
    public void An_advertisement_that_is_closed_early_brings_no_day_back_but_can_be_tried_again()
    {
        using var visit = new Visit();
        visit.OpenHub(FightEightBattles);
        // On the second day the first one is missed, and only an advertisement brings it back.
        visit.Pass(TimeSpan.FromDays(1));
        foreach (var button in new[] { "calendarButton", "adsButton" })
        {
            visit.Stage.Click(button);
            visit.Stage.Run(1);
        }
        // Closes the advertisement before its end, so the day must still count as not taken.
        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(1);
        Assert.False(DailyLogin.CheckRewardTaken(1));

        // The button is blocked for a while after the failed try, so the test waits until it can
        // be used again.
        visit.Stage.Until(() => visit.Stage["adsButton"].Need<Button>().Usable);
        // With a subscription the same button gives the day at once, so a tenth of a second is
        // enough and no advertisement is watched.
        Visit.Get<ShoppingManager>().GiveSubscription(days: 1);
        visit.Stage.Click("adsButton");
        visit.Stage.Run(.1f);
        Assert.True(DailyLogin.CheckRewardTaken(1));
    }

    /// <summary>
    /// Each row continues from the state that the one before it left. Restart lets real days pass,
    /// while TurnClock changes only the device's clock, which must neither move the day nor open
    /// the calendar.
    /// </summary>
    [Fact]
    public void Days_follow_play_time_through_restarts_and_turned_clocks_and_the_calendar_comes_once_on_each()
    {
        using var visit = new Visit { SeesCalendar = true };
        visit.OpenHub(FightEightBattles);
        // what happens; the calendar and its day afterwards; whether it then comes by itself
        (Action Step, int Calendar, int Day, bool Comes)[] steps =
        [
            (() => { }, 1, 1, true),
            (() => Restart(visit), 1, 1, false),
            (() => Restart(visit, days: 1), 1, 2, true),
            (() => Restart(visit, days: 2), 1, 4, true),
            // a turned clock does not count, with and without a server
            (() => TurnClock(days: 2, isOffline: false), 1, 4, false),
            (() => TurnClock(days: -2, isOffline: false), 1, 4, false),
            (() => TurnClock(days: 3, isOffline: true), 1, 4, false),
            (() => TurnClock(days: -3, isOffline: true), 1, 4, false),
            (() => TurnClock(days: 0, isOffline: false), 1, 4, false),
            // the first one waits for who stays away
            (() => Restart(visit, days: 30), 1, 4, true),
            (() => Restart(visit, days: 3), 1, 7, true),
            (() => Restart(visit, days: 1), 1, 8, false),
            (() => Restart(visit, days: 1), 2, 1, true),
        ];
        // The index is part of the compared tuple, so a failure tells which row it belongs to.
        foreach (var (index, (step, calendar, day, comes)) in steps.Index())
        {
            step();
            // Gives the calendar time to open by itself after the restart.
            visit.Stage.Run(1.5f);
            var found = (
                index,
                DailyLogin.CurrentElementConfig!.Id,
                DailyLogin.CurrentDay,
                visit.Stage.Find("calendar") != null
            );
            Assert.Equal((index, calendar, day, comes), found);
            // Not even an advertisement may bring the next day's reward ahead of time.
            Assert.False(DailyLogin.TakeReward(day + 1, forAds: true));
        }

        void TurnClock(int days, bool isOffline)
        {
            // Undoes the fault of an earlier offline row, so each row sets the server's state for
            // itself.
            visit.Server.Mend();
            if (isOffline)
                visit.Server.Fail(ServerFault.Unreachable);
            visit.TurnClock(TimeSpan.FromDays(days));
            // The turned clock is met at the next start, as if the player had changed it while the
            // game was closed.
            Restart(visit);
        }
    }

    /// <summary>
    /// Both shifts change the day and the time left together, and both can be taken back.
    /// </summary>
    [Fact]
    public void A_calendar_can_be_shifted_by_days_and_seconds()
    {
        using var visit = new Visit();
        visit.OpenHub(FightEightBattles);
        visit.Pass(TimeSpan.FromDays(5));
        var left = DailyLogin.SecondsToEnd;
        // After five days it is day 6. Two whole days and the rest of this one are left, so the
        // calendar has eight days.
        Assert.Equal((6, 2 * Day + DailyLogin.SecondsToNextDay), (DailyLogin.CurrentDay, left));

        DailyLogin.OverrideCurrentDay(3);
        // Three days back, from 6 to 3, adds three days to the time left.
        Assert.Equal((3, left + 3 * Day), (DailyLogin.CurrentDay, DailyLogin.SecondsToEnd));
        DailyLogin.SubstractSeconds(Day);
        // The subtracted day counts from the overridden one: day 3 becomes 4, and one of the three
        // added days is gone.
        Assert.Equal((4, left + 2 * Day), (DailyLogin.CurrentDay, DailyLogin.SecondsToEnd));
        // A negative day lifts the override and the negative seconds cancel the earlier shift, so
        // the calendar is back at day 6 with its first value.
        DailyLogin.OverrideCurrentDay(-1);
        DailyLogin.SubstractSeconds(-Day);
        Assert.Equal((6, left), (DailyLogin.CurrentDay, DailyLogin.SecondsToEnd));
    }

    /// <summary>
    /// Waits for the hub page, so callers can click or read the state at once. A killed game gets
    /// no orderly end, so only what was saved before is found again.
    /// </summary>
    static void Restart(Visit visit, int days = 0, bool isKilled = false)
    {
        visit.Restart(TimeSpan.FromDays(days), isKilled);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
    }

    /// <summary>
    /// Crystals, tickets and keys, in the same order as the gains in the table of steps.
    /// </summary>
    static (double, double, double) Purse() => (Owned(Hard), Owned(Soft2), Owned(Keys));

    /// <summary>All that the two can give, in one text.</summary>
    static string Goods(Visit visit) =>
        string.Join(
            ' ',
            Owned(Soft),
            Purse(),
            visit.State.HeroesState.CreateSave(),
            visit.State.BuildingsState.CreateSave(),
            visit.State.MetaState.BattleSpeedInfo.Timer,
            PassTour.Pass(PassTour.FirstNight).Points
        );
}
