using Vendral.Game.State;
using Vendral.Game.UI.Shared;

namespace Vendral.Game.UI.Tutorial;

/// <summary>
/// Chooses among the hints that are still to come. Unlike steps they keep no order: each waits until the screen has its
/// subject, and a battle has one lesson. Only the first one after the tutorial has two, well apart: what moves on its
/// screen is all new.
/// </summary>
sealed class TutorialHints(GameState state, Func<TutorialStepInfo, bool> isTriggered)
{
    /// <summary>Seconds of the battle: before its first hint, between two, and between two looks for a subject.</summary>
    const float FirstAfter = 5;
    const float NextAfter = 15;
    const float LookEvery = .25f;

    int leftInBattle;
    float untilLook;

    public void BeginBattle() =>
        (leftInBattle, untilLook) = (state.ActivitiesState.Storyline.BattleCount == 1 ? 2 : 1, FirstAfter);

    /// <summary>For each frame in which the battle runs and a hint could be shown.</summary>
    public (TutorialStepInfo Hint, UIButton Target)? Tick(ITutorialTarget screen)
    {
        if (leftInBattle == 0 || (untilLook -= Loop.Scaled.Delta) > 0)
            return null;
        untilLook = LookEvery;
        foreach (var hint in state.TutorialState.DueHints)
            if (
                isTriggered(hint)
                && hint.Data.Count <= state.ActivitiesState.Storyline.BattleCount
                && screen.GetTriggerTarget(hint.Data.Event) is { } target
            )
                return (hint, target);
        return null;
    }

    public void Complete(TutorialStepInfo hint)
    {
        state.TutorialState.CompleteHint(hint);
        (leftInBattle, untilLook) = (leftInBattle - 1, NextAfter);
    }
}
