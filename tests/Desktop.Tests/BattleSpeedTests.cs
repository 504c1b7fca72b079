/*
 * Checks how double speed is bought, switched and used up in a battle. The speed button opens an
 * alert that stops time, or switches straight away when bought time, a subscription or a ticket
 * covers it. The tests compare the time scale, the wallet and the remaining timer after each
 * press, and some change the balance so that the speed is sold for an advertisement or for one
 * battle. Crystals start at 50 in these visits.
 */
using R3;
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.Game.UI.Battle.Speed;
using static Vendral.Desktop.Tests.Fight;
using static Vendral.Game.Data.CurrencyType;

namespace Vendral.Desktop.Tests;

public sealed class BattleSpeedTests
{
    const string Button = "speedContainer";

    /// <summary>
    /// Read from the game state at each use, so it follows the visit that is running.
    /// </summary>
    static BattleSpeedInfo Bought => Visit.Get<GameState>().MetaState.BattleSpeedInfo;

    [Fact]
    public void Bought_time_is_switched_freely_waits_for_a_click_in_the_next_battle_and_runs_out()
    {
        using var visit = InSecondAct();
        var speed = visit.Stage[Button].Need<BattleSpeedContainer>();
        using var told = Observable
            .Merge(speed.OnAlertOpen.Select(_ => "open"), speed.OnAlertClose.Select(_ => "close"))
            .ToLiveList();
        // which stay open beside it
        Press(visit, "upgradesButton");
        Press(visit, Button);
        // The open alert holds the battle still until the player chooses.
        Assert.Equal(0, Loop.TimeScale);
        Press(visit, "hardButton");
        Assert.Equal(["open", "close"], told.ToArray());
        // The pack costs 10 of the 50 crystals and brings 1800 seconds, which start to run at
        // once.
        Assert.Equal((2, 40), (Loop.TimeScale, Owned(Hard)));
        Assert.InRange(Bought.Timer, 1799, 1800);

        Press(visit, Button);
        var left = Bought.Timer;
        visit.Stage.Run(1);
        // At single speed the bought time stands still, so a whole second later the timer has not
        // moved.
        Assert.Equal((1, left), (Loop.TimeScale, Bought.Timer));
        Press(visit, Button);
        visit.Decide(BattleResult.Defeat);
        left = Bought.Timer;
        visit.Leave();
        Assert.Equal(1, Loop.TimeScale);
        visit.EnterBattle();
        visit.Stage.Run(1);
        // The next battle starts at single speed although time is left, and that time waits for
        // the player's click.
        Assert.Equal((1, left), (Loop.TimeScale, Bought.Timer));
        Press(visit, Button);
        Assert.Equal((2, 40), (Loop.TimeScale, Owned(Hard)));

        // Leaves one second on the timer, so that it runs out within the next 1.1 seconds. The
        // speed then falls back and the button shows its price again.
        Bought.TickTimer((float)Bought.Timer - 1);
        visit.Stage.Run(1.1f);
        Assert.Equal(1, Loop.TimeScale);
        Assert.Equal(["10"], visit.Texts(Button));
        Assert.Empty(visit.Stage.Errors);
    }

    [Fact]
    public void A_patron_has_the_double_speed_for_a_click_in_each_battle()
    {
        using var visit = InSecondAct(state => state.ShopState.SubscriptionInfo.SetDays(1));
        Press(visit, Button);
        visit.Decide(BattleResult.Defeat);
        visit.Leave();
        visit.EnterBattle();

        Assert.Equal(1, Loop.TimeScale);
        Press(visit, Button);
        // The subscription covers both battles, so the 50 crystals are untouched.
        Assert.Equal((2, 50), (Loop.TimeScale, Owned(Hard)));
    }

