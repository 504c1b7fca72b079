using System.Globalization;
using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Ads;
using Vendral.Game.UI.Chests;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shop;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Ads;
using Vendral.GameCore.Features.Alerts;
using ShopConfig = Vendral.Game.UI.Shop.ShopConfig;

namespace Vendral.Desktop.Tests;

public sealed class ShopTests : IDisposable
{
    static readonly CurrencyType[] currencies = [CurrencyType.Soft, CurrencyType.Hard, CurrencyType.Keys];
    readonly Visit visit = new();

    public ShopTests() => visit.OpenHub(state => state.ActivitiesState.Storyline.SetPassedLocation(0, isCode: true));

    Stage Stage => visit.Stage;
    static Dictionary<CurrencyType, double> Wallet => currencies.ToDictionary(type => type, Has);
    int Cards =>
        visit.State.HeroesState.HeroesOpen.Sum(hero => hero.CardsCount)
        + visit.State.BuildingsState.BuildingsOpen.Sum(tower => tower.CardsCount);

    public void Dispose()
    {
        Assert.Empty(visit.Errors);
        visit.Dispose();
    }

    [Fact]
    public void Every_card_gives_and_takes_what_it_shows_and_a_double_click_buys_once()
    {
        Set(CurrencyType.Hard, 10_000);
        Set(CurrencyType.Keys, 200);
        StandIns.All["purse"] = 100;
        ShopTour.Enter(visit);
        var chests = Visit.Get<Granter>().OpenedChests;
        using var unseen = chests.Hold();

        foreach (var item in visit.State.ShopState.ShopItems.Where(item => item.Data.ItemType == ShopItemType.Pack))
        {
            ShopTour.ScrollTo(visit, item.Name);
            (string Button, int Chests)[] ways =
                item.Goods() is ChestReward ? [("priceButton", 1), ("x5PriceButton", 5)]
                : item.Data.RealPurchaseOn ? [("realButton", 0)]
                : [("button", 0)];
            foreach (var way in ways)
            {
                var (expected, cards, button) = (Wallet, Cards, $"{item.Name}/{way.Button}");
                if (way.Chests == 0)
                    expected[item.Goods().CurrencyOf()] += Number($"{item.Name}/rewardText");
                if (!item.Data.RealPurchaseOn)
                    expected[item.Data.CurrencyType] -= Number($"{button}/valueText");

                DoubleClick(button);
                if (item.Data.RealPurchaseOn)
                    ShopTour.PayAtTheTill(visit);

                var opened = chests.TakeAll();
                Assert.Equal(way.Chests, opened.Count(chest => chest.Tier == (item.Goods() as ChestReward)?.Tier));
                var prizes = opened.SelectMany(ChestPrize.In).ToLookup(prize => prize.Currency, prize => prize.Amount);
                foreach (var type in currencies)
                    Assert.Equal((button, type, expected[type] + prizes[type].Sum()), (button, type, Has(type)));
                Assert.Equal((button, cards + prizes[CurrencyType.None].Sum()), (button, Cards));
            }
        }

        foreach (var (card, time) in new[] { ("speed_0", "30 minutes"), ("speed_1", "3 hours") })
        {
            ShopTour.ScrollTo(visit, card);
            var left = Has(CurrencyType.Hard) - Number($"{card}/hardButton/valueText");
            DoubleClick($"{card}/hardButton");
            Assert.Equal((time, left), (Text($"{card}/timeText"), Has(CurrencyType.Hard)));
        }
        Assert.Equal(3.5 * 3600, visit.State.MetaState.BattleSpeedInfo.Timer, 1);

        Stage.Run(2.2f);
        Assert.All(
            Stage["hubShopPage/currencyContainer"].Below<CurrencyItem>(),
            counter =>
                Assert.Equal(
                    AmountUtils.ToPrettyString(AmountUtils.RoundDown(Has(counter.Type))),
                    counter.Node.Below<Label>().Single().Text
                )
        );
    }

