using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Shop;
using Vendral.Game.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.Game.Tests.Meta;

public sealed class ShopStateTests
{
    [Fact]
    public void A_gift_pays_once_waits_through_a_restart_and_is_replaced_after_its_time()
    {
        using var home = new Home();
        var gifts = home.State.ShopState.FreeInfo;
        gifts.Execute();
        Assert.Equal(3, gifts.GetCount());
        var crystals = home.Has(CurrencyType.Hard);

        Assert.True(gifts.ActiveRewards[FreeRewardType.Ads].TryTakeReward());
        var richer = home.Has(CurrencyType.Hard);
        Assert.True(richer > crystals);
        var later = new ShopState();
        later.Init();
        later.ReadSave(Json.Parse(home.State.ShopState.CreateSave().ToJsonString()));
        gifts = later.FreeInfo;
        home.Clock.Pass(DI.Need<ShopConfig>().FreeShopItems.TimeReset);
        gifts.Execute();
        Assert.False(gifts.ActiveRewards[FreeRewardType.Ads].TryTakeReward());
        Assert.Equal((2, richer), (gifts.GetCount(), home.Has(CurrencyType.Hard)));

        home.Clock.Pass(1);
        gifts.Execute();
        Assert.Equal(3, gifts.GetCount());
    }

    [Theory]
    [InlineData(false, false, 9)]
    [InlineData(true, false, 0)]
    [InlineData(true, true, 1)]
    public void Star_cards_can_wait_until_there_are_posts_and_somebody_for_them(
        bool onlyUseful,
        bool hasPosts,
        int kinds
    )
    {
        using var home = new Home();
        DI.Need<ShopConfig>().FreeShopItems.OnlyUseful = onlyUseful;
        home.State.HeroesState.HeroesOpen.RemoveAll(hero => hero.Key != CardKeys.Guard);
        if (hasPosts)
            home.State.HubState.Meet(nameof(Attraction.WatchPosts));

        var drawn =
            from _ in Enumerable.Range(0, 300)
            select home.State.ShopState.FreeInfo.TakeRandomFreeReward(FreeRewardType.Free)!.Config.Award;

        Assert.Equal(kinds, drawn.OfType<BuildingReward>().Select(stars => stars.BuildingKey).Distinct().Count());
    }

    [Fact]
    public void Where_no_gift_would_be_useful_one_is_given_all_the_same()
    {
        using var home = new Home();
        var shop = DI.Need<ShopConfig>().FreeShopItems;
        shop.OnlyUseful = true;
        shop.Items.RemoveAll(gift => gift.Award is not BuildingReward);

        Assert.NotNull(new FreeInfo(shop).TakeRandomFreeReward(FreeRewardType.Free));
    }

    [Fact]
    public void The_day_and_the_box_take_keys_up_to_their_limits()
    {
        using var home = new Home();
        var day = new KeysStorageInfo(new() { MaxKeys = 20, TimeCountdown = 100 }, () => false);
        Assert.Equal([18, 2, 0], [day.Add(18), day.Add(5), day.Add(1)]);
        day.OfflineTick(150);
        Assert.Equal((0, -50), (day.Count.Value, day.DailyTimer));
        Assert.Equal((5, 100), (day.Add(5), day.DailyTimer));

        var box = new KeysBoxInfo(new() { MaxKeys = 10, TimeCountdown = 100 });
        box.Add(8);
        Assert.Equal((false, 0), (box.IsFull, box.CompleteTime));
        box.Add(5);
        Assert.Equal((10, true, false), (box.Count.Value, box.IsFull, box.IsTimeCompleted));
    }

    [Theory]
    [InlineData(10, false, 0)]
    [InlineData(5, true, 100)]
    [InlineData(0, false, 0)]
    public void A_box_that_became_smaller_than_what_is_in_it_is_on_sale_for_its_whole_time(
        int maxKeys,
        bool isFull,
        long endsIn
    )
    {
        using var home = new Home();
        var (before, now) = (
            new KeysBoxInfo(new() { MaxKeys = 10 }),
            new KeysBoxInfo(new() { MaxKeys = maxKeys, TimeCountdown = 100 })
        );
        before.Add(8);
        var save = new JsonObject();
        before.CreateSaveData(save);

        now.ReadSaveData(save);

        Assert.Equal(
            (8, isFull, endsIn),
            (now.Count.Value, now.IsFull, now.CompleteTime - (isFull ? TimeModule.TotalTime : 0))
        );
    }

    /// <summary>Others win the first act before.</summary>
    [Theory]
    [InlineData(true, true)]
    [InlineData(false, false)]
    public void Who_has_paid_for_the_double_speed_has_its_button_in_the_next_battle(bool saysSo, bool hasButton)
    {
        using var home = new Home();
        DI.Need<HubConfig>().ConditionsConfig.BattleSpeedForSubscribers &= saysSo;
        var conditions = new CommonConditionManager(home.State);
        Assert.False(conditions.IsVisibleSpeedButton);

        home.State.ShopState.SubscriptionItem!.SetPurchasedState(true);

        Assert.Equal(hasButton, conditions.IsVisibleSpeedButton);
    }
}
