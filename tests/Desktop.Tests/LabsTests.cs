using System.Globalization;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Vendral.Desktop.Tours;
using Vendral.Game;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Data;
using Vendral.Game.Meta.Bonuses;
using Vendral.Game.Meta.Labs;
using Vendral.Game.Meta.Mine;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.State;
using static Vendral.Desktop.Tests.Fight;
using static Vendral.Game.Data.CurrencyType;

namespace Vendral.Desktop.Tests;

/// <summary>The laboratory, the global bonuses and the levels for crystals, from the castle page to their effect.</summary>
public sealed class LabsTests : IDisposable
{
    readonly Visit visit = new();

    Stage Stage => visit.Stage;
    MetaPropertiesInfo Properties => visit.State.MetaState.PropertiesInfo;
    static float GoldBonus => Visit.Get<IGBonusUpgradeManager>().GetCurrencyUpgradePercent(Soft);

    public void Dispose()
    {
        var errors = visit.Errors.ToList();
        visit.Dispose();
        Assert.Empty(errors);
    }

    [Fact]
    public void All_that_the_page_sells_does_what_it_promised()
    {
        (string Lab, UnitPropertyKey Key, Func<Entity, float> InBattle)[] labs =
        [
            ("lab_walls", UnitPropertyKeys.health, castle => castle.Get<Gauge<HealthRule>>().TotalValue),
            ("lab_powder", UnitPropertyKeys.damage, castle => castle.Get<Stat<PowerRule>>().Value),
            ("lab_glue", UnitPropertyKeys.regeneration, Regeneration),
            ("lab_scrap", UnitPropertyKeys.vampirism, castle => castle.Get<Stat<VampirismRule>>().Value),
        ];
        visit.OpenHub(state =>
        {
            LabsTour.Prepare(state);
            foreach (var lab in labs[2..])
                Properties.GetProperty(lab.Key)!.SetLevel(2);
        });
        LabsTour.OpenCastle(visit);
        Assert.Null(Stage.Find("labTab"));
        Back();
        visit.EnterBattle();
        var plainPay = KillPay();
        visit.Decide(BattleResult.Defeat);
        visit.Leave();
        Assert.Equal(1, visit.State.MetaState.RandomHardUpgradeInfo.CreateSaveData().Int("btl_cntr"));
        LabsTour.MakeOfferDue(visit.State);
        LabsTour.OpenCastle(visit);

        Stage.Click("hubCastlePage/attack");
        Stage.Click("damage/upgradePropertyButton");
        var levels = (int)Number("miniHardUpgradePropertyButton/levelsToUpgradeText");
        Buy("miniHardUpgradePropertyButton", Hard);
        Assert.InRange(levels, 2, 4);
        Assert.Equal(1 + levels, Properties.GetProperty(UnitPropertyKeys.damage)!.Level);
        Assert.Null(Stage.Find("miniHardUpgradePropertyButton"));

        Click("labTab");
        var promised = new Dictionary<string, double>();
        foreach (var (lab, key, _) in labs)
        {
            promised[lab] = Properties.GetProperty(key)!.CurrentLevel!.Value * (1 + Number($"{lab}/nextValText") / 100);
            Buy($"{lab}/payButton", Soft);
            Buy($"{lab}/finishButton", Hard);
        }
        Click("hubCastlePage/attack");
        Assert.Equal(promised["lab_powder"], Number("damage/currentValueText"), .05);

        Click("bonusesButton");
        var more = (Number("full_house/valueText") + Number("matinee/valueText")) / 100;
        Buy("full_house/payButton", Hard);
        // it answers as well when the window comes again
        Click("gBonus/closeButton");
        Click("bonusesButton");
        LabsTour.WatchAdvertisement(visit, "matinee/adsButton");
        Stage.Run(.5f);
        Click("gBonus/closeButton");
        Back();

        Stage.Click("openMine");
        visit.WaitFor(RoutKeys.Hub.mining);
        Assert.Contains($"+{100 * more:0}%", Stage["mining/descText"].Need<Label>().Text);
        Back();
        var mine = Visit.Get<IMineManager>();
        mine.SetTutorialCapacity();
        Assert.Equal(mine.SoftCurrent * (1 + more), mine.TakeReward(ads: false), .01);
        visit.EnterBattle();
        Stage.Run(.5f);
        Assert.Equal(plainPay + more, KillPay(), .001);
        foreach (var (lab, key, inBattle) in labs)
        {
            Assert.Equal(promised[lab], inBattle(CardTable.World.Having<MainPlayerCastleTag>().First()), .01);
            Assert.Equal(
                Properties.GetProperty(key)!.GetLevel(0)!.Value,
                inBattle(CardTable.World.Having<MainEnemyCastleTag>().First())
            );
        }

        var wave = visit.State.BattleState.BattleInfo!.WaveData.Rewards.OfType<CurrencyReward>().First();
        var gold = Owned(wave.Currency);
        visit.Decide(BattleResult.Win);
        Assert.Equal(gold + Math.Round(wave.Amount * (plainPay + more)), Owned(wave.Currency));

        static float KillPay() =>
            Visit.Get<CurrencyMultiplyManager>().GetUpgradeFactor(UnitPropertyKeys.rewardUnitSoft, Soft);

        static float Regeneration(Entity castle)
        {
            foreach (var skill in castle.Get<Skills>())
                if (skill.Get<Skill>().Blueprint.Title == "Regeneration")
                    return skill.Get<Stat<PowerRule>>().Value;
            return 0;
        }
    }

