using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI;

namespace Vendral.Game.UI.Battle.End;

/// <summary>Tells after a win which boss is beaten, and after that of a whole act where the show goes on.</summary>
public sealed class Finale : Component
{
    const float PopTime = .5f;

    readonly Fade board = null!;
    readonly Label boss = null!;
    readonly Label act = null!;

    public void Show(BattleState state, bool isActOver)
    {
        var battle = state.BattleInfo.Needed();
        // who wins early may not have met him
        var isBossBeaten = battle.WaveData.Steps.Take(battle.CurrentStep + 1).Any(IsOfBoss);
        (boss.Node.Active, act.Node.Active) = (isBossBeaten, isActOver);
        board.Node.Active = isBossBeaten || isActOver;
        if (isBossBeaten)
            boss.Localize("END_BOSS", data: NameBoss(state));
        if (isActOver)
            TellNext(battle.CurrentLocation);
        board.PopIn(PopTime, CurtainCall.EntranceTime);
    }

    static bool IsOfBoss(StepData step) => step is { Type: ClassType.Boss, Count: > 0 };

    static string NameBoss(BattleState state)
    {
        var words = state.CreateStepUnit(ClassType.Boss).Data.Needed().GetComponent<DescriptionComponent>();
        return VNGC.Localization.Get(words.Needed().TitleKey);
    }

    void TellNext(int passed)
    {
        var storyline = DI.Need<GameState>().ActivitiesState.Storyline;
        var next = LocationsViewConfig.Get(storyline.CurrentLocation.Data.ViewId).NameKey;
        var isLast = storyline.GetNextLocation() == passed;
        act.Localize(isLast ? "END_LAST_ACT" : "END_ACT", data: [$"{passed + 1}", VNGC.Localization.Get(next)]);
        Tween.Later(this, CurtainCall.EntranceTime, () => Feedback.Play(SfxKeys.legendary)).On(Loop.Real);
    }
}
