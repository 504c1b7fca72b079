/*
 * Checks when the hints of a battle appear, what sends them away and which of them stay due. Each
 * test opens a visit of its own, which ends with the test, and most go on to a battle, either by
 * EnterBattle or through a CardTable with a chosen act, wave and hand. They then act as a player
 * would and look for the speech, the call at a star or the line about drops. DueHints in the saved
 * state tells which lessons are still to come.
 */
using System.Text.Json.Nodes;
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.Game.UI.Battle.Rewards;
using Vendral.Game.UI.Tutorial;
using Timer = Vendral.Game.Battle.Components.Timer;

namespace Vendral.Desktop.Tests;

public sealed class HintTests
{
    [Theory]
    [InlineData(0, "ultimate||iron|dropHand|wave|speed|points|obstacle")]
    [InlineData(1, "ultimate|iron|dropHand|wave|speed|points|obstacle")]
    public void The_first_star_is_explained_at_once_and_each_later_battle_has_one_lesson_at_most(
        int fought,
        string lessons
    )
    {
        using var visit = new Visit();

        // One list of hints for each battle. Battles are parted by a bar and hints by a comma, so
        // the two bars after "ultimate" mean a battle without a lesson.
        var battles = HintTour.Walk(visit, fought);

        Assert.Equal(lessons, string.Join("|", battles.Select(hints => string.Join(",", hints))));
        Assert.Empty(visit.Stage.Errors);
    }

    [Fact]
    public void What_the_player_does_by_himself_is_not_explained_any_more()
    {
        using var visit = new Visit();
        HintTour.OpenHub(visit);
        visit.EnterBattle();

        // Opening the upgrades and, further down, taking a drop must be enough to strike "iron"
        // and "drop" off the list, without a lesson having been read.
        visit.Stage.Click("upgradesButton");
        visit.Stage.Press(Key.Escape);
        Visit.Get<ITapRewardContainer>().CreateTapItem(Visit.Get<BattleRewardConfig>().TapChances[0], new(30, 14));
        // The drop needs time to come down before it can be clicked.
        visit.Stage.Run(1);
        visit.Stage.Click("tapRewardContainer/drop");

        Assert.DoesNotContain(visit.State.TutorialState.DueHints, hint => hint.Data.Title is "iron" or "drop");
    }

    [Fact]
    public void A_lesson_waits_until_the_player_has_ended_his_move_and_is_not_sent_away_unread()
    {
        using var visit = new Visit();
        HintTour.OpenHub(visit);
        var table = new CardTable(visit, act: 1, wave: 5, "guard", "finch", "ember", "post");
        Input.Feed(new InputEvent.Pressed(table.PlaceOf("guard")));

        // The card is held for the whole 7 seconds, and no lesson may come between the player and
        // his move.
        visit.Stage.Run(7);
        Assert.Null(visit.Stage.Find("canvasRoot/speech"));
        Input.Feed(new InputEvent.Moved(table.OnLane(16, 1)));
        Loop.Frame();
        table.Release();
        visit.Stage.Run(.6f);
        Assert.Null(visit.Stage.Find("canvasRoot/speech"));
        // After the release the lesson keeps a pause: not yet there after .6 seconds, but there
        // within one more.
        visit.Stage.Until(() => visit.Stage.Find("canvasRoot/speech") != null, 1);

        // that click was on its way already
        visit.Stage.Click("canvasRoot/continueButton");
        // A click at the moment in which the lesson appears does not close it. Half a second later
        // the same click does.
        Assert.NotNull(visit.Stage.Find("canvasRoot/speech"));
        visit.Stage.Run(.5f);
        visit.Stage.Click("canvasRoot/continueButton");
        Assert.Null(visit.Stage.Find("canvasRoot/speech"));
    }

    /// <param name="seen">Seconds for which he has had the lesson before him.</param>
    [Theory]
    [InlineData(0, true)]
    [InlineData(2.3f, true)]
    [InlineData(3, false)]
    public void A_card_that_is_dragged_under_a_lesson_is_played_and_only_an_unread_lesson_comes_again(
        float seen,
        bool comesAgain
    )
    {
        using var visit = new Visit();
        HintTour.OpenHub(visit);
        var table = new CardTable(visit, act: 1, wave: 5, "guard", "finch", "ember", "post");
        visit.Stage.Until(() => visit.Stage.Find("canvasRoot/speech") != null);
        // Enough for the card, and a known amount from which its price can be told.
        table.Mana = 10;
        // Counted while the lesson is on the screen. It is still due then, and goes off the list
        // only once it has been read.
        var due = visit.State.TutorialState.DueHints.Count;
        visit.Stage.Run(seen);

        table.Hold("guard", table.OnLane(16, 1));
        table.Release();
        visit.Stage.Run(1);
        // Guard costs about 3, so 10 falls to 7. The tolerance of 1 leaves room for what has come
        // back in the meantime.
        Assert.Equal(7, table.Mana, 1f);
        // Long enough for a lesson to show whether it comes back at once. An unread one must wait
        // longer than this.
        visit.Stage.Run(14);

        Assert.Null(visit.Stage.Find("canvasRoot/speech"));
        Assert.Equal(comesAgain ? due : due - 1, visit.State.TutorialState.DueHints.Count);
        if (!comesAgain)
            return;
        visit.Stage.Until(() => visit.Stage.Find("canvasRoot/speech") != null);
        // The time before the player adds up over both showings: after 2.3 seconds the first time,
        // .7 more make the 3 that count as read. The second card played then ends the lesson for
        // good.
        visit.Stage.Run(3 - seen);
        table.Hold("finch", table.OnLane(16, 1));
        table.Release();
        visit.Stage.Run(1);
        Assert.Equal(due - 1, visit.State.TutorialState.DueHints.Count);
    }

