using Vendral.Clans.Badges;
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.Referrals;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Members;

/// <summary>The plate of a clan's page, with the buttons that suit the player.</summary>
public sealed class ClanInfoControllerLandscape : Component
{
    readonly EmblemView iconView = null!;
    readonly Label clanNameText = null!;
    readonly Label inviteCodeText = null!;
    readonly Label worldPlaceText = null!;
    readonly Label clanDescText = null!;
    readonly Node noDescText = null!;
    readonly Node privacyMarker = null!;
    readonly ClanInfoBadgesController clanBadges = null!;
    readonly Node inClanButtonsContainer = null!;
    readonly Button editButton = null!;
    readonly Button inviteButton = null!;
    readonly Button exitButton = null!;
    readonly JoinButtonController joinButtonController = null!;
    readonly Button joinCancelButton = null!;
    readonly EngagedButtonController engagedButton = null!;

    public ClanInfoBadgesController ClanBadges => clanBadges;
    public Button EditButton => editButton;
    public Button InviteButton => inviteButton;
    public Button ExitButton => exitButton;
    public JoinButtonController JoinButtonController => joinButtonController;
    public Button JoinCancelButton => joinCancelButton;

    public void Show(Clan clan)
    {
        iconView.Show(clan.Icon);
        clanNameText.Text = OnOneLine(clan.Title, ValidateHelper.ClanNameMaxLength);
        inviteCodeText.Text = ValidateHelper.FormatClanTag(clan.Tag);
        worldPlaceText.Text = ValidateHelper.PlaceToString(clan.WorldPlace);
        clanDescText.Text = OnOneLine(clan.Description, ValidateHelper.ClanDescMaxLength);
        noDescText.Active = string.IsNullOrWhiteSpace(clan.Description);
        privacyMarker.Active = !clan.IsPublic;
        clanBadges.SetData(clan);
        UpdateControlButtons(clan);
    }

    /// <summary>A server may send more than a player can type.</summary>
    static string OnOneLine(string text, int most) => Field.Cut(text, most).ReplaceLineEndings(" ");

    void UpdateControlButtons(Clan clan)
    {
        var core = ClanCore.Current;
        var isOwn = core.State.IsUserInClan && core.State.IsUserClan(clan);
        var isMember = isOwn && core.State.Role.IsClanMember();
        var isOpen = clan.IsOpenTo(core.ProfileCache.LocalPlayer.Score);
        inClanButtonsContainer.Active = isMember;
        inviteButton.Node.Active = isMember && VNGC.Features.Referrals() != null;
        editButton.Node.Active = core.State.Role.IsModerator();
        joinCancelButton.Node.Active = isOwn && !isMember;
        joinButtonController.Node.Active = !isOwn && isOpen;
        joinButtonController.SetDataFromClan(clan);
        // of a clan that is not loaded yet nothing is known, not even its size
        engagedButton.Node.Active = !isOwn && !isOpen && clan.Capacity > 0;
        if (clan.IsDeleted)
            engagedButton.SetBlocked("CLANS_DISBANDED_TITLE");
        else if (clan.Amount >= clan.Capacity)
            engagedButton.SetBlocked("CLANS_FULL");
        else
            engagedButton.SetBlockedByScore(clan.JoinRequirement);
    }
}

/// <summary>Joins a public clan, or applies to a private one.</summary>
public sealed class JoinButtonController : Button
{
    /// <summary>Seconds in which the wheel comes, so that a quick answer does not make it flash.</summary>
    const float Delay = .6f;

    readonly Node publicIcon = null!;
    readonly Node privateIcon = null!;
    readonly Label title = null!;
    readonly Label subtitle = null!;

    ButtonLoaderAnimator LoaderAnimator => Node.Need<ButtonLoaderAnimator>();

    public void SetDataFromClan(Clan clan)
    {
        title.Localize(clan.IsPublic ? "CLANS_JOIN" : "CLANS_APPLY");
        subtitle.Localize(clan.IsPublic ? "CLANS_TO_CLAN" : "CLANS_APPLY_REQUEST");
        (publicIcon.Active, privateIcon.Active) = (clan.IsPublic, !clan.IsPublic);
    }

    public void ShowLoader(Action onShowed)
    {
        Tween.Stop(this);
        Interactable = false;
        LoaderAnimator.StartLoadingAnimation().Forget();
        Tween.Later(this, Delay, onShowed).On(Loop.Real);
    }

    /// <summary>He has not joined. After a success the page closes.</summary>
    public void HideLoader()
    {
        LoaderAnimator.StopLoadingAnimation(0, success: false, hideButtonOnSuccess: false).Forget();
        Tween.Later(this, Delay, () => Interactable = true).On(Loop.Real);
    }
}

/// <summary>Stands in place of the button to join, and says why.</summary>
public sealed class EngagedButtonController : Component
{
    readonly Node scoreContainer = null!;
    readonly Label reason = null!;
    readonly Label scoreText = null!;

    public void SetBlocked(string reasonKey)
    {
        (scoreContainer.Active, reason.Node.Active) = (false, true);
        reason.Localize(reasonKey);
    }

    public void SetBlockedByScore(double score)
    {
        (scoreContainer.Active, reason.Node.Active) = (true, false);
        scoreText.Text = MemberTexts.Score(score);
    }
}
