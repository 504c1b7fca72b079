using Vendral.GameCore.Core;

namespace Vendral.Game.App;

// The battle passes.
public sealed partial class GameAdapter
{
    public BattlePassRewardType CanTakeBattlePassReward(int battlePassId, BattlePassLevelInfo levelInfo) =>
        throw Missing();

    public void TakeBattlePassReward(int battlePassId, BattlePassRewardInfo rewardInfo) => throw Missing();

    public void PurchaseBattlePass(int battlePassId, Block? onSuccess, FailBlock? onFail) => throw Missing();

    public void StartBattlePassBattle(int battlePassId) => throw Missing();
}
