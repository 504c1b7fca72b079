using Vendral.Clans.Invites;
using Vendral.Clans.Kit;
using Vendral.Clans.Landing;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.Clans.Members;

/// <summary>The page of one clan: its plate with the ways in and out, and a tab for each <see cref="ClanInfoTab"/>.</summary>
public sealed class ClanInfoFragment : MemberActionsFragment
{
    readonly ClanInfoControllerLandscape controllerLandscape = null!;
    readonly SwitchController switchController = null!;
    readonly Node tabsRoot = null!;
    readonly UsersListController usersController = null!;

    Clan clan = null!;
    InfoType startTab;

    /// <summary>Of the player in this clan, when the page last loaded it; null for a stranger.</summary>
    ClanRole? knownRole;

    public override ClanFragmentKind Kind => ClanFragmentKind.ClanInfo;

    JoinButtonController JoinButton => controllerLandscape.JoinButtonController;
    ClanRole? Role => Core.State.IsUserClan(clan) ? Core.State.Role : null;

    public void Inject(Clan shown, InfoType tab)
    {
        var isOwn = Core.State.IsUserClan(shown);
        clan = isOwn ? Core.State.Clan.Needed() : shown;
        startTab = isOwn && tab == InfoType.Info ? InfoType.Users : tab;
    }

    public override void OnFocus() => UpdateViews();

    public override void LostFocus() => usersController.LostFocus();

    protected override void Started()
    {
        base.Started();
        controllerLandscape.EditButton.Clicked += () => FragmentsSystem.ShowClanEdit(UpdateViews, CloseRequest);
        controllerLandscape.InviteButton.Clicked += () => FragmentsSystem.ShowInvites();
        controllerLandscape.ExitButton.Clicked += OnExitRequest;
        controllerLandscape.JoinCancelButton.Clicked += OnExitRequest;
        controllerLandscape.ClanBadges.OnBadgesButtonClicked += () => switchController.Open(InfoType.Badges);
        JoinButton.Clicked += () => JoinButton.ShowLoader(JoinClan);
        usersController.Selected += OnUserSelected;
        switchController.Fill(tabsRoot.Below<ClanInfoTab>(inactive: true), startTab);
        foreach (var tab in switchController.Tabs)
            tab.Inject(FragmentsSystem, UpdateViews);
        UpdateViews();
        ReloadClan();
    }

    /// <summary>The clan may let him in or send him away meanwhile. What he does himself here ends first.</summary>
    protected override void Update()
    {
        if (!IsAsking && Role != knownRole && FragmentsController?.CurrentFragment == this)
            ReloadClan();
    }

    protected override void ReloadClan()
    {
        knownRole = Role;
        Run(Load, UpdateViews, Report("OnClanReloadFailed"));
    }

    async Task<AsyncResult> Load()
    {
        if (await Core.GetClanAndValidateProfiles(clan, onlyClanMembers: true) is { Success: false } failure)
            return failure.Outcome;
        foreach (var tab in switchController.Tabs)
            if (!Gone && tab.IsOffered(clan) && await tab.Load(clan) is { Success: false } tabFailure)
                return tabFailure;
        return default;
    }

    void UpdateViews()
    {
        if (Core.State.IsUserClan(clan))
            clan = Core.State.Clan.Needed();
        controllerLandscape.Show(clan);
        switchController.Show(clan);
    }

    void OnUserSelected(ClanUser user, IPlayerProfile profile, Vector2 position)
    {
        var state = Core.State;
        if (
            state.IsCurrentUser(user)
            || !state.IsUserClan(clan)
            || !state.Role.IsModerator()
            || Core.Configuration.ClanInfoFragmentSkipContextMenu
        )
        {
            OpenProfile();
            return;
        }
        var menu = new Menu.Builder(ContextController.Preferences)
            .AddPlayerMenuItem(user.Id, OpenProfile)
            .AddMemberItems(
                RightsOver(user, clan),
                () => PromoteUserRequest(user),
                () => DemoteUserRequest(user),
                () => KickUserRequest(user, profile)
            );
        ContextController.ShowContextMenu(menu.Build(), position);

        void OpenProfile() => FragmentsSystem.ShowPlayerInfo(user.Id, user, clan);
    }

