using System.Globalization;
using Vendral.Desktop.Tours;
using Vendral.Game;
using Vendral.Game.Battle.Bonuses;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Battle;
using Vendral.Game.UI.Battle.Upgrades;
using Vendral.Game.UI.Shared;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore.Features;
using Timer = Vendral.Game.Battle.Components.Timer;

namespace Vendral.Desktop.Tests;

/// <summary>The battle's screen under a player's pointer.</summary>
public sealed class HudTests : IDisposable
{
    readonly Visit visit = new();
    CardTable table = null!;

    Stage Stage => visit.Stage;
    static BattleCurrencyManager Iron => Visit.Get<BattleCurrencyManager>();

    public void Dispose()
    {
        var errors = Stage.Errors.ToList();
        visit.Dispose();
        Assert.Empty(errors);
    }

    [Fact]
    public void A_locked_mine_stays_so_until_its_place_gets_another_card()
    {
        Enter("inkwell", "inkwell", "inkwell", "inkwell");
        Freeze(mana: 10);
        var hand = Stage["spawnBuildingsContainer"].Need<SpawnBuildingsContainer>();
        Assert.True(hand.MineIsReady);

        hand.SetInactiveStateMine();
        Assert.Equal([false, true, true, true], table.Hand.Select(slot => slot.IsActive));
        table.Hold("inkwell", table.OnLane(16, 1));
        table.Release();

        Assert.True(hand.MineIsReady);
    }

    [Fact]
    public void Only_the_open_building_points_are_seen_and_showing_the_location_again_changes_nothing()
    {
        visit.OpenHub();
        table = new(visit, act: 2, wave: 1, "guard");
        var (locations, grid) = (Visit.Get<LocationsController>(), Grid.Current);

        locations.ShowLocation(1);

        Assert.Same(grid, Grid.Current);
        Assert.All(
            locations.Lines,
            line => Assert.Equal([true, true, false, false, false], line.BuildingPoints.Select(point => point.Active))
        );
    }

    [Fact]
    public void A_chosen_card_is_placed_once_and_the_next_takes_its_place()
    {
        Enter("guard", "finch", "tumblers", "ember");
        Freeze(mana: 10);
        var (slot, following) = (table.SlotOf("finch"), table.Hand.First().Data);

        table.Tap("guard");
        Target(TutorialTriggerKey.SelectFighter).OnClickCallback();
        var point = Target(TutorialTriggerKey.SelectLine);
        point.OnClickCallback();
        point.OnClickCallback();
        Stage.Run(.1f);

        Assert.Equal([(15.7f, 1)], Places("finch"));
        Assert.Empty(Places("guard"));
        Assert.Equal("7", Text("manaContainer/amountText"));
        Assert.Same(following, slot.Data);
        Assert.True(visit.IsAt(RoutKeys.Battle.main));
    }

    [Fact]
    public void Keys_choose_cards_by_their_place_unless_something_lies_over_them()
    {
        Enter("guard", "finch", "tumblers", "ember");
        Freeze(mana: 10);
        var last = new[] { "guard", "finch", "tumblers", "ember" }.Single(card =>
            table.SlotOf(card) == table.Hand.Last()
        );

        Stage.Press(Key.Digit2);
        Stage.Press(Key.Digit4);
        Stage.ClickAt(table.OnLane(15.7f, 1));
        Stage.Run(.1f);
        Assert.NotEmpty(Places(last));
        Stage.Press(Key.Escape);
        Stage.Run(.5f);
        Stage.Press(Key.Digit1);

        Assert.True(visit.IsAt(RoutKeys.Battle.pause));
    }

    [Fact]
    public void Two_cards_go_to_one_place_as_fast_as_the_player_clicks()
    {
        Enter("guard", "finch", "tumblers", "ember");
        Freeze(mana: 10);

        foreach (var card in new[] { "guard", "finch" })
        {
            Stage.Press(Key.Digit1 + table.Hand.ToList().IndexOf(table.SlotOf(card)));
            Stage.Run(.05f);
            Stage.ClickAt(table.OnLane(15.7f, 1));
            Stage.Run(.05f);
        }

        Assert.NotEmpty(Places("guard"));
        Assert.NotEmpty(Places("finch"));
    }

    [Theory]
    [InlineData("guard", 35, 2, 15.7f)] // nobody has marched ahead yet
    [InlineData("post", 20, 0, 21.35f)]
    [InlineData("keg", 33, 1, 33f)]
    [InlineData("curtain", 33, 2, 15.7f)]
    public void A_dragged_card_comes_down_where_it_may(string card, float x, int line, float expected)
    {
        Enter("guard", "post", "keg", "curtain");
        Freeze(mana: 3);

        table.Hold(card, table.OnLane(x, line));
        table.Release();
        Stage.Run(.1f);

        Assert.Equal([(expected, line)], Places(card));
        Assert.Equal(0, table.Mana, .001f);
    }

    [Fact]
    public void A_point_that_nobody_has_reached_says_so()
    {
        Enter("guard", "post", "keg", "curtain");
        Freeze(mana: 10);
        table.Tap("guard");

        Stage.ClickAt(table.OnLane(21.35f, 0));

        Assert.Equal(["Open only while a figure of yours is ahead!"], visit.Texts("spawnBuilding/tips"));
        Assert.Empty(Places("guard"));
        Stage.Press(Key.Escape);
        foreach (
            var (x, tip) in new[]
            {
                (15.7f, "First a card, then a hammer!"),
                (21.35f, "Open only while a figure of yours is ahead!"),
            }
        )
        {
            Stage.ClickAt(table.OnLane(x, 0));
            Assert.Equal([tip], visit.Texts("tips"));
        }
        Drag("guard", table.OnLane(21.35f, 0));
        Assert.Equal(["Open only while a figure of yours is ahead!"], visit.Texts("tips"));
        Assert.Equal([(15.7f, 0)], Places("guard"));
        table.Mana = 1;
        table.Tap("keg");
        Stage.ClickAt(table.OnLane(15.7f, 1));
        Assert.Equal(["Not enough mana"], visit.Texts("tips"));
    }

    [Fact]
    public void A_bomb_is_seen_coming_where_it_falls_and_from_whom()
    {
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 130);
        table = new(visit, 2, 1, "guard", "post", "keg", "curtain") { Mana = 10 };
        var army = visit.State.BattleState.EnemyArmy.Needed();
        var post = BattleExtrasTour.Place(visit, table, "post", 1);
        Assert.Contains(visit.State.BattleState.EnemyDeck.Cards, card => card.CardId == "squib");
        while (army.Next!.Id != "squib")
            army.GetUnitFromDeck();
        table.Clock.ElapsedTime = Visit.Get<MapsDataConfig>().FirstBombTime;

        Stage.Until(() => Stage.Find("bombWarning/rocket") != null, 30);

