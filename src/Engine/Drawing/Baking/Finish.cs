namespace Vendral.Engine;

/// <summary>How a drawing is baked.</summary>
/// <param name="Scale">Pixels to a unit of the drawing.</param>
/// <param name="Line">Thickness of the ink beside that of a figure in battle.</param>
/// <param name="Mirrored">It will be drawn mirrored, so its light must come from the other side.</param>
readonly record struct Finish(float Scale, float Line = 1, bool Mirrored = false)
{
    /// <summary>Virtual pixels to a unit of the drawing for a usual figure in battle.</summary>
    public const float Usual = .3f * Canvas.Scale;

    /// <summary>Sizes are few, so that all lanes of a battle share one: each is half as large again.</summary>
    const float Step = 1.5f;

    /// <summary>More pixels than are shown, which keeps turned edges smooth.</summary>
    const float Spare = 1.6f;

    /// <summary>The size that serves where a unit of the drawing is so many virtual pixels; 0 is that of a battle.</summary>
    public static int Size(float shown) =>
        // a little more is let through, or what bounces would be baked twice
        (int)MathF.Ceiling(MathF.Log(shown / (Usual * 1.1f), Step));

    /// <summary>What a size needs in the present window.</summary>
    public static Finish Of(int size, bool mirrored)
    {
        var shown = Usual * MathF.Pow(Step, size);
        return new(shown * Screen.Grade * Spare, MathF.Min(1, MathF.Pow(Usual / shown, .55f)), mirrored);
    }
}
