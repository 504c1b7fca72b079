using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Game.UI.Debug;
using Vendral.GameCore;
using Vendral.GameCore.Core;

namespace Vendral.Game.App;

/// <summary>
/// C lets a developer look behind the clans: it opens them over any screen, hides them, and shows them as they were. X
/// closes them.
/// </summary>
public sealed class ClansShortcut : Component
{
    protected override void Update()
    {
        if (Input.Focus?.Get<Field>() != null || !DebugTools.AreOn || VNGC.Features.Clans() == null)
            return;
        var app = DI.Need<AppController>();
        if (Input.Pressed(Key.X))
            app.CloseClans();
        if (Input.Pressed(Key.C))
            LookBehind(app, ClanPanelsController.Current);
    }

    static void LookBehind(AppController app, ClanPanelsController clans)
    {
        if (!clans.IsShowed)
            app.OpenClans();
        else if (clans.HasPanelInSight)
            app.HideClans();
        else
            app.ShowClans();
    }
}
