using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Tests.Meta;

public sealed class ChestTests : IDisposable
{
    const string Inkwell = CardKeys.Inkwell;

    readonly Home home = new();

    public void Dispose() => home.Dispose();

    [Fact]
    public void The_first_chests_are_fixed_and_the_very_first_opens_at_once()
    {
        Assert.True(home.Chests.AddChest(0, ChestStatus.Locked));
        var chest = home.State.ChestsState.Chests[0];
        home.Chests.SetChestStatus(chest, ChestStatus.Opening);
        Wait(4);
        Assert.Equal(ChestStatus.Opening, chest.Status);
        Wait(1);
        Assert.Equal(ChestStatus.Opened, chest.Status);

        // the finch cards that the tutorial is about, and gold for the first upgrade
        var taken = home.Chests.OpenChests(chest).Single().Rewards;
        var last = Assert.IsType<HeroReward>(taken.Last().Key);
        Assert.Equal((CardKeys.Finch, 4), (last.HeroKey, last.CardsAmount));
        Assert.Equal(150, home.Has(CurrencyType.Soft));
        Assert.Empty(home.State.ChestsState.Chests);

        home.Chests.AddChest(0, ChestStatus.Locked);
        Assert.Equal(300, home.Chests.GetRemainingTime(home.State.ChestsState.Chests[0]));
    }

    [Fact]
    public void The_fixed_chests_of_an_old_save_get_their_numbers()
    {
        var state = home.State.ChestsState;
        state.ReadSaveData(
            JsonNode.Parse(
                """{"chests": [{"tier": 0}, {"tier": 2}, {"tier": 0}, {"tier": 0, "tut_tier": 3}, {"tier": 0}]}"""
            )!
        );

        Assert.Equal([0, 0, 1, 3, 2], state.Chests.Select(chest => chest.TutorialTier));
    }

    [Fact]
    public void Won_chests_come_in_their_order_and_fill_four_places()
    {
        int[] order = [1, 2, 1, 2, 1, 2, 1, 1, 2, 1, 2, 1, 2, 1, 2, 5, 1];
        // a damaged place is the first one, or no win would reach its end
        home.State.ChestsState.ReadSaveData(JsonNode.Parse("""{"progress": {"index": -1}}""")!);

        Assert.Equal(order, order.Select(_ => home.Chests.GetWinChestTier()));
        Assert.Equal(
            [true, true, true, true, false],
            Enumerable.Range(0, 5).Select(_ => home.Chests.AddChest(1, ChestStatus.Locked))
        );
    }

    /// <summary>Every chest gives a card for each place, none twice, within its counts and about at its odds.</summary>
    [Theory]
    [InlineData(1, "0 0", 100, 0, 0)]
    [InlineData(2, "0 0 *", 85, 14, 1)]
    [InlineData(3, "0 0 * 1", 70, 25, 5)]
    [InlineData(4, "0 0 * 1 1", 50, 35, 15)]
    [InlineData(5, "0 0 * 1 1 2", 50, 50, 0)]
    [InlineData(20, "0 0 *", 60, 32, 8)]
    public void Cards_are_drawn_as_the_table_says(int tier, string places, params int[] odds)
    {
        const int Chests = 4000;
        var cards = home.State.HeroesState.HeroesAvailable.ToDictionary(c => c.Key, c => c.Rarity);
        var chest = Balance<ChestsConfig>().GetChestData(tier, 0);
        var drawn = new int[3];
        for (var i = 0; i < Chests; i++)
        {
            var rewards = home.Chests.GenerateCardRewards(tier, 0).Cast<HeroReward>().ToList();
            Assert.Equal(places.Split(' ').Length, rewards.DistinctBy(r => r.HeroKey).Count());
            foreach (var (place, reward) in places.Split(' ').Zip(rewards))
            {
                var rarity = cards[reward.HeroKey];
                var counted = chest.RarityDescriptions.Find(r => r.Rarity == rarity)!;
                Assert.InRange(reward.CardsAmount, counted.MinCards, counted.MaxCard - 1);
                if (place == "*")
                    drawn[(int)rarity]++;
                else
                    Assert.Equal(int.Parse(place), (int)rarity);
            }
        }
        if (places.Contains('*'))
            foreach (var (count, percent) in drawn.Zip(odds))
                Assert.InRange(count * 100.0 / Chests, percent - 3, percent + 3);
        Assert.Equal(cards.Count, home.State.HeroesState.HeroesAvailable.Count);
    }

