/*
 * Stands for the invitations page while the game has a referrals module, and counts the invited
 * friends whose reward is due. Each check for updates loads the list in the background and redraws
 * the mark afterwards; until then a missing list counts as 0.
 */
using Vendral.Clans.Landing;
using Vendral.GameCore;
using Vendral.GameCore.Features.Referrals;

namespace Vendral.Clans.Invites;

/// <summary>Leads to the invitations, and counts the friends whose reward waits there.</summary>
public sealed class FriendsCard : BaseCard
{
    RewardInformation? friends;

    protected override bool IsOffered => VNGC.Features.Referrals() != null;
    protected override int Count => friends?.RewardedItems.Count(Core.IsInviteRewardDue) ?? 0;

    public override void CheckForUpdates()
    {
        base.CheckForUpdates();
        if (VNGC.Features.Referrals() is { } referrals)
            Load(referrals).Forget();
    }

    protected override void OnClick() => FragmentsSystem.ShowInvites();

    async Task Load(IReferralsModule referrals)
    {
        friends = (await referrals.LoadRewardInformation(Core.Game.PlayerId)).Result;
        // The card may have been taken away during the wait.
        if (!Gone)
            Mark?.Show(Count);
    }
}
