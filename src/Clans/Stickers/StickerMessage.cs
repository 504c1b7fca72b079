using Vendral.Clans.Chat.Messages;

namespace Vendral.Clans.Stickers;

/// <summary>A sticker that a member has sent.</summary>
public sealed class StickerMessage : MessageWithHeader
{
    readonly Image stickerImage = null!;

    protected override void UpdateViews()
    {
        stickerImage.Sprite = Core.State.StickersStorage?.GetStickerData(FeedItem.Info.StickerId)?.Picture;
        base.UpdateViews();
    }
}
