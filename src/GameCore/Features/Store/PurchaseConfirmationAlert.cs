/*
 * Asks the player to confirm a price in crystals and turns the choice into a result that can be
 * awaited. ConfirmPurchase wraps the alert's two handlers around one answer: the price button
 * gives a success, and cancelling gives a failure with its code. Nothing is spent here, so the
 * caller must check the result first.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Store;

/// <summary>Asks once more before crystals are spent.</summary>
public sealed class PurchaseConfirmationAlert(PDouble currencyAmount, Block? onSuccess, FailBlock? onFail) : GameAlert
{
    public PDouble CurrencyAmount => currencyAmount;
    public Block? SuccessHandler => onSuccess;
    public FailBlock? FailHandler => onFail;
}

public sealed class PurchaseConfirmationAlertController : GameAlertController<PurchaseConfirmationAlert>
{
    readonly PriceView okButton = null!;
    readonly Button cancelButton = null!;

    protected override void Created()
    {
        base.Created();
        // The price itself is the button that says yes, so the PriceView needs a Button on its own
        // node.
        okButton.Node.Need<Button>().Clicked += () => Answer(alert => alert.SuccessHandler.SafeInvoke());
        cancelButton.Clicked += ProcessClose;
    }

    protected override void UpdateView(PurchaseConfirmationAlert alert) =>
        okButton.Show(
            VNGC.Features.Need<CoreDefaultsFeature>().HardCurrencyIconPack.SmallIcon,
            AmountUtils.ToPrettyString(alert.CurrencyAmount.Value)
        );

    /// <summary>
    /// The cancel button and any other call of ProcessClose end here, so a closed alert is a "no"
    /// and the waiting caller gets its answer.
    /// </summary>
    protected override void ProcessClose() =>
        Answer(alert => alert.FailHandler.SafeInvoke(GameErrorCodes.PurchaseCanceled));
}

public static class PurchaseConfirmation
{
    /// <summary>A "no" fails as a cancelled purchase. It comes in front, since the purchase may have begun in a popup.</summary>
    public static Task<AsyncResult> ConfirmPurchase(this AlertsFeature alerts, PDouble crystals) =>
        alerts.Ask<AsyncResult>(
            answer => new PurchaseConfirmationAlert(
                crystals,
                () => answer(default),
                (code, message) => answer(new(code, message))
            ),
            isForeground: true
        );
}
