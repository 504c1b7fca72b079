using Vendral.Desktop.Tours;
using Vendral.Game;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.Game.Tests;
using Health = Vendral.Game.Battle.Components.Gauge<Vendral.Game.Battle.Components.HealthRule>;

namespace Vendral.Desktop.Tests;

public sealed class BattleExtrasTests
{
    const string Picker = "bonusContainer/content";
    const string TowerPanel = "upgradeBuildingsContainer/container";

    [Fact]
    public void An_offer_waits_for_the_chosen_card_stops_the_battle_and_gives_its_speed_back()
    {
        using var visit = new Visit { SeesBonuses = true };
        visit.OpenHub();
        var table = new CardTable(visit, act: 1, wave: 4, "guard", "finch", "ember", "post");
        Visit.Get<BattleManager>().SetBattleSpeed(1);
        Visit.Get<BattleRewardConfig>().TapChances.Clear();
        var picked = 0;
        CardTable.World.Filter([typeof(Game.Battle.Bonuses.BonusReward)]).Entered += _ => picked++;

        Input.Feed(new InputEvent.Pressed(table.PlaceOf("guard")));
        BattleExtrasTour.Earn(visit, BattleExtrasTour.FirstOffer);
        Assert.Null(visit.Stage.Find(Picker));
        table.Release();
        visit.Stage.Run(2);
        Assert.Null(visit.Stage.Find(Picker));
        visit.Stage.ClickAt(table.OnLane(16, 1));
        visit.Stage.Run(.6f);
        Assert.Null(visit.Stage.Find(Picker));
        table.Tap("finch");
        visit.Stage.Press(Key.Escape);
        Roam(1.2f);
        Assert.Null(visit.Stage.Find(Picker));
        Roam(1);
        Assert.NotNull(visit.Stage.Find(Picker));
        Assert.Equal(0, Loop.TimeScale);
        Device.TurnAway(mayBeUnseen: true);
        Assert.True(visit.IsAt(RoutKeys.Battle.main));
        Device.TurnBack();
        // somebody who has not seen it yet
        visit.Stage.Run(.4f);
        visit.Stage.ClickAt(visit.Stage["bonusContainer/btnSelect"].WorldRect.Centre);
        visit.Stage.Run(1);
        Assert.Equal(0, picked);
        visit.Stage.Click("bonusContainer/btnSelect");
        visit.Stage.Run(.5f);

        Assert.Equal((1, 2), (picked, Loop.TimeScale));
        Assert.Null(visit.Stage.Find(Picker));

        // a hand that is never still
        void Roam(float seconds)
        {
            for (var step = 0; step < 10 * seconds; step++)
            {
                Input.Feed(new InputEvent.Moved(Input.Pointer + new Vector2(5, 0)));
                visit.Stage.Run(.1f);
            }
        }
    }

    [Fact]
    public void An_offer_waits_for_the_last_drop_and_lets_a_click_pass_that_was_on_its_way()
    {
        using var visit = new Visit { SeesBonuses = true };
        visit.OpenHub();
        var table = new CardTable(visit, act: 1, wave: 4, "guard", "finch", "ember", "post");
        Visit.Get<ITapRewardContainer>().CreateTapItem(Visit.Get<BattleRewardConfig>().TapChances[1], new(25, 17));
        BattleExtrasTour.Earn(visit, BattleExtrasTour.FirstOffer);
        Assert.Null(visit.Stage.Find(Picker));

        visit.Stage.Until(() => visit.Stage.Find(Picker) != null);
        Input.Feed(new InputEvent.Moved(table.PlaceOf("guard")));
        visit.Stage.Run(.6f);
        table.Hold("guard", table.OnLane(16, 1));
        Assert.Null(visit.Stage.Find(Picker));
        table.Release();
        visit.Stage.Run(.3f);
        Assert.Contains(
            CardTable.World.Having<PlayerTag>(),
            figure => figure.Has<UnitController>() && !figure.Has<CastleTag>()
        );

        visit.Stage.Run(2);
        Assert.Null(visit.Stage.Find(Picker));
        visit.Stage.Click("upgradesButton");
        visit.Stage.Until(() => visit.Stage.Find(Picker) != null, 10);
        visit.Stage.Run(.1f);
        var iron = Fight.Owned(CurrencyType.Battle);
        visit.Stage.Click("upgrades/upgradePropertyButton");
        Assert.True(Fight.Owned(CurrencyType.Battle) < iron);
        Assert.Null(visit.Stage.Find(Picker));
    }

