/*
 * Fills in the player's name, face and badge at the start, and again when UpdateView is called.
 * News of badges redraws the badge alone, through UpdateBadgeView, which a subclass can override
 * to hand ShowBadge another picture.
 */
using Vendral.Clans.Core;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Players;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Kit;

/// <summary>The player's own name, face and badge.</summary>
[SharesNames]
public class PlayerInfoController : Component
{
    readonly Label nickname = null!;
    readonly FaceView profileIcon = null!;

    /// <summary>In a game with badges, while he wears none.</summary>
    readonly Node? badgePlaceholderContainer;
    readonly Node badgeIconContainer = null!;
    readonly AddressableSpriteView badgeIconImage = null!;
    IBadgePictures? badges;

    protected static IPlayerProfile Profile => ClanCore.Current.ProfileCache.LocalPlayer;

    public void UpdateView()
    {
        nickname.Text = Profile.ShownNickname;
        profileIcon.Show(Profile.Icon);
        UpdateBadgeView();
    }

    protected virtual void UpdateBadgeView() => ShowBadge(PersonBlock.BadgeOf(Profile));

    protected void ShowBadge(AddressableSprite? picture)
    {
        badgeIconImage.SetSprite(picture);
        badgeIconContainer.Active = picture != null;
        // Without a badge module a missing picture leaves the placeholder off as well.
        badgePlaceholderContainer?.Active = picture == null && badges != null;
    }

    protected override void Started()
    {
        // Must be set before UpdateView, since ShowBadge reads it to decide on the placeholder.
        badges = ClanCore.Current.State.ClanModules.Get<IBadgePictures>();
        badges?.OnBadgesUpdated += UpdateBadgeView;
        UpdateView();
    }

    protected override void Destroyed() => badges?.OnBadgesUpdated -= UpdateBadgeView;
}
