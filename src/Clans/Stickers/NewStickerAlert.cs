using Vendral.Clans.Core;
using Vendral.GameCore.Features.Alerts;

namespace Vendral.Clans.Stickers;

/// <summary>The player was given a sticker.</summary>
public sealed class NewStickerAlert(string stickerId, string description) : Alert
{
    public string StickerId => stickerId;
    public string Description => description;
}

public sealed class NewStickerAlertController : SlidingAlertController<NewStickerAlert>
{
    readonly Image stickerImage = null!;
    readonly Label descriptionText = null!;
    readonly Button acceptButton = null!;
    StickersStorage? storage;

    protected override bool ReturnsAtOnce => true;

    protected override void Created()
    {
        base.Created();
        acceptButton.Clicked += ProcessClose;
        storage = ClanCore.Current.State.StickersStorage;
        storage?.OnStickersUpdated += ShowSticker;
        storage?.LoadStickersFromCache();
        ShowSticker();
    }

    protected override void UpdateView(NewStickerAlert alert) => ShowSticker();

    protected override void Destroyed()
    {
        storage?.OnStickersUpdated -= ShowSticker;
        storage?.UnloadCachedStickers();
        base.Destroyed();
    }

    void ShowSticker()
    {
        if (Alert is not { } alert)
            return;
        descriptionText.Text = alert.Description;
        stickerImage.Sprite = storage?.GetStickerData(alert.StickerId)?.Picture;
    }
}
