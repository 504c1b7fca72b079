namespace Vendral.Engine;

/// <summary>The way of the Tab key: through the controls, and the lists that have none.</summary>
static class TabOrder
{
    /// <summary>
    /// The next control that the pointer could reach, if need be after scrolling to it, which is done then. Null where there
    /// is none.
    /// </summary>
    public static Node? Next(Node? from, int by)
    {
        Layout.Now();
        var controls = Scenes.All.SelectMany(Controls).ToList();
        var at = from == null ? -1 : controls.IndexOf(from);
        if (at < 0 && by < 0)
            at = 0;
        for (var i = 0; i < controls.Count; i++)
        {
            at = (at + by + controls.Count) % controls.Count;
            if (TryReach(controls[at]))
                return controls[at];
        }
        return null;
    }

    /// <summary>
    /// Long lists take back a row that has left their window. Who scrolls by keys from a control in it goes on from the list.
    /// </summary>
    public static Node? ListAround(Node gone) =>
        gone.Get<ITyping>() == null
        && gone.Above<Scroll>() is { Gone: false, Node.ActiveInTree: true, On: true, HidesAny: true } list
            ? list.Node
            : null;

    /// <summary>Lists use their rows again, so these are taken as they lie and not as they stand in the tree.</summary>
    static IEnumerable<Node> Controls(Node node)
    {
        if (!node.Active)
            yield break;
        if (node.Get<Control>() is { Usable: true } || IsStop(node))
            yield return node;
        var below = node.Children.ToArray();
        if (HoldsRows(node))
            below =
            [
                .. below.OrderByDescending(row => MathF.Round(row.WorldRect.Top)).ThenBy(row => row.WorldRect.Left),
            ];
        foreach (var found in below.SelectMany(Controls))
            yield return found;
    }

    /// <summary>A list without controls, or the one from which the way goes on.</summary>
    static bool IsStop(Node node) =>
        node.Get<Scroll>() is { On: true, HidesAny: true } list
        && (node == Input.Focus || !list.Content.Below<Control>().Any(control => control.Usable));

    static bool HoldsRows(Node node) =>
        node.Get<Group>() == null
        && node.Above<Scroll>()?.Content is { } content
        && (node == content || node.Parent == content);

    static bool TryReach(Node control)
    {
        var moved = new List<(Node Content, Vector2 Place)>();
        for (var list = ListOf(control); list != null; list = ListOf(list.Node))
        {
            moved.Add((list.Content, list.Content.Place));
            list.Show(control);
        }
        if (InputState.Handler<IFocus>(HitTest.Find(control.WorldRect.Centre)?.Node) == control)
            return true;
        foreach (var (content, place) in moved)
            content.Place = place;
        return false;
    }

    /// <summary>The nearest one that moves it. Where only certain places are places to rest, each may be a choice.</summary>
    static Scroll? ListOf(Node node)
    {
        for (var (below, above) = (node, node.Parent); above != null; (below, above) = (above, above.Parent))
            if (above.Get<Scroll>() is { On: true, Free: false } list && IsIn(list.Content, below))
                return list;
        return null;

        bool IsIn(Node content, Node below)
        {
            for (var each = node; each != below.Parent; each = each.Parent.Needed())
                if (each == content)
                    return true;
            return false;
        }
    }
}
