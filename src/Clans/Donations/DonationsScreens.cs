using Vendral.Clans.Chat;
using Vendral.Clans.Core;
using Vendral.Clans.Wire;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.Clans.Donations;

sealed class DonationsScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Message<ResourceRequestMessage>(
            ClanChatFeedItemType.ResourceRequest,
            "ui/clans/donations/RequestMessage",
            _ => ClanCore.Current.State.Warehouse != null
        );
        tables.Fragment<ResourceRequestFragment>(ClanFragmentKind.ResourceRequest, "ui/clans/donations/Request");
        tables.Fragment<ResourceTakeFragment>(ClanFragmentKind.ResourceTake, "ui/clans/donations/Take");
    }
}

public static class DonationsOpenings
{
    extension(FragmentsSystem pages)
    {
        public bool ShowResourceRequests() => pages.ShowFragment(ClanFragmentKind.ResourceRequest);

        public bool ShowResourceTake() => pages.ShowFragment(ClanFragmentKind.ResourceTake);
    }
}
