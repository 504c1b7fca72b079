namespace Vendral.Engine;

/// <summary>Finds what the pointer is over: the canvases from the front to the back, each against its drawing order.</summary>
static class HitTest
{
    public static Graphic? Find(Vector2 place)
    {
        // what hangs over the edge, into the bars of a window, would be out of the shelter of every dimmer
        if (place != Vector2.Clamp(place, default, Screen.Size))
            return null;
        var canvases = Canvas.BackToFront();
        for (var i = canvases.Count - 1; i >= 0; i--)
        {
            var canvas = canvases[i];
            if (canvas.On && IsReachable(canvas.Node.Parent) && Find(canvas.Node, place, true) is { } hit)
                return hit;
        }
        return null;
    }

    /// <summary>A canvas inside another shares its fades.</summary>
    static bool IsReachable(Node? node)
    {
        for (; node != null; node = node.Parent)
            if (node.Get<Fade>() is { On: true, Touches: false })
                return false;
        return true;
    }

    static Graphic? Find(Node node, Vector2 place, bool isRoot)
    {
        if (!node.Active || !isRoot && node.Get<Canvas>() is { On: true })
            return null;
        // every place of the screen would count as the pivot of what has shrunk to nothing
        if (node.Scale.X == 0 || node.Scale.Y == 0)
            return null;
        foreach (var component in node.Components)
        {
            if (component is Fade { On: true, Touches: false })
                return null;
            if (component is Mask { On: true } && !node.Rect.Contains(node.ToLocal(place)))
                return null;
        }
        for (var i = node.Children.Count - 1; i >= 0; i--)
            if (Find(node.Children[i], place, false) is { } hit)
                return hit;
        for (var i = node.Components.Count - 1; i >= 0; i--)
            if (node.Components[i] is Graphic { On: true, Touchable: true } graphic)
            {
                var local = node.ToLocal(place);
                if (node.Rect.Contains(local) && graphic.Touches(local))
                    return graphic;
            }
        return null;
    }
}
