using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Flow;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Desktop.Tests;

public sealed class TutorialTests
{
    static TutorialController Tutorial => Visit.Get<TutorialController>();

    [Fact]
    public void A_newcomer_is_led_to_his_first_win_chest_and_upgrade()
    {
        using var visit = new Visit();

        TutorialTour.Walk(visit);

        Assert.Equal(1, visit.State.ActivitiesState.Storyline.CurrentLocation.CurrentWave);
        Assert.Equal(2, visit.State.HeroesState.GetLvlHero(ArmyInfo.TutorialHero));
        Assert.True(Tutorial is { IsCompleted: true, IsActive: false });
        Assert.Empty(visit.Stage.Errors);
    }

    [Fact]
    public void Nothing_but_the_hint_answers_and_time_stands_still()
    {
        using var visit = new Visit();
        visit.Start();
        TutorialTour.Follow(visit, "applyButton");
        var table = new CardTable(visit);
        visit.Stage.Run(.5f);
        var time = table.Clock.ElapsedTime;

        visit.Stage.ClickAt(table.Hand.Last().Node.WorldRect.Centre);
        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(2);

        Assert.True(visit.IsAt(RoutKeys.Battle.main));
        Assert.Null(visit.Stage.Find("okButton"));
        Assert.Equal(time, table.Clock.ElapsedTime);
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
        visit.Stage.Click("back");
        visit.WaitFor(RoutKeys.Battle.pause);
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
        Assert.False(Tutorial.IsActive);
        visit.EnterBattle();
        visit.Decide(BattleResult.Win);
        BattleTour.Leave(visit, "");

        Assert.True(Tutorial.IsActive);
    }
}
