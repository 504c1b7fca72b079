/*
 * Asks the player to confirm a paid reset of a block. A click locks the button and waits for the
 * feature; success closes the alert, while failure unlocks it for another try. If the block renews
 * by its own timer, the alert closes by itself. waitForPurchase spans the wait and holds off a
 * close by the player.
 */
using System.Globalization;
using R3;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Quests.Views;

public sealed class QuestsResetAlertController : SlidingAlertController<QuestsResetAlert>
{
    const string ErrorMessageKey = "VNGC_HARD_PURCHASE_ERROR_MESSAGE";

    readonly PriceView buyButton = null!;

    /// <summary>For a block with a reward that was not taken, which the reset would cost.</summary>
    readonly Node rewardWarning = null!;
    bool waitForPurchase;

    protected override float SlideTime => .2f;
    protected override bool ReturnsAtOnce => true;

    static QuestsFeature Quests => VNGC.Features.Need<QuestsFeature>();
    Button BuyButton => buyButton.Node.Need<Button>();

    protected override void UpdateView(QuestsResetAlert alert)
    {
        var crystal = VNGC.Features.Need<CoreDefaultsFeature>().HardCurrencyIconPack.SmallIcon;
        buyButton.Show(crystal, alert.ResetPrice.Value.ToString(CultureInfo.InvariantCulture));
        rewardWarning.Active = alert.QuestBlock.CanTakeAnyReward;
        BuyButton.Clicked += () => OnPurchaseRequested(alert.QuestBlock).Forget();
        Own(Quests.OnCheckTimerUpdated.Where(ids => ids.Contains(alert.QuestBlock.Id)).Subscribe(_ => OnRenewed()));
    }

    protected override void ProcessClose()
    {
        // While a purchase runs the request to close is dropped, so the alert is still there to
        // tell of a failure.
        if (!waitForPurchase)
            Hide();
    }

    /// <summary>There is nothing left to reset.</summary>
    void OnRenewed()
    {
        // No purchase can begin while the alert slides away. Hide is called directly, so this
        // closes the alert even during a purchase.
        BuyButton.Interactable = false;
        Hide();
    }

    async Task OnPurchaseRequested(IQuestBlock block)
    {
        // A click that comes while the alert is already hiding starts no purchase.
        if (!Showed)
            return;
        (waitForPurchase, BuyButton.Interactable) = (true, false);
        var result = await Quests.ProcessResetBlock(block);
        // The alert may have been closed by a renewal or destroyed during the wait; then neither
        // the button nor the result is touched.
        if (Gone || !Showed)
            return;
        (waitForPurchase, BuyButton.Interactable) = (false, true);
        if (result.Success)
            Hide();
        else
            VNGC.Features.Notifications()
                ?.ShowNotification(NotificationType.Warning, VNGC.Localization.Get(ErrorMessageKey));
    }
}
