/*
 * Offers to skip the current stage for crystals. UpdateView fills in the question and the price
 * from the alert's pass and hands the purchase to the button, whose Bought event hides the alert.
 */
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.Localization;

namespace Vendral.GameCore.Features.BattlePass.Views;

public sealed class StageSkipAlertController : SlidingAlertController<StageSkipAlert>
{
    readonly Label questionText = null!;
    readonly Label playerCurrencyText = null!;
    readonly PassBuyButton purchaseButton = null!;

    protected override float SlideTime => .2f;
    protected override bool ReturnsAtOnce => true;

    protected override void UpdateView(StageSkipAlert alert)
    {
        var pass = alert.BattlePassInstance;
        questionText.Localize("BATTLE_PASS_SKIP_TEXT", data: $"{pass.Level}");
        // A pass without a skip price shows 0.
        purchaseButton.ShowCrystals(pass.GetSkipPrice()?.Value ?? 0);
        purchaseButton.Purchase = pass.TryPurchaseSkipStage;
        purchaseButton.Bought += Hide;
    }

    /// <summary>Also on the way back from the shop.</summary>
    protected override void Enabled() =>
        playerCurrencyText.Text = VNGC.Features.Need<CoreDefaultsFeature>().GameAdapter.Needed().CurrencyAmount;

    protected override void ProcessClose()
    {
        // A close request during a running purchase is dropped, so the alert stays until Bought
        // hides it or the player closes it again.
        if (!purchaseButton.IsBusy)
            Hide();
    }
}
