/*
 * Paints three layers over the whole canvas, each on top of the one before: the folds, a shade
 * from top to bottom, and two gold stripes. Sizes follow from the canvas, so it scales with the
 * window.
 */
using SkiaSharp;

namespace Vendral.Engine;

/// <summary>The red cloth that hangs in the window until the game can draw. It needs no file and no game.</summary>
static class Curtain
{
    const int Folds = 14;

    static readonly SKColor light = SKColor.Parse("C02F45");
    static readonly SKColor dark = SKColor.Parse("761B3C");
    static readonly SKColor deep = SKColor.Parse("4A1030");
    static readonly SKColor gold = SKColor.Parse("F2B544");

    public static void Draw(SKCanvas canvas, SKSizeI size)
    {
        var (width, height) = ((float)size.Width, (float)size.Height);
        using var paint = new SKPaint();
        paint.IsAntialias = true;
        var fold = width / Folds;
        // The colours begin and end with the same one, so repeated folds join without a seam. The
        // paint keeps its own hold on the shader, which may be disposed here.
        using (
            var cloth = SKShader.CreateLinearGradient(
                default,
                new(fold, 0),
                [deep, dark, light, dark, deep],
                [0, .25f, .45f, .75f, 1],
                SKShaderTileMode.Repeat
            )
        )
            paint.Shader = cloth;
        canvas.DrawRect(0, 0, width, height, paint);

        using (
            var shade = SKShader.CreateLinearGradient(
                default,
                new(0, height),
                [deep.WithAlpha(190), deep.WithAlpha(0), deep.WithAlpha(120)],
                [0, .3f, 1],
                SKShaderTileMode.Clamp
            )
        )
            paint.Shader = shade;
        canvas.DrawRect(0, 0, width, height, paint);

        // A shader would win over the plain colour.
        paint.Shader = null;
        paint.Color = gold;
        // At a height of 900 the stripes cover 860 to 870 and 880 to 900.
        var hem = height / 90;
        canvas.DrawRect(0, height - 4 * hem, width, hem, paint);
        canvas.DrawRect(0, height - 2 * hem, width, 2 * hem, paint);
    }
}
