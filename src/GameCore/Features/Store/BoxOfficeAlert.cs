/*
 * Shows the price and the purse for one purchase and brings back the player's answer.
 * BoxOffice.Purchase puts up the alert and waits. The controller's buttons pass their answers
 * through Tell to the alert's callback, and closing counts as a cancel. No money moves here:
 * BoxOffice books the sale after the answer.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.DebugMode;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Store;

/// <summary>The till of the <see cref="BoxOffice"/>.</summary>
public sealed class BoxOfficeAlert(
    PurchaseTRZAItem item,
    decimal price,
    PurchaseModuleType module,
    Block<BoxOfficeAnswer> onAnswer
) : Alert
{
    public PurchaseTRZAItem Item => item;
    public decimal Price => price;
    public PurchaseModuleType Module => module;
    public Block<BoxOfficeAnswer> OnAnswer => onAnswer;
}

public enum BoxOfficeAnswer
{
    Cancel,
    Pay,
    /// <summary>
    /// Ends as a declined payment, with nothing booked.
    /// </summary>
    Fail,
    /// <summary>
    /// The sale is booked and the money spent, but the purchase is reported as pending, and its
    /// transaction stays open.
    /// </summary>
    DeliverLater,
}

public sealed class BoxOfficeAlertController : FadingAlertController<BoxOfficeAlert>
{
    readonly Label title = null!;
    readonly Image goodsIcon = null!;
    readonly Label goodsText = null!;
    readonly Label priceText = null!;
    readonly Label purseText = null!;
    readonly Label lineText = null!;
    readonly Button payButton = null!;
    readonly Button cancelButton = null!;
    readonly Node debugButtons = null!;
    readonly Button failButton = null!;
    readonly Button laterButton = null!;
    /// <summary>
    /// The purse as last drawn. Update compares with it, so the texts are set again only when the
    /// amount has changed.
    /// </summary>
    decimal shownPurse;

    protected override void Created()
    {
        base.Created();
        payButton.Node.Add<Spends>();
        payButton.Clicked += () => Tell(BoxOfficeAnswer.Pay);
        cancelButton.Clicked += ProcessClose;
        failButton.Clicked += () => Tell(BoxOfficeAnswer.Fail);
        laterButton.Clicked += () => Tell(BoxOfficeAnswer.DeliverLater);
        // Without the debug feature the comparison is null against true, which is false, so the
        // node is hidden.
        debugButtons.Active = VNGC.Features.DebugMode()?.ModeEnabled == true;
    }

    protected override void UpdateView(BoxOfficeAlert alert)
    {
        title.Localize(alert.Module == PurchaseModuleType.Store ? "STORE_BOX_OFFICE" : "STORE_STAGE_DOOR");
        goodsIcon.Sprite = Sprite.Parse(alert.Item.Icon);
        goodsText.Localize(alert.Item.TitleKey);
        priceText.Text = BoxOffice.ToText(alert.Price);
        ShowPurse(alert);
    }

    /// <summary>A new day fills the purse up. A till that is left keeps its face.</summary>
    protected override void Update()
    {
        if (Showed && Alert is { } alert && BoxOffice.Shared.Purse != shownPurse)
            ShowPurse(alert);
    }

    protected override void ProcessClose() => Tell(BoxOfficeAnswer.Cancel);

    /// <summary>A till that is swept off the screen has sold nothing. After an answer this one is not heard.</summary>
    protected override void Destroyed()
    {
        Alert?.OnAnswer(BoxOfficeAnswer.Cancel);
        base.Destroyed();
    }

    void ShowPurse(BoxOfficeAlert alert)
    {
        shownPurse = BoxOffice.Shared.Purse;
        purseText.Text = BoxOffice.ToText(shownPurse);
        // An exact amount is enough, as in BoxOffice.Book, which declines only a higher price.
        // With 3.00 in the purse, a price of 3.00 can be paid and 4.99 cannot.
        var isEnough = alert.Price <= shownPurse;
        lineText.Localize(isEnough ? "STORE_STAGE_MONEY" : "STORE_EMPTY_PURSE");
        // Both answers that book a sale are blocked together. Cancel stays open to a player who
        // cannot pay.
        payButton.Interactable = laterButton.Interactable = isEnough;
    }

    void Tell(BoxOfficeAnswer answer) => Answer(alert => alert.OnAnswer(answer));
}
