using Vendral.Clans.Chat.Messages;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI;
using Item = Vendral.Clans.Wire.ClanChatFeedItemType;

namespace Vendral.Clans.Chat;

sealed class ChatScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Alert<ClanPushAlert, ClanPushAlertController>("ui/clans/chat/PushAlert");
        tables.Alert<ClanPushDescriptionAlert, ClanPushDescriptionAlertController>(
            "ui/clans/chat/PushDescriptionAlert"
        );

        tables.Message<TextMessage>(Item.Message, "ui/clans/chat/TextMessage");
        tables.Message<AdministrationMessage>(Item.AdministrationMessage, "ui/clans/chat/AdministrationMessage");
        tables.Message<JoinRequestMessage>(Item.JoinRequest, "ui/clans/chat/JoinRequestMessage");
        tables.Message<NewLeaderMessage>(Item.NewLeader, "ui/clans/chat/NewLeaderMessage");
        tables.Message<PhotoMessage>(Item.PhotoMessage, "ui/clans/chat/PhotoMessage");
        tables.Message<PVPBattleMessage>(Item.PVPBattleMessage, "ui/clans/chat/PVPBattleMessage");
        foreach (var type in MemberEventMessage.Types)
            tables.Message<MemberEventMessage>(type, "ui/clans/chat/MemberEventMessage");
    }
}
