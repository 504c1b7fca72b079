using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.GameCore.Features.Referrals;

/// <summary>The client of the referral server. It keeps the link for good, and the list of friends for a while.</summary>
public sealed class ReferralsModule(ReferralsParameters settings, ISessionInfoProvider sessionInfo)
    : ReferralsModuleBase(settings)
{
    const string NoPlayer = "Incorrect PlayerId";

    readonly ConnectionBehaviour connection = new(sessionInfo);
    RewardInformation? rewardInformation;
    long rewardInfoLoadTime;

    public override async Task<AsyncResult<string>> LoadLink(string? playerId)
    {
        if (string.IsNullOrEmpty(playerId))
            return new(-1, NoPlayer);
        if (HasConnectionLink)
            return new(ConnectionLink);
        var answer = await connection.GetLink(playerId);
        if (answer.Success)
            ConnectionLink = answer.Result;
        return answer;
    }

    public override async Task<AsyncResult<RewardInformation>> LoadRewardInformation(string? playerId)
    {
        if (string.IsNullOrEmpty(playerId))
            return new(-1, NoPlayer);
        if (rewardInformation != null && Math.Abs(TimeModule.ActualTime - rewardInfoLoadTime) < Settings.ReloadPeriod)
            return new(rewardInformation);
        var answer = await connection.GetRewardList(playerId);
        if (answer.Success)
            (rewardInformation, rewardInfoLoadTime) = (answer.Result, TimeModule.ActualTime);
        return answer;
    }

    public override async Task<AsyncResult<RewardTakeAnswer>> TakeReward(string? playerId, string? installationId)
    {
        if (string.IsNullOrEmpty(playerId) || string.IsNullOrEmpty(installationId))
            return new(-1, "Incorrect incoming data");
        var answer = await connection.TakeReward(playerId, installationId);
        if (!answer.Success)
            return answer;
        rewardInformation?.Validate(answer.Result);
        CountFriend();
        return answer;
    }
}
