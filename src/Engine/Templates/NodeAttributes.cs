/*
 * Maps attribute names to actions that parse a text and set it on a node, for its place, its size
 * and a few helper components. Text that cannot be understood ends in a FormatException, which the
 * caller has to handle. The order in which the actions run matters: anchor also sets the pivot,
 * and margin looks at the anchors, so both pivot and margin belong after anchor.
 */
namespace Vendral.Engine;

/// <summary>The attributes that every element understands: where it is and how much room it takes.</summary>
static class NodeAttributes
{
    /// <summary>
    /// Width, height, x and y replace one half of a pair and keep the other, so they can refine an
    /// earlier size. Fit sets both of its flags at once: "width" alone switches the height off.
    /// </summary>
    public static Dictionary<string, Action<Node, string>> All() =>
        new()
        {
            ["tag"] = (n, v) => n.Tag = v,
            ["anchor"] = Anchor,
            ["pivot"] = (n, v) => Keep(n, () => n.Pivot = Values.Read<Vector2>(v)),
            ["size"] = (n, v) => n.Extra = Values.Read<Vector2>(v),
            ["width"] = (n, v) => n.Extra = new(Values.Read<float>(v), n.Extra.Y),
            ["height"] = (n, v) => n.Extra = new(n.Extra.X, Values.Read<float>(v)),
            ["x"] = (n, v) => n.Place = new(Values.Read<float>(v), n.Place.Y),
            ["y"] = (n, v) => n.Place = new(n.Place.X, Values.Read<float>(v)),
            ["margin"] = Margin,
            ["scale"] = (n, v) => n.Scale = Values.Read<Vector2>(v),
            ["angle"] = (n, v) => n.Angle = Values.Read<float>(v),
            ["depth"] = (n, v) => n.Depth = Values.Read<float>(v),
            ["min"] = (n, v) => Part<Sizing>(n).Min = Values.Read<Vector2>(v),
            ["preferred"] = (n, v) => Part<Sizing>(n).Preferred = Values.Read<Vector2>(v),
            ["flexible"] = (n, v) => Part<Sizing>(n).Flexible = Values.Read<Vector2>(v),
            ["free"] = (n, v) => Part<Sizing>(n).Free = Values.Read<bool>(v),
            ["fit"] = (n, v) =>
                (Part<FitContent>(n).Width, Part<FitContent>(n).Height) = (v.Contains("width"), v.Contains("height")),
            ["aspect"] = (n, v) => Part<KeepAspect>(n).Ratio = Values.Read<float>(v),
            ["clip"] = (n, v) => Part<Mask>(n).Radius = Values.Read<float>(v),
            ["fade"] = (n, v) => Part<Fade>(n).Alpha = Values.Read<float>(v),
            ["touch"] = (n, v) =>
                (n.Get<Graphic>() ?? throw new FormatException("only what is drawn can be touched")).Touchable =
                    Values.Read<bool>(v),
        };

    /// <summary>"top right" hangs the object into that corner; naming two opposite sides stretches it between them.</summary>
    static void Anchor(Node node, string text)
    {
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (
            words.FirstOrDefault(w => w is not ("left" or "right" or "top" or "bottom" or "center" or "fill")) is
            { } odd
        )
            throw new FormatException($"\"{odd}\" is no anchor (left, right, top, bottom, center, fill)");
        // A side that is not named gives the middle, so "center" needs no case of its own. "top"
        // gives x .5 to .5 and y 1 to 1, with the pivot at (.5, 1); "left right top" stretches x
        // from 0 to 1.
        var (x, y) = (Side("left", "right"), Side("bottom", "top"));
        node.AnchorLow = new(x.Low, y.Low);
        node.AnchorHigh = new(x.High, y.High);
        node.Pivot = (node.AnchorLow + node.AnchorHigh) / 2;

        (float Low, float High) Side(string low, string high)
        {
            var fills = words.Contains("fill");
            return (fills || words.Contains(low), fills || words.Contains(high)) switch
            {
                (true, true) => (0, 1),
                (true, false) => (0, 0),
                (false, true) => (1, 1),
                _ => (.5f, .5f),
            };
        }
    }

    /// <summary>Free room inside the anchors: one number, "across down", or "left top right bottom".</summary>
    static void Margin(Node node, string text)
    {
        var m = Edges.Parse(text);
        var low = node.Low;
        var high = node.High;
        for (var axis = 0; axis < 2; axis++)
        {
            // Where both anchors meet in one point there is no room to leave free, so the offsets
            // of that axis stay as they are.
            if (node.AnchorLow[axis] == node.AnchorHigh[axis])
                continue;
            // Offsets count from the anchors with y upwards, so the far sides are negative. With
            // "fill", the margin "1 2 3 4" gives low (1, 4) and high (-3, -2).
            low[axis] = axis == 0 ? m.Left : m.Bottom;
            high[axis] = axis == 0 ? -m.Right : -m.Top;
        }
        (node.Low, node.High) = (low, high);
    }

    /// <summary>Another pivot does not move the object.</summary>
    static void Keep(Node node, Action change)
    {
        // Both offsets are saved before the change and put back after it, so whatever the new
        // pivot does to them is undone.
        var (low, high) = (node.Low, node.High);
        change();
        (node.Low, node.High) = (low, high);
    }

    /// <summary>
    /// Adds the component only if it is missing, so min and flexible on one node end up in the same
    /// Sizing.
    /// </summary>
    static T Part<T>(Node node)
        where T : Component, new() => node.Get<T>() ?? node.Add<T>();
}