    [Fact]
    public void A_ready_star_calls_for_clicks_until_the_player_has_fired_one_and_no_drop_lies_before_it()
    {
        using var visit = new Visit();
        var (dawn, figure) = PlaceStarred(visit);

        Assert.Equal(["Click me!"], visit.Texts("starCall"));
        DropBefore(dawn);
        var covered = 0;
        // Looks in each frame at what a click on the figure would hit. The falling drop may cover
        // it for 15 of the 210 frames at most, in passing.
        for (var frame = 0; frame < 210; frame++)
        {
            Loop.Frame();
            if (Input.Hit(CardTable.OnScreen(dawn.Get<Position>()))?.Node.Above<TapRewardItem>() != null)
                covered++;
        }
        Assert.InRange(covered, 0, 15);
        visit.Stage.ClickAt(visit.Stage["starCall/words"].WorldRect.Centre);
        // A click on the words has to fire the star just as one on the figure would.
        Assert.True(dawn.Get<Skills>().UltimateSkill.Has<ManualActivation>());
        visit.Stage.Until(() => figure.Star == null, 5);
        // The star has to be ready a second time, because only then can it be seen that the call
        // stays away once the player has fired one.
        visit.Stage.Until(() => figure.Star != null, 60);
        visit.Stage.Run(.1f);
        Assert.Null(visit.Stage.Find("starCall/words"));
    }

    [Fact]
    public void A_drop_under_the_pointer_stays_for_its_click_though_a_figure_with_a_star_walks_over_it()
    {
        using var visit = new Visit();
        var (dawn, _) = PlaceStarred(visit);
        DropBefore(dawn);
        var drop = visit.Stage["drop"].Need<TapRewardItem>();
        // The pointer follows the drop down, so that it lies under the pointer from the moment it
        // lands. That is what must keep it in its place.
        while (!drop.HasLanded)
        {
            Input.Feed(new InputEvent.Moved(drop.Node.WorldRect.Centre));
            Loop.Frame();
        }
        // Time for the figure to walk over the drop.
        visit.Stage.Run(1.5f);

        visit.Stage.ClickAt(Input.Pointer);

        // The click must reach the drop and not the star above it, so the drop is gone and the
        // skill was not set off.
        Assert.True(drop.Node.Gone);
        Assert.False(dawn.Get<Skills>().UltimateSkill.Has<ManualActivation>());
    }

    static (Entity Unit, UnitViewController Figure) PlaceStarred(Visit visit)
    {
        HintTour.OpenHub(visit);
        // No lesson may stop the battle while the star is being watched.
        visit.State.TutorialState.LeaveOut();
        // Four times the same card, so that dawn is in the hand however the cards are dealt.
        var table = new CardTable(visit, act: 1, wave: 5, "dawn", "dawn", "dawn", "dawn");
        var dawn = BattleExtrasTour.Place(visit, table, "dawn", 1);
        var figure = ((UnitView)dawn.Get<UnitController>().View.Needed()).Figure;
        // Sets the timers in the battle to zero, so the skill is ready at once and the star shows
        // within the second that is allowed for it below.
        foreach (var timer in CardTable.World.Having<Timer>())
            timer.Get<Timer>().SetTime(0);
        visit.Stage.Until(() => figure.Star != null, 1);
        visit.Stage.Run(.1f);
        // The unit holds position and skills, the figure the star that is drawn. Tests need both
        // to compare what is shown with what was set off.
        return (dawn, figure);
    }

    /// <summary>He walks over it.</summary>
    static void DropBefore(Entity unit) =>
        Visit
            .Get<ITapRewardContainer>()
            .CreateTapItem(
                Visit.Get<BattleRewardConfig>().TapChances[0],
                unit.Get<Position>().Value + new Vector2(3, 0)
            );

    /// <param name="left">Of the opponent's castles.</param>
    [Theory]
    [InlineData(1, 181)]
    [InlineData(.2f, 4)]
    [InlineData(0, 4)]
    public void Nothing_is_explained_in_the_last_moments_of_a_battle(float left, float time)
    {
        using var visit = new Visit();
        HintTour.OpenHub(visit);
        var table = new CardTable(visit, act: 1, wave: 5, "guard", "finch", "ember", "post");
        visit.Stage.Run(4);
        // Either reason must do by itself: at 181 the castles are still whole, and at 4 the battle
        // has just begun but the castles are nearly or wholly down.
        table.Clock.ElapsedTime = time;
        table.HurtOpponent(left);

        // Looks every second, so that a lesson which comes and goes within the 4 seconds is not
        // likely to be missed.
        for (var second = 0; second < 4; second++)
        {
            visit.Stage.Run(1);
            Assert.Null(visit.Stage.Find("canvasRoot/speech"));
        }
    }

