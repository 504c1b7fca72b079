using Vendral.GameCore.UI.Panels;

namespace Vendral.GameCore.Features.Screens;

/// <summary>
/// Layers that give way to a screen below them, and return when this is disposed. They stay in sight until that screen is
/// whole, and return at once: what lies below both is never seen in between.
/// </summary>
public sealed class LayersAside : IDisposable
{
    readonly List<PanelsController> layers;

    internal LayersAside(IEnumerable<PanelsController> layers)
    {
        this.layers = [.. layers];
        this.layers.ForEach(layer => layer.GiveWay());
    }

    public void Hide() => layers.ForEach(layer => layer.HideRoot());

    public void Dispose() => layers.ForEach(layer => layer.ShowRoot(instant: true));
}