    [Theory]
    [InlineData(1280, 720, true)]
    [InlineData(1024, 768, false)]
    public void Open_upgrades_make_room_where_it_is_needed_and_come_again(int width, int height, bool isBesideCards)
    {
        using var visit = new Visit { SeesBonuses = true };
        visit.OpenHub();
        visit.Stage.Resize(width, height);
        var table = new CardTable(visit, act: 1, wave: 4, "guard", "finch", "ember", "post") { Mana = 10 };
        // a double click where the panel's cross comes to lie
        var button = visit.Stage["upgradesButton"].WorldRect;
        for (var click = 0; click < 2; click++)
        {
            visit.Stage.ClickAt(button.Centre + new Vector2(.45f * button.Width, 0));
            visit.Stage.Run(.1f);
        }
        Assert.True(IsInSight());

        table.Hold("guard", table.OnLane(16, 1));
        visit.Stage.Run(.1f);
        Assert.Equal(isBesideCards, IsInSight());
        table.Release();
        visit.Stage.Run(.1f);
        Assert.True(IsInSight());
        BattleExtrasTour.Earn(visit, BattleExtrasTour.FirstOffer);
        visit.Stage.Until(() => !IsInSight());
        visit.Stage.Run(1);
        visit.Stage.Click("bonusContainer/btnSelect");
        visit.Stage.Run(.5f);
        Assert.True(IsInSight());
        visit.Stage.Press(Key.Escape);

        Assert.False(IsInSight());
        Assert.True(visit.IsAt(RoutKeys.Battle.main));
        visit.Stage.Click("upgradesButton");
        visit.Stage.Run(.1f);
        Assert.True(IsInSight());
        table.HurtOpponent(0);
        visit.Stage.Run(.3f);
        Assert.False(IsInSight());

        bool IsInSight() => visit.Stage.Find("upgrades/header") != null;
    }

    [Fact]
    public void No_lesson_covers_the_upgrades_that_the_player_has_just_opened()
    {
        using var visit = new Visit { SeesBonuses = true };
        HintTour.OpenHub(visit);
        _ = new CardTable(visit, act: 1, wave: 5, "guard", "finch", "ember", "post");
        var iron = Fight.Owned(CurrencyType.Battle);
        visit.Stage.Run(4);

        visit.Stage.Click("upgradesButton");
        visit.Stage.Run(3);
        visit.Stage.Click("upgrades/upgradePropertyButton");
        visit.Stage.Run(3);

        Assert.True(Fight.Owned(CurrencyType.Battle) < iron);
        Assert.Null(visit.Stage.Find("canvasRoot/speech"));
        visit.Stage.Until(() => visit.Stage.Find("canvasRoot/speech") != null);
    }

    [Fact]
    public void The_first_offer_explains_itself_whatever_the_battle_has_taught_before()
    {
        using var visit = new Visit { SeesBonuses = true };
        HintTour.OpenHub(visit);
        _ = new CardTable(visit, act: 1, wave: 4, "guard", "finch", "ember", "post");
        visit.State.TutorialState.HasTaught = true;

        foreach (
            var (iron, isNew) in new[] { (BattleExtrasTour.FirstOffer, true), (BattleExtrasTour.SecondOffer, false) }
        )
        {
            BattleExtrasTour.Earn(visit, iron);
            // the second one keeps its distance
            Assert.Equal(isNew, visit.Stage.Find(Picker) != null);
            visit.Stage.Until(() => visit.Stage.Find(Picker) != null, 30);
            visit.Stage.Run(2);
            Assert.Equal(isNew, visit.Stage.Find("bonusContainer/speech") != null);
            visit.Stage.Click("bonusContainer/btnSelect");
        }
    }

    [Fact]
    public void A_boss_is_seen_before_anything_is_offered_or_explained()
    {
        using var visit = new Visit { SeesBonuses = true };
        HintTour.OpenHub(visit);
        _ = new CardTable(visit, act: 1, wave: 5, "guard", "finch", "ember", "post");
        var boss = visit.State.BattleState.CreateStepUnit(ClassType.Boss);
        CardTable.World.CreateEntity(EntityType.Battle).Set(new SpawnPlayerUnit(boss, 1, null, 1));
        visit.Stage.Until(() => visit.Stage.Find("bossContainer/banner") != null);
        BattleExtrasTour.Earn(visit, BattleExtrasTour.FirstOffer);

        while (visit.Stage.Find("bossContainer/banner") != null)
        {
            Assert.Null(visit.Stage.Find(Picker) ?? visit.Stage.Find("canvasRoot/speech"));
            visit.Stage.Run(.1f);
        }
        visit.Stage.Run(.1f);

        Assert.NotNull(visit.Stage.Find(Picker));
    }

