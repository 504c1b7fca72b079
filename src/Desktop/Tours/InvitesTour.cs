/*
 * Plays the invitations from both sides: first a player whom nobody has followed and whose first
 * request fails, then, after he has joined a clan and time has passed, the reward for a friend.
 * Step clicks a path and takes a picture if it is given a name.
 */
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tours;

/// <summary>A player hands his link on, and takes the crystals for a friend who came.</summary>
sealed class InvitesTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks => new() { ["clans-invites"] = Invite };

    static void Invite(Visit visit)
    {
        visit.OpenHub();
        ClansTour.Enter(visit);
        // Only "referral" is made to fail, and only after the clans have opened. Mend has to come
        // before the repeat button, or the repeat would fail as well.
        visit.Server.Fail(ServerFault.Nonsense, "referral");
        Step(visit, "friendsCard");
        visit.Server.Mend();
        Step(visit, "repeatButton");
        Step(visit, "linkCodeButton", "clans-invites-nobody");
        MembersTour.Back(visit);
        MembersTour.Back(visit);

        visit.JoinClan();
        visit.Pass(TimeSpan.FromHours(37));
        HubTour.DismissPopups(visit);
        ClansTour.Enter(visit);
        visit.Shoot("clans-invites-card");
        Step(visit, "friendsCard");
        Step(visit, "clanCodeButton");
        Step(visit, "takeButton");
        visit.Stage.Run(.5f);
        visit.Shoot("clans-invites");
        MembersTour.Back(visit);
        visit.Shoot("clans-invites-card-after");

        Step(visit, "clanTab", "clans-invites-button");
        Step(visit, "inviteButton", "clans-invites-again");
    }
}
