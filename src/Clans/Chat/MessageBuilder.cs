using Vendral.Clans.Wire;
using Vendral.GameCore.UI;

namespace Vendral.Clans.Chat;

/// <summary>Makes the view of a feed's item, from the rows that the subjects of the clans have added.</summary>
public sealed class MessageBuilder<T>
    where T : struct, Enum
{
    readonly Dictionary<T, MessageRow<T>> rows = ScreenTables
        .Current.Rows<MessageRow<T>>()
        .ToDictionary(row => row.Type);

    public bool HasView(T type) => rows.ContainsKey(type);

    /// <summary>What cannot be shown is left out of the feed.</summary>
    public bool CanBuild(FeedItem<T> item) =>
        rows.TryGetValue(item.FeedType, out var row) && row.When?.Invoke(item) != false;

    public Message<T> Build(FeedItem<T> item, Node parent) => rows[item.FeedType].Build<Message<T>>(parent);
}

public sealed record MessageRow<T>(T Type, string Template, Type View, Func<FeedItem<T>, bool>? When)
    : ScreenRow($"message {typeof(T).Name}.{Type}", Template, View)
    where T : struct, Enum;

public static class MessageTables
{
    extension(ScreenTables tables)
    {
        /// <param name="when">False leaves an item out, as one of a module that is switched off.</param>
        public void Message<TView>(
            ClanChatFeedItemType type,
            string template,
            Func<ClanChatFeedItem, bool>? when = null
        )
            where TView : Message<ClanChatFeedItemType> =>
            tables.Add(
                new MessageRow<ClanChatFeedItemType>(
                    type,
                    template,
                    typeof(TView),
                    item => when?.Invoke((ClanChatFeedItem)item) != false
                )
            );

        /// <param name="when">False leaves an item out.</param>
        public void GlobalMessage<TView>(
            GlobalChatFeedItemType type,
            string template,
            Func<GlobalChatFeedItem, bool>? when = null
        )
            where TView : Message<GlobalChatFeedItemType> =>
            tables.Add(
                new MessageRow<GlobalChatFeedItemType>(
                    type,
                    template,
                    typeof(TView),
                    item => when?.Invoke((GlobalChatFeedItem)item) != false
                )
            );
    }
}