    [Theory]
    [InlineData(4, .25f, 1)]
    [InlineData(8, .43f, 3)]
    public void Who_goes_on_clicking_on_gold_gets_more_of_it_but_not_with_every_click(
        int clicks,
        float pause,
        int bought
    )
    {
        Set(CurrencyType.Hard, 10_000);
        ShopTour.Enter(visit);
        var gold = visit.State.ShopState.ShopItems.First(item =>
            item.Data is { ItemType: ShopItemType.Pack, RealPurchaseOn: false, CurrencyType: CurrencyType.Hard }
            && item.Goods().CurrencyOf() == CurrencyType.Soft
        );
        ShopTour.ScrollTo(visit, gold.Name);
        var (before, button) = (Has(CurrencyType.Soft), Stage[$"{gold.Name}/button"].WorldRect.Centre);

        for (var i = 0; i < clicks; i++)
        {
            Stage.ClickAt(button);
            Stage.Run(pause - .05f);
        }

        Assert.Equal(before + bought * Number($"{gold.Name}/rewardText"), Has(CurrencyType.Soft));
    }

    [Fact]
    public void Gifts_are_taken_once_come_back_in_time_and_the_patrons_waits_for_a_patron()
    {
        ShopTour.Enter(visit);
        Click("freeButton");
        Assert.Equal((ScrollTarget.Free, "2"), (Tab, Text("hubShopPage/counter/counter")));
        Click("proGift/takeButton");
        Assert.Equal(ScrollTarget.Subscription, Tab);

        Click("freeButton");
        var crystals = Has(CurrencyType.Hard) + Number("adsGift/rewardText");
        Stage.Click("adsGift/takeButton");
        Stage.Run(6);
        Click("rewardButton");
        Assert.Equal(crystals, Has(CurrencyType.Hard));
        for (var round = 0; round < 2; round++)
        {
            var worth = Wallet.Values.Sum() + Cards + Number("freeGift/rewardText");
            DoubleClick("freeGift/takeButton");
            Assert.Equal(worth, Wallet.Values.Sum() + Cards);
            Assert.Null(Stage.Find("freeGift/takeButton"));
            visit.Pass(TimeSpan.FromHours(4.01));
            Stage.Run(1.1f);
        }

        Visit.Get<ShoppingManager>().GiveSubscription(1);
        Stage.Run(.6f);
        Assert.All(["speedContainer", "keysStorage", "buySubButton"], name => Assert.Null(Stage.Find(name)));
        Click("freeButton");
        var withGift = Wallet.Values.Sum() + Number("proGift/rewardText");
        Click("proGift/takeButton");
        Assert.Equal(withGift, Wallet.Values.Sum());
    }

    [Theory]
    [InlineData(5.4f, false)]
    [InlineData(7, true)]
    public void An_advertisement_that_loads_late_in_the_wait_is_not_shown_any_more(float loadsAfter, bool isFree)
    {
        ShopTour.Enter(visit);
        Click("freeButton");
        // the next one loads when this one has ended
        VNGC.Features.Ads().Needed().ShowRewarded(null, null, null, null, null, "");
        Stage["adsGift/takeButton"].Need<AdsButton>().Init("", null);
        Stage.Run(loadsAfter);
        Stage.Click("rewardButton");
        Stage.Run(9.1f - loadsAfter);
        var crystals = Has(CurrencyType.Hard);

        Click("adsGift/takeButton");

        Assert.Equal((isFree, isFree), (Has(CurrencyType.Hard) > crystals, !VNGC.Features.Alerts().HasAlertInSight));
    }

    [Fact]
    public void The_box_of_keys_is_sold_only_when_full_and_at_the_last_chance_has_to_be_bought_or_given_up()
    {
        var box = new KeysBox();
        Set(CurrencyType.Hard, 300);
        box.Fill(box.MaxKeys - 1);
        Assert.False(Visit.Get<Purchases>().TryBuy(box.Offer()));
        box.Fill(5);
        ShopTour.Enter(visit);
        ShopTour.ScrollTo(visit, "keysBox");
        DoubleClick("keysBox/priceButton");
        Assert.Equal((225, 23, 0), (Has(CurrencyType.Hard), Has(CurrencyType.Keys), box.Count));
        Assert.True(visit.IsAt(RoutKeys.Hub.hubShopPage));

        box.Fill(box.MaxKeys);
        visit.Restart(TimeSpan.FromDays(2));
        visit.WaitFor(RoutKeys.Hub.keysBoxAlert);
        foreach (var isAsked in new[] { true, false, true })
        {
            Stage.Press(Key.Escape);
            Stage.Run(.3f);
            Assert.Equal(isAsked, Stage.Find("exitButton") != null);
        }
        Click("exitButton");
        Assert.Equal((225, 23, 0), (Has(CurrencyType.Hard), Has(CurrencyType.Keys), new KeysBox().Count));
        Assert.True(visit.IsAt(RoutKeys.Hub.hubBattlePage));
    }

