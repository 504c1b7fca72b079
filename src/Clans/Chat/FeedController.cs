using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.Clans.Chat;

/// <summary>A chat: loads its pages as the player scrolls into the past, and sends what he writes.</summary>
public abstract class FeedController<T> : Component
    where T : struct, Enum
{
    const string LogTag = "Chat";
    const int MinReloadMessagesCount = 10;

    /// <summary>In seconds.</summary>
    const int UpdatePause = 60;

    /// <summary>A server that sends no older item on so many pages has none.</summary>
    const int MostRepeatedPages = 3;
    const float NextPageFrom = .98f;
    const float ScrollTime = .3f;

    /// <summary>Virtual pixels. Who has scrolled further up is reading what was.</summary>
    const float NewestWithin = 4;

    readonly Node feedContainer = null!;
    readonly Scroll feedScroll = null!;
    readonly PullToRefresh pullToRefresh = null!;
    readonly Node newMessagesDivider = null!;
    readonly Button scrollToBottomButton = null!;
    readonly Node emptyFeedCap = null!;
    readonly ChatingControl<T> chating = null!;

    MessageStorage<T> storage = null!;
    FeedRows<T> rows = null!;
    FeedGroup<T>? oldestGroup;
    long localLastFeedItemId;
    long nextUpdateTime;
    long newestItemId;

    /// <summary>When the server last told of messages; infinite while it is asked for some.</summary>
    double toldTime;
    bool needToReload = true;

    /// <summary>As whom the player has read it: the clan that he had, and his role there.</summary>
    (string? ClanId, ClanRole Role)? reader;
    int page;
    int repeatedPages;
    bool pagesEnded;
    bool onPageLoading;

    /// <summary>Only the answer to the last one counts.</summary>
    int loads;

    /// <summary>Of the items that can be shown, whether in sight or not.</summary>
    public int MessagesCount => rows.Count;
    public bool CanLoadNextPage => !pagesEnded && !onPageLoading;

    protected static ClanCore Core => ClanCore.Current;

    /// <summary>The player is waiting for a page; a look for news does not count.</summary>
    protected bool IsLoading => onPageLoading;

    protected MessageBuilder<T> Builder { get; private set; } = null!;
    protected ChatCommandHandler<T> CommandHandler { get; private set; } = null!;
    protected LoaderController Loader { get; private set; } = null!;

    /// <summary>The newest item that the player had seen before a reload.</summary>
    protected abstract long LastFeedItemId { get; }

    /// <summary>What was loaded in the last minute is shown again as it is.</summary>
    public void Show()
    {
        Node.Active = true;
        if (needToReload || TimeModule.TotalTime >= nextUpdateTime)
            ReloadFeed(hide: true, updateLastFeedId: true, showLoader: true);
        else if (!double.IsPositiveInfinity(toldTime))
            toldTime = double.NegativeInfinity; // what is new since then comes at once
    }

    public void Hide() => Node.Active = false;

    public void Clear()
    {
        loads++;
        EndLoad();
        (oldestGroup, needToReload) = (null, true);
        rows.Clear();
        storage.ClearCache();
    }

    /// <summary>The next showing loads it anew.</summary>
    public void MarkStale() => needToReload = true;

    /// <param name="hide">Takes the old messages away at once.</param>
    /// <param name="updateLastFeedId">What has been seen until now is no longer marked as new.</param>
    public void ReloadFeed(bool hide, bool updateLastFeedId, bool showLoader)
    {
        needToReload = false;
        if (updateLastFeedId)
            localLastFeedItemId = LastFeedItemId;
        if (hide)
            feedContainer.Active = emptyFeedCap.Active = false;
        Reloading();
        LoadFeed(1, showLoader, reloading: true).Forget();
    }

    public void LoadNextFeedPage()
    {
        if (CanLoadNextPage && !pullToRefresh.OnRefresh)
            LoadFeed(page + 1, showLoader: false, reloading: false).Forget();
    }

    public void ScrollFeedToBottom()
    {
        feedScroll.Stop();
        Tween.Stop(feedScroll);
        feedScroll.GoTo(default, ScrollTime).Ease(Ease.InOutQuad).On(Loop.Real);
    }

    /// <summary>Keeps the newest messages in sight, above a sheet that covers so much of the lower end.</summary>
    public void MakeRoom(float height, float time)
    {
        Tween.Stop(feedContainer);
        Tween
            .To(feedContainer, () => feedContainer.Low.Y, edge => feedContainer.Low = new(0, edge), height, time)
            .Ease(Ease.OutQuad)
            .On(Loop.Real);
    }

    public void AnswerToPlayer(long messageId, string playerId, string playerMessage) =>
        chating.AnswerToPlayer(messageId, playerId, playerMessage);

    /// <summary>Anything that the player puts into this chat; the feed then shows it, or he is told that it failed.</summary>
    /// <param name="what">For the log.</param>
    public async Task<AsyncResult> Send(Func<Task<AsyncResult>> request, string what = "Send Message")
    {
        var result = Core.State.Validated ? await request() : AsyncResult.Failure(-1, "The clan's state is in doubt");
        if (Gone)
            return result;
        if (result.Success)
        {
            ReloadFeed(hide: false, updateLastFeedId: true, showLoader: false);
            return result;
        }
        Log.Info(LogTag, $"{what} Fail: {result.ErrorCode}; {result.ErrorMessage}");
        if (result.IsUnanswered)
            ReloadFeed(hide: false, updateLastFeedId: true, showLoader: false);
        ClanTexts.Warn("CLANS_NOTIF_ERROR_SEND_MESSAGE", result);
        if (!Core.State.Validated)
            CheckStateForValidity();
        return result;
    }

    public abstract Task<AsyncResult> SendMessageRequest(ChatMessage message);

    /// <summary>Before it is first shown.</summary>
    protected void Inject(ChatCommandHandler<T> commandHandler, LoaderController loader)
    {
        (CommandHandler, Loader, Builder) = (commandHandler, loader, new());
        storage = new(Builder, feedScroll.Content);
        rows = new(feedScroll, newMessagesDivider, storage, Bind);
        chating.Inject(this);
        pullToRefresh.Scroll = feedScroll;
        pullToRefresh.OnRefreshStarted += () => ReloadFeed(hide: false, updateLastFeedId: true, showLoader: false);
        feedScroll.Changed += OnScroll;
        feedScroll.WheeledPastEnd += steps =>
        {
            if (steps > 0)
                LoadNextFeedPage();
        };
        scrollToBottomButton.Clicked += ScrollFeedToBottom;
        var state = Core.State;
        state.OnClanChanged += ClanChanged;
        state.OnUserPerformImportantAction += MarkStale;
        // a chat that nobody has seen is never told that it is destroyed
        Token.Register(() =>
        {
            state.OnClanChanged -= ClanChanged;
            state.OnUserPerformImportantAction -= MarkStale;
        });
        ClanChanged(Core.State.Clan);
    }

    protected abstract Task<(AsyncResult Outcome, Feed<T>? Feed)> RequestPage(int page);

    /// <summary>An answer did not fit what is known of the player's clan.</summary>
    protected abstract void CheckStateForValidity();

    protected abstract void OnLoadFeedFailed(bool isAnythingShown);

    protected virtual void Reloading() { }

    protected virtual void OnFeedLoaded(Feed<T> answer) { }

    /// <summary>Whose profiles an item needs.</summary>
    protected virtual IEnumerable<string> PlayersOf(FeedItem<T> item) => [item.PlayerId];

    protected virtual bool IsPlayerMessage(FeedItem<T> item) => item.PlayerId == Core.Game.PlayerId;

    protected virtual bool IsFilteredOut(FeedItem<T> item) => false;

    /// <summary>That the clan is asked now and then how it stands makes nothing stale.</summary>
    protected virtual void ClanChanged(Clan? clan)
    {
        if (reader == (clan?.Id, Core.State.Role))
            return;
        reader = (clan?.Id, Core.State.Role);
        MarkStale();
    }

    protected override void Update()
    {
        if (Core.Params.ChatLookDelay is > 0 and var delay && Loop.Real.Now - toldTime >= delay && IsReadingNewest)
            LookForNews().Forget();
    }

    protected override void LateUpdate()
    {
        if (!feedContainer.Active)
            return;
        rows.Arrange();
        scrollToBottomButton.Node.Active = -feedScroll.Content.Place.Y > feedScroll.Node.Size.Y / 2;
    }

    /// <summary>Nothing lies over the chat, no message is being pressed, and the player has not scrolled into the past.</summary>
    bool IsReadingNewest =>
        feedContainer.Active
        && !onPageLoading
        && !Input.AnyHeld
        && -feedScroll.Content.Place.Y < NewestWithin
        && Input.Hit(feedScroll.Node.WorldRect.Centre)?.Node.Above<FeedController<T>>() == this;

    /// <summary>So that an answer comes while the player waits for it. Without news, or without a server, nothing moves.</summary>
    async Task LookForNews()
    {
        var load = loads;
        var answer = await Ask(1);
        if (Gone || load != loads || !IsReadingNewest)
            return;
        if (answer.Outcome.ErrorCode == ClanErrorCodes.NotInClan)
            CheckStateForValidity();
        else if (answer.Feed?.FeedItems.FirstOrDefault()?.Id > newestItemId)
            await LoadFeed(1, showLoader: false, reloading: true, answer);
    }

    async Task<(AsyncResult Outcome, Feed<T>? Feed)> Ask(int wanted)
    {
        toldTime = double.PositiveInfinity;
        var answer = await RequestPage(wanted);
        toldTime = Loop.Real.Now;
        return answer;
    }

    /// <param name="reloading">Goes on to further pages until there is enough to read.</param>
    /// <param name="known">The first page, if it is here already.</param>
    async Task LoadFeed(int wanted, bool showLoader, bool reloading, (AsyncResult Outcome, Feed<T>? Feed)? known = null)
    {
        var load = ++loads;
        onPageLoading = true;
        if (showLoader)
            Loader.Show(this);
        do
        {
            var (outcome, feed) = known ?? await Ask(wanted);
            known = null;
            if (feed != null && !Gone)
                await ValidateFeedProfiles(feed);
            if (Gone || load != loads)
                return;
            if (feed == null)
            {
                Fail(outcome, reloading);
                return;
            }
            UpdateFeed(feed, wanted++);
        } while (reloading && !pagesEnded && rows.Count < MinReloadMessagesCount);
        feedContainer.Active = true;
        emptyFeedCap.Active = rows.Count == 0;
        EndLoad();
    }

    /// <summary>In one request, so that the views find them at hand. A page is shown without them, too.</summary>
    async Task ValidateFeedProfiles(Feed<T> feed)
    {
        var result = await Core.ProfileCache.LoadPlayersAsync([
            .. feed.FeedItems.SelectMany(PlayersOf).Where(id => id != "").Distinct(),
        ]);
        if (!result.Success)
            Log.Info(LogTag, $"ValidateFeedProfiles: {result.ErrorCode}; {result.ErrorMessage}");
    }

    void UpdateFeed(Feed<T> answer, int loadedPage)
    {
        (page, nextUpdateTime) = (loadedPage, TimeModule.TotalTime + UpdatePause);
        if (page == 1)
        {
            rows.Clear();
            oldestGroup = null;
            newestItemId = answer.FeedItems.FirstOrDefault()?.Id ?? 0;
            if (!pullToRefresh.OnRefresh)
                feedScroll.Content.Place = default;
        }
        else if (!Message<T>.IsScreenWide)
            rows.ReturnViews();
        // what was written since the last page has pushed some of its items onto this one
        var older = answer.FeedItems.Where(item => oldestGroup == null || item.Id < oldestGroup.Head.Id).ToList();
        pagesEnded = answer.FeedItems.Count == 0 || (older.Count == 0 && ++repeatedPages > MostRepeatedPages);
        older.ForEach(Add);
        OnFeedLoaded(answer);
    }

    void Add(FeedItem<T> item)
    {
        repeatedPages = 0;
        if (oldestGroup?.TryAddItem(item) != true)
            oldestGroup = new(item);
        if (IsPlayerMessage(item))
            localLastFeedItemId = Math.Max(localLastFeedItemId, item.Id);
        if (item.Id == localLastFeedItemId)
            rows.AddDivider();
        if (Builder.CanBuild(item) && !IsFilteredOut(item))
            rows.Add(item, oldestGroup);
    }

    void Bind(Message<T> view, FeedItem<T> item, FeedGroup<T> group)
    {
        view.Inject(CommandHandler);
        view.SetData(item, Message<T>.IsScreenWide || group.Head == item, IsPlayerMessage(item));
    }

    void Fail(AsyncResult failure, bool reloading)
    {
        Log.Info(LogTag, $"OnLoadFeedFailed: {failure.ErrorCode}; {failure.ErrorMessage}");
        needToReload |= reloading;
        feedContainer.Active = true;
        EndLoad();
        if (!Core.State.Validated)
        {
            CheckStateForValidity();
            return;
        }
        if (rows.Count > 0)
            ClanTexts.Warn("CLANS_NOTIF_ERROR_LOAD_FEED");
        OnLoadFeedFailed(rows.Count > 0);
    }

    void EndLoad()
    {
        onPageLoading = false;
        Loader.Hide(this);
        pullToRefresh.FinishRefresh();
    }

    void OnScroll()
    {
        if (feedScroll.At.Y > NextPageFrom)
            LoadNextFeedPage();
    }
}
