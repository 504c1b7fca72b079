/*
 * Passes are looked up by id in the live events. The framework asks first which reward a level can
 * give, then hands the chosen one back to be paid by the granter. Buying a pass goes through the
 * shopping manager, and its result through the callbacks.
 */
using System.Text.Json.Nodes;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Seasonal;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.BattlePass;

namespace Vendral.Game.App;

// The battle passes.
public sealed partial class GameAdapter
{
    static Passes Passes => DI.Need<LiveEvents>().Passes;

    public BattlePassRewardType CanTakeBattlePassReward(int battlePassId, BattlePassLevelInfo levelInfo)
    {
        // Levels count from 1: level 1 is the stage at index 0, and a level outside the list gives
        // null, which ends as NoneOrTaken below.
        var stage = Passes.Get(battlePassId).GetStagesList().ElementAtOrDefault(levelInfo.Level - 1);
        if (stage?.RewardsOf(levelInfo.IsPaid)?.BaseReward is not { } main)
            return BattlePassRewardType.NoneOrTaken;
        // The alternative is offered when the granter cannot give the base reward.
        return granter.Value.CanGrant(main.AdditionalInfo)
            ? BattlePassRewardType.Base
            : BattlePassRewardType.Alternative;
    }

    public void TakeBattlePassReward(int battlePassId, BattlePassRewardInfo rewardInfo) =>
        granter.Value.Grant(RewardCause.Pass, JsonNode.Parse(rewardInfo.AdditionalInfo).Needed());

    public void PurchaseBattlePass(int battlePassId, Block? onSuccess, FailBlock? onFail)
    {
        // Without a network or a shop item no purchase is begun, and onFail is called without a
        // message.
        if (Network.IsReachable && VNGC.Features.Need<BattlePassFeature>().GetShopItem(battlePassId) is { } item)
            shoppingManager
                .PurchaseShopItem(item, new("bp"), additionalInfo: $"{Passes.Get(battlePassId).GetSecondsToEnd()}")
                .ReportTo(_ => onSuccess.SafeInvoke(), onFail);
        else
            onFail.SafeInvoke();
    }

    public void StartBattlePassBattle(int battlePassId) => Passes.StartBattle(battlePassId).Forget();
}
