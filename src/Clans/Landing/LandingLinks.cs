using Vendral.GameCore.UI.Fragments;

namespace Vendral.Clans.Landing;

/// <summary>The pages of other subjects to which the landing leads.</summary>
static class LandingLinks
{
    public static bool HasGlobalChat => false;

    public static void ShowGlobalChat() { }

    public static void ShowOwnProfile(this FragmentsSystem pages) => pages.ShowFragment(ClanFragmentKind.Player);

    public static void ShowOwnClan(this FragmentsSystem pages) => pages.ShowFragment(ClanFragmentKind.ClanInfo);

    public static void ShowOwnRequests(this FragmentsSystem pages) =>
        pages.ShowFragment(ClanFragmentKind.ClanJoinRequests);

    public static void ShowFounding(this FragmentsSystem pages) => pages.ShowFragment(ClanFragmentKind.ClanEdit);

    public static void ShowLocalClans(this FragmentsSystem pages) => pages.ShowFragment(ClanFragmentKind.ClanTop);

    public static void ShowLocalPlayers(this FragmentsSystem pages) => pages.ShowFragment(ClanFragmentKind.ClanTop);

    public static void ShowRecommendedClans(this FragmentsSystem pages) => pages.ShowFragment(ClanFragmentKind.ClanTop);
}
