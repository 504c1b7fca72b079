using SkiaSharp;

namespace Vendral.Engine;

/// <summary>The soft oval that all figures stand on.</summary>
sealed class GroundShadow
{
    /// <summary>How much larger than the oval the sprite is, for its soft edge.</summary>
    public const float Margin = 1.4f;

    public static readonly Colour Colour = Colour.Parse("1A10306E");

    public Sprite Sprite { get; } = new("shadow", Draw());

    static SKImage Draw()
    {
        const int Width = 140;
        const int Height = 70;
        using var surface = SKSurface.Create(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Color = SKColors.White,
            ImageFilter = SKImageFilter.CreateBlur(6, 6),
        };
        surface.Canvas.DrawOval(Width / 2, Height / 2, Width / Margin / 2, Height / Margin / 2, paint);
        return surface.Snapshot();
    }
}
