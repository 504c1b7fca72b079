using Vendral.Clans.Chat.Messages;
using Vendral.Clans.Core;
using Vendral.Clans.Invites;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.Referrals;

namespace Vendral.Clans.Chat;

/// <summary>The chat of the player's own clan.</summary>
public sealed class LandingFeedController : FeedController<ClanChatFeedItemType>, ILandingFeed
{
    readonly Label clanTagText = null!;
    readonly Button inviteButton = null!;
    readonly FeedFilterController feedFilter = null!;
    readonly PushSettingsController pushSettingsController = null!;
    readonly PinnedMessageBarController fixedMessageBarController = null!;
    readonly FeedCustomActionButtonController customActionButtonController = null!;
    ILanding landing = null!;
    FilterData[] filterTypes = [];
    string? clanId;

    /// <summary>The newest item about a member of which the list of members knows; null before the first page.</summary>
    long? followedId;

    public ClanChatFeedItem? CurrentPinnedMessage { get; private set; }

    protected override long LastFeedItemId => Core.State.LastFeedItemId;

    public void Inject(ILanding landingPanel)
    {
        landing = landingPanel;
        Inject(new(this, landing.Loader, landing.ContextController, landing.FragmentsSystem), landing.Loader);
        feedFilter.Inject(
            Core.Configuration.FeedFilterConfiguration.FiltersData.Where(filter => Builder.HasView(filter.FeedItemType))
        );
        feedFilter.FilterToggleValueChanged += () => ReloadFeed(hide: false, updateLastFeedId: false, showLoader: true);
        inviteButton.Node.Active = VNGC.Features.Referrals() != null;
        inviteButton.Clicked += () => landing.FragmentsSystem.ShowInvites();
        pushSettingsController.Inject(Core);
        fixedMessageBarController.Inject(CommandHandler);
        Core.Configuration.FeedCustomActionController.Inject(Core, landing.FragmentsSystem);
        customActionButtonController.Inject(Core.Configuration.FeedCustomActionController);
    }

    public override Task<AsyncResult> SendMessageRequest(ChatMessage message) => Send(() => Core.SendMessage(message));

    protected override void Reloading()
    {
        landing.RefreshGameSection();
        filterTypes = [.. feedFilter.FilteredItems];
    }

    protected override async Task<(AsyncResult, Feed<ClanChatFeedItemType>?)> RequestPage(int page)
    {
        var filters = filterTypes
            .Where(filter => !filter.IsLocal)
            .Select(filter => new FeedFilter(filter.FeedItemType, filter.Status));
        var answer = await Core.GetTimeline(page, filters);
        if (page == 1 && answer.Result is { } feed)
        {
            // who waits for the page need not wait for this, too
            if (IsLoading)
                FollowMembers(feed).Forget();
            else
                await FollowMembers(feed);
        }
        return (answer.Outcome, answer.Result);
    }

    /// <summary>
    /// Without this, who joins while the chat stands open could not be answered, and a new moderator would lack his sign.
    /// After a failure the next page tries again.
    /// </summary>
    async Task FollowMembers(ClanChatFeed feed)
    {
        var newest = feed.FeedItems.FirstOrDefault(item => MemberEventMessage.Types.Contains(item.FeedType))?.Id ?? 0;
        if (followedId == null || newest > followedId && (await Core.Validate()).Success)
            followedId = newest;
    }

    protected override void OnFeedLoaded(Feed<ClanChatFeedItemType> answer) => Pin(((ClanChatFeed)answer).PinnedItem);

    protected override void OnLoadFeedFailed(bool isAnythingShown)
    {
        Pin(null);
        if (!isAnythingShown)
            landing.ShowErrorNoInternet(() => landing.ReloadClanInfo());
    }

    protected override void CheckStateForValidity() => landing.CheckStateForValidity();

    protected override IEnumerable<string> PlayersOf(FeedItem<ClanChatFeedItemType> item)
    {
        var info = ((ClanChatFeedItem)item).Info;
        return [item.PlayerId, info.ModeratorId, info.MentionedPlayerId];
    }

    /// <summary>What he did as a moderator counts, too.</summary>
    protected override bool IsPlayerMessage(FeedItem<ClanChatFeedItemType> item) =>
        base.IsPlayerMessage(item) || ((ClanChatFeedItem)item).Info.ModeratorId == Core.Game.PlayerId;

    protected override bool IsFilteredOut(FeedItem<ClanChatFeedItemType> item) =>
        filterTypes.Any(filter => filter.IsLocal && filter.CheckFeedItem(item, Core.Game.PlayerId));

    protected override void ClanChanged(Clan? clan)
    {
        clanTagText.Text = ValidateHelper.FormatClanTag(clan?.Tag ?? "");
        base.ClanChanged(clan);
        if (clan?.Id == clanId)
            return;
        (clanId, followedId) = (clan?.Id, null);
        Clear();
        Pin(null);
    }

    void Pin(ClanChatFeedItem? item)
    {
        CurrentPinnedMessage = item;
        fixedMessageBarController.SetData(item?.Info.Message ?? "");
    }
}
