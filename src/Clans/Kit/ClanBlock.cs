/*
 * Shows a clan as a row with its title, score, size, emblem and, where the template has them,
 * place and country. ClanBlockMarkController adds the marks for the player's own clan and for one
 * he may join. The two are filled apart, and the order counts: Show calls UpdateViews, which hides
 * the sliding marks, so fill the row first and call the mark's SetData afterwards.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Members;
using Vendral.Clans.Wire;

namespace Vendral.Clans.Kit;

/// <summary>One clan in a list or a message.</summary>
public abstract class ClanBlockView : Component
{
    readonly Label titleText = null!;
    readonly Label? placeText;
    readonly Label scoreText = null!;
    readonly Label userAmountText = null!;
    readonly Node privacyMarker = null!;
    readonly Label? countryText;
    readonly EmblemView iconView = null!;
    readonly ClanBlockMarkController? clanBlockMarkController;

    public ClanBlockMarkController? ClanBlockMarkController => clanBlockMarkController;

    /// <summary>While its clan is not known.</summary>
    protected void ClearViews()
    {
        // The optional labels may be null here and are then passed over.
        foreach (var label in (Label?[])[titleText, placeText, scoreText, userAmountText, countryText])
            label?.Text = "-";
        privacyMarker.Active = iconView.Node.Active = false;
    }

    protected void Show(Clan clan, long place, double score)
    {
        MemberTexts.ShowCountry(null, countryText, clan.Country);
        titleText.Text = clan.Title;
        placeText?.Text = ValidateHelper.PlaceToString(place);
        scoreText.Text = AmountUtils.ToWholeString(score);
        userAmountText.Text = $"{clan.Amount}/{clan.Capacity}";
        privacyMarker.Active = !clan.IsPublic;
        iconView.Node.Active = true;
        iconView.Show(clan.Icon);
        clanBlockMarkController?.UpdateViews();
    }
}

public sealed class ClanBlockViewController : ClanBlockView
{
    public Clan? Clan { get; private set; }

    /// <summary>Without a clan the row stays as it looks.</summary>
    public void SetData(Clan? clan, long place, double score)
    {
        // Changes even for null, so Clan can be null while the labels still show the former clan.
        Clan = clan;
        if (clan != null)
            Show(clan, place, score);
    }
}

/// <summary>Tells in a clan's row that it is the player's own, or that he may join it.</summary>
public sealed class ClanBlockMarkController : Component
{
    readonly Node userCanJoinClanMarker = null!;
    readonly SlidingMark? userCanJoinClanMoveMark;
    readonly Node? playerClanMarker;
    readonly SlidingMark? playerMark;

    /// <summary>The mark for joining slides.</summary>
    readonly bool movingMarker;
    bool isUserClan;
    bool canJoinClan;

    /// <summary>
    /// Null unless the clan is the player's own, which turns showing and hiding into no-ops.
    /// UpdateViews therefore hides playerMark directly: after a change to another clan this would
    /// no longer reach it.
    /// </summary>
    SlidingMark? OwnMark => isUserClan ? playerMark : null;
    SlidingMark? JoinMark => movingMarker ? userCanJoinClanMoveMark : null;

    public void SetData(bool isUserClan, bool canJoinClan, bool canShowUserMark)
    {
        (this.isUserClan, this.canJoinClan) = (isUserClan, canJoinClan);
        // Clears what the row showed for its former clan before any mark comes out. With
        // canShowUserMark false the sliding marks stay hidden until one of the Show methods is
        // called.
        UpdateViews();
        if (!canShowUserMark)
            return;
        JoinMark?.Show(force: true);
        ShowUserClanMoveMark();
    }

    public void UpdateViews()
    {
        userCanJoinClanMarker.Active = canJoinClan;
        playerClanMarker?.Active = isUserClan;
        // also where the row showed the player's clan before
        playerMark?.Hide(force: true);
        JoinMark?.Hide(force: true);
    }

    public void ShowUserClanMoveMark() => OwnMark?.Show();

    public void HideUserClanMoveMark() => OwnMark?.Hide();

    public void ShowUserCanJoinClanMark() => JoinMark?.Show();

    public void HideUserCanJoinClanMark() => JoinMark?.Hide();
}
