using Vendral.Clans.Core;
using Vendral.Clans.Wire;
using Vendral.GameCore;

namespace Vendral.Clans.Chat;

/// <summary>
/// The view of one item of a feed after another. Its template hangs on the lower edge of the list, is as wide as that
/// and finds its own height.
/// </summary>
public abstract class Message<T> : Component
    where T : struct, Enum
{
    /// <summary>A narrow one saves on headers and the names of clans.</summary>
    public static bool IsScreenWide => VNGC.AppSettings.Screen.TargetOrientation.IsLandscape();

    public T MessageType => Item.FeedType;
    public bool IsGroupHead { get; private set; }
    public bool IsPlayerMessage { get; private set; }

    /// <summary>During a gesture, whose end is no click.</summary>
    public bool InputBlocked { get; protected set; }
    public ChatCommandHandler<T> CommandHandler { get; private set; } = null!;

    protected static ClanCore Core => ClanCore.Current;

    /// <summary>On a narrow screen, where the messages of a group stand close together.</summary>
    Edges NarrowPadding => new(2, IsGroupHead ? 5 : 0, 2, 2);

    protected FeedItem<T> Item { get; private set; } = null!;

    public void Inject(ChatCommandHandler<T> commandHandler) => CommandHandler = commandHandler;

    /// <summary>An answer always has its header.</summary>
    public void SetData(FeedItem<T> item, bool isGroupHead, bool isPlayerMessage)
    {
        Item = item;
        IsGroupHead = isGroupHead || item.IsAnswerMessage || item.IsAnswerMessageDeleted;
        IsPlayerMessage = isPlayerMessage;
        if (!IsScreenWide)
            Node.Need<Row>().Padding = NarrowPadding;
        UpdateViews();
    }

    /// <summary>It has left the sight, and will be used for another item.</summary>
    public virtual void Clear() { }

    protected abstract void UpdateViews();
}

/// <summary>The view of an item of the clan's chat.</summary>
public abstract class ClanChatMessage : Message<ClanChatFeedItemType>
{
    public ClanChatFeedItem FeedItem => (ClanChatFeedItem)Item;

    public void OpenProfile(string playerId) => CommandHandler.OpenPlayerProfile(playerId, Core.State.Clan);
}
