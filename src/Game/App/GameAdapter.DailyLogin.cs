/*
 * The granter both judges and pays the calendar's gifts, which are described by the text in
 * AdditionalInfo.
 */
using System.Text.Json.Nodes;
using Vendral.Game.Meta.Rewards;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.DailyLogin;

namespace Vendral.Game.App;

// The calendar of daily gifts.
public sealed partial class GameAdapter
{
    /// <summary>
    /// False as well when the feature, the day or its main reward is missing.
    /// </summary>
    public bool CanTakeDailyLoginMainReward(int day) =>
        VNGC.Features.DailyLogin()?.FindDay(day)?.MainReward is { } main && granter.Value.CanGrant(main.AdditionalInfo);

    public void TakeDailyLoginReward(DailyLoginRewardInfo rewardInfo) =>
        granter.Value.Grant(RewardCause.Calendar, JsonNode.Parse(rewardInfo.AdditionalInfo).Needed());
}