        var health = post.Get<Gauge<HealthRule>>().CurrentValue;
        Assert.Equal([$"{Text("enemyNickname")} throws a squib!"], visit.Texts("bombWarning"));
        var feet = post.Get<Position>() - new Vector2(0, 1.05f);
        Assert.InRange(Vector2.Distance(CardTable.OnScreen(feet), Stage["bombWarning/target"].World), 0, 1);
        Stage.Run(.4f);
        Assert.Equal(health, post.Get<Gauge<HealthRule>>().CurrentValue);
        var hiss = Stage["bombWarning/hiss"].Need<Source>();
        Stage.Press(Key.Escape);
        Stage.Run(.3f);
        Assert.False(hiss.Playing);
        Stage.Press(Key.Escape);
        Stage.Run(.3f);
        Assert.True(hiss.Playing);
        while (post.Exists && post.Get<Gauge<HealthRule>>().CurrentValue == health)
        {
            Assert.NotNull(Stage.Find("bombWarning/sender"));
            Loop.Frame();
        }

        // whom the player places now would walk into this one
        var ahead = Visit.Get<LocationsController>().Lines[0].BuildingPoints[0].World + new Vector2(5, 0);
        Visit.Get<IBombWarning>().Warn(visit.State.BattleState.CreateUnit("squib", isPlayer: false), ahead, ahead, 3);
        Assert.Contains("A squib! Send nobody into the ring!", visit.Texts("bombWarning"));
    }

    [Fact]
    public void What_is_said_of_a_bomb_leaves_the_stars_in_sight()
    {
        var (dawn, figure, _) = Charge(asksWhere: false);
        var (place, squib) = (dawn.Get<Position>().Value, visit.State.BattleState.CreateUnit("squib", isPlayer: false));

        Visit.Get<IBombWarning>().Warn(squib, place, place, 3);
        Loop.Frame();

        Assert.InRange(
            Stage["bombWarning/plate"].WorldRect.Bottom - CardTable.OnScreen(figure.Star!.Value.High).Y,
            0,
            9
        );
    }

    [Fact]
    public void A_choice_that_is_taken_back_or_cannot_be_paid_costs_nothing()
    {
        Enter("guard", "ember", "keg", "post");
        Freeze(mana: 4);
        var sky = CardTable.OnScreen(new(27, 21));
        Action[] ways =
        [
            () => Stage.Press(Key.Escape),
            () => Stage.Click("cancelButton"),
            () => table.Tap("keg"),
            () => Drag("keg", sky),
            () => Drag("guard", sky),
        ];

        foreach (var takeBack in ways)
        {
            table.Tap("keg");
            table.Tap("keg");
            Stage.ClickAt(sky);
            Stage.Run(Input.DoubleClickTime);
            Assert.True(visit.IsAt(RoutKeys.Battle.spawnBuilding));
            takeBack();
            Assert.True(visit.IsAt(RoutKeys.Battle.main));
        }
        table.Tap("ember");
        Drag("ember", table.OnLane(16, 1));

        Assert.True(visit.IsAt(RoutKeys.Battle.main));
        Assert.Equal(.2f, table.SlotOf("ember").Node.Child("card/veil")!.Get<Panel>()!.Share, .001f);
        Assert.Equal(4, table.Mana);
    }

    [Fact]
    public void A_tower_takes_its_point()
    {
        Enter("post", "post", "post", "post");
        Freeze(mana: 10);
        table.Tap("post");
        var free = Stage["pointsRoot"].Children.Count;

        Stage.Click("point");
        table.Tap("post");

        Assert.Equal(free - 1, Stage["pointsRoot"].Children.Count);
    }

    [Fact]
    public void A_tower_on_the_only_point_of_a_lane_says_that_it_bars_figures()
    {
        visit.OpenHub();
        table = new(visit, act: 1, wave: 2, "guard", "post", "keg", "curtain");
        Freeze(mana: 10);
        table.Tap("post");
        Assert.Equal(3, visit.Texts("pointsRoot").Length);
        Stage.ClickAt(table.OnLane(15.7f, 0));
        Stage.Run(.1f);

        table.Tap("guard");
        Assert.Empty(visit.Texts("pointsRoot"));
        Stage.ClickAt(table.OnLane(30, 0));
        Assert.StartsWith("Your tower blocks this lane", Assert.Single(visit.Texts("tips")));
        Stage.Run(Input.DoubleClickTime);
        Stage.Click("upgradeBuildingsContainer/tower");
        Assert.NotNull(Stage.Find("upgradeBuildingsContainer/destroyButton"));
        Drag("guard", table.OnLane(15.7f, 0));

        Assert.StartsWith("Your tower blocks this lane", Assert.Single(visit.Texts("tips")));
        Assert.Empty(Places("guard"));
    }

    /// <summary>They stand on the lanes themselves, not on the screen that closes then.</summary>
    [Fact]
    public void Barred_gates_warn_only_while_a_tower_is_in_hand()
    {
        visit.OpenHub();
        table = new(visit, act: 1, wave: 2, "post", "mortar", "guard", "keg");
        Freeze(mana: 10);
        var lanes = Visit.Get<LocationsController>().Lines;
        Action[] ways =
        [
            () => Stage.Press(Key.Escape),
            () => Stage.Click("cancelButton"),
            () => table.Tap("mortar"),
            () => Drag("mortar", CardTable.OnScreen(new(27, 21))),
            () => Stage.ClickAt(table.OnLane(15.7f, 1)),
        ];

        foreach (var putAway in ways)
        {
            table.Tap("mortar");
            Assert.Equal(3, Gates());
            Stage.Run(Input.DoubleClickTime);
            putAway();
            Assert.Equal((true, 0), (visit.IsAt(RoutKeys.Battle.main), Gates()));
        }
        Assert.NotEmpty(Places("mortar"));
        table.Tap("post");
        Assert.Equal(2, Gates());
        table.Tap("guard");
        Assert.Equal((true, 0), (visit.IsAt(RoutKeys.Battle.spawnBuilding), Gates()));

        int Gates() => lanes.Sum(lane => lane.Node.Children.Count(child => child is { Name: "gate", Active: true }));
    }

    [Fact]
    public void A_tower_warns_also_while_somebody_ahead_still_keeps_its_lane_open()
    {
        visit.OpenHub();
        table = new(visit, act: 2, wave: 1, "guard", "post", "keg", "curtain");
        table.Mana = 10;
        table.Tap("post");
        var warnings = visit.Texts("pointsRoot").Length;
        Stage.Press(Key.Escape);

        var guard = visit.State.BattleState.CreateUnit(CardTable.IdOf("guard"), isPlayer: true);
        CardTable.World.CreateEntity(EntityType.Battle).Set(new SpawnPlayerUnit(guard, 1, new Vector2(26, 13.75f)));
        Stage.Run(.1f);
        table.Tap("post");

        Assert.Equal(3, warnings);
        Assert.Equal(3, visit.Texts("pointsRoot").Length);
    }

    [Fact]
    public void A_hammer_lies_where_figures_can_begin_and_falls_over_when_that_ground_is_lost()
    {
        visit.OpenHub();
        table = new(visit, act: 2, wave: 1, "guard", "post", "keg", "curtain");
        Assert.Equal([true, false], Hammers(1));

        var guard = visit.State.BattleState.CreateUnit(CardTable.IdOf("guard"), isPlayer: true);
        CardTable.World.CreateEntity(EntityType.Battle).Set(new SpawnPlayerUnit(guard, 1, new Vector2(26, 13.75f)));
        Stage.Run(.1f);

        Assert.Equal([true, true], Hammers(1));
        Units("guard").Single().Get<Gauge<HealthRule>>().SetValue(0);
        Stage.Run(1);
        Assert.NotEqual(0, Visit.Get<LocationsController>().Lines[1].BuildingPoints[1].Child("site/hammer")!.Angle);
        Stage.Run(2);
        Assert.Equal([true, false], Hammers(1));

        static IEnumerable<bool> Hammers(int line) =>
            Visit
                .Get<LocationsController>()
                .Lines[line]
                .BuildingPoints.Where(point => point.Active)
                .Select(point => point.Child("site/hammer")!.ActiveInTree);
    }

    [Fact]
    public void A_lane_calls_for_help_while_nobody_stands_before_an_enemy_near_the_castle()
    {
        Enter("guard");
        Put(isPlayer: false, 30);
        Assert.Equal([false, false, false], Calls());
        Put(isPlayer: false, 20);
        Assert.Equal([false, true, false], Calls());
        Put(isPlayer: true, 15.7f);
        Assert.Equal([false, false, false], Calls());

        void Put(bool isPlayer, float x)
        {
            var guard = visit.State.BattleState.CreateUnit(CardTable.IdOf("guard"), isPlayer);
            CardTable.World.CreateEntity(EntityType.Battle).Set(new SpawnPlayerUnit(guard, 1, new Vector2(x, 13.75f)));
            Stage.Run(.1f);
        }

        bool[] Calls() =>
            [.. Stage["castleAlarm"].Parent!.Below<OpenLaneSign>().Select(lane => lane.Node.Child("sign")!.Active)];
    }

    [Fact]
    public void The_castle_that_loses_most_cries_out_once_at_each_threshold()
    {
        Enter("guard");
        var toll = visit.State.BattleState.BattleInfo!.Toll;
        var enemy = visit.State.BattleState.CreateUnit(CardTable.IdOf("guard"), isPlayer: false);
        List<int> cries = [];
        foreach (
            var (health, line, damage) in new[]
            {
                (.61f, 0, 1),
                (.59f, 2, 3),
                (1, 0, 1),
                (.5f, 1, 9),
                (.29f, 0, 1),
                (.1f, 0, 1),
            }
        )
        {
            toll.Add(line, enemy, damage);
            foreach (var castle in CardTable.World.Having<MainPlayerCastleTag>())
                castle.Get<Gauge<HealthRule>>().SetValue(health * castle.Get<Gauge<HealthRule>>().TotalValue);
            Stage.Run(.1f);
            if (Stage["castleAlarm/glow"].Get<Panel>()!.On)
                cries.Add(Visit.Get<LocationsController>().Lines.ToList().FindIndex(IsAtAlarm));
            Stage.Run(2);
        }

        Assert.Equal([2, 1], cries);

        bool IsAtAlarm(LocationLineController line) =>
            Math.Abs(CardTable.OnScreen(line.Node.World).Y - Stage["castleAlarm"].World.Y) < 1;
    }

    [Fact]
    public void Whom_thunder_marks_it_strikes()
    {
        Enter("thunder", "thunder", "thunder", "thunder");
        foreach (var (card, line) in new[] { ("finch", 1), ("brann", 1), ("guard", 1), ("brann", 2) })
        {
            var enemy = visit.State.BattleState.CreateUnit(CardTable.IdOf(card), isPlayer: false);
            var y = Visit.Get<LocationsController>().Lines[line].Node.World.Y;
            CardTable.World.CreateEntity(EntityType.Battle).Set(new SpawnPlayerUnit(enemy, line, new Vector2(33, y)));
        }
        Stage.Run(.5f);
        table.Mana = 10;
        table.Hold("thunder", table.OnLane(20, 1));
        Loop.Frame();
        var marked = Stage["victim"].World.X;
        var victim = Enemies().MinBy(enemy => Math.Abs(CardTable.OnScreen(enemy.SeenAt()).X - marked));
        table.Release();
        Stage.Run(2);

        Assert.Equal([victim], Enemies().Where(enemy => enemy.Get<Gauge<HealthRule>>().Percent < 1));

        static IEnumerable<Entity> Enemies() =>
            CardTable
                .World.Having<AITag>()
                .Where(unit =>
                    unit.Has<UnitController>() && unit.Get<AssignedLine>().Value == 1 && !unit.Has<CastleTag>()
                );
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Thunder_that_would_find_nobody_stays_in_the_hand_and_says_why(bool isDragged)
    {
        Enter("thunder", "thunder", "thunder", "thunder");
        Freeze(mana: 10);
        if (isDragged)
            Drag("thunder", table.OnLane(20, 1));
        else
        {
            table.Tap("thunder");
            Stage.Run(.5f);
            Stage.ClickAt(table.OnLane(20, 1));
        }
        Stage.Run(.5f);

        Assert.NotNull(Stage.Find(isDragged ? "fieldTips/topText" : "aim/nobody"));
        Assert.Equal(10, table.Mana, .1f);
        Assert.Equal(isDragged, visit.IsAt(RoutKeys.Battle.main));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_tap_on_a_figure_fires_its_ultimate_skill_when_that_is_ready(bool needsPlace)
    {
        Enter("dawn", "dawn", "dawn", "dawn");
        table.Mana = 10;
        Drag("dawn", table.OnLane(16, 1));
        Stage.Run(.5f);
        var dawn = Units("dawn").Single();
        var (figure, skill) = (((UnitView)dawn.Get<UnitController>().View!).Figure, dawn.Get<Skills>().UltimateSkill);
        if (needsPlace)
            skill.Get<NeedToManualSelectPosition>();
        Stage.Until(() => dawn.Get<Position>().Value.X > 18, 10);
        Freeze(mana: 0);

        Stage.ClickAt(CardTable.OnScreen(dawn.Get<Position>()));
        Assert.False(skill.Has<ManualActivation>() || visit.IsAt(RoutKeys.Battle.castSkill));
        Assert.Equal(["Still winding up!"], visit.Texts("tips"));
        Loop.TimeScale = 1;
        dawn.Set(new Gauge<HealthRule>(1e6f));
        Stage.Until(() => figure.Star != null, 30);
        var tapped = CardTable.OnScreen(needsPlace ? dawn.Get<Position>() : figure.Star!.Value.Centre);
        Stage.ClickAt(tapped);
        Stage.ClickAt(tapped);
        Assert.Empty(visit.Texts("tips"));
        if (needsPlace)
            Stage.ClickAt(table.OnLane(30, 2));

        Assert.True(skill.Try<ManualActivation>(out var cast));
        Assert.Equal(needsPlace ? (30, 2) : (0, 0), (MathF.Round(cast.PositionToActivate.X), cast.Line));
        Stage.Until(() => !figure.CanActivateManualSkill(CardTable.World), 3);
    }

    [Fact]
    public void A_tapped_place_answers_for_the_card_also_with_a_figure_before_it()
    {
        Enter("dawn", "dawn", "dawn", "dawn");
        table.Mana = 10;
        Drag("dawn", table.OnLane(15.7f, 1));
        Stage.Run(.1f);
        Freeze(mana: 0);

        table.Tap("dawn");
        Stage.ClickAt(table.OnLane(15.7f, 1));
        Assert.Equal(["Not enough mana"], visit.Texts("tips"));
        table.Mana = 10;
        Loop.Frame();
        Assert.Empty(visit.Texts("tips"));
        table.Tap("dawn");
        Stage.ClickAt(table.OnLane(15.7f, 1));
        Stage.Run(.1f);

        Assert.Equal(2, Units("dawn").Count());
    }

    [Theory]
    [InlineData("guard", 15.7f, 1, 1)]
    [InlineData("guard", 15.7f, 2, 0)]
    [InlineData("post", 21.35f, 1, 1)] // where no figure could begin
    [InlineData("keg", 33, 1, 1)]
    public void A_card_that_was_too_dear_a_moment_ago_is_played_where_the_player_then_taps(
        string card,
        float x,
        float wait,
        int played
    )
    {
        Enter("guard", "post", "keg", "curtain");
        Freeze(mana: 2.9f);
        table.Tap(card);
        table.Mana = 3;
        Stage.Run(wait);

        Stage.ClickAt(table.OnLane(x, 1));
        Stage.Run(.1f);

        Assert.Equal((played, 1 - played), (Units(card).Count(), visit.Texts("tips").Count()));
        Assert.True(visit.IsAt(RoutKeys.Battle.main));
    }

    [Fact]
    public void A_tower_that_would_shut_a_lane_is_only_chosen_by_that_so_that_its_warning_is_seen()
    {
        Enter("guard", "post", "keg", "curtain");
        Freeze(mana: 2.9f);
        table.Tap("post");
        table.Mana = 3;

        Stage.ClickAt(table.OnLane(15.7f, 1));
        Stage.Run(.1f);

        Assert.Empty(Units("post"));
        Assert.True(visit.IsAt(RoutKeys.Battle.spawnBuilding));
    }

    [Fact]
    public void A_card_that_is_pulled_too_early_is_played_if_there_is_mana_when_it_is_let_go()
    {
        Enter("guard", "post", "keg", "curtain");
        Freeze(mana: 2.9f);
        foreach (var mana in new[] { 2.9f, 3 })
        {
            table.Hold("guard", table.OnLane(15.7f, 1));
            table.Mana = mana;
            Loop.Frame();
            table.Release();
            Stage.Run(.1f);
            Assert.Equal(mana < 3 ? 0 : 1, Units("guard").Count());
        }
    }

    [Fact]
    public void Of_a_charged_figure_before_a_place_only_the_star_takes_a_click_that_follows_a_card()
    {
        var (dawn, figure, skill) = Charge(asksWhere: false);

        table.Tap("dawn");
        Stage.ClickAt(CardTable.OnScreen(dawn.Get<Position>()));
        Assert.Equal(["Not enough mana"], visit.Texts("tips"));
        Assert.False(skill.Has<ManualActivation>());
        Stage.ClickAt(CardTable.OnScreen(figure.Star!.Value.Centre));

        Assert.True(skill.Has<ManualActivation>());
    }

    [Fact]
    public void The_place_that_a_lesson_shows_has_been_won_by_a_figure_ahead()
    {
        Enter("guard", "post", "keg", "curtain");
        table.Mana = 10;
        // it opens the places behind it, too
        Drag("post", table.OnLane(27, 2));
        Stage.Run(.1f);
        Assert.Null(Shown());

        var guard = visit.State.BattleState.CreateUnit(CardTable.IdOf("guard"), isPlayer: true);
        CardTable.World.CreateEntity(EntityType.Battle).Set(new SpawnPlayerUnit(guard, 1, new Vector2(26, 13.75f)));
        Stage.Run(.1f);

        Assert.InRange(Vector2.Distance(table.OnLane(21.35f, 1), Shown()!.Node.World), 0, 20);

        UIButton? Shown() =>
            ((BattleCanvas)visit.Router.CurrentRout.Value!).GetTriggerTarget(TutorialTriggerKey.ShowBuildingPoint);
    }

    [Fact]
    public void A_star_that_is_tapped_again_during_the_gesture_fires_once()
    {
        Enter("moth", "moth", "moth", "moth");
        table.Mana = 10;
        Drag("moth", table.OnLane(16, 1));
        Stage.Run(.5f);
        var moth = Units("moth").Single();
        moth.Set(new Gauge<HealthRule>(1e6f));
        var (figure, skill) = (((UnitView)moth.Get<UnitController>().View!).Figure, moth.Get<Skills>().UltimateSkill);
        Stage.Until(() => figure.CanActivateManualSkill(CardTable.World), 30);
        for (var taps = 0; taps < 2; taps++)
        {
            Stage.ClickAt(CardTable.OnScreen(moth.Get<Position>()));
            Stage.Run(.1f);
            if (visit.IsAt(RoutKeys.Battle.castSkill))
                Stage.ClickAt(table.OnLane(30, 2));
        }
        Stage.Run(.1f);
        // a choice of the place may also outlast the gesture
        figure.ActivateManualSkill(new(30, 14), 1);
        Stage.Run(3);
        figure.ActivateManualSkill(new(30, 14), 1);

        Assert.False(skill.Has<ManualActivation>());
    }

    [Theory]
    [InlineData("guard", 15.7f)]
    [InlineData("post", 21.35f)]
    [InlineData("curtain", 15.7f)]
    [InlineData("keg", 32.65f)]
    public void Keys_alone_play_a_card(string card, float x)
    {
        Enter("guard", "post", "keg", "curtain");
        Freeze(mana: 3);

        Stage.Press(Key.Digit1 + table.Hand.ToList().IndexOf(table.SlotOf(card)));
        GoByKeys(table.OnLane(x, 1));
        Stage.Press(Key.Enter);
        Stage.Run(.1f);

        Assert.Equal([(x, 1)], Places(card));
    }

    [Fact]
    public void A_star_that_asks_where_takes_keys_and_leaves_the_sky_and_the_speed_alone()
    {
        var (_, figure, skill) = Charge(asksWhere: true);

        GoByKeys(CardTable.OnScreen(figure.Star!.Value.Centre));
        Stage.Press(Key.Enter);
        Stage.ClickAt(CardTable.OnScreen(new(27, 21)));
        Stage.Run(Input.DoubleClickTime);
        Assert.True(visit.IsAt(RoutKeys.Battle.castSkill));
        Assert.Same(
            Stage["speedContainer"],
            Input.Hit(Stage["speedContainer"].WorldRect.Centre)?.Node.Above<UIButton>()?.Node
        );
        GoByKeys(table.OnLane(32.65f, 2));
        Stage.Press(Key.Enter);

        Assert.True(skill.Try<ManualActivation>(out var cast));
        Assert.Equal((32.65f, 2), (cast.PositionToActivate.X, cast.Line));
    }

    [Fact]
    public void The_pause_screen_stops_time_and_lets_the_player_give_up()
    {
        Enter("guard");
        Stage.Press(Key.Escape);
        Assert.Equal(0, Loop.TimeScale);
        Stage.Click("continueButton");
        Assert.Equal(1, Loop.TimeScale);

        // a tap beside the window ends the pause, wherever it is, and reaches nothing else
        Stage.Press(Key.Escape);
        Stage.ClickAt(Stage["main/back"].WorldRect.Centre);
        Assert.Equal(1, Loop.TimeScale);

        table.Tap("guard");
        Stage.Press(Key.Escape);
        Assert.Equal(1, Loop.TimeScale);
        Assert.Equal(["The battle goes on! Escape again pauses it"], visit.Texts("tips"));

        table.Tap("guard");
        Stage.Click("main/back");
        Assert.Empty(visit.Texts("tips"));
        Stage.Click("pause/backButton");
        Stage.Run(.5f);
        Stage.Press(Key.Escape);
        Stage.Run(.5f);
        Assert.True(visit.IsAt(RoutKeys.Battle.pause));
        Stage.Click("pause/backButton");
        Stage.Run(.5f);
        Stage.Click("okButton");

        visit.WaitFor(RoutKeys.Battle.endBattle);
        Assert.Equal(1, Loop.TimeScale);
        Assert.Null(Stage.Find("point"));
    }

    /// <summary>Beside a card's places the panel stays open, in a narrow window it comes back after them.</summary>
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1024, 768)]
    public void Escape_promises_a_pause_only_where_the_next_one_brings_it(int width, int height)
    {
        Enter("guard");
        Stage.Resize(width, height);
        table.Mana = 10;
        Stage.Click("upgradesButton");
        Stage.Run(.1f);
        table.Tap("guard");

        Stage.Press(Key.Escape);
        Assert.Empty(visit.Texts("tips"));
        Stage.Press(Key.Escape);
        Assert.Equal(["The battle goes on! Escape again pauses it"], visit.Texts("tips"));
        Stage.Press(Key.Escape);

        Assert.True(visit.IsAt(RoutKeys.Battle.pause));
    }

    [Fact]
    public void A_shortcut_of_the_system_pauses_nothing()
    {
        visit.OpenHub();
        table = new(visit, act: 3, wave: 5, "guard");
        Stage.Run(1);
        Device.TurnAway(mayBeUnseen: true);
        Device.TurnBack();
        Stage.Run(1);
        Assert.True(visit.IsAt(RoutKeys.Battle.main));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(4)]
    [InlineData(8)]
    public void Who_goes_on_and_turns_away_at_once_loses_nothing(int frames)
    {
        visit.OpenHub();
        table = new(visit, act: 3, wave: 5, "guard");
        Stage.Run(1);
        Stage.Press(Key.Escape);
        Stage.Run(1);
        Assert.True(visit.IsAt(RoutKeys.Battle.pause));
        Input.Feed(new InputEvent.KeyDown(Key.Escape, false, false));
        for (var i = 0; i < frames; i++)
            Loop.Frame();
        Device.TurnAway(mayBeUnseen: true);
        Stage.Run(2);
        Assert.Equal((true, 0), (visit.IsAt(RoutKeys.Battle.pause), Loop.TimeScale));
    }

    [Fact]
    public void A_battle_that_may_be_out_of_sight_waits_for_the_player()
    {
        visit.OpenHub();
        // who does not wait for the curtain to rise
        Device.TurnAway(mayBeUnseen: true);
        table = new(visit, act: 3, wave: 5, "guard");
        Stage.Until(() => visit.IsAt(RoutKeys.Battle.pause));
        Stage.Click("continueButton");
        table.Mana = 10;
        Action[] moves =
        [
            () => { },
            () => table.Tap("guard"),
            () => table.Hold("guard", table.OnLane(15.7f, 1)),
            () => Stage.Click("upgradesButton"),
        ];
        foreach (var move in moves)
        {
            move();
            Device.TurnAway(mayBeUnseen: false);
            Assert.Equal(1, Loop.TimeScale);
            Device.TurnAway(mayBeUnseen: true);
            Device.TurnAway(mayBeUnseen: true);
            table.Release();
            Assert.Equal((true, 0), (visit.IsAt(RoutKeys.Battle.pause), Loop.TimeScale));
            Stage.Click("continueButton");
            Assert.Equal((true, 1), (visit.IsAt(RoutKeys.Battle.main), Loop.TimeScale));
        }

        // nor does a pause come between its end and the result
        table.HurtOpponent(0);
        Loop.Frame();
        Stage.Until(() =>
        {
            Device.TurnAway(mayBeUnseen: true);
            Assert.False(visit.IsAt(RoutKeys.Battle.pause));
            return visit.IsAt(RoutKeys.Battle.endBattle);
        });
    }

    [Fact]
    public void Clock_banners_and_boss_sign_follow_the_battle_and_begin_anew_with_the_next()
    {
        Enter("guard");
        Assert.True(Stage["stepMarkers/icon"].Get<Image>()!.Grey);
        // the boss is the third of four steps
        visit.State.BattleState.BattleInfo!.NextStep();
        visit.State.BattleState.BattleInfo!.NextStep();
        Stage.Run(3);
        Assert.False(Stage["stepMarkers/icon"].Get<Image>()!.Grey);
        Assert.Equal(.5125f, Stage["progressBar"].Get<Panel>()!.Share, .001f);
        Assert.NotNull(Stage.Find("bossContainer/banner"));
        table.Clock.ElapsedTime = 90;
        Stage.Run(.1f);
        Assert.NotNull(Stage.Find("manaRush"));

        table.Clock.ElapsedTime = 185;
        Stage.Run(2);
        Assert.Null(Stage.Find("manaRush"));
        Assert.NotNull(Stage.Find("suddenDeath"));
        Assert.Equal("00:00", Text("timer/timer"));

        visit.Decide(BattleResult.Defeat);
        Visit.Get<BattleManager>().EndBattle();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        visit.EnterBattle();
        Assert.Null(Stage.Find("suddenDeath") ?? Stage.Find("manaRushShadow"));
        Assert.StartsWith("02:5", Text("timer/timer"));
        Assert.Equal("7000", Text("healthPlayerContainer/healthAmountText"));
        Assert.Equal(visit.State.BattleState.Obstacles.Count, Stage["removeObstaclesContainer"].Children.Count);
    }

    [Fact]
    public void Blows_that_follow_each_other_closely_make_one_number_and_a_critical_hit_makes_none()
    {
        Enter("guard");
        var castle = CardTable.World.Having<MainEnemyCastleTag>().First();
        foreach (
            var (blows, expected) in new[] { ("500 11.4 22.4", "534"), ("600 7", "534"), ("", "534 607"), ("", "") }
        )
        {
            foreach (var value in blows.Split(' ', StringSplitOptions.RemoveEmptyEntries))
                Visit
                    .Get<IDamageInfoContainer>()
                    .ShowInfo(DamageInfoKeys.damage, castle, float.Parse(value, CultureInfo.InvariantCulture));
            Stage.Run(expected == "" ? .8f : .15f);
            Assert.Equal(expected, string.Join(' ', Shown().Select(label => label.Text)));
        }
        Visit.Get<IDamageInfoContainer>().ShowInfo(DamageInfoKeys.crit, castle);
        Stage.Run(.1f);
        Assert.Equal("Crit!", Assert.Single(Shown()).Text);

        IEnumerable<Label> Shown() => Stage["damageInfoContainer"].Below<Label>().Where(label => label.On);
    }

    /// <summary>They once waited for room until he fell, and came as one blow that nobody had struck.</summary>
    [Fact]
    public void Whose_star_is_ready_still_shows_blow_by_blow_what_he_loses()
    {
        Enter("brann", "brann", "brann", "brann");
        var giant = BattleExtrasTour.Place(visit, table, "brann", 1);
        foreach (var timer in CardTable.World.Having<Timer>())
            timer.Get<Timer>().SetTime(0);
        Stage.Until(() => ((UnitView)giant.Get<UnitController>().View.Needed()).Figure.Star != null);
        var (space, seen) = (Stage["fieldSpace"].Need<FieldSpace>(), new HashSet<string>());
        for (var frame = 0; frame < 240; frame++)
        {
            if (frame % 20 == 0)
                Visit.Get<IDamageInfoContainer>().ShowInfo(DamageInfoKeys.damage, giant, 90);
            Loop.Frame();
            seen.UnionWith(space.Numbers.Select(number => number.Node.Below<Label>().Single().Text));
        }

        Assert.Contains("90", seen);
        Assert.InRange(seen.Max(int.Parse), 90, 270);
    }

    [Fact]
    public void Nothing_is_written_over_faces_bars_or_other_writing_and_gains_of_one_moment_make_one_label()
    {
        Enter("guard");
        for (var i = 0; i < 4; i++)
            BattleExtrasTour.Place(visit, table, "guard", 1);
        var guards = CardTable
            .World.Having<UnitData>()
            .Where(unit => unit.Get<UnitData>().UnitInfo.Id == CardTable.IdOf("guard"))
            .ToList();
        guards[0].Get<Gauge<HealthRule>>().SetValue(100);
        var space = Stage["fieldSpace"].Need<FieldSpace>();
        var seen = new HashSet<string>();
        for (var frame = 0; frame < 100; frame++)
        {
            foreach (var (i, guard) in guards.Index())
                if (frame % 30 == 5 * i)
                {
                    Visit.Get<IDamageInfoContainer>().ShowInfo(DamageInfoKeys.damage, guard, 100 + i);
                    Visit.Get<IUnitsRewardContainer>().CreateInfoItem([(CurrencyType.Soft, 8)], guard.SeenAt(), false);
                }
            if (frame == 20)
                Visit
                    .Get<IUnitsRewardContainer>()
                    .CreatePropReward(UnitPropertyKeys.luckChance, guards[0].SeenAt(), false);
            Loop.Frame();
            var numbers = space.Numbers.ConvertAll(number => number.Node.Below<Label>().Single());
            seen.UnionWith(numbers.Select(label => label.Text));
            var written = numbers.ConvertAll(l =>
                Rect.Around(
                    l.Node.Parent!.Position,
                    new Vector2(l.Wanted().X, .9f * l.Style.Size) * l.Node.Parent.Scale
                )
            );
            Assert.DoesNotContain(written, box => space.HasBar(box.Grow(-1)) || space.HasFace(box.Grow(-3)));
            written.AddRange(space.Labels.Select(label => label.Ahead with { Height = 10 }));
            Assert.All(written, box => Assert.Single(written, other => other.Overlaps(box)));
        }
        // of a crowd only who stands in front has numbers, and one that finds no room joins the next
        Assert.NotEmpty(seen);
        Assert.Contains([100, 101, 102, 103], blow => seen.All(number => int.Parse(number) % blow == 0));
        // nor over the price of an obstacle
        var hammer = Stage["removeObstaclesContainer/obstacle"].WorldRect;
        Assert.True(space.HasFace(Rect.Around(space.Node.ToLocal(hammer.Centre), Vector2.One)));
        Assert.Equal(["+88", "+1", "+24"], space.Labels.Select(label => label.Node.Below<Label>().Single().Text));
    }

    [Fact]
    public void The_stage_stands_in_its_place_however_the_window_changes()
    {
        visit.OpenHub();
        visit.EnterBattle();
        visit.Decide(BattleResult.Win);
        visit.Leave();
        Stage.Resize(1000, 700);
        visit.EnterBattle();
        Check();
        Stage.Resize(1600, 700);
        Stage.Run(1);
        Check();

        static void Check()
        {
            var camera = Visit.Get<CamerasController>().Main;
            Assert.Equal(Screen.Size.X / 2, camera.ToScreen(camera.Follow!.World).X, 1f);
        }
    }

    [Fact]
    public void Upgrades_leave_the_hand_free_when_the_window_gets_narrower()
    {
        Enter("guard");
        Stage.Click("upgradesButton");
        Stage.Resize(1024, 768);
        Stage.Run(.5f);

        var panel = Stage["upgrades/header"].Parent.Needed().WorldRect;
        Assert.DoesNotContain(table.Hand, slot => slot.Node.WorldRect.Overlaps(panel));
    }

    [Fact]
    public void Three_upgrades_are_as_low_as_two_from_the_first_look_on()
    {
        visit.OpenHub();
        Visit.Get<MetaUpgradeManager>().UpgradeCategory(UnitPropertyCategoryKeys.attack, free: true);
        visit.EnterBattle();

        Stage.Click("upgradesButton");
        Stage.Run(.1f);

        var rows = Stage["upgrades/rowsRoot"].Below<UpgradePropertyItem>().ToList();
        Assert.Equal((3, 2), (rows.Count, rows.DistinctBy(row => row.Node.WorldRect.Low.Y).Count()));
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1024, 768)]
    public void The_button_of_an_upgrade_stays_where_it_is_when_its_category_gains_others(int width, int height)
    {
        Stage.Resize(width, height);
        visit.OpenHub();
        var before = Buttons();
        for (var more = 0; more < 2; more++)
        {
            Visit.Get<MetaUpgradeManager>().UpgradeCategory(UnitPropertyCategoryKeys.defence, free: true);
            var now = Buttons();
            Assert.Equal(before.Count + 1, now.Count);
            Assert.All(before, button => Assert.Equal(button.Value, now[button.Key]));
            before = now;
        }

        Dictionary<string, Vector2> Buttons()
        {
            visit.EnterBattle();
            Stage.Click("upgradesButton");
            Stage.Click("upgrades/defence");
            Stage.Run(.5f);
            var buttons = Stage["upgrades/rowsRoot"]
                .Below<UpgradePropertyItem>()
                .ToDictionary(
                    row => row.Node.Name,
                    row => row.Button.Node.WorldRect is var place ? new Vector2(place.Right, place.Low.Y) : default
                );
            visit.Decide(BattleResult.Defeat);
            visit.Leave();
            return buttons;
        }
    }

    [Fact]
    public void Effects_are_as_large_as_a_property_says_and_one_kind_grows_with_it()
    {
        visit.OpenHub();
        foreach (var category in new[] { UnitPropertyCategoryKeys.attack, UnitPropertyCategoryKeys.economy })
            while (Visit.Get<MetaUpgradeManager>().UpgradeCategory(category, free: true)) { }
        visit.EnterBattle();
        var (vfx, upgrades) = (Visit.Get<BattleVfxController>(), Visit.Get<BattleUpgradeManager>());
        upgrades.Upgrade(UnitPropertyKeys.luckChance, "", 1, free: true);
        var sparks = vfx.Spawn("views/shots/spark", default, vfx.Node);
        var halo = vfx.Spawn("views/effects/rainbow", default, vfx.Node).Children[0];
        Assert.Equal(1.7f * .7f, sparks.Scale.X, .001f);
        Assert.Equal(.3f * 5, halo.Scale.X, .001f);

        upgrades.Upgrade(UnitPropertyKeys.criticalMultiplier, "", 1, free: true);
        upgrades.Upgrade(UnitPropertyKeys.luckChance, "", 1, free: true);

        Assert.Equal(1.9f * .7f, sparks.Scale.X, .001f);
        Assert.Equal(.3f * 5, halo.Scale.X, .001f);
    }

    [Fact]
    public void A_blow_shows_its_damage()
    {
        Enter("guard");

        Stage.Until(() => Stage.Find("damageInfoContainer/valueText") != null, 60);

        Assert.Equal("44", Text("damageInfoContainer/valueText"));
    }

    [Fact]
    public void An_obstacle_is_cleared_for_its_price()
    {
        Enter("guard");
        Freeze(mana: 0);
        var obstacles = visit.State.BattleState.Obstacles.Count;
        Stage.Click("obstacle");
        Stage.Click("destroyButton");
        Assert.Equal(obstacles, CardTable.World.Having<ObstacleData>().Count());

        Iron.AddCurrency(CurrencyType.Battle, 5);
        Stage.Click("destroyButton");
        Stage.Run(.1f);

        Assert.Equal(0, (double)Iron.GetCurrency(CurrencyType.Battle));
        Assert.Equal(obstacles - 1, CardTable.World.Having<ObstacleData>().Count());
        Assert.Equal(obstacles - 1, Stage["removeObstaclesContainer"].Children.Count);
    }

    [Fact]
    public void Gold_upgrades_the_castle_for_good_and_iron_further_for_one_battle()
    {
        const string Buy = "health/upgradePropertyButton";
        visit.OpenHub();
        var gold = Visit.Get<MetaCurrencyManager>();
        gold.AddCurrency(CurrencyType.Soft, 700 - gold.GetCurrency(CurrencyType.Soft));
        Stage.Click("castleButton");
        visit.WaitFor(RoutKeys.Hub.hubCastlePage);
        Stage.Click("defence");
        Stage.Click("categoryContainer/infoButton");
        Assert.Equal("Workshop", Text("propertyCategoryAlert/title"));
        Stage.Click("cardButton");
        Stage.Click("categoryContainer/upgradeButton");
        Stage.Click(Buy);
        Stage.Click(Buy);
        Assert.Equal(0, (double)gold.GetCurrency(CurrencyType.Soft));
        Stage.Run(Input.DoubleClickTime);
        Assert.True(visit.IsAt(RoutKeys.Hub.hubCastlePage));
        Stage.Click(Buy);
        visit.WaitFor(RoutKeys.Alerts.addPurchaseSoftAlert);
        Stage.Click("window/closeButton");
        Stage.Press(Key.Escape);

        table = new(visit, act: 1, wave: 2, "guard");
        Stage.Click("upgradesButton");
        Stage.Click("upgrades/defence");
        Stage.Click($"upgrades/{Buy}");
        Stage.Click($"upgrades/{Buy}");
        Stage.Click("upgrades/regeneration");
        Assert.Equal(0, Loop.TimeScale);
        Stage.Press(Key.Escape);
        Stage.Run(.5f);

        Assert.Equal("Lv 3", Text("upgrades/health/levelText"));
        Assert.Equal("8800", Text("healthPlayerContainer/healthAmountText"));
        Assert.Equal("7000", Text("healthEnemyContainer/healthAmountText"));
        Assert.Equal(1, visit.State.MetaState.PropertiesInfo.GetProperty(UnitPropertyKeys.health)!.Level);
        Assert.Equal(1, Loop.TimeScale);
    }

    [Fact]
    public void The_castle_s_page_reckons_by_the_last_victory_what_more_gold_and_iron_would_bring()
    {
        Enter("guard");
        var spoils = visit.State.BattleState.BattleInfo!.RewardInfo.Spoils;
        Stage.Until(() => spoils.GetValueOrDefault(CurrencyType.Soft) > 10, 120);
        visit.Decide(BattleResult.Win);
        visit.Leave();
        Visit.Get<MetaUpgradeManager>().UpgradeCategory(UnitPropertyCategoryKeys.economy, free: true);

        // a battle that is lost says nothing of what one is worth
        table = new(visit, act: 3, wave: 5, "guard");
        visit.Decide(BattleResult.Defeat);
        visit.Restart();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Stage.Click("castleButton");
        visit.WaitFor(RoutKeys.Hub.hubCastlePage);
        Stage.Click("economy");

        var gold = MathF.Round(.25f * spoils[CurrencyType.Soft]);
        var iron = MathF.Round(.5f * spoils[CurrencyType.Battle]);
        Assert.Equal($"About {gold} more gold a battle", Text("rewardUnitSoft/strengthText"));
        Assert.Equal($"About {iron} more iron a battle", Text("rewardUnitBattle/strengthText"));
    }

    [Theory]
    [InlineData(0, 0, "Snatchers: down in 3 shots, not 4")]
    [InlineData(90, 1, "Rattlers: down 1 shot sooner")]
    [InlineData(0, 4, "Snatchers: down 1 shot sooner")]
    public void Each_step_of_the_gunner_is_promised_another_way_although_enemies_grow(
        int points,
        int level,
        string text
    )
    {
        visit.OpenHub(state => state.PlayerState.ArenaPoints = points);
        visit.State.MetaState.PropertiesInfo.GetProperty(UnitPropertyKeys.damage)!.SetLevel(level);

        Stage.Click("castleButton");
        visit.WaitFor(RoutKeys.Hub.hubCastlePage);

        Assert.Equal(text, Text("damage/strengthText").Replace('\u00a0', ' '));
    }

    [Fact]
    public void When_one_branch_has_no_more_for_iron_its_panel_offers_another_the_next_time()
    {
        Enter("guard");
        Iron.AddCurrency(CurrencyType.Battle, 300);
        Stage.Click("upgradesButton");
        Stage.Click("upgrades/attack");
        var damage = visit.State.BattleState.PropertiesInfo!.GetProperty(UnitPropertyKeys.damage)!;
        while (!damage.IsMaxLevel)
        {
            Stage.Click("upgrades/damage/upgradePropertyButton");
            Stage.Run(.5f);
        }
        table.Mana = 10;
        Drag("guard", table.OnLane(15.7f, 1));
        Stage.Run(.1f);
        Assert.NotNull(Stage.Find("upgrades/damage"));

        Stage.Press(Key.Escape);
        Stage.Click("upgradesButton");
        Stage.Run(.1f);

        Assert.NotNull(Stage.Find("upgrades/health"));
    }

    [Fact]
    public void Tonight_s_upgrades_count_what_a_bonus_card_has_added()
    {
        Enter("guard");
        Stage.Click("upgradesButton");
        Stage.Click("upgrades/attack");
        var before = Damage();

        var bonuses = Visit.Get<IConfigsProvider>().GetConfig<BonusConfig>().Needed().BonusItems[0].Rewards;
        var bang = bonuses.Single(bonus => bonus.TypeReward == TypeReward.Power);
        CardTable.World.CreateEntity(EntityType.Battle).Set(new BonusReward(bang));
        Stage.Press(Key.Escape);
        Stage.Run(.5f);
        Stage.Click("upgradesButton");

        Assert.Equal(before + bang.GetValue(TypeRewardData.Damage), Damage());

        int Damage() => int.Parse(Text("upgrades/damage/currentValueText"));
    }

    /// <summary>A wave with a boss, on lanes with obstacles and two open points.</summary>
    void Enter(params string[] deck)
    {
        visit.OpenHub();
        table = new(visit, act: 3, wave: 5, deck);
    }

    /// <summary>One figure stands on the middle lane with a star over its head, and all else stands still.</summary>
    (Entity Dawn, UnitViewController Figure, Entity Skill) Charge(bool asksWhere)
    {
        Enter("dawn", "dawn", "dawn", "dawn");
        table.Mana = 10;
        Drag("dawn", table.OnLane(15.7f, 1));
        Stage.Run(.1f);
        var dawn = Units("dawn").Single();
        var (figure, skill) = (((UnitView)dawn.Get<UnitController>().View!).Figure, dawn.Get<Skills>().UltimateSkill);
        if (asksWhere)
            skill.Get<NeedToManualSelectPosition>();
        foreach (var timer in CardTable.World.Having<Timer>())
            timer.Get<Timer>().SetTime(0);
        Stage.Until(() => figure.CanActivateManualSkill(CardTable.World) && figure.Star != null, 1);
        Freeze(mana: 0);
        return (dawn, figure, skill);
    }

    /// <summary>The rules run, but in so little time that nobody walks and no mana grows.</summary>
    void Freeze(float mana)
    {
        Loop.TimeScale = 1e-20f;
        Loop.Frame();
        table.Mana = mana;
    }

    void Drag(string card, Vector2 to)
    {
        table.Hold(card, to);
        table.Release();
    }

    /// <summary>Goes on from control to control until one lies over this place of the screen.</summary>
    void GoByKeys(Vector2 place)
    {
        for (var keys = 0; keys < 60; keys++)
        {
            Stage.Press(Key.Tab);
            if (Input.Focus is { } focus && Vector2.Distance(focus.WorldRect.Centre, place) < 30)
                return;
        }
        Assert.Fail($"No key leads to {place}.");
    }

    UIButton Target(TutorialTriggerKey key) =>
        visit.Router.CurrentRouts.OfType<ITutorialTarget>().Select(s => s.GetTriggerTarget(key)).First(b => b != null)!;

    string Text(string path) => Stage[path].Get<Label>()!.Text;

    static IEnumerable<Entity> Units(string card) =>
        CardTable
            .World.Having<UnitData>()
            .Where(unit => unit.Has<PlayerTag>() && unit.Get<UnitData>().UnitInfo.Id == CardTable.IdOf(card));

    static IEnumerable<(float X, int Line)> Places(string card) =>
        Units(card).Select(unit => (MathF.Round(unit.Get<Position>().Value.X, 2), unit.Get<AssignedLine>().Value));
}

