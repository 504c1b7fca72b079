/*
 * Fills a panel with the clan's title, score, people, unread messages and places in the tops, or
 * shows its clanless half. Validate chooses between them; for a member, UpdateViews writes what
 * the state already holds and starts two requests, whose answers reach their labels later through
 * ShowPlace. A change in the number of join requests redraws only the people part. Whether the
 * screen is narrow is asked anew at each use, and it decides what several labels and buttons show.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.BackPress;

namespace Vendral.Clans.Landing;

/// <summary>The player's clan at a glance. Each of its figures leads to the page that it comes from.</summary>
public sealed class ClanInfoPlate : LandingPiece
{
    const string PlayerTopPlaceHolderString = "-";
    const string AllTime = "all_time";
    /// <summary>
    /// Passed as the page to both tops, from whose answers only the entry of the player or of his
    /// clan is read.
    /// </summary>
    const int NoPage = -1;
    /// <summary>
    /// 100 unread messages are still shown as 100, while 101 become 100+.
    /// </summary>
    const int MostUnread = 100;
    const float PlaceDelay = .25f;

    readonly Label nameText = null!;
    readonly Label scoreText = null!;
    readonly Label placeText = null!;
    readonly Label playerTopText = null!;

    /// <summary>The number of members; on a narrow screen, the player's place among them.</summary>
    readonly Label playerPlaceText = null!;
    readonly Button placeBlock = null!;
    readonly Button clanRequestBlock = null!;
    readonly Label requestCountText = null!;
    readonly Button globalChatButton = null!;
    readonly Node chatBlock = null!;
    readonly Node chatNewMessagesBlock = null!;
    readonly Label chatNewMessagesText = null!;
    readonly Button[] clanButtons = [];
    readonly Button playerTopButton = null!;
    readonly Button clanRecommendationButton = null!;
    readonly Node noClanObjects = null!;
    readonly Node clanObjects = null!;

    /// <summary>Of a narrow screen: the clan has risen in the top.</summary>
    readonly Node? placeChangeIcon;

    /// <inheritdoc cref="placeChangeIcon"/>
    readonly ClanRequestController? clanRequestController;
    /// <summary>
    /// Kept from Started, so that Destroyed leaves the same object that was subscribed to, whatever
    /// Core.State returns by then. It is null if the plate goes before it has started.
    /// </summary>
    State? state;

    static bool IsNarrow => VNGC.AppSettings.Screen.TargetOrientation.IsPortrait();

    /// <summary>On a narrow screen it is there for members only.</summary>
    public void Validate()
    {
        var clan = Core.ClanWhere(ClanRole.Member);
        (noClanObjects.Active, clanObjects.Active) = (clan == null, clan != null);
        Node.Active = clan != null || !IsNarrow;
        if (clan != null)
            UpdateViews(clan);
    }

    protected override void Created()
    {
        foreach (var button in clanButtons)
            button.Clicked += () => FragmentsSystem.ShowOwnClan();
        clanRequestBlock.Clicked += () => FragmentsSystem.ShowOwnRequests();
        placeBlock.Clicked += () => FragmentsSystem.ShowLocalClans();
        playerTopButton.Clicked += () => FragmentsSystem.ShowLocalPlayers();
        clanRecommendationButton.Clicked += () => FragmentsSystem.ShowRecommendedClans();
        globalChatButton.Clicked += LandingLinks.ShowGlobalChat;
        globalChatButton.Node.Active = LandingLinks.HasGlobalChat;
        // The question mark stays until a request succeeds; a failed one leaves the label as it
        // was.
        placeText.Text = playerTopText.Text = "?";
        Node.Active = !IsNarrow;
    }

    protected override void Started() => (state = Core.State).OnJoinRequestsCountChanged += ShowPeople;

    protected override void Destroyed() => state?.OnJoinRequestsCountChanged -= ShowPeople;

    /// <summary>While the player is in a battle or in the shop, the landing waits for him out of reach.</summary>
    protected override void Update()
    {
        if (Node.IsInReach())
            Core.KeepFresh(isWhole: Core.State.Role.IsModerator());
    }

    void UpdateViews(Clan clan)
    {
        nameText.Text = clan.Title;
        scoreText.Text = AmountUtils.ToWholeString(clan.Score);
        placeChangeIcon?.Active = IsNarrow && clan.IsRideHigherInTop;
        ShowPeople();

        var unread = Core.State.GlobalChatUnreadedMessageCount;
        (chatNewMessagesBlock.Active, chatBlock.Active) = (unread > 0, unread <= 0);
        chatNewMessagesText.Text = unread > MostUnread ? $"{MostUnread}+" : $"{unread}";

        // Neither request is awaited, so the rest of the plate is there at once. The answers may
        // come in either order, as each writes to a label of its own.
        LoadPlayerTop().Forget();
        LoadClanTop().Forget();
    }

    /// <summary>Members, and for a moderator those who ask to join.</summary>
    void ShowPeople()
    {
        // Called by the state's event as well as by UpdateViews, so it takes the clan from the
        // state and needs one to be there.
        var clan = Core.State.Clan.Needed();
        playerPlaceText.Text = IsNarrow ? RankIn(clan) : $"{clan.Amount}";
        var requests = Core.State.JoinRequestsCount;
        clanRequestController?.SetRequests(requests, IsNarrow && Core.State.Role.IsModerator());
        // The two buttons take turns. On a wide screen 3 requests put the request button, with +3,
        // in place of the one that leads to the clans; on a narrow one the latter stays, and the
        // number goes to clanRequestController instead.
        var areRequestsBelow = requests > 0 && !IsNarrow;
        (clanRequestBlock.Node.Active, placeBlock.Node.Active) = (areRequestsBelow, !areRequestsBelow);
        requestCountText.Text = $"+{requests}";
    }

    static string RankIn(Clan clan)
    {
        var members = clan.Users.Where(user => user.Role.IsClanMember()).ToList();
        // The rank is the position in the order of clan.Users, leaving out those who are not
        // members: index 2 gives 3. A player who is not found has index -1 and so gets 0.
        var rank = members.FindIndex(Core.State.IsCurrentUser) + 1;
        return VNGC.Localization.Get("CLANS_LOCAL_FROM_TOTAL_PLACE", [$"{rank}", $"{clan.Amount}"]);
    }

    async Task LoadPlayerTop()
    {
        // A successful answer without an entry for the player passes null on, which is shown as a
        // dash.
        if (await Core.GetUsersTop(NoPage, AllTime, country: null) is { Success: true } top)
            ShowPlace(playerTopText, top.Result.LocalUserInfo?.Place);
    }

    async Task LoadClanTop()
    {
        if (await Core.GetTimeTop(NoPage, AllTime, country: null) is { Success: true } top)
            ShowPlace(placeText, top.Result.UserClan?.TimeTopPlace);
    }

    /// <summary>
    /// The pattern "is not &gt; 0" also matches null, so null, 0 and negative places all give the
    /// dash, and place.Value is read only where there is one.
    /// </summary>
    static string PlaceText(long? place) =>
        place is not > 0 ? PlayerTopPlaceHolderString
        : IsNarrow ? ValidateHelper.PlaceToString(place.Value)
        : ValidateHelper.PlaceToSlimString(place.Value);

    void ShowPlace(Label label, long? place)
    {
        // The plate may have been destroyed during the request. The text is made only when the
        // delay ends, so it follows the screen's orientation at that moment.
        if (!Gone)
            Tween.Later(this, PlaceDelay, () => label.Text = PlaceText(place)).On(Loop.Real);
    }
}
