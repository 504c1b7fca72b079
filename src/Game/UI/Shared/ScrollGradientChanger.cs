namespace Vendral.Game.UI.Shared;

/// <summary>Shades the sides of a list behind which more of it lies.</summary>
public sealed class ScrollGradientChanger : Component
{
    readonly Scroll scrollRect = null!;
    readonly Graphic? topGradient;
    readonly Graphic? bottomGradient;
    readonly Graphic? leftGradient;
    readonly Graphic? rightGradient;

    protected override void LateUpdate()
    {
        var (at, content, window) = (scrollRect.At, scrollRect.Content.Size, (scrollRect.View ?? scrollRect.Node).Size);
        if (scrollRect.X)
            Shade(leftGradient, rightGradient, content.X > window.X ? at.X : null);
        if (scrollRect.Y)
            Shade(bottomGradient, topGradient, content.Y > window.Y ? at.Y : null);
    }

    /// <param name="at">0 at the low end, 1 at the high one; null where all is seen.</param>
    static void Shade(Graphic? low, Graphic? high, float? at)
    {
        low?.Colour = low.Colour with { A = Math.Clamp(at ?? 0, 0, 1) };
        high?.Colour = high.Colour with { A = Math.Clamp(1 - at ?? 0, 0, 1) };
    }
}
