using Vendral.Clans.Chat;
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Stickers;

/// <summary>
/// The sheet of stickers over the field of the clan's chat. A click sends one that the player has and offers any other
/// for sale. An arrow leads to those that he lacks.
/// </summary>
public sealed class StickerPanelController : BottomPanelController
{
    /// <summary>What rounding may leave hidden of a sticker that stands at the edge.</summary>
    const float Hair = .5f;
    const float RoomTime = .2f;

    readonly StickerPackController stickersController = null!;
    readonly StickerPackBuyController stickersBuyController = null!;
    readonly NewStickerIconController newStickerController = null!;
    readonly Scroll scroll = null!;
    readonly float autoScrollOffset = 0;
    readonly float autoScrollTime = 1;
    State? followed;

    LandingFeedController Feed => Node.Above<LandingFeedController>().Needed();

    static StickersStorage Stickers => ClanCore.Current.State.StickersStorage.Needed();

    public override void ClosePanel()
    {
        stickersBuyController.ClosePanel();
        base.ClosePanel();
    }

    protected override void Created()
    {
        base.Created();
        stickersController.OnStickerClicked += OnStickerClicked;
        newStickerController.ScrollToStickerButton.Clicked += ScrollToLockedSticker;
        scroll.Changed += CheckArrow;
        (followed = ClanCore.Current.State).OnOtherClan += ClosePanel;
    }

    /// <summary>It gives way to what the player writes, and to the message that he answers.</summary>
    protected override void Update()
    {
        if (PanelIsOpen && Input.Focus?.Get<SubmitableInputField>() != null)
            ClosePanel();
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        followed?.OnOtherClan -= ClosePanel;
    }

    protected override void PostOpenPanelRoutine()
    {
        stickersController.Interactable = true;
        stickersController.UpdateView();
        scroll.Stop();
        scroll.Content.Place = scroll.Content.Place with { X = 0 };
        Layout.Now();
        CheckArrow();
        Feed.MakeRoom(Node.Size.Y, RoomTime);
    }

    protected override void PostClosePanelRoutine() => Feed.MakeRoom(0, RoomTime);

    void OnStickerClicked(string stickerId)
    {
        if (Stickers.CheckStickerOwned(stickerId))
            SendSticker(stickerId).Forget();
        else
            stickersBuyController.TryOpenBuyPanel(stickerId);
    }

    async Task SendSticker(string stickerId)
    {
        stickersController.Interactable = false;
        var result = await Feed.Send(() => ClanCore.Current.SendSticker(stickerId));
        if (Gone)
            return;
        // while the sheet slides away, the second click of a double one would send another
        if (result.Success)
            ClosePanel();
        else
            stickersController.Interactable = true;
    }

    void CheckArrow()
    {
        var view = scroll.Node.Size.X;
        var isHidden = stickersController.FirstLockedEdge is { } edge && view + Hair < scroll.Content.Place.X + edge;
        newStickerController.Show(isHidden);
    }

    void ScrollToLockedSticker()
    {
        if (stickersController.FirstLockedEdge is not { } edge)
            return;
        newStickerController.Show(false);
        scroll.Stop();
        scroll.On = false;
        var (content, view) = (scroll.Content, scroll.Node.Size.X);
        Tween.Stop(content);
        content
            .MoveX(Math.Min(0, Math.Max(view - edge - autoScrollOffset, view - content.Size.X)), autoScrollTime)
            .Ease(Ease.InOutQuint)
            .On(Loop.Real)
            .OnEnd(() =>
            {
                scroll.On = true;
                CheckArrow();
            });
    }
}

/// <summary>Stands beside the field, and opens or closes the stickers of its chat.</summary>
public sealed class StickersButton : Component
{
    protected override void Created()
    {
        Node.Active = ClanCore.Current.State.StickersStorage != null;
        Node.Need<Button>().Clicked += Toggle;
    }

    void Toggle()
    {
        var panel = Node.Above<LandingFeedController>().Needed().Node.Below<StickerPanelController>().Single();
        if (!panel.PanelIsOpen)
            panel.OpenPanel();
        else if (!Input.IsSecondClick)
            panel.ClosePanel();
    }
}

/// <summary>The arrow that slides in while a sticker for sale lies out of sight.</summary>
public sealed class NewStickerIconController : Component
{
    readonly float openedPos = 0;
    readonly float closedPos = 0;
    readonly float transitionTime = .2f;
    bool? showed;

    public Button ScrollToStickerButton => Node.Need<Button>();

    public void Show(bool isShown)
    {
        if (showed == isShown)
            return;
        showed = ScrollToStickerButton.Interactable = isShown;
        Tween.Stop(Node);
        Node.MoveX(isShown ? openedPos : closedPos, transitionTime).On(Loop.Real);
        Node.Need<Fade>().FadeTo(isShown ? 1 : 0, transitionTime);
    }
}
