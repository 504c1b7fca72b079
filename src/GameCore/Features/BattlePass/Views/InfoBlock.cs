using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.BattlePass.Views;

/// <summary>The column beside the stages: emblem, time, points and price.</summary>
public abstract class InfoBlock : PassView
{
    protected readonly Label descriptionText = null!;
    readonly AddressableSpriteView gameIconView = null!;
    readonly ButtonShineAnimationController shineController = null!;
    readonly PassTimer timer = null!;
    readonly ProgressPointsController progressPoints = null!;
    readonly PassOffers offers = null!;
    readonly Button showInfoAlertButton = null!;
    readonly Node purchasedGlow = null!;

    public event Action? OnCloseFragment;

    /// <summary>The pass is over: the page is to collect what is left, and to close.</summary>
    public event Action? OnTakeAllReward;

    public void OnTryToTakePaidRewardAnimation() => offers.DrawAttention(() => shineController.StartAnimate());

    protected abstract Alert CreateInfoAlert();

    protected void Close() => OnCloseFragment?.Invoke();

    protected void TakeAllReward() => OnTakeAllReward?.Invoke();

    protected override void SetUp()
    {
        timer.Inject(Pass);
        progressPoints.Inject(Pass);
        offers.Inject(Pass);
        showInfoAlertButton.Clicked += () => VNGC.Features.Alerts().AddAlert(CreateInfoAlert());
    }

    protected override void UpdateViews()
    {
        gameIconView.SetSprite(Pass.Emblem);
        purchasedGlow.Active = Pass.Purchased;
        descriptionText.Localize(Pass.DescriptionKey);
    }
}

public sealed class InfoBlockController : InfoBlock
{
    protected override Alert CreateInfoAlert() => new BattlePassInfoAlert(Pass);
}
