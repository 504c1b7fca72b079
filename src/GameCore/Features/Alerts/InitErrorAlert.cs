using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Alerts;

public static class InitErrorAlertExtensions
{
    /// <summary>Says that the game could not start; the one button tries again.</summary>
    public static void AddInitErrorAlert(this AlertsFeature alerts, Block? onAccept, long code = 0) =>
        alerts.AddAlert(
            new ErrorAlert(
                VNGC.Localization.Get("VNGC_INIT_ERROR_TITLE"),
                VNGC.Localization.Get("VNGC_INIT_ERROR_DESC"),
                VNGC.Localization.Get("VNGC_INIT_ERROR_BTN"),
                onAccept,
                code
            )
        );

    /// <summary>The same, awaited until the player presses the button.</summary>
    public static Task AskToRetry(this AlertsFeature alerts, long code = 0)
    {
        var pressed = new TaskCompletionSource();
        alerts.AddInitErrorAlert(() => pressed.TrySetResult(), code);
        return pressed.Task;
    }
}
