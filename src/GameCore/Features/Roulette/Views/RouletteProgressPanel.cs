using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI.Panels;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Roulette.Views;

/// <summary>The chests with what they hold, in place of the wheel. A tap on one opens all that are ready.</summary>
public sealed class RouletteProgressPanel : CorePanel
{
    readonly TopBar topBar = null!;
    readonly RouletteProgressController progress = null!;
    RouletteFeature roulette = null!;

    public override bool CloseRequest()
    {
        if (!base.CloseRequest())
            return false;
        VNGC.Features.Need<ScreensFeature>().CoreScreensSystem.OpenRoulettePanel();
        return true;
    }

    protected override void InjectFinished() => roulette = VNGC.Features.Need<RouletteFeature>();

    protected override void Started()
    {
        topBar.CloseRequested += () => CloseRequest();
        progress.Inject(roulette);
        progress.Clicked += OpenChests;
    }

    void OpenChests()
    {
        if (roulette.ReadyChests.Count == 0)
            return;
        progress.Node.Active = false;
        VNGC.Features.Alerts().AddAlert(new RouletteChestRewardsAlert(roulette, ShowChests));
    }

    void ShowChests()
    {
        progress.Node.Active = true;
        progress.UpdateProgress();
    }
}
