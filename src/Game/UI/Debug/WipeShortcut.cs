using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;

namespace Vendral.Game.UI.Debug;

/// <summary>Q lets a developer begin the game anew, with the first battle. Settings and language stay.</summary>
public sealed class WipeShortcut : Component
{
    protected override void Update()
    {
        if (!Input.Pressed(Key.Q) || Input.Focus?.Get<Field>() != null || !DebugTools.AreOn)
            return;
        var alerts = VNGC.Features.Alerts();
        if (!alerts.IsHasAnyAlert)
            alerts.AddAlert(
                new YesNoAlert(
                    AlertType.Destructive,
                    "DEBUG_WIPE",
                    "DEBUG_WIPE_DESC",
                    "DEBUG_WIPE_YES",
                    "DEBUG_WIPE_NO",
                    Wipe
                )
            );
    }

    /// <summary>Leaving saves, so the next start finds a game of which nothing is known.</summary>
    static void Wipe()
    {
        DI.Need<ISaveManager>().ForgetAll();
        Device.Restart();
    }
}