    [Fact]
    public void Timers_outlast_kills_and_absences_and_nothing_is_paid_twice()
    {
        OpenLaboratory();
        Click("bonusesButton");
        Stage.Click("full_house/payButton");
        KillAndReturn(TimeSpan.FromMinutes(5));
        Assert.Equal((190, .5f), (Owned(Hard), GoldBonus));

        Stage.Click("lab_walls/payButton");
        // saved and killed once more while the game is still starting
        visit.Restart(TimeSpan.FromMinutes(4), isKilled: true);
        visit.WaitForGame();
        visit.State.MetaState.ForceSave();
        Stage.Run(.05f);
        KillAndReturn(TimeSpan.FromMinutes(6));
        Assert.Equal(17_000, Owned(Soft));
        Assert.InRange(Clock("lab_walls/timerText"), 49 * 60, 50 * 60 + 30);
        Click("bonusesButton");
        Assert.InRange(Clock("full_house/sliderTextProgress"), 14 * 60, 15 * 60 + 30);
        Assert.Null(Stage.Find("full_house/payButton"));

        visit.Pass(TimeSpan.FromMinutes(16));
        Assert.Equal(0, GoldBonus);
        Assert.NotNull(Stage.Find("full_house/payButton"));

        KillAndReturn(TimeSpan.FromHours(9));
        Assert.Equal((17_000, 190, 0), (Owned(Soft), Owned(Hard), GoldBonus));
        Assert.Equal((2, 6000), (Number("lab_walls/currentValText"), Number("lab_walls/payButton/valueText")));
        Assert.Equal(.02f, Visit.Get<ILabsUpgradeManager>().GetUnitPropertyUpgradePercent(UnitPropertyKeys.health));
    }

    [Fact]
    public void An_offer_and_a_watched_advertisement_outlast_a_kill_and_the_next_one_can_be_watched()
    {
        OpenLaboratory(LabsTour.MakeOfferDue);
        Click("hubCastlePage/economy");
        Click("rewardUnitSoft/upgradePropertyButton");
        var offer = visit.Texts("miniHardUpgradePropertyButton");
        Click("bonusesButton");
        LabsTour.WatchAdvertisement(visit, "matinee/adsButton");
        Stage.Until(() => GoldBonus > 0);
        KillAndReturn(TimeSpan.FromMinutes(5));
        Click("hubCastlePage/economy");
        Assert.Equal(offer, visit.Texts("miniHardUpgradePropertyButton"));
        Assert.Equal(.25f, GoldBonus);

        Click("bonusesButton");
        Assert.Null(Stage.Find("matinee/adsButton"));
        visit.Pass(TimeSpan.FromMinutes(11));
        Assert.Equal(0, GoldBonus);
        Stage.Until(() => Stage.Find("matinee/readyState") != null);
        LabsTour.WatchAdvertisement(visit, "matinee/adsButton");
        Stage.Run(.5f);
        Assert.InRange(Clock("matinee/sliderTextProgress"), 14 * 60 + 55, 15 * 60);
    }

