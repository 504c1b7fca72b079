using Vendral.GameCore.Features.Referrals;

namespace Vendral.Clans.Core;

// The crystals for friends who came by the player's link.
public sealed partial class ClanCore
{
    const string InviteClaim = "invite";

    /// <summary>Also where the server has marked it taken, but its answer never came.</summary>
    public bool IsInviteRewardDue(RewardedItem item) =>
        !item.RewardTaken || State.Claims.IsOpen(new(InviteClaim, item.InstallationId));

    /// <summary>An answer without a reward is a failure.</summary>
    public async Task<AsyncResult<RewardTakeAnswer>> TakeInviteReward(RewardedItem item) =>
        IsInviteRewardDue(item) ? await ClaimInvite(item.InstallationId) : Failed<RewardTakeAnswer>(refused);

    void RepeatInviteClaims()
    {
        foreach (var note in State.Claims.Open(InviteClaim))
            ClaimInvite(note.Id).Forget();
    }

    Task<AsyncResult<RewardTakeAnswer>> ClaimInvite(string installationId)
    {
        if (features.Referrals() is not { } referrals)
            return ServerCommand.Refuse<RewardTakeAnswer>("Referals not available");
        return State.Claims.Claim(
            new(InviteClaim, installationId),
            Saves,
            () => referrals.TakeReward(PlayerId, installationId),
            answer =>
            {
                if (answer.RewardCount > 0)
                    Game.AddHardCurrency(referrals.CalculateReward(answer.RewardCount));
                return answer.RewardCount > 0;
            }
        );
    }
}
