using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Store;

/// <summary>Has a button show whether the purse still holds its price. The till answers who taps it all the same.</summary>
public sealed class MoneyPrice : Component
{
    bool? shown;

    /// <summary>Without one the button has no price in money.</summary>
    public PurchaseTRZAItem? Item { get; set; }

    protected override void Update()
    {
        var canPay = Item == null || BoxOffice.Shared.CanPay(Item);
        if (canPay == shown)
            return;
        shown = canPay;
        Node.Need<PriceView>().SetAffordable(canPay);
    }
}
