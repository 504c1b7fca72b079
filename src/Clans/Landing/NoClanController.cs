/*
 * Shows the part of the landing that stands in for the chat while the player is not a member.
 * LandingClanPanel calls Show and Hide from ShowClanActualState, and Show picks one panel by the
 * user's status and fills it from ClanCore's state. The buttons and the pull to refresh hand their
 * work back to the panel above, which sends the requests and shows loader and errors. Its own
 * views keep no copy of the state, so a changed status appears with the next Show.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Landing;

/// <summary>Tells the player why he has no clan and offers him one, or shows the one that he has asked to join.</summary>
public sealed class NoClanController : LandingBaseController
{
    readonly Node newbiePanel = null!;
    readonly NoClanViewsContainer kickedPanel = null!;
    readonly NoClanViewsContainer disbandedPanel = null!;
    readonly RequestClanViewsContainer clanRequestPanel = null!;
    readonly Node searchButtonsContainer = null!;
    readonly Button createClanButton = null!;
    readonly Button findClanButton = null!;
    readonly Button cancelClanRequestButton = null!;
    readonly Button refreshButton = null!;
    readonly Performer[] actors = [];

    /// <summary>One for each actor.</summary>
    readonly string[] looks = [];

    static State State => ClanCore.Current.State;
    LandingClanPanel Panel => Node.Above<LandingClanPanel>().Needed();

    public void Show()
    {
        RunShowTransition();
        SwitchStatusPanels(State.UserStatus);
    }

    public void Hide() => RunHideTransition();

    protected override void Created()
    {
        // Zip ends with the shorter list, so an actor without a look at the same index is not
        // shown by this loop.
        foreach (var (actor, look) in actors.Zip(looks))
            actor.Show(look);
        createClanButton.Clicked += () => Panel.FragmentsSystem.Needed().ShowFounding();
        findClanButton.Clicked += () => Panel.FragmentsSystem.Needed().ShowRecommendedClans();
        cancelClanRequestButton.Clicked += () => Panel.CancelClanRequest().Forget();
        refreshButton.Clicked += () => Panel.RevalidateClan(showLoader: true);
        var pull = clanRequestPanel.PullToRefresh;
        // The pull has its own sign of progress, so it goes through ReloadClanInfo, which leaves
        // the loader off, unlike the refresh button. Success and failure both have to end in
        // FinishRefresh. After a failure the error's retry carries the same callbacks, so
        // FinishRefresh may be called again for one pull.
        pull.OnRefreshStarted += () => Panel.ReloadClanInfo(pull.FinishRefresh, OnRefreshFailed);

        void OnRefreshFailed(long code, string? message)
        {
            Logger.Log(nameof(NoClanController), $"{nameof(OnRefreshFailed)}: {code}; {message}.");
            pull.FinishRefresh();
        }
    }

    /// <summary>The clan may answer while he looks.</summary>
    protected override void Update() => ClanCore.Current.KeepFresh();

    void SwitchStatusPanels(UserStatus status)
    {
        newbiePanel.Active = status is UserStatus.Left or UserStatus.NoClan;
        kickedPanel.Node.Active = status == UserStatus.Kicked;
        disbandedPanel.Node.Active = status == UserStatus.ClanDisbanded;
        // InClan means a pending request here, because the landing hides this view from whoever
        // has a member's role. Such a player sees the clan he asked for and a way to cancel, and
        // the search buttons are switched off. For Kicked it is the reverse: the kicked panel and
        // the search buttons are on, the request panel is off.
        clanRequestPanel.Node.Active = status == UserStatus.InClan;
        searchButtonsContainer.Active = status != UserStatus.InClan;
        if (status == UserStatus.Kicked)
            kickedPanel.Show(State);
        else if (status == UserStatus.ClanDisbanded)
            disbandedPanel.Show(State);
        else if (status == UserStatus.InClan)
            clanRequestPanel.Show(State.Clan);
    }
}

/// <summary>The clan that the player has lost, and through whom.</summary>
public sealed class NoClanViewsContainer : Component
{
    readonly Label clanName = null!;
    readonly EmblemView clanIcon = null!;
    readonly PersonBlock kicker = null!;

    public void Show(State state)
    {
        clanName.Text = state.ClanTitle ?? "";
        clanIcon.Show(state.ClanIcon);
        // Without a kicker's id the block is hidden and not filled, so Needed below is reached
        // only with an id that is not empty.
        kicker.Node.Active = !string.IsNullOrEmpty(state.KickerId);
        if (kicker.Node.Active)
            kicker.Show(state.KickerId.Needed());
    }
}

/// <summary>The clan that he has asked to join.</summary>
[SharesNames]
public sealed class RequestClanViewsContainer : Component
{
    readonly Label clanName = null!;
    readonly Scroll scroll = null!;
    readonly PullToRefresh pullToRefresh = null!;

    /// <summary>Asks whether there is an answer.</summary>
    public PullToRefresh PullToRefresh => pullToRefresh;

    protected override void Created() => pullToRefresh.Scroll = scroll;

    public void Show(Clan? clan) => clanName.Text = clan?.Title ?? "";
}