    [Fact]
    public void A_mana_rush_that_begins_with_an_offer_is_announced_after_it()
    {
        using var visit = new Visit { SeesBonuses = true };
        visit.OpenHub();
        var table = new CardTable(visit, act: 1, wave: 4, "guard", "finch", "ember", "post");
        BattleExtrasTour.Earn(visit, BattleExtrasTour.FirstOffer);

        table.Clock.IsManaRushMode = true;
        visit.Stage.Run(1);
        Assert.Null(visit.Stage.Find("timer/manaRush"));
        visit.Stage.Click("bonusContainer/btnSelect");
        visit.Stage.Run(.1f);

        Assert.NotNull(visit.Stage.Find("timer/manaRush"));
    }

    [Fact]
    public void Nothing_is_offered_while_the_last_castle_falls()
    {
        using var visit = new Visit { SeesBonuses = true };
        visit.OpenHub();
        _ = new CardTable(visit, act: 1, wave: 4, "guard", "finch", "ember", "post");
        foreach (var castle in CardTable.World.Having<MainPlayerCastleTag>())
            castle.Get<Health>().SetValue(0);

        BattleExtrasTour.Earn(visit, BattleExtrasTour.FirstOffer);

        Assert.Null(visit.Stage.Find(Picker));
        visit.WaitFor(RoutKeys.Battle.endBattle);
    }

    [Fact]
    public void Who_gives_up_over_an_offer_begins_the_next_battle_without_it()
    {
        using var visit = new Visit { SeesBonuses = true };
        visit.OpenHub();
        _ = new CardTable(visit, act: 1, wave: 4, "guard", "finch", "ember", "post");
        BattleExtrasTour.Earn(visit, BattleExtrasTour.FirstOffer);
        Assert.NotNull(visit.Stage.Find(Picker));

        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(.5f);
        visit.Stage.Click("pause/backButton");
        visit.Stage.Run(.5f);
        visit.Stage.Click("okButton");
        visit.WaitFor(RoutKeys.Battle.endBattle);
        visit.Leave();
        visit.EnterBattle();
        visit.Stage.Run(1);

        Assert.Null(visit.Stage.Find(Picker));
        Assert.Equal(1, Loop.TimeScale);
        Assert.Empty(visit.Stage.Errors);
    }

    /// <summary>Screens that stayed closed for long are made anew.</summary>
    [Fact]
    public void A_long_stay_in_the_main_menu_takes_nothing_from_the_next_battle()
    {
        using var visit = new Visit { SeesBonuses = true };
        visit.OpenHub();
        _ = new CardTable(visit, act: 1, wave: 4, "guard", "finch", "ember", "post");
        var screen = visit.Router.CurrentRout.Value.Needed();
        SeeFight();
        visit.Stage.Press(Key.Escape);
        visit.Stage.Press(Key.Escape);
        visit.Decide(BattleResult.Defeat);
        visit.Leave();
        // of several old screens the one that was seen last would go first
        visit.Stage.Run(60);
        foreach (var page in new[] { RoutKeys.Hub.hubCastlePage, RoutKeys.Hub.hubHeroesPage, RoutKeys.Hub.hubShopPage })
        {
            visit.Router.GoTo(page);
            visit.WaitFor(page);
            visit.Stage.Press(Key.Escape);
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        }
        visit.Stage.Until(() => screen.Gone, 600, "The release of the battle's screen");

        visit.EnterBattle();
        SeeFight();

        void SeeFight()
        {
            visit.Stage.Until(() => visit.Texts("damageInfoContainer").Length > 0, 60, "The number over who is hit");
            foreach (var enemy in CardTable.World.Having<AITag>().Where(unit => !unit.Has<CastleTag>()).ToList())
                enemy.Get<Health>().SetValue(0);
            visit.Stage.Until(() => visit.Texts("unitsRewardContainer").Length > 0, 5, "What the fallen pay");
            BattleExtrasTour.Earn(visit, BattleExtrasTour.FirstOffer);
            visit.Stage.Until(() => visit.Stage.Find(Picker) != null, 5, "The choice of bonuses");
            visit.Stage.Run(1);
            visit.Stage.Click("bonusContainer/btnSelect");
        }
    }