    [Fact]
    public void The_first_drop_of_each_battle_is_explained_in_a_line_that_stops_nothing_until_one_was_taken()
    {
        using var visit = new Visit();
        HintTour.OpenHub(visit);
        // Crystals, because what was taken can then be read from the purse outside the battle.
        var drop = Visit.Get<BattleRewardConfig>().TapChances.First(chance => chance.Type == CurrencyType.Hard);
        var before = Fight.Owned(CurrencyType.Hard);

        Assert.Equal([true, false], Drop());
        // The first drop was seen but not taken, so the next battle explains its first one again.
        Assert.Equal([true, false], Drop());
        visit.Stage.Click("tapRewardContainer/drop");
        Assert.Equal(before + drop.Value, Fight.Owned(CurrencyType.Hard));
        Assert.Equal([false, false], Drop());

        // two of them in a battle of its own
        bool[] Drop()
        {
            // From the second call on, the last battle has to be ended and left before a new one
            // can begin.
            if (visit.IsAt(RoutKeys.Battle.main))
            {
                visit.Decide(BattleResult.Defeat);
                visit.Leave();
            }
            visit.EnterBattle();
            // Evaluated from left to right, so the first value belongs to the first drop of the
            // battle.
            return [IsExplained(), IsExplained()];
        }

        bool IsExplained()
        {
            Visit.Get<ITapRewardContainer>().CreateTapItem(drop, new(30, 14));
            visit.Stage.Run(1.5f);
            var words = visit.Stage.Find("fieldTips/topText")?.Need<Label>().Text;
            // Unlike a lesson the line must not slow or halt the battle, so time runs on at its
            // full rate.
            Assert.Equal(1, Loop.TimeScale);
            // Gives the line time to go, or the next drop would find the words of this one.
            visit.Stage.Run(2.5f);
            return words == "Click it before it fades!";
        }
    }

    [Fact]
    public void Who_skipped_the_lessons_hears_of_drops_too_as_soon_as_his_hands_are_free()
    {
        using var visit = new Visit();
        HintTour.OpenHub(visit);
        visit.State.TutorialState.LeaveOut();
        visit.EnterBattle();
        Visit.Get<ITapRewardContainer>().CreateTapItem(Visit.Get<BattleRewardConfig>().TapChances[0], new(30, 14));

        // Each click puts the line off again. With half a second between them it never comes, and
        // a full second after the last one it does.
        for (var click = 0; click < 5; click++)
        {
            visit.Stage.ClickAt(new(20, 20));
            visit.Stage.Run(.5f);
            Assert.Null(visit.Stage.Find("fieldTips/topText"));
        }
        visit.Stage.Run(.5f);

        Assert.NotNull(visit.Stage.Find("fieldTips/topText"));
    }

    [Theory]
    [InlineData("ui/tutorial/Pointer")]
    [InlineData("ui/tutorial/TapCurrency")]
    public void A_hint_without_a_target_points_at_nothing_and_can_be_sent_away(string template)
    {
        using var visit = new Visit();
        visit.OpenHub();
        // Counts the steps that the tutorial reports as done. The click has to bring exactly one,
        // so the hint neither hangs nor is counted twice.
        var applied = 0;
        using var answers = R3.ObservableSubscribeExtensions.Subscribe(
            Visit.Get<Game.Meta.Player.TutorialManager>().OnApplyStep,
            _ => applied++
        );

        // Only a text is given and no target, so there is nothing for the hand to point at and
        // none may be shown.
        Templates.Build<TutorialCanvas>(template, visit.Stage["canvasRoot"]).Init(new(new() { Text = "HINT_DROP" }, 0));
        visit.Stage.Run(.5f);
        visit.Stage.ClickAt(new(20, 20));

        Assert.Null(visit.Stage.Find("canvasRoot/hand"));
        Assert.Equal(1, applied);
    }

    [Theory]
    [InlineData("""{ "is_complete": true }""", 0)]
    [InlineData("""{ "is_complete": false }""", 11)]
    [InlineData("""{ "is_complete": true, "due_hints": ["hint_speed", "gone"] }""", 1)]
    public void A_save_that_has_the_tutorial_behind_it_gets_only_the_hints_that_it_names(string saved, int due)
    {
        using var visit = new Visit();
        visit.OpenHub();
        // The save is read, written and read again, so that a hint lost or added on the way shows
        // as a different count.
        var (read, again, written) = (new TutorialState(), new TutorialState(), new JsonObject());

        // A finished tutorial without a list has no hints due, and an unfinished one has all 11.
        // Of the two names in the last case "gone" is unknown and is dropped without an error.
        read.ReadSaveData(JsonNode.Parse(saved)!);
        read.CreateSaveData(written);
        again.ReadSaveData(written);

        Assert.Equal((due, due), (read.DueHints.Count, again.DueHints.Count));
    }
}