    [Fact]
    public void Too_little_buys_nothing_and_long_times_are_written_with_days()
    {
        OpenLaboratory(state =>
        {
            state.CurrenciesState.SetCurrency(Soft, 48_000);
            state.CurrenciesState.SetCurrency(Hard, 143);
            state.MetaState.LabPropertiesInfo.GetProperty("lab_scrap")!.SetLevelGlobalUpgrade(3);
        });
        Assert.Equal(["2d"], visit.Texts("lab_scrap/timerText"));
        Buy("lab_scrap/payButton", Soft);
        Assert.Equal(144, Number("lab_scrap/finishButton/valueText"));
        var lab = CardTable.World.Having<LabTimerProgressTag>().Single();
        lab.Get<TryLabPayTag>();
        visit.Pass(TimeSpan.FromMinutes(10));
        Stage.Run(1);
        Assert.Equal(143, Owned(Hard));
        Assert.StartsWith("1d 23:49:", visit.Texts("lab_scrap/timerText")[0]);

        // a tap in the frame in which the time is over
        lab.Get<TryLabPayTag>();
        visit.Pass(TimeSpan.FromDays(2));
        Assert.Equal((143, 100), (Owned(Hard), Number("lab_scrap/currentValText")));
        Assert.False(Stage["lab_scrap/payButton"].Need<Control>().Interactable);
    }

    [Fact]
    public void Levels_and_hours_for_crystals_that_the_player_would_miss_are_sold_after_a_question()
    {
        OpenLaboratory(state =>
        {
            LabsTour.MakeOfferDue(state);
            state.CurrenciesState.SetCurrency(Soft, 60_000);
            state.MetaState.PropertiesInfo.GetProperty(UnitPropertyKeys.damage)!.SetLevel(1);
            state.MetaState.LabPropertiesInfo.GetProperty("lab_scrap")!.SetLevelGlobalUpgrade(3);
        });
        Click("lab_scrap/payButton");
        BuyAfterQuestion("lab_scrap/finishButton");
        visit.State.CurrenciesState.SetCurrency(Hard, 200);
        Click("hubCastlePage/attack");
        Click("damage/upgradePropertyButton");
        BuyAfterQuestion("miniHardUpgradePropertyButton");
        Assert.Equal(4, Properties.GetProperty(UnitPropertyKeys.damage)!.Level);

        void BuyAfterQuestion(string button)
        {
            var (before, price) = (Owned(Hard), Number($"{button}/valueText"));
            Assert.InRange(price, 67, before);
            foreach (var (answer, left) in new[] { ("cancelButton", before), ("okButton", before - price) })
            {
                Click(button);
                Assert.Equal(before, Owned(Hard));
                Click($"confirmation/{answer}");
                Assert.Equal(left, Owned(Hard));
            }
        }
    }

    [Fact]
    public void The_computers_clock_moves_no_timer()
    {
        OpenLaboratory();
        Click("lab_walls/payButton");
        Click("bonusesButton");
        Click("full_house/payButton");
        visit.Server.Fail(ServerFault.Unreachable);
        visit.Pass(TimeSpan.FromMinutes(10));
        foreach (var days in new[] { 3, -6 })
        {
            visit.TurnClock(TimeSpan.FromDays(days));
            Stage.Run(1);
            Assert.InRange(Clock("lab_walls/timerText"), 49 * 60, 50 * 60);
            Assert.InRange(Clock("full_house/sliderTextProgress"), 19 * 60, 20 * 60);
        }
    }

    [Fact]
    public void Hours_that_a_turned_clock_shows_again_shorten_no_timer()
    {
        OpenLaboratory();
        KillAndReturn(TimeSpan.FromHours(5));
        Click("lab_walls/payButton");
        Click("bonusesButton");
        Click("full_house/payButton");
        visit.TurnClock(TimeSpan.FromHours(-5));
        visit.Restart();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        visit.State.MetaState.ForceSave();
        visit.TurnClock(TimeSpan.FromHours(5));
        KillAndReturn(default);
        Assert.InRange(Clock("lab_walls/timerText"), 59 * 60, 60 * 60);
        Assert.Equal(.5f, GoldBonus);
    }

    [Fact]
    public void A_lab_that_ends_in_a_battle_serves_at_once()
    {
        OpenLaboratory();
        Click("lab_powder/payButton");
        Back();
        visit.EnterBattle();
        Stage.Run(.5f);
        var before = Damage();
        visit.Pass(TimeSpan.FromHours(1));
        Stage.Run(.5f);
        Assert.Equal(before * 1.02, Damage(), .01);
    }

