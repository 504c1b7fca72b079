/*
 * Asks the player to choose between the store and Xsolla, and hands the answer to the alert as the
 * window goes away. Clicks on the cards go through Pick, which keeps the choice in
 * typeOfSelectItem. Both continuing and closing lead to Hide, and Hidden then reports whatever the
 * field holds.
 */
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Backend;

namespace Vendral.GameCore.Features.Store;

/// <summary>Two cards, of which one is always picked.</summary>
public sealed class PurchaseModuleSelectAlertController : FadingAlertController<PurchaseModuleSelectAlert>
{
    readonly Button selectStoreButton = null!;
    readonly Button selectXsollaButton = null!;
    readonly Node selectStoreSelectState = null!;
    readonly Node selectXsollaSelectState = null!;
    readonly Button continueButton = null!;

    /// <summary>The player may turn back. Else the only way out is to go on with what is picked.</summary>
    readonly bool canLeave;
    PurchaseModuleType? typeOfSelectItem;

    protected override void Created()
    {
        base.Created();
        selectStoreButton.Clicked += () => Pick(PurchaseModuleType.Store);
        selectXsollaButton.Clicked += () => Pick(PurchaseModuleType.Xsolla);
        continueButton.Clicked += Hide;
        // Without a module chosen earlier the store's card is picked, so continuing at once still
        // reports a choice.
        Pick(VNGC.Features.TRZA()?.Manager?.State.SelectedPurchaseModule ?? PurchaseModuleType.Store);
    }

    protected override void ProcessClose()
    {
        if (!canLeave || !Showed)
            return;
        // Cleared before Hide, since Hidden passes the field on: null tells the alert that nothing
        // was chosen.
        typeOfSelectItem = null;
        Hide();
    }

    protected override void Hidden()
    {
        Alert?.OnModuleSelected(typeOfSelectItem);
        base.Hidden();
    }

    void Pick(PurchaseModuleType type)
    {
        typeOfSelectItem = type;
        selectStoreSelectState.Active = type == PurchaseModuleType.Store;
        selectXsollaSelectState.Active = type == PurchaseModuleType.Xsolla;
    }
}
