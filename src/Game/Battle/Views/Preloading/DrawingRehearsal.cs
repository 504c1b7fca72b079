using System.Numerics;

namespace Vendral.Game.Battle.Views;

/// <summary>
/// Draws once in every way that a battle or a page will, behind the curtain or the main menu: the graphics card compiles a
/// program for each at its first use, which takes longer than a frame. So may a picture in between, which it then keeps.
/// </summary>
sealed class DrawingRehearsal : Graphic
{
    readonly Sprite sprite = Sprite.Parse("art/light/glow");
    readonly List<Action<Pen>> steps = [];
    int drawn;

    /// <param name="layers">The sizes of such pictures, in pixels of the window.</param>
    public DrawingRehearsal(IEnumerable<Vector2> layers)
    {
        var screen = new Rect(0, 0, Screen.Size.X / Canvas.Scale, Screen.Size.Y / Canvas.Scale);
        // large enough not to be a sprite
        var large = Rect.Around(screen.Centre, screen.Size / 2);
        var small = Rect.Around(screen.Centre, new(40));
        var pixels = small.Width * Canvas.Scale;
        sprite.Prepare(pixels, pixels).Forget();
        foreach (var alpha in (float[])[1, 0.5f])
        foreach (var style in Styles.BoxNames.Select(Styles.Get).Where(style => style.IsPlain))
            steps.Add(pen =>
            {
                pen.Push(alpha, asOne: false);
                pen.Box(style, large);
                pen.Pop();
            });
        foreach (var size in layers)
            steps.Add(pen =>
            {
                pen.Push(0.5f, within: Rect.Around(screen.Centre, size / (Screen.Sharpness * Canvas.Scale)));
                pen.Quad(sprite, small, Colour.White);
                pen.Pop();
            });
        foreach (var isGrey in (bool[])[false, true])
        foreach (var alpha in (float[])[1, 0.5f])
            steps.Add(pen =>
            {
                pen.Grey = isGrey;
                pen.Push(alpha, within: small);
                pen.Quad(sprite, small, Colour.White);
                pen.Quad(sprite, small, Colour.White, Blend.Add);
                pen.Pop();
            });
    }

    /// <summary>While frames are seen each gets one step; else all come in every frame, until none lacks anything.</summary>
    public bool IsSeen { get; init; }

    public bool IsOver => drawn == steps.Count;

    public override void Draw(Pen pen)
    {
        pen.To = Matrix3x2.CreateScale(Canvas.Scale);
        if (!IsSeen)
            steps.ForEach(draw => draw(pen));
        else if (!IsOver)
            steps[drawn++](pen);
    }
}
