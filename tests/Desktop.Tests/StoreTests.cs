using R3;
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.DebugMode;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Store;
using Vendral.GameCore.Persistence;
using static Vendral.Desktop.Tests.Fight;
using static Vendral.Game.Data.CurrencyType;

namespace Vendral.Desktop.Tests;

public sealed class StoreTests
{
    const int StartCrystals = 50;

    static ShoppingManager Shop => Visit.Get<ShoppingManager>();

    [Theory]
    [InlineData("dialog", 0)]
    [InlineData("paid", 250)]
    [InlineData("granted", 250)]
    [InlineData("saved", 250)]
    [InlineData("confirmed", 250)]
    [InlineData("damaged", 250)]
    [InlineData("begun anew", 0)]
    public void Killed_at_any_step_the_player_has_what_he_paid_for_exactly_once(string step, int crystals)
    {
        using var visit = AtTheTill();
        if (step == "granted")
            VNGC.Features.Need<SaveFeature>().SaveManager!.RegisterSaveBlocker(this);
        byte[]? unconfirmed = null;
        using var granted = Shop.OnCurrencyUpdate.Subscribe(() => unconfirmed = Files.Read(BoxOffice.FileName));
        if (step != "dialog")
            visit.Stage.Click(step == "paid" ? "boxOffice/laterButton" : "boxOffice/payButton");
        visit.Stage.Run(2);
        Assert.Equal(step is "dialog" or "paid" ? StartCrystals : StartCrystals + 250, Owned(Hard));
        Assert.Equal(step is "paid" or "granted" ? 1 : 0, BoxOffice.Shared.OpenTransactions.Count);
        if (step == "saved")
            Files.Write(BoxOffice.FileName, unconfirmed);
        else if (step == "damaged")
            Files.Write(LocalSaveStorage.FileName, "torn");
        else if (step == "begun anew")
            VNGC.Features.Need<SaveFeature>().Save(new() { ClearLocalSave = true });

        for (var starts = 0; starts < 2; starts++)
        {
            visit.Restart(isKilled: true, prepare: state => state.TutorialState.Complete());
            if (step == "damaged" && starts == 0)
            {
                visit.Stage.Until(() => visit.Stage.Find("alertsRoot/title") != null);
                visit.Stage.Run(1);
                visit.Stage.Click("acceptButton");
            }
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
            Assert.Equal(StartCrystals + crystals, Owned(Hard));
            Assert.Empty(BoxOffice.Shared.OpenTransactions);
        }
        Assert.Empty(visit.Errors);
    }

