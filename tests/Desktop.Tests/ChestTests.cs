using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.Game.Meta.Chests;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Shell;

namespace Vendral.Desktop.Tests;

/// <summary>Chests from their place in the hub to the cards and coins that come out, driven by clicks.</summary>
public sealed class ChestTests : IDisposable
{
    readonly Visit visit = new();

    Stage Stage => visit.Stage;
    List<ChestSaveData> Chests => visit.State.ChestsState.Chests;

    public void Dispose()
    {
        var errors = Stage.Errors.ToList();
        visit.Dispose();
        Assert.Empty(errors);
    }

    [Fact]
    public void Gifts_in_between_cost_none_of_the_fixed_first_chests()
    {
        using var visit = new Visit();
        visit.OpenHub();
        var manager = Visit.Get<ChestsManager>();
        List<(int, long)> won = [];

        while (!manager.CompletedTutorialChests)
        {
            manager.State.FreeChestReceivedTime -= DateUtils.SecondsInDay;
            Assert.True(manager.TryGetFreeChest(out _));
            Visit.Get<RewardsManager>().TakeReward(new ChestReward(0));
            var chest = manager.State.Chests.Single();
            won.Add((chest.TutorialTier, manager.GetRemainingTime(chest)));
            manager.OpenChests(chest);
        }

        Assert.Equal([(0, 5), (1, 300), (2, 300), (3, 300), (4, 300)], won);
    }

    [Fact]
    public void The_first_chest_opens_after_five_seconds_and_shows_what_it_gave()
    {
        OpenHub(new ChestSaveData(0, ChestStatus.Locked, true, 0));
        Stage.Click("slots[0]");
        Stage.Click("slots[0]");
        visit.WaitFor(RoutKeys.Alerts.unlockChestAlert);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage, atMost: 6);
        Stage.Run(1);

        Stage.Click("slots[0]");
        Assert.Equal("4", Text("counterContainer/counter"));
        OpenLid();
        Assert.Equal("100", Text("purse/valueText"));
        Stage.Click("prize[0]");
        Stage.Run(1);
        Assert.Equal(["×50"], Faces());
        Stage.Click("openAllCardsButton");
        Stage.Run(1);
        Assert.Equal((4, "×4"), (Faces().Length, Faces()[^1]));
        Stage.Click("openAllCardsButton");
        Stage.Run(1.9f);
        Assert.Equal("150", Text("purse/valueText"));
        visit.WaitFor(RoutKeys.Hub.hubBattlePage, atMost: 1);

