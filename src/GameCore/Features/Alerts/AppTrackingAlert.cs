using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Alerts;

/// <summary>
/// Explains why others may want to follow the player, before the system asks him. One of the handlers learns his
/// answer; going away is "later".
/// </summary>
public sealed class AppTrackingAlert(Block approveHandler, Block decisionDelayHandler) : Alert
{
    public void ApproveAuthorizationRequest() => approveHandler();

    public void DelayDecision() => decisionDelayHandler();
}

public sealed class AppTrackingAlertController : FadingAlertController<AppTrackingAlert>
{
    readonly Button allowButton = null!;
    readonly Button notNowButton = null!;
    readonly Label gameParagraphText = null!;
    readonly AddressableSpriteView iconImage = null!;

    /// <summary>Gets the name of the game as {0}.</summary>
    readonly LocalizeKey gameParagraphKey = new();

    protected override void Created()
    {
        base.Created();
        allowButton.Clicked += () => Answer(alert => alert.ApproveAuthorizationRequest());
        notNowButton.Clicked += ProcessClose;
    }

    protected override void UpdateView(AppTrackingAlert alert)
    {
        var (config, texts) = (Alerts.Needed().Config.AppTrackingAlertParams, VNGC.Localization);
        var name = config.AppNameKey.Length > 0 ? texts.Get(config.AppNameKey) : texts.GetApplicationName();
        gameParagraphText.Localize(gameParagraphKey, data: name ?? "");
        iconImage.SetSprite(config.IconSprite);
    }

    protected override void ProcessClose() => Answer(alert => alert.DelayDecision());

    protected override void Destroyed()
    {
        ProcessClose();
        base.Destroyed();
    }
}