    [Theory]
    [InlineData("payButton", 250, "purchased")]
    [InlineData("cancelButton", 0, "failed")]
    [InlineData("failButton", 0, "failed")]
    public void Double_clicks_lead_to_one_answer_and_the_button_works_again(string answer, int crystals, string told)
    {
        using var visit = new Visit();
        visit.OpenHub();
        StandIns.All["purse"] = 10;
        VNGC.Features.Need<DebugModeFeature>().ActivateDebugMode();
        var button = StoreTour.PutOnSale(visit, Item(visit, "crystals_250"));
        using var events = Observable
            .Merge(button.OnPurchased.Select(_ => "purchased"), button.OnPurchaseFailed.Select(_ => "failed"))
            .ToLiveList();
        Assert.Equal(["4.99 tin"], visit.Texts("buy"));

        for (var times = 1; times <= 2; times++)
        {
            var buy = visit.Stage["buy"].Need<Game.UI.Shared.UIButton>();
            buy.OnClickCallback();
            buy.OnClickCallback();
            visit.Stage.Run(1);
            visit.Stage.Click($"boxOffice/{answer}");
            visit.Stage.Click($"boxOffice/{answer}");
            visit.Stage.Run(1);
            Assert.Null(visit.Stage.Find("boxOffice"));
            Assert.False(visit.Router.IsLoadingActive);
            Assert.Equal(StartCrystals + times * crystals, Owned(Hard));
            Assert.Equal(Enumerable.Repeat(told, times), events);
        }
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void A_day_has_one_purse_whatever_becomes_of_the_clock_and_the_program()
    {
        const decimal Full = 5;
        const decimal Rest = .01m;
        var day = TimeSpan.FromDays(1);
        using var visit = AtTheTill();
        visit.IsOffBetweenStarts = true;
        Click(visit, "boxOffice/payButton");
        (Action Deed, decimal Purse)[] cases =
        [
            (() => visit.Restart(isKilled: true), Rest),
            (() => visit.Restart(day), Full),
            // a day that is taken in advance does not come again
            (() => Turn(day), Full),
            (() => Turn(-day), Rest),
            (() => Turn(day), Rest),
            (() => visit.Restart(day), Full),
            (() => Lose("{"), Full),
            // days that are taken one after another end until he has played for them
            .. Enumerable.Repeat<(Action, decimal)>((() => Turn(day), Full), 6),
            (() => Turn(day), 0),
            (() => visit.Pass(TimeSpan.FromMinutes(10)), Full),
            (() => Turn(day), 0),
        ];
        foreach (var (index, (deed, purse)) in cases.Index())
        {
            deed();
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
            Assert.Equal((index, purse), (index, BoxOffice.Shared.Purse));
            var crystals = Owned(Hard);
            var price = StoreTour.PutOnSale(visit, Item(visit, "crystals_250")).Node.Need<Panel>();
            Assert.Equal(purse != Full, price.Style == Styles.Get("button.off"));
            Click(visit, "buy", "boxOffice/payButton");
            Assert.Equal(purse == Full ? 250 : 0, Owned(Hard) - crystals);
            if (purse != Full)
                Click(visit, "boxOffice/cancelButton");
        }

        void Turn(TimeSpan by)
        {
            visit.TurnClock(by);
            visit.Restart();
        }

        void Lose(string content)
        {
            Files.Write(BoxOffice.FileName, content);
            visit.Restart(isKilled: true);
        }
    }

    [Fact]
    public void An_open_till_sees_the_purse_fill_up()
    {
        using var visit = AtTheTill();
        Click(visit, "boxOffice/payButton", "buy");
        Assert.False(visit.Stage["boxOffice/payButton"].Need<Button>().Usable);

        visit.Pass(TimeSpan.FromDays(1));
        Click(visit, "boxOffice/payButton");

        Assert.Equal(StartCrystals + 2 * 250, Owned(Hard));
    }

    [Fact]
    public void What_is_owned_comes_again_for_nothing_also_when_more_was_spent_than_the_purse_now_holds()
    {
        using var visit = new Visit();
        visit.OpenHub();
        foreach (var purse in (double[])[5, 3])
        {
            StandIns.All["purse"] = purse;
            var answer = Shop.BuySubscription();
            visit.Stage.Run(1);
            if (purse == 5)
                Click(visit, "boxOffice/payButton");
            Assert.True(answer is { IsCompleted: true, Result.Success: true }, $"With a purse of {purse}");
        }
        Assert.Equal(0, BoxOffice.Shared.Purse);
    }

    [Fact]
    public void A_late_delivery_reaches_the_seller_of_the_item_with_the_info_of_its_purchase()
    {
        var pass = new TRZAShopItem
        {
            Id = 900,
            IapName = "pack_1",
            TitleKey = "STORE_PAY",
        };
        var other = new TRZAShopItem { Id = 901, IapName = "pack_10" };
        List<(int, string?)> deliveries = [];
        void Join() => Shop.Sell([other, pass], (item, info) => deliveries.Add((item.Id, info)));
        using var visit = new Visit();
        visit.OpenHub(_ => Join());
        VNGC.Features.Need<DebugModeFeature>().ActivateDebugMode();
        StoreTour.PutOnSale(visit, pass, "spring");
        Click(visit, "buy", "boxOffice/laterButton");

        // a start at which nobody sells it leaves the payment open
        visit.Restart(isKilled: true);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Assert.Empty(deliveries);

        visit.Restart(prepare: _ => Join());
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Assert.Equal([(900, "spring")], deliveries);
        Assert.Empty(BoxOffice.Shared.OpenTransactions);
    }

    [Theory]
    [InlineData("crystals_500", 500)]
    [InlineData("crystals_1200", 1200)]
    [InlineData("crystals_2600", 2600)]
    [InlineData("crystals_7000", 7000)]
    [InlineData("offer_furs", 900)]
    [InlineData("offer_on_ice", 400)]
    public void What_was_paid_for_before_it_left_the_shelf_is_delivered(string product, int crystals)
    {
        using var visit = new Visit();
        visit.OpenHub();
        Files.Write(BoxOffice.FileName, $$"""{"open": [{"id": "1", "product": "{{product}}"}], "owned": []}""");
        List<double> gains = [];

        visit.Restart(prepare: _ =>
            Shop.OnCurrencyUpdate.Where(type => type == Hard).Subscribe(type => gains.Add(Shop.GetChangeValue(type)))
        );
        visit.WaitForGame();
        visit.Stage.Run(2);

        Assert.Contains(crystals, gains);
        Assert.Empty(BoxOffice.Shared.OpenTransactions);
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void What_a_file_of_another_version_has_withdrawn_keeps_its_price_where_it_is_on_sale()
    {
        using var visit = new Visit();
        var shop = Assets.Find("balance/shop_config.json")!.Text;
        visit.Send(
            new Dictionary<string, string>
            {
                ["shop_config.json"] = shop.Replace("\"offer_furs\"", "\"offer_furs_50\""),
            }
        );

        visit.OpenHub();

        Assert.Equal("4.99 tin", BoxOffice.Shared.Find("offer_furs_50")?.Metadata.LocalizedPriceString);
    }

    /// <param name="left">Payments that stay open, since the goods are not there any more.</param>
    [Theory]
    [InlineData("crystals_250", "shop_config", """{"currency": "Hard", "amount": 250}""", 0)]
    [InlineData("crystals_500", "shop_config", """{"currency": "Hard", "amount": 500}""", 0)]
    [InlineData("offer_sunrise_75", "offers_defaults", "\"rewards\"", 1)]
    public void Files_that_empty_what_was_paid_for_take_no_payment(string product, string file, string goods, int left)
    {
        using var visit = new Visit();
        visit.OpenHub();
        var shipped = VNGC.Features.Need<TRZAFilesFeature>().TextByName($"{file}.json");
        Assert.Contains(goods, shipped);
        visit.Send(
            new Dictionary<string, string>
            {
                [$"{file}.json"] = shipped.Replace(goods, goods.StartsWith('"') ? "\"nothing\"" : ""),
            }
        );
        Files.Write(BoxOffice.FileName, $$"""{"open": [{"id": "1", "product": "{{product}}"}], "owned": []}""");

        visit.Restart();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        visit.Stage.Run(2);

        Assert.Equal((left == 0, left), (Owned(Hard) > StartCrystals, BoxOffice.Shared.OpenTransactions.Count));
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void Without_the_backend_the_store_still_delivers_and_names_its_prices()
    {
        using var visit = AtTheTill();
        Click(visit, "boxOffice/laterButton");
        visit.Server.Fail(ServerFault.Unreachable, "backend");

        visit.Restart(isKilled: true);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);

        Assert.Equal((StartCrystals + 250, "4.99 tin"), (Owned(Hard), Item(visit, "crystals_250").LocalizedPrice));
    }

    [Fact]
    public void Another_subscription_takes_the_place_of_the_one_that_is_owned()
    {
        var stalls = new TRZAShopItem
        {
            Id = 900,
            IapName = "stalls",
            TitleKey = "STORE_PAY",
            Type = ProductType.Subscription,
        };
        using var visit = new Visit();
        visit.OpenHub(_ => Shop.Sell([stalls], (_, _) => { }));
        TRZAShopItem[] items = [stalls, Item(visit, "subscription")];
        foreach (var item in items)
        {
            StoreTour.PutOnSale(visit, item);
            Click(visit, "buy", "boxOffice/payButton");
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
            visit.Stage.Run(.5f);
        }

        Assert.Equal([false, true], items.Select(item => BoxOffice.Shared.Find(item.IapName)?.IsOwned));
    }

    [Fact]
    public void A_bought_subscription_never_ends_is_seen_by_others_and_gives_a_crown_and_keys_without_limit()
    {
        using var visit = new Visit();
        visit.OpenHub(state => state.ActivitiesState.Storyline.SetPassedLocation(0, isCode: true));
        Assert.Null(visit.Stage.Find("playerContainer/crown"));
        AsyncResult? answer = null;
        Visit.Get<IGameAdapter>().PurchaseSubscription(() => answer = new(), (code, text) => answer = new(code, text));
        visit.Stage.Run(1);
        Click(visit, "boxOffice/payButton");
        Assert.True(answer?.Success);
        visit.Stage.Run(2);
        var seen = ArenaTour.Await(visit, VNGC.Features.PlayerCore().ProfileCache.GetCurrentServerPlayerAsync());
        Assert.True(seen.Result?.HasSubscription);

        visit.Restart(TimeSpan.FromDays(400), isKilled: true);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        visit.Stage.Run(1);
        Assert.NotNull(visit.Stage.Find("playerContainer/crown"));
        Assert.Equal("subscription", Visit.Get<IGameAdapter>().SubscriptionId);
        Assert.Equal(99, visit.State.ShopState.KeysStorageInfo.Add(99));
    }

    [Fact]
    public void A_patron_keeps_his_bought_speed_and_doubles_a_win_without_an_advertisement()
    {
        using var visit = InSecondAct(state =>
        {
            state.ShopState.SubscriptionInfo.SetDays(1);
            state.CurrenciesState.SetCurrency(SpeedTickets, 1);
        });
        Click(visit, "speedContainer");
        Assert.Equal((2, 1), (Loop.TimeScale, Owned(SpeedTickets)));
        visit.State.MetaState.BattleSpeedInfo.AddTimeValue(60);
        visit.Stage.Run(1);
        Assert.Equal(60, visit.State.MetaState.BattleSpeedInfo.Timer);
        Assert.Null(visit.Stage.Find("speedContainer/timerContainer"));

        visit.Decide(BattleResult.Win);
        visit.Stage.Run(4);
        var gold = Owned(Soft);
        Assert.Null(visit.Stage.Find("takeButton"));
        // his days may end while he looks at the page
        Shop.GiveSubscription(days: 0);
        Assert.NotNull(visit.Stage.Find("takeButton"));
        Shop.GiveSubscription(days: 1);
        Assert.Null(visit.Stage.Find("takeButton"));
        visit.Stage.Click("adsButton");
        Assert.True(Owned(Soft) > gold);
        visit.Stage.Click("takeButton");
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
    }

    [Fact]
    public void Wins_give_keys_up_to_the_days_limit_and_given_days_of_subscription_run_out()
    {
        using var visit = InSecondAct();
        var shop = visit.State.ShopState;
        shop.KeysStorageInfo.Add(shop.KeysStorageInfo.MaxKeys);
        var keys = Owned(Keys);
        visit.Decide(BattleResult.Win);
        Assert.Equal(keys, Owned(Keys));

        Shop.GiveSubscription(days: 2);
        visit.Pass(TimeSpan.FromHours(25));
        Assert.Equal((0, true), (shop.KeysStorageInfo.Count.Value, Shop.IsHaveSubscription));
        visit.Restart(TimeSpan.FromHours(24));
        visit.WaitForGame();
        Assert.False(Shop.IsHaveSubscription);
    }

    [Fact]
    public void Statistics_hear_of_a_purchase_of_the_new_segment_once_and_of_at_most_seven_days()
    {
        using var visit = AtTheTill();
        Click(visit, "boxOffice/payButton");
        Assert.Equal([1, 1, 1], [Reports("purchase_succeded"), Reports("value_minnow"), Reports("day_hard_currency")]);

        visit.Restart(TimeSpan.FromDays(10));
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Assert.Equal([0, 0, 7], [Reports("purchase_succeded"), Reports("value_minnow"), Reports("day_hard_currency")]);

        static int Reports(string name) =>
            Files
                .ReadText("analytics.log")!
                .Split('\n')
                .Count(line => line.Contains("AppMetrica") && line.Contains($"\"{name}\""));
    }

    static ShopItem Item(Visit visit, string iap) => visit.State.ShopState.ShopItems.First(item => item.IapName == iap);

    static Visit AtTheTill()
    {
        var visit = new Visit();
        visit.OpenHub();
        VNGC.Features.Need<DebugModeFeature>().ActivateDebugMode();
        visit.State.ShopState.ForceSave();
        StoreTour.PutOnSale(visit, Item(visit, "crystals_250"));
        Click(visit, "buy");
        return visit;
    }

    static void Click(Visit visit, params string[] buttons)
    {
        foreach (var button in buttons)
        {
            visit.Stage.Click(button);
            visit.Stage.Run(1);
        }
    }
}
