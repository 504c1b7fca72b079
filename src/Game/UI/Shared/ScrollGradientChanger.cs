namespace Vendral.Game.UI.Shared;

/// <summary>Shades the sides of a list behind which more of it lies.</summary>
public sealed class ScrollGradientChanger : Component
{
    /// <summary>So many units behind a side give it its full shade.</summary>
    const float FullFrom = 30;

    readonly Scroll scrollRect = null!;
    readonly Graphic? topGradient;
    readonly Graphic? bottomGradient;
    readonly Graphic? leftGradient;
    readonly Graphic? rightGradient;

    protected override void LateUpdate()
    {
        var hidden = scrollRect.Content.Size - (scrollRect.View ?? scrollRect.Node).Size;
        Shade(leftGradient, rightGradient, hidden.X, scrollRect.At.X);
        Shade(bottomGradient, topGradient, hidden.Y, scrollRect.At.Y);
    }

    static void Shade(Graphic? low, Graphic? high, float hidden, float at)
    {
        low?.Colour = low.Colour with { A = Math.Clamp(hidden * at / FullFrom, 0, 1) };
        high?.Colour = high.Colour with { A = Math.Clamp(hidden * (1 - at) / FullFrom, 0, 1) };
    }
}
