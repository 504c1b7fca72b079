/*
 * Reads the names under export_save and import_save, and makes one step that starts the exchange
 * without waiting for its end. Later steps and the save in CodesManager do not wait for it either,
 * so the outcome reaches the player through notifications and not through the step's Shown.
 */
using System.Text.Json.Nodes;
using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.Features.SaveExchange;

namespace Vendral.Game.Meta.Codes;

/// <summary>Sends the save to support, or replaces it by one from there.</summary>
sealed class SaveCodeAdapter() : CodeAdapter("save")
{
    public override IEnumerable<CodeStep> Read(JsonNode value)
    {
        var (export, import) = (Name("export_save"), Name("import_save"));
        // A missing name stays null and skips its half of the exchange. Without the exchange
        // feature there are no steps, and the rest of the code goes on.
        return VNGC.Features.SaveExchange() is { } exchange
            ? [new(() => Exchange(exchange, export, import).Forget())]
            : [];

        string? Name(string key) => value.Get(key).Get("save_name").Scalar();
    }

    /// <summary>Where a code does both, the save is replaced only once it is safe on the server.</summary>
    static async Task Exchange(SaveExchangeFeature exchange, string? export, string? import)
    {
        if (export != null)
        {
            var sent = (await exchange.ExportCurrentSave(export)).Outcome;
            Tell(
                sent.Success,
                sent.Success ? "CODES_EXPORTED"
                    : sent.IsUnanswered ? "CODES_NO_ANSWER"
                    : "CODES_EXPORT_FAILED"
            );
            if (!sent.Success)
                return;
        }
        // The order of the conditions matters: the player is asked before the import starts, and
        // his refusal ends it quietly, since only a failed import gets as far as Tell.
        if (
            import != null
            && await MayReplace()
            && !(await exchange.ImportSave(import, SaveExchangeFeature.SayGoodbye)).Success
        )
            Tell(false, "CODES_IMPORT_FAILED");
    }

    static Task<bool> MayReplace() =>
        VNGC
            .Features.Alerts()
            .Ask<bool>(answer => new YesNoAlert(
                AlertType.Destructive,
                "CODES_IMPORT_TITLE",
                "CODES_IMPORT_ASK",
                "CODES_IMPORT_YES",
                "CANCEL",
                () => answer(true),
                () => answer(false)
            ));

    static void Tell(bool isGood, string key) =>
        VNGC
            .Features.Notifications()
            ?.ShowNotification(
                isGood ? NotificationType.Positive : NotificationType.Warning,
                VNGC.Localization.Get(key)
            );
}
