using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Alerts;

public static class AlertExtensions
{
    const string Desc = "VNGC_INIT_ERROR_DESC";

    /// <summary>Says that the game could not start; the one button tries again.</summary>
    /// <param name="desc">The key of the text that says why.</param>
    public static void AddInitErrorAlert(
        this AlertsFeature alerts,
        Block? onAccept,
        long code = 0,
        string desc = Desc
    ) => alerts.AddAlert(InitError(onAccept, code, desc));

    /// <summary>The same, awaited until the player presses the button. Then silent servers get another chance.</summary>
    public static async Task AskToRetry(
        this AlertsFeature alerts,
        long code = 0,
        string desc = Desc,
        params string[] data
    )
    {
        await alerts.Ask(pressed => InitError(pressed, code, desc, data));
        Network.BeginStart();
    }

    /// <summary>Says that a scene could not be set, to a player who may also do without it.</summary>
    public static void AddRetryQuestion(this AlertsFeature alerts, Block retry, Block? onCancel = null) =>
        alerts.AddAlert(
            new YesNoAlert(
                AlertType.Positive,
                "VNGC_INIT_ERROR_TITLE",
                "ROUT_ERROR_DESC",
                "VNGC_INIT_ERROR_BTN",
                "CANCEL",
                retry,
                onCancel
            )
        );

    static ErrorAlert InitError(Block? onAccept, long code, string desc, params string[] data) =>
        new(
            VNGC.Localization.Get("VNGC_INIT_ERROR_TITLE"),
            VNGC.Localization.Get(desc, data),
            VNGC.Localization.Get("VNGC_INIT_ERROR_BTN"),
            onAccept,
            code
        );
}