    /// <summary>
    /// Neither chance nor crystals bring somebody before his act, and whom the player lacks comes as easily as the balance
    /// says: three times as shipped.
    /// </summary>
    [Theory]
    [InlineData(1, "", 1, 0, 0)]
    [InlineData(4, "rime", .25, .75, 0)]
    [InlineData(5, $"rime {Inkwell}", .5, .5, 0)]
    [InlineData(6, $"rime {Inkwell}", .2, .2, .6)]
    [InlineData(6, $"rime {Inkwell}", .33, .33, .33, false)]
    [InlineData(1, "rime moth", .5, 0, .5)]
    public void Legendary_cards_come_act_by_act(
        int act,
        string owned,
        double rime,
        double inkwell,
        double moth,
        bool saysHowEasily = true
    )
    {
        const int Chests = 2000;
        if (!saysHowEasily)
            Balance<ChestsConfig>().LotsOfMissingCard = new ChestsConfig().LotsOfMissingCard;
        home.State.ActivitiesState.Storyline.SetPassedLocation(act - 2, true);
        foreach (var key in owned.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            home.Heroes.OpenHero(key);

        var drawn = Enumerable
            .Range(0, Chests)
            .CountBy(_ => ((HeroReward)home.Chests.GenerateCardRewards(5, 0)[^1]!).HeroKey)
            .ToDictionary();
        foreach (var (key, share) in new[] { ("rime", rime), (Inkwell, inkwell), ("moth", moth) })
        {
            Assert.Equal(share > 0, drawn.ContainsKey(key));
            Assert.InRange((double)drawn.GetValueOrDefault(key) / Chests, share - .05, share + .05);
        }
        Assert.Equal(act == 6, home.Heroes.NewCard("moth") != null);
        Assert.Equal(act >= 4, home.Buildings.NewCard(Inkwell) != null);
        var given = home.Rewards.TakeReward(new RandomCardReward(RaritySlot.Legendary, 1));
        Assert.Contains(Assert.IsType<RandomCardTakeResult>(given).Key, drawn.Keys);
    }

    /// <summary>A server may still send chests from when all heroes were there at once.</summary>
    [Fact]
    public void A_place_for_which_the_act_has_nobody_left_brings_the_next_to_come()
    {
        Balance<ChestsConfig>().GetChestData(5, 0).CardSlots = [RaritySlot.Legendary, RaritySlot.Legendary];

        for (var i = 0; i < 20; i++)
            Assert.Equal(
                ["rime", Inkwell],
                home.Chests.GenerateCardRewards(5, 0).Cast<HeroReward>().Select(reward => reward.HeroKey)
            );
    }

    [Fact]
    public void Free_and_extra_chests_come_in_time_and_by_wins()
    {
        Assert.False(home.Chests.TryGetFreeChest(out _));
        home.Clock.Pass(901);
        Assert.True(home.Chests.TryGetFreeChest(out var free));
        Assert.Equal((10, ChestStatus.Opened), (free.Tier, free.Status));
        Assert.Equal(14400, home.Chests.GetFreeChestRemainingTime());

        Assert.Equal([5, 10], WinsThatEarn(20));
        home.Clock.Pass(86401);
        Assert.Equal([1, 6], WinsThatEarn(20));

        Balance<ChestsConfig>().WinChestMaxInDay = 0;
        home.Clock.Pass(86401);
        Assert.Empty(WinsThatEarn(20));
    }

    [Fact]
    public void A_clock_that_was_a_year_ahead_does_not_cost_a_year_of_chests()
    {
        home.Clock.Pass(365 * DateUtils.SecondsInDay);
        Assert.True(home.Chests.TryGetFreeChest(out _));
        Assert.Equal([5, 10], WinsThatEarn(20));
        var saved = new JsonObject();
        home.State.ChestsState.CreateSaveData(saved);

        using var corrected = new Home();
        corrected.State.ChestsState.ReadSaveData(saved);
        corrected.Clock.Pass(9 * DateUtils.SecondsInDay);

        Assert.True(corrected.Chests.TryGetFreeChest(out _));
        Assert.True(corrected.Chests.GetExtraWinChestTime() < 0);
    }

    [Fact]
    public void Chests_are_saved_as_they_stand()
    {
        home.Chests.AddChest(0, ChestStatus.Locked);
        home.Chests.AddChest(3, ChestStatus.Locked);
        home.Clock.Pass(100);
        home.Chests.SetChestStatus(home.State.ChestsState.Chests[1], ChestStatus.Opening);
        home.Chests.IncrementWinCount();
        home.Chests.GetWinChestTier();
        var saved = new JsonObject();
        home.State.ChestsState.CreateSaveData(saved);

        using var next = new Home();
        next.State.ChestsState.ReadSaveData(saved);
        var again = new JsonObject();
        next.State.ChestsState.CreateSaveData(again);

        Assert.Equal(saved.ToJsonString(), again.ToJsonString());
        next.Clock.Pass(160);
        Assert.Equal([5, 10740], next.State.ChestsState.Chests.Select(next.Chests.GetRemainingTime));
        Assert.True(next.Chests.TryGetMinRemainingTime(out var time));
        Assert.Equal(10740, time);
    }

    IEnumerable<int> WinsThatEarn(int wins)
    {
        for (var win = 1; win <= wins; win++)
        {
            home.Chests.IncrementWinCount();
            if (home.Chests.TryGetExtraWinChest(out _))
                yield return win;
        }
    }

    void Wait(int seconds)
    {
        home.Clock.Pass(seconds);
        home.Chests.Tick();
    }

    static T Balance<T>()
        where T : class => GameCore.Core.DI.Need<T>();
}
