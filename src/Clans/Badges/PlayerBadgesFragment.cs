using Vendral.Clans.Kit;
using Vendral.Clans.Landing;
using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.Clans.Badges;

/// <summary>The player's badges: he picks the one that he wears, sees what he can still earn, and buys some.</summary>
public sealed class PlayerBadgesFragment : ClanFragment
{
    readonly BadgeTabSwitcher tabSwitcher = null!;
    readonly BadgePageController badgePage = null!;
    readonly Label wornText = null!;
    readonly Button subscribeButton = null!;
    BadgeTab shownTab;

    public override ClanFragmentKind Kind => ClanFragmentKind.PlayerBadges;

    static PlayerBadgesStorage Storage => Core.State.PlayerBadgesStorage.Needed();

    protected override void Started()
    {
        base.Started();
        tabSwitcher.Reset(shownTab);
        tabSwitcher.Changed += OnTabChanged;
        subscribeButton.Clicked += () => Core.Game.PurchaseSubscription(Storage.UpdateBadges, null);
        badgePage.OnBadgeClicked += OnBadgeClicked;
        badgePage.OnBuyButtonClicked += view => Storage.BuyBadge(view.Shown.Badge.Id).Forget();
        var storage = Storage;
        storage.OnBadgesUpdate += UpdateBadges;
        Token.Register(() => storage.OnBadgesUpdate -= UpdateBadges);
        UpdateBadges();
    }

    void OnTabChanged(BadgeTab tab)
    {
        if (tab == BadgeTab.Buy && !Storage.CanSetActiveBadge)
        {
            tabSwitcher.Reset(shownTab);
            VNGC.Features.Alerts()
                .AddAlert(
                    AlertsBuilder.BadgesProAlert(() => Core.Game.PurchaseSubscription(Storage.UpdateBadges, null))
                );
            return;
        }
        shownTab = tab;
        UpdateBadges();
        scroll?.GoTo(new(0, 1), 0);
    }

    void UpdateBadges()
    {
        var (storage, worn) = (Storage, Storage.ActiveBadge);
        tabSwitcher.UpdateView(Core.Params.PlayerBadges.StoreEnabled, storage.CanSetActiveBadge);
        subscribeButton.Node.Active = !storage.CanSetActiveBadge;
        wornText.Localize(worn?.Id is { } id ? storage.BadgeDataContainer.GetTitleKey(id) : "CLANS_BADGES_NONE_WORN");
        var badges = (
            from badge in storage.GameBadges
            select (Badge: badge, Owned: storage.FindBadgeById(badge.Id))
        ).ToList();
        badgePage.Show(
            storage,
            shownTab switch
            {
                BadgeTab.Get => ToGain(BadgeType.Achievable),
                BadgeTab.Buy => ToGain(BadgeType.Purchasable),
                _ => [],
            },
            [.. badges.Where(pair => Fits(pair.Badge)).SelectMany(pair => ShownBadge.Gained(pair.Badge, pair.Owned))],
            shownTab == BadgeTab.Buy ? "CLANS_BADGES_FOR_SALE" : "CLANS_BADGES_TO_EARN",
            "CLANS_BADGES_NONE",
            worn
        );

        bool Fits(IGameBadgeConfiguration badge) =>
            shownTab == BadgeTab.Badges || badge.BadgeType == BadgeType.Purchasable == (shownTab == BadgeTab.Buy);

        List<ShownBadge> ToGain(BadgeType type) =>
            [
                .. badges
                    .Where(pair => pair.Badge.BadgeType == type)
                    .SelectMany(pair =>
                        ShownBadge.ToGain(pair.Badge, pair.Owned, pair.Owned?.CurrentProgressValue ?? 0)
                    ),
            ];
    }

    void OnBadgeClicked(BadgeController view)
    {
        if (!view.Shown.IsGained)
            return;
        var (id, level) = (view.Shown.Badge.Id, view.Shown.Level);
        if (shownTab != BadgeTab.Badges)
            view.ShowAlert();
        else if (Storage.ActiveBadge != new ActiveBadge(id, level))
            Storage.WearBadge(id, level).Forget();
        else if (!Input.IsSecondClick)
            Storage.SetActiveBadge(null);
    }
}

public enum BadgeTab
{
    Badges,
    Get,
    Buy,
}

public sealed class BadgeTabSwitcher : ToggleSwitch<BadgeTab>
{
    readonly Toggle badgesTabToggle = null!;
    readonly Toggle getTabToggle = null!;
    readonly Toggle buyTabToggle = null!;

    /// <summary>Who is no subscriber is only told why.</summary>
    readonly Node buyTabLock = null!;

    protected override IEnumerable<(BadgeTab, Toggle)> Toggles =>
        [(BadgeTab.Badges, badgesTabToggle), (BadgeTab.Get, getTabToggle), (BadgeTab.Buy, buyTabToggle)];

    public void UpdateView(bool hasStore, bool isSubscriber) =>
        (buyTabToggle.Node.Active, buyTabLock.Active) = (hasStore, !isSubscriber);
}

/// <summary>On the landing, over the badge that the player wears.</summary>
public sealed class PlayerBadgesButton : LandingPiece
{
    protected override void Created()
    {
        Node.Active = Core.State.PlayerBadgesStorage != null;
        Node.Need<Button>().Clicked += () => FragmentsSystem.Show<PlayerBadgesFragment>();
    }
}
