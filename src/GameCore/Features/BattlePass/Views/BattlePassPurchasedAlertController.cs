using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.BattlePass.Views;

public sealed class BattlePassPurchasedAlertController : FadingAlertController<BattlePassPurchasedAlert>
{
    const float RiseTime = .5f;

    readonly AddressableSpriteView gameIcon = null!;
    readonly Label nameText = null!;
    readonly Emitter sparkles = null!;
    readonly Button confirmButton = null!;

    protected override void UpdateView(BattlePassPurchasedAlert alert)
    {
        gameIcon.SetSprite(alert.BattlePassInstance.Emblem);
        gameIcon.Node.Scale = default;
        nameText.Localize(alert.BattlePassInstance.EventNameKey);
        confirmButton.Clicked += ProcessClose;
    }

    protected override void ProcessShow()
    {
        base.ProcessShow();
        gameIcon.Node.Grow(1, RiseTime).Ease(Ease.OutBack).On(Loop.Real);
        sparkles.Play();
    }

    /// <summary>Only its button closes it.</summary>
    protected override void ProcessBackPress() { }

    protected override void ProcessClose() => Hide();
}
