namespace Vendral.Game.UI.Shared;

/// <summary>Draws a scene of a fixed size as large as the width of its object allows.</summary>
[SharesNames]
public sealed class FittedStage : Component
{
    /// <summary>The width that the scene needs at its own size.</summary>
    readonly float natural = 1;

    /// <summary>The largest scale.</summary>
    readonly float most = 1;

    protected override void LateUpdate() => Node.Children[0].Scale = new(Math.Min(most, Node.Size.X / natural));
}
