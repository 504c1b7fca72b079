using Vendral.Game.Data;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.DebugMode;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Debug;

/// <summary>Leads from the framework's page for developers to the game's own tools.</summary>
public sealed class DebugTools : DebugModeController
{
    readonly Button toolsButton = null!;

    /// <summary>Debug mode alone is not enough: any player can find that.</summary>
    public static bool AreOn => VNGC.Features.DebugMode() is { ModeEnabled: true, DebugModePanel: not null };

    public override void Inject(IReadOnlyDictionary<string, object>? debugModeData) => toolsButton.Clicked += Open;

    /// <summary>The settings are closed and not only hidden, for the tools open pages of their own there.</summary>
    static void Open()
    {
        VNGC.Features.Need<ScreensFeature>().CoreScreensSystem.CloseCurrentPanel();
        DI.Need<IRouter>().GoTo(RoutKeys.Hub.debug);
    }
}
