using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Localization;

namespace Vendral.GameCore.Features.BattlePass.Views;

public sealed class BattlePassPurchasedAlertController : FadingAlertController<BattlePassPurchasedAlert>
{
    readonly BadgeAlertAnimator badgeAlertAnimator = null!;
    readonly Fade contentGroup = null!;
    readonly Label nameText = null!;
    readonly Button confirmButton = null!;

    protected override void UpdateView(BattlePassPurchasedAlert alert)
    {
        badgeAlertAnimator.StartAnimation(alert.BattlePassInstance.Emblem, contentGroup);
        nameText.Localize(alert.BattlePassInstance.EventNameKey);
        confirmButton.Clicked += ProcessClose;
    }

    /// <summary>Only its button closes it.</summary>
    protected override void ProcessBackPress() { }

    protected override void ProcessClose() => Hide();
}
