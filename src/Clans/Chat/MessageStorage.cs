using Vendral.Clans.Wire;

namespace Vendral.Clans.Chat;

/// <summary>Keeps the views that have left the sight for the next items of their type.</summary>
/// <param name="parent">Of all views, whether used or free.</param>
sealed class MessageStorage<T>(MessageBuilder<T> builder, Node parent)
    where T : struct, Enum
{
    readonly Dictionary<T, Stack<Message<T>>> messageByType = [];

    public Message<T> PrepareMessageForFeedItem(FeedItem<T> item)
    {
        if (!Free(item.FeedType).TryPop(out var view))
            return builder.Build(item, parent);
        view.Node.Active = true;
        return view;
    }

    public void ReturnMessage(Message<T> view)
    {
        Free(view.MessageType).Push(view);
        view.Clear();
        view.Node.Active = false;
    }

    public void ClearCache()
    {
        foreach (var view in messageByType.Values.SelectMany(free => free))
            view.Node.Destroy();
        messageByType.Clear();
    }

    Stack<Message<T>> Free(T type) => messageByType.TryGetValue(type, out var free) ? free : messageByType[type] = [];
}
