namespace Vendral.Engine;

/// <summary>Shows where the keys go. It runs round an object, or inside of what would cut it off there.</summary>
sealed class FocusRing : Graphic
{
    /// <summary>From the object to the outer edge of the ring.</summary>
    const float Reach = 4;

    public FocusRing() => Touchable = false;

    internal override bool IsOnTop => true;

    public static void Show(Node node)
    {
        if (node.Get<FocusRing>() == null)
            node.Add<FocusRing>();
    }

    public static void Hide(Node node) => node.Get<FocusRing>()?.Remove();

    public override void Draw(Pen pen) => pen.Box(Styles.Get("focus"), InSight());

    Rect InSight()
    {
        var whole = Node.WorldRect;
        var reach = Reach * whole.Height / Node.Size.Y;
        var seen = whole.Intersect(Rect.Between(default, Screen.Size).Grow(-reach));
        for (var node = Node; node != null; node = node.Parent)
            if (node.Get<Mask>() is { On: true })
                seen = seen.Intersect(node.WorldRect.Grow(-reach));
        return seen == whole || seen.Width <= 0 || seen.Height <= 0
            ? Node.Rect
            : Rect.Between(Node.ToLocal(seen.Low), Node.ToLocal(seen.High));
    }
}
