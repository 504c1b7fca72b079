using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.GameCore.Features.Alerts;

/// <summary>
/// Explains why others may want to follow the player, before the system asks him. One of the handlers learns his
/// answer; going away is "later".
/// </summary>
public sealed class AppTrackingAlert(Block approveHandler, Block decisionDelayHandler) : Alert
{
    public Block ApproveHandler => approveHandler;
    public Block DecisionDelayHandler => decisionDelayHandler;
}

public sealed class AppTrackingAlertController : FadingAlertController<AppTrackingAlert>
{
    readonly Button allowButton = null!;
    readonly Button notNowButton = null!;
    readonly Label gameParagraphText = null!;

    protected override void Created()
    {
        base.Created();
        allowButton.Clicked += () => Answer(Alert?.ApproveHandler);
        notNowButton.Clicked += ProcessClose;
    }

    protected override void UpdateView(AppTrackingAlert alert) =>
        gameParagraphText.Localize("VNGC_APP_TRACKING_MESSAGE", data: VNGC.Localization.GetApplicationName() ?? "");

    protected override void ProcessClose() => Answer(Alert?.DecisionDelayHandler);

    protected override void Destroyed()
    {
        ProcessClose();
        base.Destroyed();
    }

    void Answer(Block? handler)
    {
        if (!Showed)
            return;
        handler.SafeInvoke();
        Hide();
    }
}
