/*
 * Ties the invitations page to its template and lets other screens open it; both sides must use
 * the same fragment kind.
 */
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.Clans.Invites;

sealed class InvitesScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables) =>
        tables.Fragment<InvitesFragment>(ClanFragmentKind.Invites, "ui/clans/invites/Invites");
}

public static class InvitesOpenings
{
    public static bool ShowInvites(this FragmentsSystem pages) => pages.ShowFragment(ClanFragmentKind.Invites);
}
