using Vendral.Clans.Core;

namespace Vendral.Clans.Chat.Messages;

/// <summary>The part of a message that opens its menu.</summary>
[SharesNames]
public sealed class MessageWithContextMenu : ClickArea
{
    public override void Click(PointerEvent e)
    {
        if (Node.Above<ClanChatMessage>() is { InputBlocked: false } message)
            message.CommandHandler.TryShowContextMenu(message.FeedItem, message.FeedItem.PlayerId, e.Place);
    }
}

/// <summary>A face or a name in a message. The player's own opens his profile, any other the menu for that person.</summary>
[SharesNames]
public sealed class NicknameClickHandler : ClickArea
{
    public override void Click(PointerEvent e)
    {
        if (Node.Above<ClanChatMessage>() is not { InputBlocked: false } message)
            return;
        ClanCore.Current.Analytics.ReportChatNickTapped(message.MessageType);
        var playerId = Node.Above<FeedMessageRoleViewer>().Needed().PlayerId;
        if (playerId == message.CommandHandler.CurrentPlayerId)
            message.OpenProfile(playerId);
        else
            message.CommandHandler.TryShowContextMenu(message.FeedItem, playerId, e.Place);
    }
}
