using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Data;
using Vendral.Game.State;

namespace Vendral.Desktop.Tours;

/// <summary>The hints that a newcomer meets from his first battle on.</summary>
sealed class HintTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks =>
        new() { ["hints"] = visit => Walk(visit), ["hint-drop"] = WalkDrop };

    /// <summary>Only his battles after the fifth bring him what is new there.</summary>
    /// <param name="fought">Battles in which he has seen no star.</param>
    /// <returns>The titles of the hints, battle by battle.</returns>
    public static List<string[]> Walk(Visit visit, int fought = 0)
    {
        OpenHub(visit);
        visit.State.ActivitiesState.Storyline.BattleCount = fought;
        (int Act, int Wave)[] battles = [(1, 1), (1, 2), (1, 3), (1, 4), (1, 5), (2, 1), (2, 2), (2, 3)];
        return [.. battles.Skip(fought).Select(battle => Fight(visit, battle.Act, battle.Wave))];
    }

    /// <summary>As one who has followed all episodes.</summary>
    public static void OpenHub(Visit visit)
    {
        visit.Start(state =>
        {
            state.TutorialState.CompleteEpisodes();
            state.ActivitiesState.Storyline.BattleCount = 1;
        });
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        visit.Stage.Run(1);
    }

    static void WalkDrop(Visit visit)
    {
        OpenHub(visit);
        visit.EnterBattle();
        visit.Stage.Run(1);
        Visit.Get<ITapRewardContainer>().CreateTapItem(Visit.Get<BattleRewardConfig>().TapChances[1], new(25, 17));
        visit.Stage.Run(1.5f);
        visit.Shoot("hint-drop");
    }

    static string[] Fight(Visit visit, int act, int wave)
    {
        const int seconds = 45;
        var (stage, tutorial) = (visit.Stage, visit.State.TutorialState);
        var table = new CardTable(visit, act, wave, "ember", "ember", "guard", "guard");
        var shown = new List<string>();
        for (var second = 0; second < seconds; second++)
        {
            if (stage.Find("canvasRoot/speech") != null)
                shown.Add(Follow(visit, tutorial));
            else if (second % 6 == 0)
                Reinforce(table, second / 6);
            stage.Run(1);
        }
        visit.Decide(BattleResult.Defeat);
        stage.Run(2);
        stage.Click("continueButton");
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        stage.Run(1);
        return [.. shown];
    }

    /// <summary>With a drop each time, so that the walk need not wait for luck.</summary>
    static void Reinforce(CardTable table, int round)
    {
        table.Mana = 10;
        table.Hold(table.Hand.ElementAt(round % 4), table.OnLane(16, 1 + round % 2));
        table.Release();
        if (round > 1)
            Visit.Get<ITapRewardContainer>().CreateTapItem(Visit.Get<BattleRewardConfig>().TapChances[0], new(31, 14));
    }

    static string Follow(Visit visit, TutorialState tutorial)
    {
        var before = tutorial.DueHints.ToList();
        visit.Stage.Run(.5f);
        visit.Shoot($"hints-left-{before.Count}");
        BattleTour.AnswerInterruption(visit);
        return before.Except(tutorial.DueHints).Single(hint => hint.Data.Asset != "").Data.Title;
    }
}