    [Fact]
    public void Levels_that_are_given_in_a_battle_add_to_those_that_it_has_bought()
    {
        visit.OpenHub(LabsTour.Prepare);
        visit.EnterBattle();
        Visit.Get<BattleUpgradeManager>().Upgrade(UnitPropertyKeys.damage, "", 1, free: true);
        Stage.Run(.1f);
        var before = Damage();

        Visit
            .Get<Granter>()
            .Grant(
                RewardCause.Quest,
                JsonNode.Parse("""{"reward_type": 4, "property_id": "damage", "upgrade_count": 1}""")!
            );
        Stage.Run(.1f);

        Assert.True(Damage() > before, $"{before} became {Damage()}");
    }

    [Fact]
    public void One_lab_learns_at_a_time_and_two_for_a_patron()
    {
        OpenLaboratory();
        // both within one frame
        foreach (var button in new[] { "lab_glue/payButton", "lab_walls/payButton" })
        {
            Input.Feed(new InputEvent.Pressed(Stage[button].WorldRect.Centre));
            Input.Feed(new InputEvent.Released(Stage[button].WorldRect.Centre));
        }
        Stage.Run(.1f);
        Assert.Equal(0, Stage["lab_glue"].Index);
        Stage.Click("lab_glue/finishButton");
        Stage.Run(.5f);
        Assert.Equal(200, Owned(Hard));
        Assert.Null(Stage.Find("lab_walls/payButton"));
        Click("lab_walls/proButton");
        visit.WaitFor(RoutKeys.Hub.hubShopPage);
        Stage.Press(Key.Escape);
        visit.WaitFor(RoutKeys.Hub.hubCastlePage);
        Stage.Run(.1f);
        Assert.Null(Stage.Find("labTab/counterContainer"));

        visit.Pass(TimeSpan.FromMinutes(25));
        Assert.Equal(2, Number("lab_glue/finishButton/valueText"));
        Visit.Get<ShoppingManager>().GiveSubscription(7);
        Stage.Run(.1f);
        Buy("lab_scrap/payButton", Soft);
        Assert.NotNull(Stage.Find("lab_walls/maxSlotLearnRoot"));
        Assert.Equal(Clock("lab_glue/timerText"), Clock("labTab/timerText"));

        visit.Pass(TimeSpan.FromMinutes(36));
        Assert.Equal(20, Number("lab_glue/currentValText"));
        Assert.NotNull(Stage.Find("lab_walls/payButton"));
    }

    [Fact]
    public void Who_goes_on_clicking_on_the_next_price_is_heard_without_a_pause()
    {
        OpenLaboratory();
        Stage.Click("lab_glue/payButton");
        Stage.Run(.1f);
        var next = Stage["lab_glue/finishButton"].WorldRect.Centre;

        for (var i = 0; i < 6; i++)
        {
            Stage.ClickAt(next);
            Stage.Run(.2f);
        }

        Assert.Equal((17_000, 20), (Owned(Soft), Number("lab_glue/currentValText")));
    }

    /// <summary>Study and "Finish" take turns under his pointer, at ever higher prices.</summary>
    [Theory]
    [InlineData(.2f)]
    [InlineData(.4f)]
    [InlineData(.7f)]
    public void Who_clicks_on_and_on_for_eight_seconds_pays_few_crystals(float pace)
    {
        OpenLaboratory(state => state.CurrenciesState.SetCurrency(Soft, 900_000));
        Visit.Get<ShoppingManager>().GiveSubscription(7);
        foreach (var lab in new[] { "lab_glue", "lab_powder" })
        {
            Stage.Click($"{lab}/payButton");
            Stage.Run(1);
        }
        var place = Stage["lab_glue/finishButton"].WorldRect.Centre;

        for (var end = Loop.Real.Now + 8; Loop.Real.Now < end; )
        {
            var next = Loop.Real.Now + pace;
            Stage.ClickAt(place);
            Stage.Run((float)(next - Loop.Real.Now));
        }

        Assert.InRange(200 - Owned(Hard), 3, 20);
    }

