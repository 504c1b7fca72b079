using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Stickers;

/// <summary>Offers one sticker, over the others.</summary>
public sealed class StickerPackBuyController : BottomPanelController
{
    readonly Image previewImage = null!;
    readonly PriceView buyButton = null!;
    string stickerId = "";

    static StickersStorage Stickers => ClanCore.Current.State.StickersStorage.Needed();

    /// <summary>One that he has by now is not offered.</summary>
    public void TryOpenBuyPanel(string id)
    {
        if (Stickers.GetStickerData(id) is not { } sticker || Stickers.CheckStickerOwned(id))
        {
            ClosePanel();
            return;
        }
        stickerId = id;
        previewImage.Sprite = sticker.Picture;
        CrystalPrice.Show(buyButton, sticker.Price.Value);
        OpenPanel();
    }

    protected override void Created()
    {
        base.Created();
        buyButton.Node.Need<Button>().Clicked += () => Buy().Forget();
    }

    async Task Buy()
    {
        await Stickers.TryBuySticker(stickerId);
        if (!Gone)
            ClosePanel();
    }
}
