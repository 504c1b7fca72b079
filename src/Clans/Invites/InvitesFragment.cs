/*
 * Shows the player's link, his clan's tag and three lists: friends whose reward is due, the other
 * friends, and links followed without an arrival yet. Started wires the buttons and calls LoadAll,
 * which runs Load and, after its success, UpdateView; the view depends on the reward information
 * and the cached profiles that Load provides. A click on a reward goes to Take, which asks the
 * core and then changes the rows in place, without building the lists again.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.GameCore;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.Features.Referrals;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Lists;

namespace Vendral.Clans.Invites;

/// <summary>The player's link and his clan's tag to hand on, and the friends who came, each with his reward.</summary>
public sealed class InvitesFragment : ClanFragment
{
    readonly Node availableTemplate = null!;
    readonly Node collectedTemplate = null!;
    readonly Node uncollectedTemplate = null!;
    readonly Node clanCodeContainer = null!;
    readonly Label clanCodeDescription = null!;
    readonly Button clanCodeButton = null!;
    readonly Label linkText = null!;
    readonly Button linkCodeButton = null!;
    readonly Label rewardText = null!;
    readonly Node noEventsCap = null!;
    readonly Node availableRoot = null!;
    readonly Node collectedRoot = null!;
    readonly Node uncollectedRoot = null!;

    /// <summary>
    /// Kept once it has loaded, so a later LoadAll on this page shows the same lists and does not
    /// ask for newer ones.
    /// </summary>
    RewardInformation? rewardInformation;

    public override ClanFragmentKind Kind => ClanFragmentKind.Invites;

    static IReferralsModule Referrals => VNGC.Features.Referrals().Needed();
    static string ClanTag => ValidateHelper.FormatClanTag(Core.State.Clan?.Tag ?? "");

    public void LoadAll() => Run(Load, UpdateView);

    protected override void Started()
    {
        base.Started();
        // Has to come before the first use of Referrals, which demands that the module is there.
        if (VNGC.Features.Referrals() == null)
        {
            CloseRequest();
            return;
        }
        linkCodeButton.Clicked += () =>
            Share(Referrals.ConnectionLink, VNGC.Localization.Get("CLANS_SHARE_CONNECTION_LINK"));
        clanCodeButton.Clicked += () => Share(null, VNGC.Localization.Get("CLANS_SHARE_CLAN_TAG_MESSAGE", [ClanTag]));
        rewardText.Text = RewardController.TextOf(Referrals.InviteReward);
        LoadAll();
    }

    static void Share(string? link, string text)
    {
        NativeUtils.ShareUrl(link, text);
        VNGC.Features.Notifications()
            ?.ShowNotification(NotificationType.Positive, VNGC.Localization.Get("CLANS_INVITES_COPIED"));
    }

    /// <summary>Another try asks only for what is still missing.</summary>
    async Task<AsyncResult> Load()
    {
        var playerId = Core.Game.PlayerId;
        if (await Referrals.LoadLink(playerId) is { Success: false } noLink)
            return Logged("OnLinkLoadFailed", noLink.Outcome);
        if (rewardInformation == null)
        {
            var invites = await Referrals.LoadRewardInformation(playerId);
            if (!invites.Success)
                return Logged("OnInvitesLoadFailed", invites.Outcome);
            rewardInformation = invites.Result;
        }
        var installers = rewardInformation.RewardedItems.Select(item => item.InstallerId).Where(id => id != "");
        var profiles = await Core.ProfileCache.LoadPlayersAsync(installers);
        return profiles.Success ? profiles : Logged("OnProfilesValidateFailed", profiles);
    }

    AsyncResult Logged(string what, AsyncResult failure)
    {
        // Report makes a reaction meant for Run. Here it is called only for its log entry and its
        // answer is dropped; the failure itself goes back to Run, which then offers another try.
        Report(what)(failure);
        return failure;
    }

    void UpdateView()
    {
        var (friends, clicks) = rewardInformation.Needed();
        linkText.Text = Referrals.ConnectionLink.Replace("https://", "");
        clanCodeContainer.Active = Core.State.IsUserInClan;
        clanCodeDescription.Localize("CLANS_CLAN_SEARCH_HELP", data: ClanTag);

        // A lookup answers an empty sequence for a key it lacks, so neither list needs a check. Of
        // five friends with two rewards due, byDue[true] holds two and byDue[false] three.
        var byDue = friends.ToLookup(Core.IsInviteRewardDue);
        List(availableRoot, byDue[true], availableTemplate, ShowAvailable);
        List(collectedRoot, byDue[false], collectedTemplate, ShowFriend);
        List(
            uncollectedRoot,
            clicks,
            uncollectedTemplate,
            (cell, time) => cell.Need<UncollectedInviteController>().SetTimestamp(time)
        );
        noEventsCap.Active = friends.Count + clicks.Count == 0;
    }

    /// <summary>
    /// The root is in sight only while it has rows, so it must be filled before its children are
    /// counted.
    /// </summary>
    static void List<T>(Node root, IEnumerable<T> items, Node template, Action<Node, T> show)
    {
        root.Fill(items, template, show);
        root.Active = root.Children.Count > 0;
    }

    static void ShowFriend(Node cell, RewardedItem item) =>
        cell.Need<InviteCellController>().SetData(Core.ProfileCache.GetCachedPlayer(item.InstallerId));

    void ShowAvailable(Node cell, RewardedItem item)
    {
        ShowFriend(cell, item);
        var reward = cell.Below<RewardController>(inactive: true).Single();
        reward.Inject(item, Referrals.InviteReward);
        reward.OnClick += _ => Take(reward).Forget();
    }

    async Task Take(RewardController clicked)
    {
        var answer = await Core.TakeInviteReward(clicked.Item);
        // The page may have closed during the wait, and its rows with it.
        if (Gone)
            return;
        if (!answer.Success)
        {
            // The toast names the failed reward only if an answer came; without one it makes no
            // such claim. The row's button is then freed for another try.
            Report("OnRewardTakeFailed", "CLANS_NOTIF_ERROR_TAKE_INVITE_REWARD")(answer.Outcome);
            clicked.RewardNotTaken();
            return;
        }
        // One answer can cover several rewards, so other rows named in it change too. The clicked
        // row changes even if the answer does not name it.
        var taken = answer.Result.Rewards.Select(item => item.InstallationId).ToHashSet();
        foreach (var reward in availableRoot.Below<RewardController>())
            if (reward == clicked || taken.Contains(reward.Item.InstallationId))
            {
                // This is the same object that rewardInformation holds, so a later UpdateView
                // meets it as Take has left it.
                reward.Item.Take();
                reward.RewardTaken();
            }
    }
}
