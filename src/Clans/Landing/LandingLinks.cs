/*
 * Opens pages of other subjects for the landing, so that a button needs to know neither which
 * arguments a page takes nor where they come from. The extension methods open their page in the
 * FragmentsSystem they are called on, and those for the player's own profile and clan read him
 * from ClanCore.Current at that moment. The global chat goes through ClanCore instead, and
 * HasGlobalChat tells beforehand whether there is one.
 */
using Vendral.Clans.Chat.Global;
using Vendral.Clans.Core;
using Vendral.Clans.Members;
using Vendral.Clans.Tops;
using Vendral.Clans.Wire;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.Clans.Landing;

/// <summary>The pages of other subjects to which the landing leads.</summary>
static class LandingLinks
{
    public static bool HasGlobalChat => ClanCore.Current.State.GlobalChat != null;

    public static void ShowGlobalChat() => ClanCore.Current.ShowGlobalChat();

    public static void ShowOwnProfile(this FragmentsSystem pages)
    {
        var core = ClanCore.Current;
        // The user data goes along only with a clan: where ClanWhere finds none, the page gets the
        // player's id and two nulls.
        var clan = core.ClanWhere(ClanRole.Member);
        pages.ShowPlayerInfo(core.Game.PlayerId, clan == null ? null : core.State.User, clan);
    }

    public static void ShowOwnClan(this FragmentsSystem pages)
    {
        if (ClanCore.Current.State.Clan is { } clan)
            pages.ShowClanInfo(clan);
    }

    public static void ShowOwnRequests(this FragmentsSystem pages) => pages.ShowJoinRequests();

    public static void ShowFounding(this FragmentsSystem pages) => pages.ShowClanEdit();

    public static void ShowLocalClans(this FragmentsSystem pages) =>
        pages.ShowClanTop(TopTargetType.Clans, TopType.Local);

    public static void ShowLocalPlayers(this FragmentsSystem pages) =>
        pages.ShowClanTop(TopTargetType.Players, TopType.Local);

    public static void ShowRecommendedClans(this FragmentsSystem pages) =>
        pages.ShowClanTop(TopTargetType.Clans, TopType.Recommendations);
}
