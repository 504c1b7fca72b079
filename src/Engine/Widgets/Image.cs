using System.Numerics;

namespace Vendral.Engine;

/// <summary>Shows a sprite in its rectangle; without one it is unseen and only takes touches.</summary>
public class Image : Graphic
{
    public Sprite? Sprite;
    public Blend Blend;

    /// <summary>Keeps the sprite's proportions inside the rectangle.</summary>
    public bool KeepShape = true;

    /// <summary>Takes the size that the sprite was drawn for.</summary>
    public void Natural()
    {
        if (Sprite != null)
            Node.Size = Sprite.Natural;
    }

    public override void Draw(Pen pen)
    {
        if (Sprite == null || Colour.A <= 0)
            return;
        var rect = Node.Rect;
        if (KeepShape)
        {
            var scale = Math.Min(rect.Width / Sprite.Size.X, rect.Height / Sprite.Size.Y);
            rect = Rect.Around(rect.Centre, Sprite.Size * scale);
        }
        pen.Quad(Sprite, Matrix3x2.CreateScale(rect.Size) * Matrix3x2.CreateTranslation(rect.Low), Colour, Blend);
    }
}
