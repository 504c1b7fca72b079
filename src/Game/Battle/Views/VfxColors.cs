namespace Vendral.Game.Battle.Views;

/// <summary>The tints by which units show what happens to them.</summary>
public static class VfxColors
{
    public static readonly Colour Hit = new(1, 0, 0, 1);
    public static readonly Colour Slow = new(0, 0.67f, 1, 1);
}
