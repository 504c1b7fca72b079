using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Trials;
using Vendral.Game.Data;
using Vendral.Game.Meta.Time;

namespace Vendral.Desktop.Tours;

/// <summary>A whole battle with the pointer alone, from the hub and back to it.</summary>
sealed class BattleTour : Tour
{
    /// <summary>Seconds between two looks at the field, and between two pictures.</summary>
    const float Attention = .5f;
    const float Interval = 6;

    const float TooLong = 600;

    public override Dictionary<string, Action<Visit>> Walks =>
        new()
        {
            ["battle"] = visit =>
            {
                visit.OpenHub();
                visit.EnterBattle();
                Fight(visit, "battle");
                Leave(visit, "battle-result");
                visit.Shoot("battle-won");
            },
        };

    /// <summary>Drags the cards where the stand-in player would put them, until the end screen comes.</summary>
    /// <param name="pictures">What the pictures on the way are called; null for none.</param>
    public static BattleResult Fight(Visit visit, string? pictures = null)
    {
        var (stage, battle) = (visit.Stage, visit.State.BattleState);
        var table = new CardTable(visit);
        var player = new StandInPlayer(CardTable.World, battle, Visit.Get<ITimeManager>());
        for (var time = 0f; !visit.IsAt(RoutKeys.Battle.endBattle); time += Attention)
        {
            if (time > TooLong)
                throw new TimeoutException($"The battle is not decided after {TooLong} s.");
            if (pictures != null && time % Interval == 0)
                visit.Shoot($"{pictures}-{time:000}");
            AnswerInterruption(visit);
            if (visit.IsAt(RoutKeys.Battle.main))
                table.PlayAs(player);
            stage.Run(Attention);
        }
        return battle.BattleInfo.Needed().BattleResult.Value;
    }

    /// <summary>Does what a hint asks, or takes the first of the offered bonuses.</summary>
    public static void AnswerInterruption(Visit visit)
    {
        var stage = visit.Stage;
        string[] answers =
        [
            "canvasRoot/fakeTarget",
            "canvasRoot/continueButton",
            "bonusContainer/btnSelect",
            "newEnemyAlert/nextButton",
        ];
        if (Array.Find(answers, answer => stage.Find(answer) != null) is not { } button)
            return;
        stage.Run(.6f);
        stage.Click(button);
        stage.Run(.2f);
    }

    /// <summary>Lets the end screen count the rewards, and returns to the hub.</summary>
    public static void Leave(Visit visit, string picture)
    {
        visit.Stage.Run(5);
        visit.Shoot(picture);
        visit.Stage.Click("continueButton");
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        visit.Stage.Run(2);
    }
}
