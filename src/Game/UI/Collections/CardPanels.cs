using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Collections;

/// <summary>Opens over a tapped card: the card once more, and at its side what can be done with it.</summary>
public abstract class CardPanel : Component
{
    protected readonly CollectionItem item = null!;

    /// <summary>Only where a team may have gaps.</summary>
    protected readonly UIButton? removeButton;
    readonly UIButton infoButton = null!;

    /// <summary>Names the price of the next rank.</summary>
    readonly PriceTag upgradeButton = null!;
    IRouter router = null!;
    bool isSlot;

    /// <summary>The next rank is bought on the spot. Without this its price leads to the card's own screen, as "Info" does.</summary>
    public bool Sells { get; set; }

    /// <summary>Of the card that it shows; null while it is hidden.</summary>
    public string? Key => Node.Active ? item.Key : null;

    /// <summary>The card in it was tapped; it lies where that was tapped which opened the panel.</summary>
    public Observable<CollectionItem> OnClicked => item.OnClicked.Where(_ => !Input.IsSecondClick);
    public Observable<string> OnRemoveButtonClicked => removeButton.Needed().OnClick.Select(_ => item.Key);

    /// <summary>Whichever of its buttons leads to the card's screen now.</summary>
    public UIButton? InfoButton =>
        !Node.Active ? null
        : infoButton.Node.Active ? infoButton
        : upgradeButton;

    public virtual void Init(IRouter router, CompositeDisposable disp)
    {
        this.router = router;
        infoButton.OnClick.Subscribe(_ => OnInfoClicked()).AddTo(disp);
        upgradeButton.OnClick.Subscribe(_ => OnUpgradeClicked().Forget()).AddTo(disp);
        DI.Need<Purchases>()
            .OnChanged.Merge(item.Collection.OnCountUpdated)
            .Where(_ => Node.Active)
            .Subscribe(_ => ShowButtons())
            .AddTo(disp);
        Hide();
    }

    public void Hide() => Node.Active = false;

    protected void Fill(HeroCard card, bool isSlot)
    {
        this.isSlot = isSlot;
        item.Init(card, isSlot);
        ShowButtons();
        Feedback.Play(SfxKeys.cardTurns);
    }

    /// <summary>
    /// Opens the panel so that its own card lies over the tapped one. Set its buttons before, since they change its
    /// size.
    /// </summary>
    protected void Cover(Node tapped)
    {
        Node.Active = true;
        Layout.Now();
        Node.World += tapped.WorldRect.Centre - item.Node.WorldRect.Centre;
    }

    protected void OnInfoClicked() => item.OpenInfo(router);

    async Task OnUpgradeClicked()
    {
        if (!Sells)
            item.OpenInfo(router);
        else if (await item.Rise(upgradeButton.Node))
        {
            Feedback.Play(SfxKeys.levelUp);
            Feedback.Bounce(item.Node);
        }
    }

    void ShowButtons()
    {
        item.ShowUpgrade(upgradeButton, isSlot && !Sells);
        infoButton.Node.Active = Sells || !upgradeButton.Node.Active;
    }
}

/// <summary>
/// Over a card of the collection. Its buttons lie beside the card, so that the list need not make room for them, and
/// where they can on the left: who looks at one card after the other finds the next one free.
/// </summary>
public sealed class SelectPanel : CardPanel
{
    readonly UIButton chooseButton = null!;
    readonly PriceTag buyButton = null!;

    /// <summary>The player wants the card of this key in his team.</summary>
    public Observable<string> OnChooseButtonClicked => chooseButton.OnClick.Select(_ => item.Key);

    public override void Init(IRouter router, CompositeDisposable disp)
    {
        base.Init(router, disp);
        buyButton.OnClick.Subscribe(_ => OnInfoClicked()).AddTo(disp);
    }

    /// <param name="hasRoom">The team can take one more.</param>
    public void Show(CollectionItem tapped, bool hasRoom)
    {
        Fill(tapped.Card, isSlot: false);
        chooseButton.Node.Active = hasRoom && item.CanJoin;
        removeButton?.Node.Active = item.IsSelected;
        buyButton.Show(item.Collection.NewCard(item.Key)?.Price);
        LieOver(tapped.Node);
    }

    public void LieOver(Node tapped)
    {
        PutButtons(tapped, onTheRight: false);
        if (Node.WorldRect.Low.X < Node.Parent.Needed().WorldRect.Low.X)
            PutButtons(tapped, onTheRight: true);
    }

    void PutButtons(Node tapped, bool onTheRight)
    {
        Node.Need<Row>().Reverse = onTheRight;
        Layout.Touch(Node);
        Cover(tapped);
    }
}

/// <summary>Over a member of the team.</summary>
public sealed class TeamSelectPanel : CardPanel
{
    public void Show(HeroCard card, Node tapped)
    {
        Fill(card, isSlot: true);
        Cover(tapped);
    }
}
