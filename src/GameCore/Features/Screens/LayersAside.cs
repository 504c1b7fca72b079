using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Panels;
using Vendral.GameCore.UI.Routing;

namespace Vendral.GameCore.Features.Screens;

/// <summary>
/// Layers that give way to a screen below them, and return when this is disposed. They stay in sight until that screen is
/// whole, or behind it if it is a window, and return at once: what lies below both is never seen in between.
/// </summary>
public sealed class LayersAside : IDisposable
{
    readonly List<PanelsController> layers;

    internal LayersAside(IEnumerable<PanelsController> layers)
    {
        this.layers = [.. layers];
        this.layers.ForEach(layer => layer.GiveWay());
    }

    public void StandBehind(RoutContainer window)
    {
        if (layers.Count == 0)
            return;
        layers.ForEach(layer => layer.StandBehind(window.Canvas));
        // it opened behind them
        window.CanvasGroup.Alpha = 0;
        window.CanvasGroup.FadeTo(1);
    }

    public void Dispose() => layers.ForEach(layer => layer.ShowRoot(instant: true));
}
