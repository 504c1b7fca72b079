/*
 * Draws one player's profile and, where he is in a clan, what the viewer may do to him there.
 * Inject sets the id, member and clan that the rest reads, so it has to come before Started, which
 * subscribes and starts the first load. OnFocus loads the profile and ReloadClan the clan; both
 * hand Run a follow-up that ends in UpdateProfile. UpdateProfile redraws everything from the four
 * fields and passes them on to ProfileClanActionsController, which keeps them for its buttons.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Players;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Members;

/// <summary>A player as the clans see him, with what one member may do to another.</summary>
public sealed class ProfileFragment : MemberActionsFragment
{
    /// <summary>All that tells of the player; out of sight until he is known.</summary>
    readonly Fade details = null!;
    readonly PersonBlock person = null!;

    /// <summary>His role and when he was seen, for a member.</summary>
    readonly Node memberLine = null!;
    readonly Label scoreText = null!;
    readonly Label weeklyScoreText = null!;
    readonly Label onlineText = null!;
    readonly Node countryContainer = null!;
    readonly AddressableSpriteView countryImage = null!;
    readonly Label countryText = null!;
    readonly Node inGameContainer = null!;
    readonly Label inGameText = null!;
    readonly Node clanContainer = null!;
    readonly EmblemView clanIcon = null!;
    readonly Label clanNameText = null!;
    readonly Button editButton = null!;
    readonly ProfileClanActionsController actionsController = null!;

    /// <summary>
    /// The key for both lookups: the profile in LoadPlayer and the member in OnClanReloaded.
    /// </summary>
    string playerId = "";
    ClanUser? user;
    Clan? clan;
    IPlayerProfile? profile;

    public override ClanFragmentKind Kind => ClanFragmentKind.Player;

    static IBadgePictures? Badges => Core.State.ClanModules.Get<IBadgePictures>();

    /// <summary>
    /// A member that is handed in wins; without one he is looked up in hisClan by id. If both give
    /// nothing, user stays null and he is drawn as a player without a role.
    /// </summary>
    public void Inject(string id, ClanUser? member, Clan? hisClan) =>
        (playerId, user, clan) = (id, member ?? hisClan?.GetUser(id), hisClan);

    /// <summary>He may come back from changing it.</summary>
    public override void OnFocus() =>
        Run(LoadPlayer, UpdateProfile, Report("OnPlayerGetFailed", "CLANS_NOTIF_ERROR_NETWORK_CONNECTION"));

    protected override void Started()
    {
        base.Started();
        editButton.Clicked += () => FragmentsSystem.ShowPlayerEdit();
        if (Badges is { } badges)
        {
            // The badges belong to the clan modules, not to this page, so the handler is taken off
            // again through Token. An update may come before the profile is loaded; UpdateProfile
            // then returns at once.
            badges.OnBadgesUpdated += UpdateProfile;
            Token.Register(() => badges.OnBadgesUpdated -= UpdateProfile);
        }
        OnFocus();
    }

    /// <summary>
    /// Needs a clan, as Needed is called on it. Only the outcome of the answer is passed on;
    /// OnClanReloaded looks the member up in the Clan that the field already holds.
    /// </summary>
    protected override void ReloadClan() =>
        Run(
            async () => (await Core.GetClanAndValidateProfiles(clan.Needed(), onlyClanMembers: true)).Outcome,
            OnClanReloaded,
            Report("OnClanReloadFailed")
        );

    async Task<AsyncResult> LoadPlayer()
    {
        var answer = await Core.ProfileCache.GetPlayerAsync(playerId);
        // An answer without a player keeps the profile loaded earlier, so a failed reload does not
        // blank the page, while the outcome still goes back to the caller.
        profile = answer.Result ?? profile;
        return answer.Outcome;
    }

    void OnClanReloaded()
    {
        user = clan?.GetUser(playerId);
        // Once he is no longer found, for example after a kick, the clan goes as well.
        // UpdateProfile then hides the member line, the clan block and the actions together.
        if (user == null)
            clan = null;
        UpdateProfile();
    }

    void UpdateProfile()
    {
        if (profile == null)
            return;
        details.Alpha = 1;
        person.Show(profile, user?.Role ?? ClanRole.None);
        // The score that the clan holds for a member goes before the one in his profile, which
        // serves only those without a ClanUser.
        scoreText.Text = MemberTexts.Score(user?.Score ?? profile.Score);
        weeklyScoreText.Text = MemberTexts.WeeklyScore(user, profile);
        memberLine.Active = user != null;
        onlineText.Text = user == null ? "" : MemberTexts.Online(user);
        countryContainer.Active = !string.IsNullOrEmpty(profile.Country);
        MemberTexts.ShowCountry(countryImage, countryText, profile.Country);
        // A date of 0 or less counts as unknown and hides the row; the text below is set all the
        // same, but out of sight.
        inGameContainer.Active = profile.RegisterDate > 0;
        inGameText.Text = MemberTexts.TimeSince(profile.RegisterDate, MemberTexts.Minute);
        clanContainer.Active = clan != null;
        clanIcon.Show(clan?.Icon);
        clanNameText.Text = clan?.Title ?? "";
        editButton.Node.Active = profile.IsLocal && Core.State.Registered;
        actionsController.SetData(this, clan, user, profile);
        // Blocks that are switched off are reached too, so they hold the current profile when they
        // come into sight.
        foreach (var block in Node.Below<IProfileBlock>(inactive: true))
            block.Show(profile, FragmentsSystem);
    }
}

/// <summary>A part that another subject puts into the template of the profile.</summary>
public interface IProfileBlock
{
    /// <summary>
    /// Runs at each redraw of the profile, so one page may call it many times; handlers added here
    /// without a check would pile up.
    /// </summary>
    void Show(IPlayerProfile profile, FragmentsSystem pages);
}

/// <summary>Ping, promote, demote and kick; those that the player may not use are locked.</summary>
public sealed class ProfileClanActionsController : Component
{
    readonly ProfilePingController ping = null!;
    readonly Button promoteButton = null!;
    readonly Button demoteButton = null!;
    readonly Button kickButton = null!;

    (MemberActionsFragment Page, ClanUser User, IPlayerProfile Profile) shown;

    public void SetData(MemberActionsFragment page, Clan? clan, ClanUser? otherUser, IPlayerProfile profile)
    {
        // Hidden for someone who is not a member, for the player himself and for a clan that is
        // not the viewer's own. The early return leaves the earlier target in shown, but the
        // rights are set only for a visible node.
        Node.Active = otherUser != null && !profile.IsLocal && ClanCore.Current.State.IsUserClan(clan);
        if (!Node.Active)
            return;
        shown = (page, otherUser.Needed(), profile);
        ping.UpdateView(profile, clan.Needed());
        (promoteButton.Interactable, demoteButton.Interactable, kickButton.Interactable) =
            MemberActionsFragment.RightsOver(otherUser, clan);
    }

    protected override void Created()
    {
        // The handlers are added once and read shown at the click, so each SetData that gets past
        // its check gives them a new target without another subscription.
        promoteButton.Clicked += () => shown.Page.PromoteUserRequest(shown.User);
        demoteButton.Clicked += () => shown.Page.DemoteUserRequest(shown.User);
        kickButton.Clicked += () => shown.Page.KickUserRequest(shown.User, shown.Profile);
    }
}
