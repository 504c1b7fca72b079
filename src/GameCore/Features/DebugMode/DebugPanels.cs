/*
 * Holds two tool panels for developers, one for moving saves and one for checking advertisements.
 * Both start work from button clicks and report through the notifications feature, and without
 * that feature they show no message. Export and Import await SaveExchangeFeature and send failures
 * through the shared ShowFailure.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Ads;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.Features.SaveExchange;

namespace Vendral.GameCore.Features.DebugMode;

/// <summary>Exports and imports the save under a typed name.</summary>
public sealed class SaveExchangeDebugModePanel : Component
{
    readonly Field exportSaveNameField = null!;
    readonly Button exportButton = null!;
    readonly Field importSaveNameField = null!;
    readonly Button importButton = null!;

    /// <summary>
    /// Looked up at each use, so the panel can be created without the feature; it is needed only
    /// once a button is pressed.
    /// </summary>
    static SaveExchangeFeature SaveExchange => VNGC.Features.Need<SaveExchangeFeature>();

    protected override void Created()
    {
        exportButton.Clicked += () => Export().Forget();
        importButton.Clicked += () => Import().Forget();
    }

    /// <summary>
    /// The export returns the name under which the save was stored, and that goes into the import
    /// field, ready to be loaded again.
    /// </summary>
    async Task Export()
    {
        var exported = await SaveExchange.ExportCurrentSave(exportSaveNameField.Text);
        if (!exported.Success)
        {
            ShowFailure(exported.Outcome);
            return;
        }
        VNGC.Features.Notifications()
            ?.ShowNotification(NotificationType.Positive, VNGC.Localization.Get("DEBUG_EXPORTED"));
        // a name that was made up is seen nowhere else
        if (!Gone)
            importSaveNameField.Text = exported.Result;
    }

    static void ShowFailure(AsyncResult failure) =>
        VNGC
            .Features.Notifications()
            ?.ShowNotification(
                NotificationType.Warning,
                VNGC.Localization.Get("DEBUG_FAILED", [$"{failure.ErrorCode}", $"{failure.ErrorMessage}"])
            );

    /// <summary>
    /// Only a failure is reported here; a successful import shows no notification of its own.
    /// </summary>
    async Task Import()
    {
        var imported = await SaveExchange.ImportSave(importSaveNameField.Text, SaveExchangeFeature.SayGoodbye);
        if (!imported.Success)
            ShowFailure(imported);
    }
}

/// <summary>Tells what each network of advertisements has ready.</summary>
public sealed class AdsDebugModeController : Component
{
    readonly Button mediationDebuggerButton = null!;

    protected override void Created() => mediationDebuggerButton.Clicked += ShowNetworks;

    /// <summary>
    /// Builds one line for all networks, such as "NetA: -; NetB: -" when neither has anything
    /// ready.
    /// </summary>
    static void ShowNetworks()
    {
        var networks = VNGC
            .Features.Need<AdsFeature>()
            .Manager.Modules.Select(module => $"{module.Name}: {Ready(module)}");
        VNGC.Features.Notifications()?.ShowNotification(NotificationType.Positive, string.Join("; ", networks));

        // Goes through all values of AdKind, so a new kind is listed without a change here; the
        // dash stands for an empty list.
        static string Ready(AdsNetModule module) =>
            string.Join(
                ", ",
                Enum.GetValues<AdKind>().Where(module.IsAvailable).Select(kind => $"{kind}").DefaultIfEmpty("-")
            );
    }
}