    [Fact]
    public void A_tower_shows_its_present_numbers_and_range_one_at_a_time_and_can_be_taken_down()
    {
        using var visit = new Visit();
        visit.OpenHub();
        var table = new CardTable(visit, act: 2, wave: 1, "post", "box", "guard", "finch");
        var post = BattleExtrasTour.Place(visit, table, "post", 2);
        var box = BattleExtrasTour.Place(visit, table, "box", 1);
        post.Get<Health>().SetValue(123);

        BattleExtrasTour.ClickOn(visit, box);
        Assert.Equal(0, ShownRanges());
        BattleExtrasTour.ClickOn(visit, post);
        Assert.Equal(1, ShownRanges());
        Assert.Equal(["Arrow Post", "123"], visit.Texts("upgradeBuildingsContainer")[..2]);
        Assert.Single(visit.Texts("upgradeBuildingsContainer"), "Take down");

        table.Mana = 10;
        table.Tap(table.Hand.Any(slot => slot.Data.Id == CardTable.IdOf("guard")) ? "guard" : "finch");
        visit.Stage.Press(Key.Escape);
        Assert.Equal((null, 0), (visit.Stage.Find(TowerPanel), ShownRanges()));

        BattleExtrasTour.ClickOn(visit, post);
        visit.Stage.Click($"{TowerPanel}/destroyButton");
        visit.Stage.Until(() => !post.Exists, 5);
        Assert.Single(visit.Stage["upgradeBuildingsContainer"].Children);
        Assert.Empty(visit.Stage.Errors);

        static int ShownRanges() => Scenes.All.Sum(scene => scene.Below<RangeViewController>().Count());
    }

    [Fact]
    public void A_fallen_hero_is_counted_down_until_he_is_back()
    {
        using var visit = new Visit(profile: Profiles.Everything);
        BattleExtrasTour.FellHero(visit);
        var left = TimeSpan.ParseExact(visit.Texts("spawnHeroContainer").Last(), @"mm\:ss", null);

        visit.Stage.Run((float)left.TotalSeconds - 1.5f);
        Assert.DoesNotContain(CardTable.World.Having<HeroTag>(), hero => !hero.IsDead());
        visit.Stage.Run(1.6f);

        Assert.Empty(visit.Texts("spawnHeroContainer"));
        Assert.Contains(CardTable.World.Having<HeroTag>(), hero => !hero.IsDead());
    }

    [Theory]
    [InlineData(3, 7, "+3 +7")]
    [InlineData(3, 0, "+3")]
    [InlineData(0, 0, "")]
    public void A_completed_wave_shows_its_worth_and_only_the_win_pays_its_gold(int iron, int gold, string label)
    {
        var properties = $"\"properties\": [{Property("rewardWaveBattle", iron)}, {Property("rewardWaveSoft", gold)},";
        using var content = new SpoiltContent(
            "balance/upgrade_properties_config.json",
            "\"properties\": [",
            properties
        );
        using var visit = new Visit(content: content.Folder);
        visit.OpenHub();
        visit.EnterBattle();
        foreach (var key in new[] { UnitPropertyKeys.rewardWaveBattle, UnitPropertyKeys.rewardWaveSoft })
            visit.State.MetaState.PropertiesInfo.GetProperty(key)!.Upgrade(0);
        var before = (Iron: Fight.Owned(CurrencyType.Battle), Gold: Fight.Owned(CurrencyType.Soft));

        // a wave ends by itself only where nobody is left on the other side, not even a castle
        var battle = visit.State.BattleState.BattleInfo.Needed();
        while (battle.CheckCurrentStep())
            battle.NextStep();
        foreach (var enemy in CardTable.World.Having<AITag>().ToList())
            enemy.Remove<AITag>();
        CardTable.World.Having<SpawnEnemyCycle>().Single().Destroy();
        visit.Stage.Run(1.5f);

        Assert.Equal(label, string.Join(' ', visit.Texts("unitsRewardContainer")));
        Assert.Equal(before, (Fight.Owned(CurrencyType.Battle), Fight.Owned(CurrencyType.Soft)));
        visit.Decide(BattleResult.Win);
        Assert.Equal(before.Gold + 40 + gold, Fight.Owned(CurrencyType.Soft));

        static string Property(string key, int value) =>
            $$"""{"key": "{{key}}", "type": "{{key}}", "levels": [{"value": {{value}}, "battle_price": 1, "meta_price": 1}]}""";
    }
}
