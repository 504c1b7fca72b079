using Vendral.Clans.Core;

namespace Vendral.Clans.Stickers;

/// <summary>The row of stickers: those that the player sends most stand first, those that he lacks last.</summary>
public sealed class StickerPackController : Component
{
    readonly Node stickerButton = null!;
    readonly OrderedDictionary<string, StickerButton> stickerButtons = [];
    StickersStorage? storage;

    public event Block<string>? OnStickerClicked;

    /// <summary>Off while one of them is being sent.</summary>
    public bool Interactable
    {
        set => Node.Need<Fade>().Interactable = value;
    }

    /// <summary>Where the first one ends that can be bought, from the left end of the row; null where he has them all.</summary>
    public float? FirstLockedEdge =>
        Node.Below<StickerButton>().FirstOrDefault(button => !button.StickerIsOwned)?.Node is { } locked
            ? Node.ToLocal(locked.WorldRect.High).X - Node.Rect.Left
            : null;

    public void UpdateView()
    {
        if (storage == null)
            return;
        foreach (var sticker in storage.StickersDictionary.Values.Where(storage.CheckStickerToShow))
            ButtonOf(sticker).Show(sticker, storage);
        var inOrder = storage
            .StickersDictionary.Keys.Where(stickerButtons.ContainsKey)
            .OrderByDescending(storage.CheckStickerOwned)
            .ThenByDescending(storage.GetUsageCount);
        foreach (var (place, id) in inOrder.Index())
            stickerButtons[id].Node.Index = place;
    }

    protected override void Created()
    {
        storage = ClanCore.Current.State.StickersStorage;
        storage?.OnStickersUpdated += UpdateView;
        storage?.LoadStickersFromCache();
        UpdateView();
    }

    protected override void Destroyed()
    {
        storage?.OnStickersUpdated -= UpdateView;
        storage?.UnloadCachedStickers();
    }

    StickerButton ButtonOf(StickerData sticker)
    {
        if (stickerButtons.TryGetValue(sticker.Id, out var known))
            return known;
        var button = stickerButtons[sticker.Id] = stickerButton.Copy(Node).Need<StickerButton>();
        button.Node.Name = sticker.Id;
        button.Node.Need<Button>().Clicked += () => OnStickerClicked.SafeInvoke(sticker.Id);
        return button;
    }
}

public sealed class StickerButton : Component
{
    readonly Image stickerImage = null!;

    /// <summary>Its price, on one that he does not have.</summary>
    readonly Node stickerAddGraphics = null!;
    readonly Label priceText = null!;
    readonly Colour lockedColour = Colour.White;

    public bool StickerIsOwned { get; private set; }

    public void Show(StickerData sticker, StickersStorage storage)
    {
        StickerIsOwned = storage.CheckStickerOwned(sticker.Id);
        stickerImage.Sprite = sticker.Picture;
        PreparePicture();
        stickerImage.Colour = StickerIsOwned ? Colour.White : lockedColour;
        stickerAddGraphics.Active = !StickerIsOwned;
        priceText.Text = $"{sticker.Price.Value}";
    }

    /// <summary>The sheet is still closed, and would rise without pictures that are not baked.</summary>
    void PreparePicture()
    {
        var width = stickerImage.Node.Size.X * Canvas.Scale;
        if (Device.HasWindow)
            stickerImage.Sprite?.Prepare(width, width).Forget();
    }
}
