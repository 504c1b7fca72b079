/*
 * Plays the tutorial in a running game and checks what it leaves behind: whether it is over, which
 * hints are still due, and that chest and upgrade come once. Each test makes its own Visit, which
 * holds the stage to click on and the state to look into. Hints are answered by name through
 * TutorialTour, and battles are settled by Decide instead of being fought out. Checks come after
 * the stage has run or waited, since the game moves on only as the stage does.
 */
using Vendral.Desktop.Tests.Players;
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Tests;
using Vendral.Game.UI.Tutorial;

namespace Vendral.Desktop.Tests;

public sealed class TutorialTests
{
    /// <summary>
    /// Asked for again at each use, since a reference kept in a field could outlive the game that
    /// Restart ends.
    /// </summary>
    static TutorialController Tutorial => Visit.Get<TutorialController>();

    [Fact]
    public void A_newcomer_is_led_to_his_first_win_chest_and_upgrade()
    {
        using var visit = new Visit();

        TutorialTour.Walk(visit);

        Assert.Equal(1, visit.State.ActivitiesState.Storyline.CurrentLocation.CurrentWave);
        // A hero without save data gives null here, which fails the check just as a wrong level
        // does.
        Assert.Equal(2, visit.State.HeroesState.GetSaveData(ArmyInfo.TutorialHero)?.Level);
        Assert.NotEmpty(visit.State.TutorialState.DueHints);
        Assert.True(Tutorial is { IsCompleted: true, IsActive: false });
        Assert.Empty(visit.Stage.Errors);
    }

    [Fact]
    public void Nothing_but_the_hint_answers_and_time_stands_still_on_a_stage_that_is_set()
    {
        using var visit = new Visit();
        visit.Start();
        TutorialTour.Follow(visit, "applyButton");
        Assert.True(Visit.Get<BattleController>().IsStageSet);
        var table = new CardTable(visit);
        visit.Stage.Run(.5f);
        // Read after half a second has run, so that nothing the last hint set off is still under
        // way. The later comparison is exact: a clock that moves at all during the two seconds
        // fails it.
        var time = table.Clock.ElapsedTime;

        visit.Stage.ClickAt(table.Hand.Last().Node.WorldRect.Centre);
        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(2);

        Assert.True(visit.IsAt(RoutKeys.Battle.main));
        Assert.Null(visit.Stage.Find("okButton"));
        Assert.Equal(time, table.Clock.ElapsedTime);
    }

    [Fact]
    public void No_click_comes_before_the_hint_that_is_due()
    {
        using var visit = new Visit();
        visit.Start();
        visit.WaitForGame();
        var player = new SensiblePlayer(visit);
        player.FollowHintsOfBattle();
        visit.Decide(BattleResult.Win);
        visit.Stage.Run(2);
        visit.Stage.Click("continueButton");

        // Waits for either button, because a wait for "fakeTarget" alone would pass over a
        // "startBattleButton" that could be clicked a moment earlier. The next check tells which
        // of the two ended the wait.
        visit.Stage.Until(() => player.CanClick("startBattleButton") || player.CanClick("fakeTarget"));

        Assert.False(player.CanClick("startBattleButton"));

        // nor between two hints, of which the first one goes by itself
        TutorialTour.Follow(visit, "fakeTarget");
        // The wait also ends if the tutorial goes inactive in the gap, and the check below then
        // fails at once.
        visit.Stage.Until(() => !Tutorial.IsActive || visit.Stage.Find("canvasRoot/fakeTarget") != null);

        Assert.True(Tutorial.IsActive);
    }

    [Fact]
    public void Skipping_plays_no_card_and_gives_the_game_into_the_players_hands()
    {
        using var visit = new Visit();
        visit.Start();

        TutorialTour.Follow(visit, "cancelButton");
        visit.Stage.Run(1);

        Assert.True(Tutorial is { IsCompleted: true, IsActive: false });
        Assert.True(new CardTable(visit).Mana > 4.4f);
        // Compared as a list, so a hint that is missing, added or out of order fails.
        Assert.Equal(
            ["bomb", "drop", "ultimate", "star"],
            visit.State.TutorialState.DueHints.Select(hint => hint.Data.Title)
        );
        visit.Stage.Click("back");
        visit.WaitFor(RoutKeys.Battle.pause);
    }

    /// <summary>The hub's hints: chest, its cards, heroes, Finch, her screen, her upgrade.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(2, false)]
    [InlineData(5, false)]
    [InlineData(6, true)]
    public void Who_leaves_between_the_hints_gets_each_gift_and_upgrade_once(int followed, bool isKilled)
    {
        using var visit = new Visit();
        visit.Start();
        visit.WaitForGame();
        var player = new SensiblePlayer(visit);
        player.FollowHintsOfBattle();
        // enough for a second upgrade, which no hint must ask for
        visit.State.HeroesState.AddCards(ArmyInfo.TutorialHero, 10);
        visit.Decide(BattleResult.Win);
        BattleTour.Leave(visit, "");
        for (var hint = 1; hint <= followed; hint++)
        {
            // The third hint is the one for the heroes, after the chest and its cards. With one or
            // two hints followed, this key is not pressed before the restart.
            if (hint == 3)
                visit.Stage.Press(Key.Escape);
            TutorialTour.Follow(visit, "fakeTarget");
        }

        visit.Restart(TimeSpan.FromSeconds(60), isKilled);
        visit.WaitForGame();
        player.GoToHub();

        Assert.True(Tutorial.IsCompleted);
        Assert.Equal(2, visit.State.HeroesState.GetSaveData(ArmyInfo.TutorialHero)?.Level);
        // Fails both for a chest that was left unopened and for one that was given a second time.
        Assert.Empty(visit.State.ChestsState.Chests);
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void After_a_defeat_the_hints_wait_for_the_first_chest()
    {
        using var visit = new Visit();
        visit.Start();
        TutorialTour.Follow(visit, "applyButton", "fakeTarget", "fakeTarget");
        visit.Stage.Run(1);

        visit.Decide(BattleResult.Defeat);
        BattleTour.Leave(visit, "");
        // Checked before the second battle, so that an active tutorial at the end can only have
        // come after this point.
        Assert.False(Tutorial.IsActive);
        visit.EnterBattle();
        visit.Decide(BattleResult.Win);
        BattleTour.Leave(visit, "");

        Assert.True(Tutorial.IsActive);
    }

    /// <summary>He hears of it on the end screen, before the one that has the button.</summary>
    [Fact]
    public void A_hint_of_the_main_menu_can_wait_for_a_victory()
    {
        // The part that both texts below share, so that only the trigger differs, OpenRout in one
        // and WinBattle in the other.
        const string chest = "\"event\": \"SelectChest\", \"routKey\": \"hubBattlePage\", \"asset\"";
        using var content = new SpoiltContent(
            "config/tutorial.json",
            $"\"trigger\": \"OpenRout\", {chest}",
            $"\"trigger\": \"WinBattle\", {chest}"
        );
        // Declared after the content, so it is disposed first and the folder outlasts the game
        // that reads it.
        using var visit = new Visit(content: content.Folder);
        visit.Start();
        TutorialTour.Follow(visit, "applyButton", "fakeTarget", "fakeTarget");
        visit.Stage.Run(1);

        visit.Decide(BattleResult.Win);
        BattleTour.Leave(visit, "");

        Assert.True(Tutorial.IsActive);
    }
}
