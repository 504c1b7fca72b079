using Vendral.Clans.Core;
using Vendral.Clans.Members;
using Vendral.GameCore;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.Players;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Lists;

namespace Vendral.Clans.Badges;

/// <summary>The badges of any player, side by side.</summary>
public sealed class PlayerBadgeScroller : Component
{
    /// <summary>Of a badge that the strip shows only in part.</summary>
    const float UnfocusedItemOpacity = .5f;

    readonly Node badgesRoot = null!;
    readonly Node badgeElement = null!;

    /// <summary>Empty places for who has no badge.</summary>
    readonly Node placeholders = null!;

    public event Block<BadgeController>? OnBadgeClicked;

    /// <summary>The strip was pulled, and has come to rest with this one in front.</summary>
    public event Block<BadgeController>? OnBadgeSelected;

    public int BadgeCount { get; private set; }

    /// <param name="marked">The one that he wears, or picks.</param>
    public void UpdateBadges(PlayerBadgesStorage storage, IPlayerProfile profile, ActiveBadge? marked)
    {
        var badges = (
            from owned in profile.UnlockedBadges ?? []
            let badge = storage.FindGameBadgeById(owned.Id)
            where badge != null
            from shown in ShownBadge.Gained(badge, owned)
            select shown
        ).ToList();
        BadgeCount = badges.Count;
        placeholders.Active = BadgeCount == 0;
        badgesRoot.Fill(
            badges,
            badgeElement,
            (row, shown) =>
            {
                var view = row.Need<BadgeController>();
                view.SetData(storage, shown, marked == new ActiveBadge(shown.Badge.Id, shown.Level));
                view.Clicked += () => OnBadgeClicked.SafeInvoke(view);
            }
        );
    }

    protected override void Created() =>
        Node.Need<ScrollPaginator>().OnPageSelected += page =>
        {
            if (page < BadgeCount)
                OnBadgeSelected.SafeInvoke(badgesRoot.Children[page].Need<BadgeController>());
        };

    protected override void LateUpdate()
    {
        var (low, high) = (Node.WorldRect.Low.X - 1, Node.WorldRect.High.X + 1);
        foreach (var row in badgesRoot.Children)
            row.Need<Fade>().Alpha =
                row.WorldRect.Low.X >= low && row.WorldRect.High.X <= high ? 1 : UnfocusedItemOpacity;
    }
}

/// <summary>The line of badges in a profile. The player's own leads to their page.</summary>
public sealed class ProfileBadgesController : Component, IProfileBlock
{
    readonly PlayerBadgeScroller scroller = null!;
    readonly Label titleText = null!;
    readonly Button badgesFragmentButton = null!;
    FragmentsSystem? fragmentsSystem;

    public void Show(IPlayerProfile profile, FragmentsSystem pages)
    {
        var storage = VNGC.Features.Clans()?.Core.State.PlayerBadgesStorage;
        Node.Active = storage != null;
        if (storage == null)
            return;
        fragmentsSystem = pages;
        scroller.UpdateBadges(storage, profile, profile.ActiveBadge);
        badgesFragmentButton.Node.Active = profile.IsLocal;
        badgesFragmentButton
            .Node.Below<Label>(inactive: true)
            .Single()
            .Localize(scroller.BadgeCount > 0 ? "CLANS_PLAYER_BADGES_TITLE_HAS_ANY" : "CLANS_PLAYER_BADGES_TITLE");
        titleText.Text =
            scroller.BadgeCount == 0
                ? VNGC.Localization.Get("CLANS_PROFILE_BADGES_NONE")
                : VNGC.Localization.Get("CLANS_PROFILE_BADGES_PLURAL", (long)scroller.BadgeCount);
    }

    protected override void Created()
    {
        scroller.OnBadgeClicked += view => view.ShowAlert();
        badgesFragmentButton.Clicked += () => fragmentsSystem?.Show<PlayerBadgesFragment>();
    }
}

/// <summary>Picks the badge that the player wears while he changes his profile.</summary>
public sealed class PlayerEditBadgeController : Component, IProfileEditBlock
{
    readonly PlayerBadgeScroller scroller = null!;

    readonly Label hintText = null!;
    IPlayerProfile? profile;
    ActiveBadge? picked;
    ActiveBadge? before;

    public event Block? Changed;

    public bool IsPresent => Storage != null && scroller.BadgeCount > 0;
    public bool HasChange => Storage is { CanSetActiveBadge: true } storage && picked != storage.ActiveBadge;

    static PlayerBadgesStorage? Storage => VNGC.Features.Clans()?.Core.State.PlayerBadgesStorage;

    public void Initiate(IPlayerProfile player)
    {
        (profile, picked) = (player, Storage?.ActiveBadge);
        scroller.OnBadgeSelected += view => Pick(BadgeOf(view));
        scroller.OnBadgeClicked += view =>
        {
            if (BadgeOf(view) != picked)
                Pick(BadgeOf(view));
            else if (!Input.IsSecondClick)
                Pick(null);
        };
        UpdateView();

        static ActiveBadge BadgeOf(BadgeController view) => new(view.Shown.Badge.Id, view.Shown.Level);
    }

    public void Apply()
    {
        before = Storage?.ActiveBadge;
        Wear(picked);
    }

    public void Revert() => Wear(before);

    static void Wear(ActiveBadge? badge) => Storage?.SetActiveBadge(badge?.Id, badge?.Level ?? 0);

    void Pick(ActiveBadge? badge)
    {
        if (Storage is not { CanSetActiveBadge: true })
            return;
        picked = badge;
        UpdateView();
        Changed.SafeInvoke();
    }

    void UpdateView()
    {
        if (Storage is not { } storage)
            return;
        scroller.UpdateBadges(storage, profile.Needed(), picked);
        hintText.Localize(storage.CanSetActiveBadge ? "CLANS_BADGES_PICK" : "CLANS_PLAYER_BADGES_PRO_ALERT_MESSAGE");
    }
}