public sealed class HudChanceTests
{
    [Fact]
    public void What_the_player_only_looks_at_changes_nothing_in_the_battle()
    {
        var untouched = Fight((_, _) => { });
        var handled = Fight(
            (stage, table) =>
            {
                table.Tap("guard");
                foreach (var spell in (string[])["keg", "thunder"])
                {
                    table.Hold(spell, table.OnLane(30, 1));
                    Loop.Frame();
                    stage.Press(Key.Escape);
                    table.Release();
                }
                stage.Click("upgradesButton");
                stage.Click("upgrades/defence");
                stage.Press(Key.Escape);
                stage.Click("obstacle");
            }
        );

        Assert.Equal(untouched, handled);
    }

    /// <summary>Who stands where after a while, and how hurt.</summary>
    static List<(string, Vector2, float)> Fight(Action<Stage, CardTable> handle)
    {
        using var visit = new Visit();
        visit.OpenHub();
        var table = new CardTable(visit, act: 3, wave: 5, "guard", "keg", "thunder");
        visit.Stage.Until(() => table.Clock.ElapsedTime > 10, 60);
        handle(visit.Stage, table);
        visit.Stage.Until(() => table.Clock.ElapsedTime > 30, 60);
        return
        [
            .. from unit in CardTable.World.Having<UnitData>()
            select (
                unit.Get<UnitData>().UnitInfo.Id,
                unit.Get<Position>().Value,
                unit.Get<Gauge<HealthRule>>().CurrentValue
            ),
        ];
    }
}
