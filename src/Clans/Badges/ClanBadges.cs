using Vendral.Clans.Core;
using Vendral.Clans.Members;
using Vendral.Clans.Wire;
using Vendral.GameCore.UI.Lists;

namespace Vendral.Clans.Badges;

/// <summary>What a clan has earned, and what it still can.</summary>
public sealed class ClanBadgesTab : ClanInfoTab
{
    readonly BadgePageController badgePage = null!;

    public override InfoType Type => InfoType.Badges;
    public override string TitleKey => "CLANS_TAB_BADGES";

    static ClanBadgesStorage? Storage => ClanCore.Current.State.ClanBadgesStorage;

    public override bool IsOffered(Clan clan) => Storage != null;

    public override void Show(Clan clan)
    {
        var badges = (
            from badge in Storage.Needed().GameBadges
            select (Badge: badge, Owned: clan.Badges.LastOrDefault(owned => owned.Id == badge.Id))
        ).ToList();
        badgePage.Show(
            Storage.Needed(),
            [
                .. badges
                    .Where(pair => pair.Badge.BadgeType == BadgeType.Achievable)
                    .SelectMany(pair => ShownBadge.ToGain(pair.Badge, pair.Owned, progress: null)),
            ],
            [.. badges.SelectMany(pair => ShownBadge.Gained(pair.Badge, pair.Owned))],
            "CLANS_BADGES_TO_EARN",
            "CLANS_BADGES_NONE"
        );
    }

    protected override void Created() =>
        badgePage.OnBadgeClicked += view =>
        {
            if (view.Shown.IsGained)
                view.ShowAlert();
        };
}

/// <summary>The badges on the plate of a clan's page.</summary>
public sealed class ClanInfoBadgesController : Component
{
    readonly Node badgesRoot = null!;
    readonly Node infoBadgeElement = null!;
    readonly Node noBadgesText = null!;

    /// <summary>In the player's own clan it leads to all that there are.</summary>
    readonly Button badgesFragmentButton = null!;

    public event Block? OnBadgesButtonClicked;

    public void SetData(Clan clan)
    {
        if (ClanCore.Current.State.ClanBadgesStorage is not { } storage)
        {
            Node.Active = false;
            return;
        }
        var shown = (
            from badge in storage.GameBadges
            from level in ShownBadge.Gained(badge, clan.Badges.LastOrDefault(owned => owned.Id == badge.Id))
            select level
        ).ToList();
        var isOwn = ClanCore.Current.State.IsUserClan(clan);
        Node.Active = isOwn || shown.Count > 0;
        badgesFragmentButton.Node.Active = isOwn;
        noBadgesText.Active = shown.Count == 0;
        badgesRoot.Fill(
            shown,
            infoBadgeElement,
            (row, level) =>
            {
                var view = row.Need<BadgeController>();
                view.SetData(storage, level);
                view.Clicked += view.ShowAlert;
            }
        );
    }

    protected override void Created() => badgesFragmentButton.Clicked += () => OnBadgesButtonClicked.SafeInvoke();
}
