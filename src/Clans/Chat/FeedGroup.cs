using Vendral.Clans.Wire;

namespace Vendral.Clans.Chat;

/// <summary>What one author wrote in one breath. On a narrow screen only its oldest item has a header.</summary>
public sealed class FeedGroup<T>
    where T : struct, Enum
{
    /// <summary>In seconds.</summary>
    public const long MaxDateDiff = 300;

    readonly List<FeedItem<T>> feedItems;

    public FeedGroup(FeedItem<T> item) => feedItems = [item];

    public FeedItem<T> Head => feedItems[^1];

    /// <param name="item">The next older one.</param>
    public bool TryAddItem(FeedItem<T> item)
    {
        if (!item.IsTextMessage || Head.Date - item.Date > MaxDateDiff || item.PlayerId != Head.PlayerId)
            return false;
        feedItems.Add(item);
        return true;
    }
}
