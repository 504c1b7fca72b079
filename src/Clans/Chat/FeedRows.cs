using Vendral.Clans.Wire;

namespace Vendral.Clans.Chat;

/// <summary>
/// The items of a feed, stacked from the bottom of a list upwards. Only those in sight have a view, so a long chat
/// costs no more than a short one. An item's height is a guess until it has been seen.
/// </summary>
/// <param name="bind">Fills a view that has come into sight.</param>
sealed class FeedRows<T>(
    Scroll scroll,
    Node divider,
    MessageStorage<T> storage,
    Action<Message<T>, FeedItem<T>, FeedGroup<T>> bind
)
    where T : struct, Enum
{
    const float GuessedHeight = 40;
    const float Padding = 4;

    /// <summary>Beyond both edges of the window, for what the list moves before it is arranged again.</summary>
    const float Margin = 30;

    readonly List<Entry> entries = [];
    readonly List<Entry> shown = [];

    /// <summary>The oldest of the unseen ones.</summary>
    Entry? belowDivider;
    float width;

    public int Count => entries.Count;

    float Top => entries.Count == 0 ? Padding : entries[^1].Top;

    /// <summary>Above all others.</summary>
    public void Add(FeedItem<T> item, FeedGroup<T> group) =>
        entries.Add(new(item, group, entries.Count) { Bottom = Top });

    /// <summary>Above all that was added so far; nowhere while that is nothing.</summary>
    public void AddDivider() => belowDivider = entries.LastOrDefault();

    public void Clear()
    {
        ReturnViews();
        entries.Clear();
        belowDivider = null;
        divider.Active = false;
    }

    /// <summary>Those in sight are bound anew at the next arranging.</summary>
    public void ReturnViews()
    {
        shown.ForEach(ReturnView);
        shown.Clear();
    }

    /// <summary>Once a frame.</summary>
    public void Arrange()
    {
        var window = scroll.Node.Size;
        if (width != window.X)
            ReturnViews();
        width = window.X;
        var low = -scroll.Content.Place.Y - Margin;
        var high = low + window.Y + 2 * Margin;
        for (var i = shown.Count - 1; i >= 0; i--)
        {
            if (shown[i].Top >= low && shown[i].Bottom <= high)
                continue;
            ReturnView(shown[i]);
            shown.RemoveAt(i);
        }
        for (var i = FirstAbove(low); i < entries.Count && entries[i].Bottom <= high; i++)
            Place(entries[i]);
        divider.Active = belowDivider?.View != null;
        scroll.Content.SetSize(1, Math.Max(window.Y, Top + Padding));
    }

    void Place(Entry entry)
    {
        var view = (entry.View ??= TakeView(entry)).Node;
        view.Place = new(0, entry.Bottom);
        var height = view.Size.Y;
        if (entry == belowDivider)
        {
            divider.Place = new(0, entry.Bottom + height);
            height += divider.Size.Y;
        }
        if (entry.Height == height)
            return;
        entry.Height = height;
        for (var i = entry.Index + 1; i < entries.Count; i++)
            entries[i].Bottom = entries[i - 1].Top;
    }

    Message<T> TakeView(Entry entry)
    {
        var view = storage.PrepareMessageForFeedItem(entry.Item);
        bind(view, entry.Item, entry.Group);
        shown.Add(entry);
        Layout.Now();
        return view;
    }

    void ReturnView(Entry entry)
    {
        storage.ReturnMessage(entry.View.Needed());
        entry.View = null;
    }

    int FirstAbove(float height)
    {
        var (first, end) = (0, entries.Count);
        while (first < end)
        {
            var middle = (first + end) / 2;
            (first, end) = entries[middle].Top < height ? (middle + 1, end) : (first, middle);
        }
        return first;
    }

    sealed class Entry(FeedItem<T> item, FeedGroup<T> group, int index)
    {
        public float Bottom;
        public float Height = GuessedHeight;
        public Message<T>? View;

        public FeedItem<T> Item => item;
        public FeedGroup<T> Group => group;
        public int Index => index;
        public float Top => Bottom + Height;
    }
}
