using Vendral.GameCore.Core;

namespace Vendral.Game.App;

// The calendar of daily gifts.
public sealed partial class GameAdapter
{
    public bool CanTakeDailyLoginMainReward(int day) => throw Missing();

    public void TakeDailyLoginReward(DailyLoginRewardInfo rewardInfo) => throw Missing();
}
