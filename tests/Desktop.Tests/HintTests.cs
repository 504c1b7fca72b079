using System.Text.Json.Nodes;
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.Game.UI.Tutorial;

namespace Vendral.Desktop.Tests;

public sealed class HintTests
{
    [Fact]
    public void The_first_star_is_explained_at_once_and_each_later_battle_has_one_lesson_at_most()
    {
        using var visit = new Visit();

        var battles = HintTour.Walk(visit);

        Assert.Equal(
            "ultimate|drop|iron||wave|speed|points|obstacle",
            string.Join("|", battles.Select(hints => string.Join(",", hints)))
        );
        Assert.Empty(visit.Stage.Errors);
    }

    [Fact]
    public void What_the_player_does_by_himself_is_not_explained_any_more()
    {
        using var visit = new Visit();
        HintTour.OpenHub(visit);
        visit.EnterBattle();

        visit.Stage.Click("upgradesButton");
        visit.Stage.Press(Key.Escape);
        Visit.Get<ITapRewardContainer>().CreateTapItem(Visit.Get<BattleRewardConfig>().TapChances[0], new(30, 14));
        visit.Stage.Run(1);
        visit.Stage.Click("tapRewardContainer/drop");

        Assert.DoesNotContain(visit.State.TutorialState.DueHints, hint => hint.Data.Title is "iron" or "drop");
    }

    [Fact]
    public void A_lesson_waits_until_the_player_lets_go_of_a_card()
    {
        using var visit = new Visit();
        HintTour.OpenHub(visit);
        var table = new CardTable(visit, act: 1, wave: 5, "guard", "finch", "ember", "post");
        Input.Feed(new InputEvent.Pressed(table.PlaceOf("guard")));

        visit.Stage.Run(7);
        Assert.Null(visit.Stage.Find("canvasRoot/speech"));
        Input.Feed(new InputEvent.Moved(table.OnLane(16, 1)));
        Loop.Frame();
        table.Release();
        visit.Stage.Run(1);

        Assert.NotNull(visit.Stage.Find("canvasRoot/speech"));
    }

    [Fact]
    public void A_card_that_is_dragged_as_a_lesson_comes_is_played_and_the_lesson_comes_again()
    {
        using var visit = new Visit();
        HintTour.OpenHub(visit);
        var table = new CardTable(visit, act: 1, wave: 5, "guard", "finch", "ember", "post");
        visit.Stage.Until(() => visit.Stage.Find("canvasRoot/speech") != null);
        table.Mana = 10;

        table.Hold("guard", table.OnLane(16, 1));
        table.Release();
        visit.Stage.Run(1);
        Assert.Equal(7, table.Mana, 1f);
        visit.Stage.Run(14);

        Assert.Null(visit.Stage.Find("canvasRoot/speech"));
        visit.Stage.Until(() => visit.Stage.Find("canvasRoot/speech") != null);
    }

    [Fact]
    public void Nothing_is_explained_while_the_last_castle_falls()
    {
        using var visit = new Visit();
        HintTour.OpenHub(visit);
        visit.EnterBattle();
        visit.Stage.Run(4);
        CardTable.World.Having<MainEnemyCastleTag>().First().Get<Gauge<HealthRule>>().SetValue(0);

        visit.Stage.Run(5);

        Assert.True(visit.IsAt(RoutKeys.Battle.endBattle));
    }

    [Fact]
    public void A_drop_waits_under_its_hint_and_is_paid_once()
    {
        using var visit = new Visit();
        HintTour.OpenHub(visit);
        var hints = visit.State.TutorialState;
        hints.CompleteHint(hints.DueHints.Single(hint => hint.Data.Title == "wave"));
        visit.EnterBattle();
        visit.Stage.Run(4);
        var drop = Visit.Get<BattleRewardConfig>().TapChances.First(chance => chance.Type == CurrencyType.Hard);
        var before = Fight.Owned(CurrencyType.Hard);
        Visit.Get<ITapRewardContainer>().CreateTapItem(drop, new(30, 14));

        visit.Stage.Run(drop.LiveTime + 5);
        visit.Stage.Click("canvasRoot/button");

        Assert.Equal(before + drop.Value, Fight.Owned(CurrencyType.Hard));
        Assert.Equal(1, Loop.TimeScale);
    }

    [Theory]
    [InlineData("ui/tutorial/Pointer")]
    [InlineData("ui/tutorial/TapCurrency")]
    public void A_hint_without_a_target_points_at_nothing_and_can_be_sent_away(string template)
    {
        using var visit = new Visit();
        visit.OpenHub();
        var applied = 0;
        using var answers = R3.ObservableSubscribeExtensions.Subscribe(
            Visit.Get<Game.Meta.Player.TutorialManager>().OnApplyStep,
            _ => applied++
        );

        Templates.Build<TutorialCanvas>(template, visit.Stage["canvasRoot"]).Init(new(new() { Text = "HINT_DROP" }, 0));
        visit.Stage.Run(.5f);
        visit.Stage.ClickAt(new(20, 20));

        Assert.Null(visit.Stage.Find("canvasRoot/hand"));
        Assert.Equal(1, applied);
    }

    [Theory]
    [InlineData("""{ "is_complete": true }""", 0)]
    [InlineData("""{ "is_complete": false }""", 9)]
    [InlineData("""{ "is_complete": true, "due_hints": ["hint_speed", "gone"] }""", 1)]
    public void A_save_that_has_the_tutorial_behind_it_gets_only_the_hints_that_it_names(string saved, int due)
    {
        using var visit = new Visit();
        visit.OpenHub();
        var (read, again, written) = (new TutorialState(), new TutorialState(), new JsonObject());

        read.ReadSaveData(JsonNode.Parse(saved)!);
        read.CreateSaveData(written);
        again.ReadSaveData(written);

        Assert.Equal((due, due), (read.DueHints.Count, again.DueHints.Count));
    }
}
