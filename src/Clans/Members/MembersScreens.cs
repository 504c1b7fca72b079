using Vendral.Clans.Wire;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.Clans.Members;

sealed class MembersScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Fragment<ClanInfoFragment>(
            ClanFragmentKind.ClanInfo,
            "ui/clans/members/ClanInfo",
            opensByKind: _ => false
        );
        tables.Fragment<ProfileFragment>(ClanFragmentKind.Player, "ui/clans/members/Profile", opensByKind: _ => false);
        tables.Fragment<ClanEditFragment>(ClanFragmentKind.ClanEdit, "ui/clans/members/ClanEdit");
        tables.Fragment<ClanJoinRequestsFragment>(ClanFragmentKind.ClanJoinRequests, "ui/clans/members/JoinRequests");
    }
}

public static class MembersOpenings
{
    extension(FragmentsSystem pages)
    {
        public bool ShowClanInfo(Clan clan, InfoType tab = InfoType.Info, FragmentOptions? options = null) =>
            pages.Show<ClanInfoFragment>(options, page => page.Inject(clan, tab));

        /// <summary>For a player who is no member it founds a clan.</summary>
        public bool ShowClanEdit(Block? onCreateOrUpdate = null, Block? onDelete = null) =>
            pages.Show<ClanEditFragment>(null, page => page.Inject(onCreateOrUpdate, onDelete));

        /// <param name="user">Without it the clan's record of him, if it has one.</param>
        /// <param name="clan">As whose member he is shown.</param>
        public bool ShowPlayerInfo(string playerId, ClanUser? user = null, Clan? clan = null) =>
            pages.Show<ProfileFragment>(null, page => page.Inject(playerId, user, clan));

        public bool ShowJoinRequests() => pages.ShowFragment(ClanFragmentKind.ClanJoinRequests);
    }
}