    [Fact]
    public void A_ticket_is_worth_the_smallest_pack()
    {
        using var visit = InSecondAct(state => state.CurrenciesState.SetCurrency(SpeedTickets, 2));
        // The first press spends a ticket, the second goes back to single speed, and the third
        // uses the time already bought, so one of the two tickets is left.
        for (var presses = 0; presses < 3; presses++)
            Press(visit, Button);

        Assert.Equal((2, 1), (Loop.TimeScale, Owned(SpeedTickets)));
        Assert.InRange(Bought.Timer, 1799, 1800);
    }

    [Theory]
    [InlineData("speedAlert/closeButton")]
    [InlineData(null)]
    public void Who_cannot_pay_gets_nothing_and_fights_on(string? way)
    {
        // One crystal short of the price of 10.
        using var visit = InSecondAct(state => state.CurrenciesState.SetCurrency(Hard, 9));
        Press(visit, Button);
        Press(visit, "hardButton");
        visit.WaitFor(RoutKeys.Alerts.addPurchaseHardAlert);
        Assert.Null(visit.Stage.Find("toStoreButton"));
        Press(visit, "addPurchaseHardAlert/closeButton");
        // Closing the offer of crystals leads back to the speed alert, and time still stands.
        Assert.Equal((true, 0), (visit.IsAt(RoutKeys.Battle.speedAlert), Loop.TimeScale));

        if (way == null)
            visit.Stage.Press(Key.Escape);
        else
            Press(visit, way);

        // The button and Escape must end alike: back in the battle at single speed, with nothing
        // spent or gained.
        Assert.True(visit.IsAt(RoutKeys.Battle.main));
        Assert.Equal((1, 9, 0), (Loop.TimeScale, Owned(Hard), Bought.Timer));
        Assert.Empty(visit.Stage.Errors);
    }

    [Theory]
    [InlineData(true, "adsButton", 50, 1800)]
    [InlineData(false, "adsButton", 50, 0)]
    [InlineData(false, "hardButton", 45, 0)]
    public void Other_balances_sell_it_for_an_advertisement_or_for_one_battle(
        bool usesTimer,
        string offer,
        int crystals,
        int seconds
    )
    {
        using var visit = InSecondAct(_ =>
        {
            // The first price is set to 0 for each row. Without the timer the speed lasts for one
            // battle, so no seconds are stored, and it costs 5 crystals or an advertisement.
            var config = Visit.Get<BattleRewardConfig>();
            (config.UseSpeedX2Timer, config.SpeedX2Cost[0]) = (usesTimer, 0);
        });
        Press(visit, Button);
        Press(visit, offer);
        if (offer == "adsButton")
        {
            // The advertisement has to run its time before its reward can be claimed.
            visit.Stage.Run(6);
            Press(visit, "rewardButton");
        }
        Assert.Equal((2, crystals), (Loop.TimeScale, Owned(Hard)));
        Assert.InRange(Bought.Timer, seconds - 1, seconds);
        Assert.Empty(visit.Stage.Errors);
    }

    [Fact]
    public void Without_a_timer_only_the_way_to_the_double_speed_takes_a_ticket()
    {
        using var visit = InSecondAct(state =>
        {
            Visit.Get<BattleRewardConfig>().UseSpeedX2Timer = false;
            state.CurrenciesState.SetCurrency(SpeedTickets, 5);
        });
        // Going to double speed costs a ticket and going back is free, so the five tickets become
        // 4, stay at 4 and become 3.
        foreach (var (speed, tickets) in new[] { (2, 4), (1, 4), (2, 3) })
        {
            // a double click is one
            Press(visit, Button);
            Press(visit, Button);
            Assert.Equal((speed, tickets), (Loop.TimeScale, Owned(SpeedTickets)));
            // The second press of each pair is ignored. This wait puts enough time behind it for
            // the next press to count.
            visit.Stage.Run(.3f);
        }
    }

    /// <summary>
    /// Time runs on after the click, so an alert or a change of speed has settled before the caller
    /// looks.
    /// </summary>
    static void Press(Visit visit, string button)
    {
        visit.Stage.Click(button);
        visit.Stage.Run(.3f);
    }
}
