using Vendral.Clans.Kit;
using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Clans.Badges;

/// <summary>Tells what a badge is for, or that the clan has just gained it.</summary>
public sealed class BadgeAlert(BadgesStorage storage, string badgeId, int badgeLevel, bool newAward = false) : Alert
{
    public override AlertKinds Kind => AlertKinds.Default | AlertKinds.Badge;

    public AddressableSprite? BadgeIcon => storage.BadgeDataContainer.GetLargeIcon(badgeId, badgeLevel);
    public string TitleKey => storage.BadgeDataContainer.GetTitleKey(badgeId);
    public string Description => storage.GetLocalizedDescription(badgeId, badgeLevel);
    public bool NewAward => newAward;
}

/// <summary>The player has just gained a level of a badge, and may wear it.</summary>
public sealed class NewPlayerBadgeAlert(PlayerBadgesStorage storage, string badgeId, int badgeLevel) : Alert
{
    public override AlertKinds Kind => AlertKinds.Default | AlertKinds.Badge;

    public PlayerBadgesStorage Storage => storage;
    public string BadgeId => badgeId;
    public int BadgeLevel => badgeLevel;
}

/// <summary>Reveals a badge, and cannot be closed before that is over.</summary>
public abstract class BadgeRevealController<T> : FadingAlertController<T>
    where T : Alert
{
    protected readonly Button confirmButton = null!;
    readonly BadgeAlertAnimator badgeAlertAnimator = null!;
    readonly Fade contentGroup = null!;
    readonly Label titleText = null!;
    readonly Label nameText = null!;
    readonly Label descriptionText = null!;

    protected void Reveal(string title, AddressableSprite? badge, string nameKey, string description)
    {
        badgeAlertAnimator.StartAnimation(badge, contentGroup);
        titleText.Localize(title);
        nameText.Localize(nameKey);
        descriptionText.Text = description;
    }

    protected override void ProcessClose()
    {
        if (!badgeAlertAnimator.IsAnimationsActive)
            Hide();
    }
}

public sealed class BadgeAlertController : BadgeRevealController<BadgeAlert>
{
    readonly Label buttonText = null!;

    protected override void UpdateView(BadgeAlert alert)
    {
        Reveal(
            alert.NewAward ? "CLANS_PLAYER_BADGES_NEW_REWARD" : "CLANS_BADGES_ABOUT_TITLE",
            alert.BadgeIcon,
            alert.TitleKey,
            alert.Description
        );
        buttonText.Localize(alert.NewAward ? "CLANS_BADGES_NEW_BADGE_BUTTON" : "UNDERSTANDABLY");
        confirmButton.Clicked += ProcessClose;
    }
}

public sealed class NewPlayerBadgeAlertController : BadgeRevealController<NewPlayerBadgeAlert>
{
    readonly Button laterButton = null!;
    readonly Label buttonText = null!;

    /// <summary>How others will see him with it.</summary>
    readonly PlayerInfoBadgeController infoController = null!;

    protected override void UpdateView(NewPlayerBadgeAlert alert)
    {
        var (storage, id, level) = (alert.Storage, alert.BadgeId, alert.BadgeLevel);
        Reveal(
            "CLANS_PLAYER_BADGES_NEW_REWARD",
            storage.BadgeDataContainer.GetLargeIcon(id, level),
            storage.BadgeDataContainer.GetTitleKey(id),
            storage.GetLocalizedDescription(id, level)
        );
        infoController.BadgeIcon = storage.BadgeDataContainer.GetSmallIcon(id, level);
        confirmButton.Clicked += () => Wear(alert).Forget();
        laterButton.Clicked += ProcessClose;
    }

    /// <summary>He may have become a patron since the badge came.</summary>
    protected override void ProcessShow()
    {
        buttonText.Localize(
            Alert?.Storage.CanSetActiveBadge == true ? "CLANS_BADGES_WEAR" : "CLANS_BADGES_WEAR_AS_PATRON"
        );
        base.ProcessShow();
    }

    /// <summary>Out of sight while the player buys the subscription, and back if he does not.</summary>
    async Task Wear(NewPlayerBadgeAlert alert)
    {
        if (!Showed)
            return;
        AsyncResult result;
        using (VNGC.Features.Alerts().HideAlertsInSight())
        {
            result = await alert.Storage.WearBadge(alert.BadgeId, alert.BadgeLevel);
            await Until(() => !VNGC.Features.Alerts().HasBlockers(alert.Kind));
        }
        if (result.Success)
            Hide();
    }
}

/// <summary>The player's plate with a badge that he may not wear yet.</summary>
public sealed class PlayerInfoBadgeController : PlayerInfoController
{
    public AddressableSprite? BadgeIcon { get; set; }

    protected override void UpdateBadgeView() => ShowBadge(BadgeIcon);
}
