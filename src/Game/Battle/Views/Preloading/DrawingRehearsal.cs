using System.Numerics;

namespace Vendral.Game.Battle.Views;

/// <summary>
/// Draws once in every way that a battle will, behind the curtain: the graphics card compiles a program for each at its
/// first use, which takes longer than a frame. So may a picture in between, which it then keeps.
/// </summary>
/// <param name="layers">The sizes of such pictures, in pixels of the window.</param>
sealed class DrawingRehearsal(IEnumerable<Vector2> layers) : Graphic
{
    readonly Sprite sprite = Sprite.Parse("art/light/glow");

    public override void Draw(Pen pen)
    {
        pen.To = Matrix3x2.CreateScale(Canvas.Scale);
        var screen = new Rect(0, 0, Screen.Size.X / Canvas.Scale, Screen.Size.Y / Canvas.Scale);
        // large enough not to be a sprite
        var large = Rect.Around(screen.Centre, screen.Size / 2);
        var small = Rect.Around(screen.Centre, new(40));
        foreach (var alpha in (float[])[1, 0.5f])
        {
            pen.Push(alpha, asOne: false);
            foreach (var style in Styles.BoxNames.Select(Styles.Get).Where(style => style.IsPlain))
                pen.Box(style, large);
            pen.Pop();
        }
        foreach (var size in layers)
        {
            pen.Push(0.5f, within: Rect.Around(screen.Centre, size / (Screen.Sharpness * Canvas.Scale)));
            pen.Quad(sprite, small, Colour.White);
            pen.Pop();
        }
        foreach (var isGrey in (bool[])[false, true])
        foreach (var alpha in (float[])[1, 0.5f])
        {
            pen.Grey = isGrey;
            pen.Push(alpha, within: small);
            pen.Quad(sprite, small, Colour.White);
            pen.Quad(sprite, small, Colour.White, Blend.Add);
            pen.Pop();
        }
    }
}
