using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Quests;
using Vendral.Game.State;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI;

namespace Vendral.Game.UI.Battle.End;

/// <summary>
/// The bill below the end screen. After a win it tells which boss is beaten, and after that of a whole act where the show
/// goes on; after a defeat, what it has done for a quest.
/// </summary>
public sealed class Finale : Component
{
    const float PopTime = .5f;

    readonly Fade board = null!;
    readonly Label headline = null!;
    readonly Label line = null!;

    public void Show(BattleState state, bool isWin, bool isActOver)
    {
        // the last battle's may still hang there
        (headline.Node.Active, line.Node.Active) = (false, false);
        if (isWin)
            TellWin(state, isActOver);
        else
            TellQuest();
        board.Node.Active = headline.Node.Active || line.Node.Active;
        board.PopIn(PopTime, CurtainCall.EntranceTime);
    }

    void TellWin(BattleState state, bool isActOver)
    {
        var battle = state.BattleInfo.Needed();
        // who wins early may not have met him
        if (battle.WaveData.Steps.Take(battle.CurrentStep + 1).Any(IsOfBoss))
            Tell(headline, "END_BOSS", NameBoss(state));
        if (isActOver)
            TellNext(battle.CurrentLocation);
    }

    /// <summary>Of those that the battle brought further, the one that is nearest to its reward.</summary>
    void TellQuest()
    {
        var furthered = DI.Need<QuestsManager>().Furthered.Where(quest => quest.IsActiveQuest);
        if (furthered.MaxBy(quest => quest.Task.GetProgress) is not { } quest)
            return;
        Tell(headline, "END_QUEST");
        Tell(
            line,
            quest.IsAvailableTakeRewards ? "END_QUEST_DONE" : "END_QUEST_PROGRESS",
            quest.Task.GetDescription(),
            quest.Task.GetProgressText
        );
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
        Tell(line, isLast ? "END_LAST_ACT" : "END_ACT", $"{passed + 1}", VNGC.Localization.Get(next));
        Tween.Later(this, CurtainCall.EntranceTime, () => Feedback.Play(SfxKeys.legendary)).On(Loop.Real);
    }

    static void Tell(Label label, string key, params string[] data)
    {
        label.Node.Active = true;
        label.Localize(key, data: data);
    }
}