    [Fact]
    public void An_alert_that_is_left_after_its_purchase_closes_nothing_later()
    {
        ShopTour.Enter(visit);
        Click("chest_3/priceButton");
        visit.WaitFor(RoutKeys.Alerts.addPurchaseKeysAlert);
        Assert.Equal("9", Text("enoughText"));
        Click("itemContainer/keys_5/button");
        Click("window/closeButton");
        Assert.True(visit.IsAt(RoutKeys.Alerts.addPurchaseKeysAlert));
        Stage.Press(Key.Escape);
        Stage.Run(2.5f);
        Assert.True(visit.IsAt(RoutKeys.Hub.hubShopPage));

        Click("chest_3/priceButton");
        visit.WaitFor(RoutKeys.Alerts.addPurchaseKeysAlert);
        Stage.Run(2.5f);
        Assert.Equal("4", Text("enoughText"));
        Assert.NotNull(Stage.Find("itemContainer/keys_5/button"));
    }

    [Fact]
    public void A_payment_waits_until_nothing_is_missing_and_an_alert_gives_way_to_the_shop()
    {
        var asked = visit.Router.OfferExtraMoney(new(CurrencyType.Keys, 11));
        visit.WaitFor(RoutKeys.Alerts.extraMoneyAlert);
        Assert.Equal("8", Text("enoughText"));
        Click("keys_5/button");
        Assert.Equal(("3", false), (Text("enoughText"), asked.IsCompleted));
        Click("keys_5/button");
        Assert.True(asked.IsCompleted && visit.IsAt(RoutKeys.Hub.hubBattlePage));
        Assert.NotNull(Stage.Find("DropItem"));

        asked = visit.Router.OfferExtraMoney(new(CurrencyType.Hard, 500));
        visit.WaitFor(RoutKeys.Alerts.extraMoneyAlert);
        Stage.Click("toStoreButton");
        visit.WaitFor(RoutKeys.Hub.hubShopPage);
        Stage.Run(.4f);
        Assert.Equal((ScrollTarget.Resources, false), (Tab, asked.IsCompleted));
        Stage.Press(Key.Escape);
        Stage.Until(() => asked.IsCompleted && visit.IsAt(RoutKeys.Hub.hubBattlePage));
    }

    [Fact]
    public void The_alert_of_a_box_that_was_bought_in_the_shop_meanwhile_closes()
    {
        Set(CurrencyType.Hard, 0);
        new KeysBox().Fill(100);
        visit.Restart();
        visit.WaitFor(RoutKeys.Hub.keysBoxAlert);
        Stage.Run(.4f);
        Click("keysBoxAlert/priceButton");
        visit.WaitFor(RoutKeys.Alerts.addPurchaseHardAlert);
        Click("toStoreButton");
        visit.WaitFor(RoutKeys.Hub.hubShopPage);
        Stage.Run(.4f);
        Click("crystals_250/realButton");
        ShopTour.PayAtTheTill(visit);
        ShopTour.ScrollTo(visit, "keysBox");
        Click("keysBox/priceButton");

        Stage.Press(Key.Escape);

        visit.WaitFor(RoutKeys.Hub.hubBattlePage, atMost: 3);
        Assert.Equal((175, 23), (Has(CurrencyType.Hard), Has(CurrencyType.Keys)));
    }

    [Fact]
    public void A_double_click_on_too_high_a_price_leaves_its_alert_open_and_buys_nothing_in_it()
    {
        Set(CurrencyType.Soft, 0);
        Click("castleButton");
        visit.WaitFor(RoutKeys.Hub.hubCastlePage);
        Click("attack");
        var wallet = Wallet;

        DoubleClick("damage/upgradePropertyButton");

        Assert.True(visit.IsAt(RoutKeys.Alerts.addPurchaseSoftAlert));
        Assert.Equal(wallet, Wallet);
    }

