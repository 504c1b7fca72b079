using SkiaSharp;

namespace Vendral.Engine;

/// <summary>Shows what lay behind it when it was first drawn, whatever comes there later.</summary>
public sealed class Still : Graphic
{
    SKImage? picture;

    public override void Draw(Pen pen)
    {
        picture ??= pen.CopySoFar();
        if (picture != null)
            pen.Picture(picture);
    }

    protected override void Disabled()
    {
        picture?.Dispose();
        picture = null;
    }
}
