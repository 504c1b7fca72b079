using Vendral.Game.State;
using Vendral.Game.UI.Shared;

namespace Vendral.Game.UI.Tutorial;

/// <summary>
/// Chooses among the hints that are still to come. Unlike steps they keep no order: each waits until the screen has its
/// subject, and a battle has one lesson at most, beside the urgent ones.
/// </summary>
sealed class TutorialHints(GameState state, Func<TutorialStepInfo, bool> isTriggered)
{
    /// <summary>Seconds of the battle: before its hint, before one that gave way comes again, and between two looks for a subject.</summary>
    const float FirstAfter = 5;
    const float AgainAfter = 20;
    const float LookEvery = .25f;

    float untilLook;

    public bool IsLookDue => untilLook <= 0 && state.TutorialState.DueHints.Count > 0;

    public void BeginBattle() => (state.TutorialState.HasTaught, untilLook) = (false, FirstAfter);

    /// <summary>The player has his hands full, and a fight that stops at every card would be no fight.</summary>
    public void Wait() => untilLook = AgainAfter;

    /// <summary>For each frame in which the battle's own screen is on top.</summary>
    public void Tick() => untilLook -= Loop.Scaled.Delta;

    /// <summary>The hint whose subject is there to be seen.</summary>
    public (TutorialStepInfo Hint, UIButton Target)? Look(ITutorialTarget screen)
    {
        untilLook = LookEvery;
        var battles = state.ActivitiesState.Storyline.BattleCount;
        foreach (var hint in state.TutorialState.DueHints)
            if (
                hint.Data.Asset != ""
                && (hint.Data.Urgent || !state.TutorialState.HasTaught)
                && isTriggered(hint)
                && hint.Data.IsFor(battles)
                && screen.GetTriggerTarget(hint.Data.Event) is { } target
            )
                return (hint, target);
        return null;
    }
}