    [Theory]
    [InlineData(380)]
    [InlineData(6000)]
    public void A_double_click_on_a_branch_of_the_castle_buys_nothing_of_what_it_opens(double gold)
    {
        Set(CurrencyType.Soft, gold);
        Click("castleButton");
        visit.WaitFor(RoutKeys.Hub.hubCastlePage);
        Click("economy");

        DoubleClick("categoryContainer/upgradeButton");

        Assert.True(visit.IsAt(RoutKeys.Hub.hubCastlePage));
        Assert.Equal(gold - 300, Has(CurrencyType.Soft));
    }

    [Fact]
    public void Who_goes_on_clicking_buys_nothing_that_comes_to_lie_there()
    {
        Set(CurrencyType.Soft, 6000);
        Click("castleButton");
        visit.WaitFor(RoutKeys.Hub.hubCastlePage);
        Click("economy");
        Hammer("categoryContainer/upgradeButton");
        Assert.Equal(5700, Has(CurrencyType.Soft));

        Stage.Press(Key.Escape);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        ShopTour.Enter(visit);
        Click("freeButton");
        var wallet = Wallet;
        Hammer("proGift/takeButton");
        Assert.Equal(wallet, Wallet);

        var box = new KeysBox();
        box.Fill(box.MaxKeys);
        visit.Restart(TimeSpan.FromDays(2));
        visit.WaitFor(RoutKeys.Hub.keysBoxAlert);
        Stage.Press(Key.Escape);
        Stage.Run(.5f);
        wallet = Wallet;
        Hammer("keysBoxAlert/back");
        Assert.Equal(wallet, Wallet);

        void Hammer(string path)
        {
            var place = Stage[path].WorldRect.Centre;
            for (var click = 0; click < 4; click++)
            {
                Stage.ClickAt(place);
                Stage.Run(.2f);
            }
        }
    }

    [Fact]
    public void A_double_click_on_levels_for_crystals_buys_nothing_for_gold()
    {
        Set(CurrencyType.Soft, 20_000);
        Set(CurrencyType.Hard, 10_000);
        LabsTour.MakeOfferDue(visit.State);
        LabsTour.OpenCastle(visit);
        Click("attack");
        Click("damage/upgradePropertyButton");
        Stage.Run(.5f);
        var gold = Has(CurrencyType.Soft);

        DoubleClick("miniHardUpgradePropertyButton");

        Assert.True(Has(CurrencyType.Hard) < 10_000);
        Assert.Equal(gold, Has(CurrencyType.Soft));
        Assert.True(visit.IsAt(RoutKeys.Hub.hubCastlePage));
    }

    [Fact]
    public void A_heap_is_the_greatest_that_the_amount_reaches()
    {
        (double Amount, string? Heap)[] cases = [(-1, null), (1, "keys_0"), (19, "keys_1"), (20, "keys_2")];
        foreach (var (amount, heap) in cases)
        {
            var icon = ShopConfig.Looks.GetIcon(RewardType.Currency, (int)CurrencyType.Keys, amount);
            Assert.Equal(heap, icon?.AssetGUID.Split('#')[1]);
        }
    }

    ScrollTarget Tab => Stage["hubShopPage"].Need<TabContainer>().Selected;

    static double Has(CurrencyType type) => Visit.Get<MetaCurrencyManager>().GetCurrency(type);

    static void Set(CurrencyType type, double amount) => Visit.Get<ShoppingManager>().ReplaceCurrency(type, amount);

    string Text(string path) => Stage[path].Need<Label>().Text;

    /// <summary>As the player reads "80", "1.2K" and "×3".</summary>
    double Number(string path)
    {
        var text = Text(path);
        return (double)(
            decimal.Parse(text.Trim('K', 'X'), CultureInfo.InvariantCulture) * (text.EndsWith('K') ? 1000 : 1)
        );
    }

    void Click(string path)
    {
        Stage.Click(path);
        Stage.Run(.5f);
    }

    void DoubleClick(string path)
    {
        var place = Stage[path].WorldRect.Centre;
        Stage.Click(path);
        Stage.ClickAt(place);
        Stage.Run(.4f);
    }
}
