using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Vendral.Desktop.Tours;
using Vendral.Game.Checks;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Offers;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.State;
using Vendral.Game.UI.Offers;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.DebugMode;
using Vendral.GameCore.Features.Store;
using Vendral.GameCore.UI.Routing;
using static Vendral.Desktop.Tests.Fight;
using static Vendral.Game.Data.CurrencyType;
using LifetimeCommandType = Vendral.GameCore.Features.Offers.LifetimeCommandType;
using OffersFeature = Vendral.GameCore.Features.Offers.OffersFeature;
using OfferTriggerEvent = Vendral.GameCore.Features.Offers.OfferTriggerEvent;

namespace Vendral.Desktop.Tests;

public sealed class OfferTests
{
    const string Defence = "0cf3d1c6d28d4469979df14fb3d4667b";

    static IEnumerable<string> Running => Visit.Get<OffersManager>().ActiveOffers.Select(offer => offer.Id);
    static MetaUpgradeManager Upgrades => Visit.Get<MetaUpgradeManager>();

    [Theory]
    [InlineData(0, "dawn", 10, 500, 75, null)]
    [InlineData(2, "rime", 3, 0, 150, 4)]
    [InlineData(4, "moth", 3, 0, 50, 5)]
    public void A_win_brings_the_offer_and_buying_it_gives_what_its_poster_shows(
        int location,
        string hero,
        int cards,
        int gold,
        int crystals,
        int? chest
    )
    {
        using var visit = new Visit { SeesOffers = true };
        visit.OpenHub(state => state.ActivitiesState.Storyline.BattleCount = location == 0 ? 2 : 9);
        if (location > 0)
            OffersTour.SkipToLastWave(visit, location);
        Visit.Get<HeroesManager>().OpenHero(hero);
        OffersTour.Win(visit);
        visit.WaitFor(RoutKeys.Hub.offer);
        string[] amounts = chest == null ? [$"×{cards}", $"{gold}", $"{crystals}"] : [$"×{cards}", $"{crystals}", "×1"];
        Assert.Equal(amounts, visit.Stage["offer"].Below<GameRewardView>().Select(AmountOn));
        var before = (Gold: Owned(Soft), Crystals: Owned(Hard), Cards: CardsOf(hero));

        var chests = Visit.Get<Granter>().OpenedChests;
        using var unseen = chests.Hold();
        OffersTour.Buy(visit);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);

        var opened = chests.TakeAll();
        Assert.Equal(chest, opened.SingleOrDefault()?.Tier);
        var extra = opened.SelectMany(content => content.Rewards.Keys).ToList();
        Assert.Equal(
            before.Crystals
                + crystals
                + extra.OfType<CurrencyReward>().Where(r => r.Currency == Hard).Sum(r => r.Amount),
            Owned(Hard)
        );
        Assert.Equal(
            before.Cards + cards + extra.OfType<HeroReward>().Where(r => r.HeroKey == hero).Sum(r => r.CardsAmount),
            CardsOf(hero)
        );
        if (chest == null)
            Assert.Equal(before.Gold + gold, Owned(Soft));
        Assert.Empty(Running);
        Assert.Null(visit.Stage.Find("offerContainer"));
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void Money_that_the_player_has_seen_with_the_chest_of_an_offer_is_not_gone_again_in_the_main_menu()
    {
        using var visit = new Visit { SeesOffers = true };
        visit.OpenHub(state => state.ActivitiesState.Storyline.BattleCount = 9);
        OffersTour.SkipToLastWave(visit, 2);
        OffersTour.Win(visit);
        visit.WaitFor(RoutKeys.Hub.offer);
        OffersTour.Buy(visit);
        visit.WaitFor(RoutKeys.Hub.chestRewards);
        visit.Stage.Run(1);

        visit.Stage.Press(Key.Escape);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);