        Assert.Empty(Chests);
        Assert.Equal(150, Has(CurrencyType.Soft));
        Assert.True(Stage["heroesButton/counter"].Active);
    }

    [Theory]
    [InlineData(50, true, 50 - 24 + 4)]
    [InlineData(20, false, 20)]
    public void Crystals_open_a_chest_now_where_they_suffice(double crystals, bool suffice, double left)
    {
        OpenHub(new(4, ChestStatus.Locked, false, 0), new(1, ChestStatus.Locked, false, 0));
        visit.State.CurrenciesState.SetCurrency(CurrencyType.Hard, crystals);
        Stage.Click("slots[0]");
        Stage.Click("slots[1]");
        Assert.True(Stage["slots[1]/anotherChestAlert"].Active);
        Stage.Click("slots[0]");
        Stage.Run(.5f);

        Stage.Click("unlockChestAlert/button");
        Stage.Run(.5f);

        Assert.Equal(suffice ? [1] : [4, 1], Chests.Select(c => c.Tier));
        Assert.Equal(left, Has(CurrencyType.Hard));
        if (suffice)
        {
            visit.WaitFor(RoutKeys.Hub.chestRewards);
            return;
        }
        visit.WaitFor(RoutKeys.Alerts.addPurchaseHardAlert);
        Assert.Equal("4", Stage["enoughText"].Need<Label>().Text);
    }

    /// <summary>Lid, cards and the button that takes them all come to lie there in turn.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_clicks_on_and_on_in_one_place_gets_through_a_chest(bool isOpenBefore)
    {
        OpenHub(new ChestSaveData(3, ChestStatus.Opened, false, 0));
        var place = Stage["slots[0]"].WorldRect.Centre;
        if (isOpenBefore)
        {
            place = Screen.Size * new Vector2(.5f, .07f);
            Stage.Click("slots[0]");
            visit.WaitFor(RoutKeys.Hub.chestRewards);
            Stage.Run(Input.DoubleClickTime);
        }

        for (var i = 0; i < 50 && (i < 5 || visit.IsAt(RoutKeys.Hub.chestRewards)); i++)
        {
            Input.Feed(new InputEvent.Pressed(place));
            Stage.Run(.05f);
            Input.Feed(new InputEvent.Released(place));
            Stage.Run(.15f);
        }

        Assert.Empty(Chests);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage, atMost: 1);
    }

    [Fact]
    public void By_the_plain_rule_a_chest_that_was_paid_for_waits_for_a_tap()
    {
        OpenHub(new ChestSaveData(1, ChestStatus.Locked, false, 0));
        Visit.Get<ChestsConfig>().OpensWhenPaid = false;
        Stage.Click("slots[0]");
        Stage.Click("slots[0]");
        Stage.Run(.5f);

        Stage.Click("unlockChestAlert/button");
        visit.WaitFor(RoutKeys.Hub.hubBattlePage, atMost: 1);
        Stage.Run(1);

        Assert.Equal(ChestStatus.Opened, Chests.Single().Status);
        Stage.Click("slots[0]");
        visit.WaitFor(RoutKeys.Hub.chestRewards);
    }

    [Fact]
    public void A_countdown_that_ends_under_the_list_of_contents_leaves_that_open()
    {
        OpenHub(new ChestSaveData(3, ChestStatus.Locked, true, 0));
        Stage.Click("slots[0]");
        Stage.Click("slots[0]");
        Stage.Run(.5f);
        Stage.Click("infoButton");
        Stage.Run(7);

        Assert.Equal(
            "Gold 140 Crystals 1 Common 2 70% 3-6 Epic 1 25% 2-4 Legendary 5% 1-2",
            string.Join(' ', Stage["chestInfoAlert/content"].Below<Label>().Select(l => l.Text).Where(t => t != ""))
        );
        Stage.Click("chestInfoAlert/closeButton");
        visit.WaitFor(RoutKeys.Hub.hubBattlePage, atMost: 1);
    }

    [Fact]
    public void With_all_places_taken_the_player_makes_room_before_the_battle()
    {
        OpenHub([.. Enumerable.Range(1, 4).Select(tier => new ChestSaveData(tier, ChestStatus.Opened, false, 0))]);
        Stage.Click("startBattleButton");
        Stage.Run(.5f);
        Stage.Click("maxChestsAlert/slots[1]");
        OpenLid();
        Stage.Click("openAllCardsButton");
        Stage.Click("openAllCardsButton");

        // he does not wait for the coins, and the screen's own way back must not close the alert, too
        Stage.Press(Key.Escape);
        Stage.Run(3);
        Assert.Equal([1, 3, 4], Chests.Select(c => c.Tier));
        Assert.Equal("On with the show!", Text("maxChestsAlert/title"));
        Stage.Click("maxChestsAlert/button");
        Stage.Run(.5f);
        // he has had his warning
        Stage.Press(Key.Escape);
        Stage.Run(.5f);
        Assert.Null(Stage.Find("maxChestsAlert"));
        visit.EnterBattle();
    }

    [Fact]
    public void With_all_places_taken_the_cheapest_chest_can_be_opened_at_once()
    {
        OpenHub([.. Enumerable.Range(1, 4).Select(tier => new ChestSaveData(5 - tier, ChestStatus.Locked, false, 0))]);
        visit.State.CurrenciesState.SetCurrency(CurrencyType.Hard, 1);
        Stage.Click("startBattleButton");
        Stage.Run(.5f);
        Assert.Equal("Open now: Tin chest", Text("maxChestsAlert/offer"));

        Stage.Click("maxChestsAlert/unlockButton");
        visit.WaitFor(RoutKeys.Hub.chestRewards);

        Assert.Equal([4, 3, 2], Chests.Select(c => c.Tier));
    }

    /// <summary>As from "Unlock" on a pass, for which he lacks crystals.</summary>
    [Fact]
    public void A_chest_that_is_bought_on_the_way_from_a_popup_to_the_shop_opens_there()
    {
        OpenHub();
        var alerts = VNGC.Features.Alerts();
        alerts.AddRetryQuestion(() => { });
        Stage.Run(.5f);
        visit.Router.Detour(RoutKeys.Hub.hubShopPage).Forget();
        visit.WaitFor(RoutKeys.Hub.hubShopPage);

        Visit.Get<Granter>().Grant(RewardCause.Shop, new ChestReward(1));
        visit.WaitFor(RoutKeys.Hub.chestRewards, atMost: 1);

        Stage.Press(Key.Escape);
        visit.WaitFor(RoutKeys.Hub.hubShopPage);
        Assert.False(alerts.HasAlertInSight);
        Stage.Press(Key.Escape);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Stage.Run(.5f);
        Assert.True(alerts.HasAlertInSight);
    }

    [Fact]
    public void Several_chests_come_one_after_another_each_with_its_own_cards()
    {
        OpenHub();
        var granter = Visit.Get<Granter>();
        using (granter.OpenedChests.Hold())
        {
            granter.Grant(RewardCause.Shop, new ChestReward(5));
            Stage.Run(1);
            Assert.True(visit.Router.CurrentRout.Value!.Is(RoutKeys.Hub.hubBattlePage));
            granter.Grant(RewardCause.Quest, new ChestReward(1));
        }
        visit.WaitFor(RoutKeys.Hub.chestRewards);

        foreach (var (title, cards) in new[] { ("Royal chest", 8), ("Tin chest", 3) })
        {
            Assert.Equal(title, Text("titleText"));
            OpenLid();
            Assert.Empty(Faces());
            Stage.Click("openAllCardsButton");
            Stage.Run(2);
            Assert.Equal(cards, Faces().Length);
            Stage.Click("openAllCardsButton");
        }
        visit.WaitFor(RoutKeys.Hub.hubBattlePage, atMost: 3);
    }

    [Fact]
    public void Every_kind_of_prize_has_its_card_and_the_purse_counts_what_an_earlier_chest_held()
    {
        OpenHub();
        var config = Visit.Get<ChestsConfig>();
        config.GetChestData(1, 0).Rewards = [new CurrencyReward(CurrencyType.Hard, 7)];
        config.GetChestData(2, 0).Rewards =
        [
            new BattleSpeedReward { RewardType = RewardType.BattleSpeed, Amount = 60 },
        ];
        var granted = Visit.Get<Granter>().Grant(RewardCause.Shop, new ChestReward(1), new ChestReward(2));
        visit.WaitFor(RoutKeys.Hub.chestRewards);

        foreach (var chest in granted.Rewards.Select(r => (ChestTakeResult)r.Result!))
        {
            OpenLid();
            Stage.Click("openAllCardsButton");
            Stage.Run(2);
            Assert.Equal(chest.Rewards.Count, Faces().Length);
            Stage.Click("openAllCardsButton");
        }
        Stage.Run(1.9f);

        Assert.Contains("57", Stage["chestRewards/purse"].Below<Label>().Select(l => l.Text));
    }

    [Fact]
    public void Cards_of_one_unit_come_together()
    {
        OpenHub();
        var chest = Visit.Get<ChestsConfig>().GetChestData(1, 0);
        chest.CardSlots = [];
        chest.Rewards =
        [
            new HeroReward(CardKeys.Finch, 4),
            new HeroReward(CardKeys.Guard, 1),
            new HeroReward(CardKeys.Finch, 3),
            new BuildingReward(CardKeys.Finch, 2),
        ];
        Visit.Get<Granter>().Grant(RewardCause.Shop, new ChestReward(1));
        visit.WaitFor(RoutKeys.Hub.chestRewards);
        Assert.Equal("3", Text("counterContainer/counter"));

        OpenLid();
        Stage.Click("openAllCardsButton");
        Stage.Run(2);

        // star cards are none of the unit's own
        Assert.Equal(["×7", "×1", "×2"], Faces());
    }

    [Fact]
    public void Gifts_are_opened_at_once_and_only_once()
    {
        visit.OpenHub(state =>
            (state.ChestsState.Progress.WinCount, state.ChestsState.FreeChestReceivedTime) = (
                5,
                -DateUtils.SecondsInDay
            )
        );
        Assert.Equal("Winner's chest", Text("titleText"));
        Stage.Run(.3f);
        Stage.Press(Key.Escape);
        // twice in one slow frame
        var slot = Stage["freeSlot"].WorldRect.Centre;
        InputEvent[] click = [new InputEvent.Pressed(slot), new InputEvent.Released(slot)];
        Array.ForEach([.. click, .. click], Input.Feed);
        Stage.Run(.05f);
        Assert.Equal("Free chest", Text("titleText"));
        Assert.DoesNotContain("free chest", Told());
        Stage.Press(Key.Escape);
        Stage.Click("freeSlot");

        Assert.Contains("free chest", Told());
        Stage.Click("winChest");
        Stage.Until(() => Told().Contains("5 more wins"));
        Assert.True(visit.IsAt(RoutKeys.Hub.hubBattlePage));
        Assert.Equal(100 + 60 + 50, Has(CurrencyType.Soft));

        static string Told() => Node.Find<CoreCanvasController>()!.Toast.Node.Below<Label>().First().Text;
    }

    void OpenHub(params ChestSaveData[] chests) => visit.OpenHub(state => state.ChestsState.Chests.AddRange(chests));

    void OpenLid()
    {
        Stage.Click("openChestButton");
        Stage.Run(2.5f);
    }

    double Has(CurrencyType type) => visit.State.CurrenciesState.GetCurrency(type);

    string Text(string path) => Stage[path].Get<Label>()!.Text;

    string[] Faces() =>
        [.. Stage["rewardsContainer"].Below<Label>().Where(l => l.Node.Name == "rewardText").Select(l => l.Text)];

    static IEnumerable<string> Labels() => Scenes.Persistent.Below<Label>().Select(l => l.Text);
}
