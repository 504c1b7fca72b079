using R3;
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Landing;

/// <summary>Where the clans open: a member's chat, or why he has none, beside the ways to all their pages.</summary>
public sealed class LandingClanPanel : ClanPanel, ILanding
{
    readonly TopBar topBar = null!;
    readonly ClansIntroductionController introductionController = null!;
    readonly PlayerInfoController playerInfo = null!;
    readonly ClanInfoPlate clanPlate = null!;
    readonly TabBarController tabBarController = null!;
    readonly EventCardsContainer eventCards = null!;
    readonly CardsListController cardsList = null!;
    readonly NoClanController noClan = null!;
    readonly Node feedRoot = null!;
    readonly Node contentArea = null!;

    /// <summary>Of a narrow screen: the foot of the content, which a keyboard may cover.</summary>
    readonly Node? keyboardOffsetRect;

    /// <summary>Of a narrow screen, which has a cross of its own while nothing is typed.</summary>
    readonly HeaderController? headerController;
    readonly Node gameSectionRoot = null!;
    readonly ErrorController error = null!;
    readonly LoaderController loader = null!;
    readonly Button profileButton = null!;
    readonly Button profileEditButton = null!;
    ILandingFeed? feed;
    GameSection? gameSection;
    State? state;
    (string?, UserStatus, ClanRole) shownMembership;

    public LoaderController Loader => loader;
    public ErrorController Error => error;

    FragmentsSystem Pages => FragmentsSystem.Needed();
    FragmentsSystem ILanding.FragmentsSystem => Pages;

    static (string?, UserStatus, ClanRole) Membership => (Core.State.Clan?.Id, Core.State.UserStatus, Core.State.Role);

    public override void Refresh(Block? onSuccess = null, FailBlock? onFail = null) => ShowClanActualState();

    /// <summary>The one place that makes the panel match what is known of the player's clan.</summary>
    public void ShowClanActualState()
    {
        if (!Core.State.Initialized)
            return;
        shownMembership = Membership;
        RefreshGameSection();
        introductionController.CheckIntroduction();
        playerInfo.UpdateView();
        clanPlate.Validate();
        tabBarController.Validate();
        cardsList.UpdateCards();
        if (Core.State.Role.IsClanMember())
        {
            feed?.Show();
            noClan.Hide();
            return;
        }
        feed?.Hide();
        feed?.Clear();
        noClan.Show();
    }

    /// <summary>After a failure the player may try again, and whoever asked then hears of that outcome, too.</summary>
    public void RevalidateClan(bool showLoader, Block? onSuccess = null, FailBlock? onFail = null) =>
        Revalidate(showLoader, onSuccess, onFail).Forget();

    public void ReloadClanInfo(Block? onSuccess = null, FailBlock? onFail = null) =>
        RevalidateClan(showLoader: false, onSuccess, onFail);

    public void CheckStateForValidity()
    {
        if (!Core.State.Validated)
            RevalidateClan(showLoader: true);
    }

    /// <summary>An event's card must not put its own retry in place of this one.</summary>
    public void ShowErrorNoInternet(Block retry)
    {
        eventCards.BlockErrors();
        error.Show(VNGC.Localization.Get("CLANS_ERROR_COMMON_DESCRIPTION"), retry);
    }

    public void RefreshGameSection() => gameSection?.UpdateInfo();

    /// <summary>Takes back the player's request to join.</summary>
    public async Task CancelClanRequest()
    {
        var result = await Behind(loader, Core.LeaveClan());
        if (Gone)
            return;
        if (result.Success)
            return;
        if (!Core.State.Validated)
            RevalidateClan(showLoader: true);
        else
        {
            ClanTexts.Warn("CLANS_NOTIF_ERROR_CLAN_EXIT_FAILED", result);
            DebugUtils.LogMsg(this, $"CancelClanRequest: {result.ErrorCode}; {result.ErrorMessage}");
        }
    }

    protected override void InjectFinished()
    {
        feed = feedRoot.Below<ILandingFeed>(inactive: true).FirstOrDefault();
        feed?.Inject(this);
    }

    protected override void Started()
    {
        topBar.CloseRequested += () => CloseRequest();
        profileButton.Clicked += () => Pages.ShowOwnProfile();
        profileEditButton.Clicked += () => Pages.ShowFragment(PlayerFragmentKind.PlayerEdit);
        fragmentsController.Needed().FragmentsCountChanged += count =>
        {
            if (count == 0)
                ShowClanActualState();
        };
        (state = Core.State).OnClanChanged += OnClanChanged;
        Own(KeyboardUtility.Current.HeightRatio.Skip(1).Subscribe(OnKeyboardRatioChanged));
        AddGameSection();
        RevalidateClan(showLoader: true);
    }

    protected override void Showed()
    {
        base.Showed();
        TryShowChatMentionAlert();
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        state?.OnClanChanged -= OnClanChanged;
    }

    /// <summary>A page over the landing has it look when it closes.</summary>
    void OnClanChanged(Clan? clan)
    {
        TryShowChatMentionAlert();
        if (Membership != shownMembership && fragmentsController.Needed().FragmentsCount == 0)
            ShowClanActualState();
    }

    /// <summary>Also for who only asks to join.</summary>
    static void TryShowChatMentionAlert()
    {
        if (!Core.State.IsUserInClan || ChatMentionAlert.WasShowed)
            return;
        VNGC.Features.Alerts().AddAlert(new ChatMentionAlert());
        ChatMentionAlert.WasShowed = true;
    }

    /// <summary>A page over the landing looks after its own fields.</summary>
    void OnKeyboardRatioChanged(float heightRatio)
    {
        var offset = KeyboardUtility.Lift(
            contentArea,
            fragmentsController.Needed().FragmentsCount > 0 ? 0 : heightRatio,
            keyboardOffsetRect?.Size.Y ?? 0,
            transitionStep
        );
        if (VNGC.AppSettings.Screen.TargetOrientation.IsPortrait())
            headerController?.UpdateActualButton(offset);
    }

    void AddGameSection()
    {
        if (Configuration.LandingGameSection is not { } template)
            return;
        gameSectionRoot.Active = true;
        gameSection = Templates.Build<GameSection>(template, gameSectionRoot);
        gameSection.OnShow += () => gameSectionRoot.Active = true;
        gameSection.OnHide += () => gameSectionRoot.Active = false;
        gameSection.SetData(this);
    }

    async Task Revalidate(bool showLoader, Block? onSuccess, FailBlock? onFail)
    {
        error.Hide();
        var result = await Behind(showLoader ? loader : null, Core.Validate());
        if (Gone)
            return;
        if (result.Success)
        {
            ShowClanActualState();
            eventCards.UnblockErrors();
            onSuccess.SafeInvoke();
            return;
        }
        DebugUtils.LogMsg(this, $"{result.ErrorCode}; {result.ErrorMessage}");
        onFail?.Invoke(-1, null);
        ShowErrorNoInternet(() => RevalidateClan(showLoader, onSuccess, onFail));
    }

    /// <summary>Each request holds the loader by itself, so that the first answer does not lift it for the others.</summary>
    static async Task<AsyncResult> Behind(LoaderController? cover, Task<AsyncResult> request)
    {
        var requester = new object();
        cover?.Show(requester);
        var result = await request;
        cover?.Hide(requester);
        return result;
    }
}
