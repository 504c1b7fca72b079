/*
 * Opens a list, a chest, a card's panel or a battle lesson, then resizes the window and checks
 * that the layout still fits. Reshape changes the size and runs the stage until things have
 * settled, so rectangles must be read after it and not kept from before. AssertOnScreen does the
 * common check, and Dispose fails a test whose visit gathered errors.
 */
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Components;
using Vendral.Game.Data;
using Vendral.Game.State;
using Timer = Vendral.Game.Battle.Components.Timer;

namespace Vendral.Desktop.Tests;

/// <summary>The window gets another shape while the player looks at something.</summary>
public sealed class ReshapeTests : IDisposable
{
    readonly Visit visit = new();

    Stage Stage => visit.Stage;

    public void Dispose()
    {
        Assert.Empty(visit.Errors);
        visit.Dispose();
    }

    [Fact]
    public void The_list_of_leagues_stays_on_the_screen_with_the_own_one_in_sight()
    {
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 3130);
        visit.EnterArena();
        PlayerTour.Step(visit, "mainLeaguesButton");

        // The shapes go from very wide to nearly square and back to the middle, so the list has to
        // adapt in both directions.
        foreach (var (width, height) in new[] { (1680, 720), (1024, 768), (1280, 720) })
        {
            Reshape(width, height);
            AssertOnScreen(Stage["leagues/window"]);
            AssertOnScreen(Stage["leagues/rider"]);
        }
    }

    [Fact]
    public void All_cards_of_a_large_chest_arrive_on_the_screen()
    {
        visit.OpenHub(state => state.ChestsState.Chests.Add(new(5, ChestStatus.Opened, false, 0)));
        Stage.Click("slots[0]");
        visit.WaitFor(RoutKeys.Hub.chestRewards);
        Stage.Run(.5f);
        Stage.Click("openChestButton");
        // Resizes as soon as the second card exists, while others are still on their way; their
        // targets have to follow the new shape.
        Stage.Until(() => Stage.Find("prize[1]") != null);

        Reshape(1024, 768);

        for (var card = 0; card < 8; card++)
            AssertOnScreen(Stage[$"prize[{card}]"]);
    }

    [Fact]
    public void The_panel_of_a_card_goes_with_it()
    {
        visit.OpenHub(state => state.HeroesState.OpenHero("rime"));
        Stage.Click("heroesButton");
        visit.WaitFor(RoutKeys.Hub.hubHeroesPage);
        Stage.Click("openContent/rime");

        foreach (var (width, height) in new[] { (1024, 768), (1680, 720) })
        {
            Reshape(width, height);
            // The panel holds a copy of the chosen card, and the centres of the two may lie less
            // than 1 unit apart.
            var (card, copy) = (Stage["openContent/rime"].WorldRect, Stage["scrollView/selectPanel/item"].WorldRect);
            Assert.True(Vector2.Distance(card.Centre, copy.Centre) < 1);
            AssertOnScreen(Stage["scrollView/selectPanel"]);
        }
    }

    [Fact]
    public void A_lesson_points_at_its_figure()
    {
        HintTour.OpenHub(visit);
        var table = new CardTable(visit, act: 1, wave: 5, "dawn", "dawn", "dawn", "dawn");
        var dawn = BattleExtrasTour.Place(visit, table, "dawn", 1);
        // Sets the running timers to 0 so that the lesson does not have to wait for them.
        foreach (var timer in CardTable.World.Having<Timer>())
            timer.Get<Timer>().SetTime(0);
        Stage.Until(() => Stage.Find("canvasRoot/fakeTarget") != null);

        Reshape(1024, 768);

        // The figure's place is projected anew after the resize, so a target left at the old spot
        // would miss it.
        Assert.True(Stage["canvasRoot/fakeTarget"].WorldRect.Contains(CardTable.OnScreen(dawn.Get<Position>())));
        Stage.Click("canvasRoot/fakeTarget");
        Assert.Null(Stage.Find("canvasRoot/speech"));
    }

    /// <summary>
    /// Allows one unit of overhang at the left, bottom and right edges, which absorbs rounding.
    /// </summary>
    static void AssertOnScreen(Node node) =>
        Assert.True(
            node.WorldRect is { Left: > -1, Bottom: > -1 } rect && rect.Right < Screen.Size.X + 1,
            $"{node} lies at {node.WorldRect}"
        );

    void Reshape(int width, int height)
    {
        Stage.Resize(width, height);
        Stage.Run(1.2f);
    }
}
