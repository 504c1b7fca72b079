using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Hub;

/// <summary>The bar of something that fills by itself. It looks different once it is full.</summary>
public sealed class GoldProgressContainer : Component
{
    readonly Label currentText = null!;
    readonly Panel processState = null!;
    readonly Node completeState = null!;
    readonly Node? badge;

    public string Text
    {
        set => currentText.Text = value;
    }

    public void SetProgress(double share)
    {
        var isComplete = share >= 1;
        processState.Share = (float)Math.Clamp(share, 0, 1);
        (processState.Node.Active, completeState.Active) = (!isComplete, isComplete);
        badge?.Active = isComplete;
    }

    /// <summary>Only whole coins can be taken, so only those are counted.</summary>
    public void SetValueProgress(double current, double max)
    {
        SetProgress(max > 0 ? current / max : 0);
        Text = $"{AmountUtils.ToPrettyString(Math.Floor(current))}/{AmountUtils.ToPrettyString(max)}";
    }
}