    void OnExitRequest() =>
        AskToLeave(() => Act(Leave, CloseRequest, Report("OnExitFailed", "CLANS_NOTIF_ERROR_CLAN_EXIT_FAILED")));

    static void AskToLeave(Block onAccept, Block? onCancel = null) =>
        VNGC
            .Features.Alerts()
            .AddAlert(
                Core.State.Role.IsAdministrator()
                    ? AlertsBuilder.CreateDestroyClanAlert(onAccept, onCancel)
                    : AlertsBuilder.CreateLeaveClanAlert(onAccept, onCancel)
            );

    /// <summary>He may be out although it failed: kicked meanwhile, or only the answer got lost.</summary>
    async Task<AsyncResult> Leave()
    {
        var result = await Core.LeaveClan();
        if (!result.Success && !Core.State.Validated && await Core.Validate() is { Success: false } failure)
            Report("OnValidateFailed")(failure);
        return Core.State.IsUserInClan ? result : default;
    }

    void JoinClan()
    {
        if (FragmentsController == null)
            return;
        if (Core.State.IsUserInClan && !Core.State.IsUserClan(clan))
            AskToLeave(() => Move().Forget(), JoinButton.HideLoader);
        else
            Join().Forget();
    }

    /// <summary>From his clan into this one. It goes on when he leaves the page, or he would end in none.</summary>
    async Task Move()
    {
        ShowLoader();
        var open = await LookWhetherItIsOpen();
        var left = open.Success ? await Leave() : default;
        if (FragmentsController != null)
            HideLoader();
        if (!open.Success)
            OnJoinFailed(open);
        else if (left.Success)
        {
            if (!await Join() && FragmentsController == null)
                ClanTexts.Warn("CLANS_NOTIF_ERROR_JOIN_CLAN");
        }
        else if (FragmentsController != null)
        {
            JoinButton.HideLoader();
            Report("OnExitFailed", "CLANS_NOTIF_ERROR_CLAN_EXIT_FAILED")(left);
            OfferRetry(left, () => Move().Forget(), isPageUsable: true);
        }
    }

    /// <summary>It may have been disbanded or filled up since the page was opened.</summary>
    async Task<AsyncResult> LookWhetherItIsOpen()
    {
        var loaded = await Core.GetClanAndValidateProfiles(clan, onlyClanMembers: true);
        return !loaded.Success || clan.IsOpenTo(Core.ProfileCache.LocalPlayer.Score)
            ? loaded.Outcome
            : AsyncResult.Failure(ClanErrorCodes.CannotJoin, null);
    }

    /// <summary>Answers whether he is in, or has asked to be.</summary>
    async Task<bool> Join()
    {
        // an earlier try may have got through without its answer
        var result = Core.State.Validated ? default : await Core.Validate();
        if (result.Success && !Core.State.IsUserClan(clan))
            result = await Core.JoinClan(clan);
        if (FragmentsController == null)
            return result.Success;
        if (!result.Success)
        {
            OnJoinFailed(result);
            return false;
        }
        CloseAllRequest();
        Core.CloseAllBesides<LandingClanPanel>();
        return true;
    }

    void OnJoinFailed(AsyncResult failure)
    {
        // then the page says by itself why, if he is still there
        var hasClanChanged = failure.ErrorCode == ClanErrorCodes.CannotJoin && FragmentsController != null;
        Report(nameof(OnJoinFailed), hasClanChanged ? null : "CLANS_NOTIF_ERROR_JOIN_CLAN")(failure);
        if (FragmentsController == null)
            return;
        JoinButton.HideLoader();
        if (hasClanChanged)
            ReloadClan();
        else
            OfferRetry(failure, () => JoinButton.ShowLoader(JoinClan), isPageUsable: true);
    }
}
