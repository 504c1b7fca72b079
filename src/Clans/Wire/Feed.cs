using System.Text.Json.Nodes;

namespace Vendral.Clans.Wire;

/// <summary>A page of a chat, in the server's order: the newest first.</summary>
public abstract class Feed<T>(IEnumerable<FeedItem<T>> items)
    where T : struct, Enum
{
    readonly List<FeedItem<T>> items = [.. items];

    public IReadOnlyList<FeedItem<T>> FeedItems => items;

    /// <summary>0 for an empty page.</summary>
    public long NewestId => items.Select(item => item.Id).DefaultIfEmpty().Max();

    public void RemoveItem(FeedItem<T> item) => items.Remove(item);
}

/// <summary>A message or an event in a chat.</summary>
public abstract class FeedItem<T>(JsonNode? data)
    where T : struct, Enum
{
    /// <summary>A later item has a higher one.</summary>
    public long Id { get; } = data.Long("id");

    /// <summary>Who wrote it, or whom it is about.</summary>
    public string PlayerId { get; } = data.Text("player_id");

    /// <summary>In unix seconds.</summary>
    public long Date { get; } = data.Long("date");
    public T FeedType { get; } = (T)Enum.ToObject(typeof(T), data.Int("type"));

    public abstract bool IsTextMessage { get; }
    public virtual bool IsCanAnswerOnMessage => false;
    public virtual bool IsAnswerMessage => false;
    public virtual bool IsAnswerMessageDeleted => false;
}
