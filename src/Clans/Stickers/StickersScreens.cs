using Vendral.Clans.Chat;
using Vendral.Clans.Core;
using Vendral.Clans.Wire;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI;

namespace Vendral.Clans.Stickers;

sealed class StickersScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Alert<NewStickerAlert, NewStickerAlertController>("ui/clans/stickers/NewStickerAlert");
        tables.Message<StickerMessage>(
            ClanChatFeedItemType.StickerMessage,
            "ui/clans/stickers/StickerMessage",
            item => ClanCore.Current.State.StickersStorage?.GetStickerData(item.Info.StickerId) != null
        );
    }
}
