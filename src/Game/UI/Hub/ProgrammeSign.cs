using R3;
using Vendral.Game.Meta;
using Vendral.Game.Seasonal;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.Quests;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Hub;

/// <summary>Leads to the quest blocks, and counts the quests and chests that can be taken there.</summary>
public sealed class ProgrammeSign : HangingSign, IHubEntry, ICountable
{
    QuestsFeature? quests;

    public bool IsPresent => quests is { QuestsBlocks.Count: > 0 };

    public void Init(IRouter router, CompositeDisposable disp)
    {
        if ((quests = VNGC.Features.Quests()) == null)
            return;
        caption.Localize("PROGRAMME_TITLE");
        var changed = Observable.Merge(
            quests.OnQuestRewardTaken.AsUnitObservable(),
            quests.OnChestRewardTaken.AsUnitObservable(),
            quests.OnBlockReset.AsUnitObservable(),
            quests.OnCheckTimerUpdated.AsUnitObservable()
        );
        Init(disp, this, changed);
        OnClick.Subscribe(EventRoutes.OpenProgramme).AddTo(disp);
    }

    public int GetCount() =>
        quests?.QuestsBlocks.Sum(block =>
            block.RewardsCount + (quests.CanTakeChestReward(block.QuestBlockChest) ? 1 : 0)
        )
        ?? 0;
}
