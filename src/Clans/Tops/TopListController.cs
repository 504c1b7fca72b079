using Vendral.Clans.Core;
using Vendral.Clans.Kit;

namespace Vendral.Clans.Tops;

/// <summary>A top that is loaded page by page as the player scrolls, until a page comes back empty.</summary>
public abstract class TopListController<TCell, TItem, TResponse> : Component
    where TCell : Component
    where TResponse : class
{
    protected readonly RankedList list = null!;

    readonly List<TItem> items = [];

    /// <summary>The last one that has come, from 1.</summary>
    int currentPage;

    /// <summary>Only the answer to the newest counts.</summary>
    int requests;
    Task<AsyncResult<TResponse>>? newest;

    /// <summary>The first page could not be loaded; with the way to try again.</summary>
    public event Block<Block>? Failed;

    /// <summary>It waits for an answer, or has never had one.</summary>
    public bool IsBusy => newest is not { IsCompleted: true };
    public TopType CurrentTopType { get; private set; }
    public bool AllLoaded { get; protected set; }

    protected static ClanCore Core => ClanCore.Current;
    protected DateType CurrentDateType { get; private set; }

    /// <summary>The player has a place in this top, so a mark stands for his row before its page has come.</summary>
    protected abstract bool HasOwnPlace { get; }

    public void Show(TopType type, DateType period)
    {
        (CurrentTopType, CurrentDateType, Node.Active) = (CurrentTypeCheck(type), period, true);
        ReloadTop();
    }

    public void Hide()
    {
        requests++;
        Node.Active = false;
    }

    /// <summary>The type that it shows when asked for this one.</summary>
    protected virtual TopType CurrentTypeCheck(TopType type) => type;

    protected abstract Task<AsyncResult<TResponse>> LoadTop(int page);

    /// <summary>Only for an answer that still counts. Returns its items.</summary>
    protected abstract List<TItem> OnTopLoadFinished(TResponse response, int page);

    protected abstract void PrepareCell(TCell cell, TItem item, int runningNumber);

    protected abstract bool IsOwn(TItem item);

    protected override void Created() => list.EndReached += LoadNextPage;

    protected virtual void ReloadTop()
    {
        (currentPage, AllLoaded) = (0, false);
        items.Clear();
        list.Clear();
        Load().Forget();
    }

    void LoadNextPage()
    {
        if (!list.IsLoading && !AllLoaded)
            Load().Forget();
    }

    async Task Load()
    {
        var request = ++requests;
        list.IsLoading = true;
        var answer = await (newest = LoadTop(currentPage + 1));
        if (Gone || request != requests)
            return;
        list.IsLoading = false;
        if (answer.Result is not { } response)
        {
            Logger.Log(Node.Name, $"Page load failed with code {answer.ErrorCode} - {answer.ErrorMessage}");
            if (currentPage == 0)
                Failed.SafeInvoke(ReloadTop);
            return;
        }
        var page = OnTopLoadFinished(response, ++currentPage);
        if (request == requests)
            Append(page);
    }

    void Append(List<TItem> page)
    {
        AllLoaded |= page.Count == 0;
        items.AddRange(page);
        list.Show<TCell>(items.Count, (cell, index) => PrepareCell(cell, items[index], index + 1));
        var own = items.FindIndex(IsOwn);
        list.OwnIndex =
            !HasOwnPlace ? null
            : own >= 0 ? own
            : items.Count;
    }
}