        for (var frame = 0; frame < 60; frame++)
        {
            Assert.Equal(AmountUtils.ToPrettyString(Owned(Hard)), visit.Texts("hubBattlePage/currencyContainer")[1]);
            Loop.Frame();
        }
    }

    [Theory]
    [InlineData("""{"currency": 1, "amount": 5}""", LifetimeCommandType.None)]
    [InlineData("""{"currency": 1, "amount": 5}, {"currency": 42, "amount": 5}""", LifetimeCommandType.Stop)]
    [InlineData("""{"currency": 1, "amount": 5}, {"reward_type": 99}""", LifetimeCommandType.Stop)]
    [InlineData("""{"currency": 1, "amount": 5}""", LifetimeCommandType.Stop, "only for crystals")]
    [InlineData("", LifetimeCommandType.Stop)]
    public void An_offer_without_a_product_or_goods_or_with_some_of_a_newer_version_is_not_sold(
        string rewards,
        LifetimeCommandType answer,
        string product = "offer_sunrise"
    )
    {
        using var visit = new Visit();
        visit.OpenHub();
        var offer = new OfferFactory(visit.State.OffersState).Create(
            $$"""{"id": "9", "type": "Mixed", "items": [{"offer_name": "{{product}}", "rewards": [{{rewards}}]}]}"""
        );
        Assert.Equal(answer, Visit.Get<OffersManager>().CheckActivation(offer!, new()).CommandType);
    }

    [Fact]
    public void An_offer_outlasts_a_kill_and_is_delivered_once_even_after_it_has_run_out()
    {
        using var visit = new Visit { SeesOffers = true };
        visit.OpenHub(state => state.ActivitiesState.Storyline.BattleCount = 2);
        OffersTour.Win(visit);
        visit.WaitFor(RoutKeys.Hub.offer);
        visit.Stage.Run(1);
        // each start presents it once more
        visit.Restart(new TimeSpan(47, 0, 30), isKilled: true);
        visit.WaitFor(RoutKeys.Hub.offer);
        Assert.StartsWith("00:59:", visit.Stage["offer/timeText"].Need<Label>().Text);
        var crystals = Owned(Hard);
        VNGC.Features.Need<DebugModeFeature>().ActivateDebugMode();
        OffersTour.Buy(visit, "laterButton");
        Assert.Equal(crystals, Owned(Hard));

        for (var starts = 0; starts < 2; starts++)
        {
            visit.Restart(TimeSpan.FromHours(2), isKilled: true);
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
            Assert.Equal(crystals + 75, Owned(Hard));
            OfferEvents.Raise(new BattleCountTriggerEvent(3));
            Assert.Empty(Running);
        }
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void A_poster_on_which_an_earlier_version_sold_comes_down_when_a_later_one_delivers()
    {
        using var visit = new Visit();
        var today = Assets.Find("params/offers_defaults.json")!.Text;
        var yesterday = today.Replace("\"id\": \"2\"", "\"id\": \"0\"").Replace("\"id\": \"12\"", "\"id\": \"2\"");
        visit.Send(new Dictionary<string, string> { ["offers_defaults.json"] = yesterday });
        visit.OpenHub();
        OfferEvents.Raise(new LocationPassedTriggerEvent(2));
        VNGC.Features.Need<DebugModeFeature>().ActivateDebugMode();
        visit.Stage.Run(1);
        visit.Stage.Click("offer2");
        visit.WaitFor(RoutKeys.Hub.offer);
        OffersTour.Buy(visit, "laterButton");
        Assert.Equal(["2"], Running);

        visit.Send(new Dictionary<string, string> { ["offers_defaults.json"] = today });
        visit.Restart(isKilled: true);
        visit.WaitForGame();
        visit.Stage.Until(() => BoxOffice.Shared.OpenTransactions.Count == 0);

        Assert.Empty(Running);
        Assert.Empty(visit.Errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_offer_beyond_the_purse_hangs_out_its_sign_and_waits_for_a_click(bool isSpentMeanwhile)
    {
        using var visit = new Visit { SeesOffers = true };
        visit.OpenHub();
        visit.Stage.Click("shopButton");
        visit.WaitFor(RoutKeys.Hub.hubShopPage);
        if (!isSpentMeanwhile)
            StandIns.All["purse"] = 1;
        OfferEvents.Raise(new BattleCountTriggerEvent(3));
        StandIns.All["purse"] = 1;
        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(2);
        Assert.True(visit.IsAt(RoutKeys.Hub.hubBattlePage));

        visit.Restart();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        visit.Stage.Run(2);
        visit.Stage.Click("offer11");

        visit.WaitFor(RoutKeys.Hub.offer);
    }

    [Fact]
    public void An_offer_that_is_bought_in_the_shop_leaves_its_shelf()
    {
        using var visit = new Visit();
        visit.OpenHub();
        OfferEvents.Raise(new BattleCountTriggerEvent(3));
        visit.Stage.Click("shopButton");
        visit.WaitFor(RoutKeys.Hub.hubShopPage);
        visit.Stage.Run(1);
        var crystals = Owned(Hard);

        OffersTour.Buy(visit);

        // the cover of the purchase stays until the delivery is through
        visit.WaitFor(RoutKeys.Hub.chestRewards, atMost: 3);
        PassTour.SeeChests(visit, RoutKeys.Hub.hubShopPage);
        Assert.Equal((crystals + 75, 10), (Owned(Hard), CardsOf("dawn")));
        Assert.Null(visit.Stage.Find("offersShelf"));
        Assert.Null(visit.Stage.Find("offersButton"));
        Assert.Empty(visit.Errors);
    }

    /// <summary>
    /// Beside 75 crystals it has gold, for which the shop wants 38 more, and cards of her who costs 50. What the player
    /// gets later changes nothing.
    /// </summary>
    [Theory]
    [InlineData(false, 75, "−39%")]
    [InlineData(true, 75, "−12%")]
    [InlineData(true, 61.5, null)]
    public void An_offer_says_how_much_less_it_costs_than_its_goods_one_by_one(
        bool isOwned,
        double crystals,
        string? sale
    )
    {
        using var visit = new Visit();
        visit.OpenHub();
        if (isOwned)
            Visit.Get<HeroesManager>().AddCards("dawn", 1);
        var dawn = (MixedOfferItem)VNGC.Features.Need<OffersFeature>().Storage.FindOfferById("11")!.Items.Single();
        dawn.Rewards.OfType<CurrencyReward>().Single(money => money.Currency == Hard).Amount = crystals;
        OfferEvents.Raise(new BattleCountTriggerEvent(3));
        Visit.Get<HeroesManager>().AddCards("dawn", 1);
        visit.Restart();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);

        Visit.Get<OffersManager>().ShowOffer("11").Forget();

        visit.WaitFor(RoutKeys.Hub.offer);
        Assert.Equal(sale, visit.Stage.Find("offer/saleText")?.Need<Label>().Text);
        Assert.Equal(sale != null, visit.Stage.Find("offer/oldPrice") != null);
    }

    [Theory]
    [InlineData("shop_config.json", """{"shopItems": []}""")]
    [InlineData(
        "offers_defaults.json",
        """
            {
                "offers": [{
                    "id": "1", "type": "Mixed", "name": "STORE_ITEM_OFFER_SUNRISE", "description": "OFFER_SUNRISE_LINE",
                    "duration": 60, "triggers": [{"type": 20, "count": 3}],
                    "items": [{"offer_name": "sunrise", "rewards": [{"currency": 1, "amount": 5}]}]
                }],
                "iaps": [{"name": "sunrise"}]
            }
            """
    )]
    public void An_offer_opens_also_where_its_price_cannot_be_compared(string file, string content)
    {
        using var visit = new Visit { SeesOffers = true };
        visit.Send(new Dictionary<string, string> { [file] = content });
        visit.OpenHub();
        OfferEvents.Raise(new BattleCountTriggerEvent(3));

        visit.WaitFor(RoutKeys.Hub.offer);
        Assert.Null(visit.Stage.Find("offer/sale"));
        Assert.Null(visit.Stage.Find("offer/oldPrice"));
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void The_hero_of_an_offer_is_raised_with_gold_that_is_bought_on_the_way_and_the_goods_fly_into_the_hub()
    {
        using var visit = new Visit { SeesOffers = true };
        visit.OpenHub();
        Visit.Get<HeroesManager>().AddCards("dawn", 50);
        Visit.Get<ShoppingManager>().TakeCurrency(Soft, Owned(Soft));
        OfferEvents.Raise(new BattleCountTriggerEvent(3));
        visit.WaitFor(RoutKeys.Hub.offer);

        (string Button, RoutKey LeadsTo)[] way =
        [
            ("infoButton", RoutKeys.Alerts.heroStatAlert),
            ("upgradeButton", RoutKeys.Alerts.extraMoneyAlert),
            ("SOFT_1/button", RoutKeys.Alerts.heroStatAlert),
            ("upgradeButton", RoutKeys.Alerts.heroStatAlert),
            ("heroStatAlert/closeButton", RoutKeys.Hub.offer),
        ];
        foreach (var (button, leadsTo) in way)
        {
            visit.Stage.Click(button);
            visit.WaitFor(leadsTo);
            visit.Stage.Run(.5f);
        }
        Assert.Equal(2, Visit.Get<HeroesManager>().GetSaveData("dawn")?.Level);

        OffersTour.Buy(visit);
        visit.Stage.Until(() => visit.Stage.Find("hubBattlePage/DropItem") != null, 2);
        Assert.Empty(visit.Errors);
    }

    /// <param name="key">Of a newer version; null for nobody.</param>
    [Theory]
    [InlineData("herald")]
    [InlineData(null)]
    public void The_closer_look_at_a_hero_whom_nobody_knows_is_empty_and_can_be_closed(string? key)
    {
        using var visit = new Visit();
        visit.OpenHub(state => state.HeroesState.AddCards("herald", 500));
        var hero = (
            RoutArgKeys.Alerts.HeroStatAlert.heroStatData,
            (object?)(key == null ? null : new HeroStatAlertData(key))
        );
        visit.Router.GoTo(RoutKeys.Alerts.heroStatAlert, routArgs: hero);
        visit.WaitFor(RoutKeys.Alerts.heroStatAlert);
        visit.Stage.Run(1);

        visit.Stage.Click("heroStatAlert/okButton");

        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void An_offer_that_runs_out_under_an_alert_leaves_after_it()
    {
        using var visit = new Visit { SeesOffers = true };
        visit.OpenHub();
        Visit.Get<HeroesManager>().AddCards("dawn", 50);
        Visit.Get<ShoppingManager>().AddCurrency(Soft, 5000);
        OfferEvents.Raise(new BattleCountTriggerEvent(3));
        visit.WaitFor(RoutKeys.Hub.offer);
        visit.Stage.Click("infoButton");
        visit.Stage.Run(1);
        visit.Pass(TimeSpan.FromHours(48));

        visit.Stage.Click("upgradeButton");
        Assert.Equal(2, Visit.Get<HeroesManager>().GetSaveData("dawn")?.Level);
        visit.Stage.Press(Key.Escape);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Assert.Empty(Running);
        Assert.Empty(visit.Errors);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Offers_for_the_castle_raise_it_and_end_when_the_player_has_built_it_himself(bool buysAnnex)
    {
        using var visit = new Visit(profile: Profiles.Everything) { SeesOffers = true };
        visit.OpenHub();
        Upgrades.Upgrade(UnitPropertyKeys.damage, "", 1, free: true);
        visit.WaitFor(RoutKeys.Hub.offer);
        if (buysAnnex)
            OffersTour.Buy(visit);
        else
            Upgrades.UpgradeCategory(Defence, free: true);
        visit.Stage.Until(() => visit.Stage.Find("offer") == null);
        Assert.Equal(1, Upgrades.State.CategoriesInfo.GetCategory(Defence)?.Level);
        Assert.Empty(Running);
        if (buysAnnex)
            // tells what is new there
            visit.WaitFor(RoutKeys.Alerts.unitPropertyAlert);

        OfferTriggerEvent[] deeds =
        [
            new ChestOpenTriggerEvent(),
            new ChestOpenTriggerEvent(),
            new WavePassedTriggerEvent(0, 1),
        ];
        Array.ForEach(deeds, OfferEvents.Raise);
        visit.Restart();
        visit.WaitFor(RoutKeys.Hub.offer);
        OffersTour.Buy(visit);
        Assert.Equal(1, Upgrades.State.PropertiesInfo.GetProperty(UnitPropertyKeys.health)?.Level);
        Assert.Empty(visit.Errors);
    }

    /// <summary>Each deed is a letter, and the game is saved and started anew after each; a capital fires.</summary>
    [Theory]
    [InlineData("""{"type": 18, "save_id": "a", "count": 3}""", "bcbBb")]
    [InlineData("""{"type": 17, "save_id": "a", "count": 0}""", "cc")]
    [InlineData("""{"type": 12, "group_id": "defence_1"}""", "bG")]
    [InlineData("""{"type": 16, "slot_index": 1, "slot_level": 2}""", "bS")]
    [InlineData("""{"type": 15, "property_id": "damage", "property_level": 4}""", "p")]
    [InlineData(
        """{"type": 19, "save_id": "a", "inner": [{"type": 15, "property_id": "damage", "property_level": 5}, {"type": 3}, {"type": 13, "location_index": 2}]}""",
        "lpLpl"
    )]
    [InlineData(
        """{"type": 19, "save_id": "a", "inner": [{"type": 18, "save_id": "b", "count": 1}, {"type": 18, "save_id": "c", "count": 1}]}""",
        "Bb"
    )]
    public void A_trigger_fires_on_its_deed_and_keeps_its_count(string json, string deeds)
    {
        var save = new JsonObject();
        foreach (var deed in deeds)
        {
            var state = new OffersState();
            state.ReadSaveData(save);
            OfferTriggerEvent happened = char.ToLowerInvariant(deed) switch
            {
                'b' => new BattleStartTriggerEvent(),
                'c' => new ChestOpenTriggerEvent(),
                'g' => new BuyPackOfStatsTriggerEvent("defence_1"),
                's' => new SlotLevelUpTriggerEvent(1, 2),
                'p' => new PropertyLevelUpTriggerEvent(UnitPropertyKeys.damage, 5),
                _ => new LocationPassedTriggerEvent(2),
            };
            Assert.Equal(char.IsUpper(deed), new OfferTriggerFactory(state).Create(json)?.TriggersOnEvent(happened));
            state.CreateSaveData(save = []);
        }
    }

    [Fact]
    public void The_check_finds_offers_that_cannot_be_built()
    {
        (string Was, string Now, string Fault)[] slips =
        [
            ("\"BattleCount\"", "\"BattleCounts\"", "11 has a trigger of an unknown kind"),
            ("\"sparks\"", "\"smoke\"", "11 names no known style"),
            (
                "\"LocationPassed\", \"location_index\": 2",
                "\"ChestOpen\"",
                "12 has a trigger that needs a \"save_id\" of its own"
            ),
            ("\"Chest\", \"tier\": 4", "\"BattleSpeed\"", "12 has a reward that no poster can show"),
            (
                "\"LocationPassed\", \"location_index\": 4",
                "\"BattleStart\"",
                "16 has a trigger that needs a \"save_id\" of its own"
            ),
            ("OFFER_FURS_LINE", "OFFER_FUR_LINE", "16 lacks a text"),
            ("\"offer_name\": \"offer_furs\"", "\"offer_name\": \"furs\"", "16 has no product"),
        ];
        var folder = Directory.CreateTempSubdirectory("vendral").FullName;
        try
        {
            var shipped = new Setup().Content;
            foreach (var file in Directory.EnumerateFiles(shipped, "*", SearchOption.AllDirectories))
            {
                var copy = new FileInfo(Path.Combine(folder, Path.GetRelativePath(shipped, file)));
                copy.Directory!.Create();
                File.Copy(file, copy.FullName);
            }
            var offers = Path.Combine(folder, "params", "offers_defaults.json");
            // the first of each
            var text = slips.Aggregate(
                File.ReadAllText(offers),
                (all, slip) => new Regex(Regex.Escape(slip.Was)).Replace(all, slip.Now, 1)
            );
            File.WriteAllText(offers, text);
            using var visit = new Visit(content: folder);
            GameChecks.Add();

            Assert.Equal(slips.Select(slip => $"the offer {slip.Fault}"), Check.Run("offers").Select(f => f.Text));
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    static int CardsOf(string hero) => Visit.Get<HeroesManager>().GetSaveData(hero)!.CardsCount;

    static string AmountOn(GameRewardView view) => view.Node.Child("rewardText")!.Need<Label>().Text;
}