    [Fact]
    public void A_bonus_can_wait_unseen_for_a_property_and_apply_in_one_location_only()
    {
        visit.OpenHub();
        var opens = new UnitPropertyBonusConditionComponent
        {
            PropertyKey = UnitPropertyKeys.regeneration,
            IsHidden = true,
        };
        opens.SetId("opens");
        var level = new BonusUpgradesLevelBlueprintData
        {
            Conditions = new() { Components = [new LocationBonusConditionComponent { LocationId = "1" }] },
            Components =
            [
                new UnitUpgradeBonusUpgComponent { Key = UnitPropertyKeys.health, Percent = 8 },
                new UnitUpgradeBonusUpgComponent { Key = UnitPropertyKeys.health, Percent = 5 },
                new AllCurrencyGBonusComponent { PercentApply = 10 },
                new AllCurrencyGBonusComponent { PercentApply = 15 },
            ],
        };
        var bonuses = Visit.Get<IGBonusUpgradeManager>();
        bonuses.State.Init(
            new()
            {
                BonusProperties =
                [
                    new()
                    {
                        Conditions = new() { Components = [opens] },
                        LevelsUpgrades = [level],
                    },
                ],
            }
        );
        bonuses.State.CreateEntitiesCache(CardTable.World);
        var (bonus, storyline) = (bonuses.State.EntitiesCache[^1], visit.State.ActivitiesState.Storyline);
        (Action Step, bool IsOpen, float Gold)[] steps =
        [
            (() => { }, false, 0),
            (
                () => Visit.Get<MetaUpgradeManager>().UpgradeCategory(UnitPropertyCategoryKeys.defence, free: true),
                true,
                0
            ),
            (() => storyline.SetPassedLocation(0, false), true, .25f),
            (() => storyline.SetPassedLocation(1, false), true, 0),
        ];
        foreach (var (step, isOpen, gold) in steps)
        {
            step();
            Stage.Run(.1f);
            Assert.Equal((isOpen, gold), (bonuses.HasOpenAnyBonus(), GoldBonus));
            Assert.False(bonus.Has<GBonusPrepareConditionTag>());
        }
        Assert.Equal((.1f, 0), (bonuses.GetLocationPercentFactor("1"), bonuses.GetLocationPercentFactor("2")));
        Assert.Equal(8, bonus.Get<GBonusUpgradeValues>().UnitPropertyValues![UnitPropertyKeys.health]);
        Assert.Equal(3, CardTable.World.Having<GBonusContainer>().Count());
    }

    [Fact]
    public void The_castle_leads_to_the_bonuses_while_there_are_some()
    {
        OpenLaboratory();
        var bonuses = Visit.Get<IGBonusUpgradeManager>().State;
        foreach (var bonus in bonuses.EntitiesCache)
            bonus.Tag<Destroy>();
        Stage.Run(.1f);
        Assert.Null(Stage.Find("bonusesButton"));

        bonuses.CreateEntitiesCache(CardTable.World);
        Stage.Run(.1f);
        Assert.NotNull(Stage.Find("bonusesButton"));
    }

    [Fact]
    public void Running_timers_and_closed_labs_make_no_garbage()
    {
        OpenLaboratory(state =>
            state.MetaState.CategoriesInfo.GetCategory(UnitPropertyCategoryKeys.defence)!.SetLevel(0)
        );
        Assert.Null(Stage.Find("lab_glue"));
        Click("lab_walls/payButton");
        Click("bonusesButton");
        Click("full_house/payButton");
        var systems = Visit.Get<GameSystems>();
        systems.Tick();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var pass = 0; pass < 20; pass++)
            systems.Tick();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    static float Damage() => CardTable.World.Having<MainPlayerCastleTag>().First().Get<Stat<PowerRule>>().Value;

    void OpenLaboratory(Action<GameState>? prepare = null)
    {
        visit.OpenHub(state =>
        {
            LabsTour.Prepare(state);
            state.MetaState.LabPropertiesInfo.MainLab.SetOpenLabState(true);
            prepare?.Invoke(state);
        });
        LabsTour.OpenCastle(visit);
        Click("labTab");
    }

    /// <summary>In the frame after the last click.</summary>
    void KillAndReturn(TimeSpan later)
    {
        Stage.Run(Loop.Step);
        visit.Restart(later, isKilled: true);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        LabsTour.OpenCastle(visit);
        Click("labTab");
    }

    /// <summary>Exactly what the button shows is taken.</summary>
    void Buy(string button, CurrencyType currency)
    {
        var left = Owned(currency) - Number($"{button}/valueText");
        Click(button);
        Assert.Equal(left, Owned(currency));
    }

    void Click(string path)
    {
        Stage.Click(path);
        Stage.Run(.5f);
    }

    void Back()
    {
        Stage.Press(Key.Escape);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
    }

    double Number(string path)
    {
        var number = Regex.Match(Stage[path].Need<Label>().Text, @"([\d.]+)(K?)").Groups;
        return double.Parse(number[1].Value, CultureInfo.InvariantCulture) * (number[2].Length > 0 ? 1000 : 1);
    }

    int Clock(string path) =>
        Stage[path].Need<Label>().Text.Split(':').Aggregate(0, (sum, part) => sum * 60 + int.Parse(part));
}
