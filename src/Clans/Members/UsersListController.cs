/*
 * Lists a clan's members in order, marks the player's own row and reports which member was
 * clicked, and where. Show sorts the members and has RankedList fill a UserCellController for
 * each. A cell passes its click through the callback given in SetData to OnItemSelected, which
 * raises Selected with the cell's user and profile.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.GameServer;

namespace Vendral.Clans.Members;

/// <summary>The members of a clan, by role and score.</summary>
public sealed class UsersListController : ClanInfoTab
{
    readonly RankedList list = null!;

    /// <summary>With the place of the click.</summary>
    public event Action<ClanUser, IPlayerProfile, Vector2>? Selected;

    public override InfoType Type => InfoType.Users;
    public override string TitleKey => "CLANS_TAB_MEMBERS";

    public override void Show(Clan clan)
    {
        var core = ClanCore.Current;
        // Users of the clan whose role is not that of a member are left out. The higher role value
        // stands first whatever the score; the score decides only between equal roles.
        var users = clan
            .Users.Where(user => user.Role.IsClanMember())
            .OrderByDescending(user => user.Role)
            .ThenByDescending(user => user.Score)
            .ToList();
        // The place is the position in this order, counted from 1, so a leader with a low score
        // can still be first.
        list.Show<UserCellController>(
            users.Count,
            (cell, index) => cell.SetData(users[index], index + 1, OnItemSelected)
        );
        // FindIndex gives -1 if the player is not listed. As the third row he has index 2 and
        // place 3; when absent, OwnIndex is null and the marks get place 0.
        var own = users.FindIndex(core.State.IsCurrentUser);
        list.OwnIndex = own < 0 ? null : own;
        foreach (var mark in list.Marks)
            mark.SetUser(core.ProfileCache.LocalPlayer, own + 1);
    }

    /// <summary>The mark of the player's row comes again with the focus.</summary>
    public void LostFocus()
    {
        foreach (var cell in Node.Below<UserCellController>())
            cell.HidePlayerMark();
    }

    void OnItemSelected(UserCellController cell, Vector2 position) =>
        Selected?.Invoke(cell.User, cell.Profile, position);
}

/// <summary>A member in the list.</summary>
public sealed class UserCellController : Button
{
    static readonly Colour adminUnderlineColor = Colour.Parse("EBD677");
    static readonly Colour moderatorUnderlineColor = Colour.Parse("E9BD88");

    readonly PersonBlock person = null!;
    readonly Panel underline = null!;
    readonly Node adminMark = null!;
    readonly Node moderatorMark = null!;
    readonly Node selectHighlight = null!;

    /// <summary>In place of the highlight on a narrow screen.</summary>
    readonly SlidingMark playerMark = null!;
    readonly Label placeText = null!;
    readonly Label scoreText = null!;
    readonly Label weeklyScoreText = null!;
    readonly Label onlineDateText = null!;
    readonly Label joinDateText = null!;

    Action<UserCellController, Vector2>? onSelected;

    public ClanUser User { get; private set; } = null!;
    /// <summary>
    /// Can be read only after SetData, since it takes the profile that person was given there.
    /// </summary>
    public IPlayerProfile Profile => person.Profile.Needed();

    /// <summary>
    /// Marks are switched both on and off here, so a cell can be filled again for another member
    /// without keeping his predecessor's.
    /// </summary>
    public void SetData(ClanUser user, int place, Action<UserCellController, Vector2> onClick)
    {
        (User, onSelected) = (user, onClick);
        // Has to come before the weekly score below, which reads Profile and through it what
        // person holds.
        person.Show(user.Id, user.Role);
        (adminMark.Active, moderatorMark.Active) = (user.Role.IsAdministrator(), user.Role == ClanRole.Moderator);
        // The underline goes by IsModerator, while moderatorMark asks for exactly that role;
        // administrators get their own colour.
        underline.Node.Active = user.Role.IsModerator();
        underline.Colour = user.Role.IsAdministrator() ? adminUnderlineColor : moderatorUnderlineColor;
        ShowPlayerMark(ClanCore.Current.State.IsCurrentUser(user));
        placeText.Text = $"{place}";
        scoreText.Text = MemberTexts.Score(user.Score);
        weeklyScoreText.Text = MemberTexts.WeeklyScore(user, Profile);
        onlineDateText.Text = MemberTexts.Online(user);
        joinDateText.Text =
            $"{VNGC.Localization.Get("CLANS_IN_CLAN")} {MemberTexts.TimeSince(user.JoinDate, DateUtils.SecondsInDay)}";
    }

    public void HidePlayerMark() => playerMark.Hide();

    void ShowPlayerMark(bool isPlayer)
    {
        // Only one of the two is used for the own row: the sliding mark in portrait, the highlight
        // otherwise. Other rows have neither.
        var isNarrow = VNGC.AppSettings.Screen.TargetOrientation.IsPortrait();
        (selectHighlight.Active, playerMark.Node.Active) = (isPlayer && !isNarrow, isPlayer && isNarrow);
        // A forced hide first puts the mark back to its start, so Show works the same on a cell
        // whose mark was hidden by HidePlayerMark or is already out.
        playerMark.Hide(force: true);
        playerMark.Show();
    }

    /// <summary>
    /// Overridden because the listener needs the place of the pointer, which Clicked does not
    /// carry. A cell that is not usable reports nothing.
    /// </summary>
    public override void Click(PointerEvent e)
    {
        base.Click(e);
        if (Usable)
            onSelected?.Invoke(this, e.Place);
    }
}
