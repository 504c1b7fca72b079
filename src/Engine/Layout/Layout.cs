namespace Vendral.Engine;

/// <summary>
/// Places rectangles in rows, columns and cells where something changed, and nowhere else: widths first, then heights,
/// each asked for from the leaves up and given from the top down.
/// </summary>
public static class Layout
{
    static LayoutState State => Context.Current.Part<LayoutState>();

    /// <summary>Places all that changed within this call instead of at the end of the frame.</summary>
    public static void Now() => State.Run();

    /// <summary>Says that an object's size, children or need of room changed.</summary>
    public static void Touch(Node? node)
    {
        if (node is { Gone: false })
            State.Touch(node);
    }
}

sealed class LayoutState
{
    // handlers that change sizes in answer to sizes settle within a few rounds, or wait for the next frame
    const int MostRounds = 8;

    readonly PriorityQueue<Node, int> asking = new();
    readonly PriorityQueue<Node, int> placing = new();
    readonly HashSet<Node> isPlacing = [];
    List<Node> touched = [];
    List<Node> work = [];
    readonly List<Node> narrowed = [];
    int axis;
    bool running;

    public LayoutState()
    {
        Loop.At(FrameStep.Layout, Run);
        Loop.At(FrameStep.EndOfFrame, Run);
    }

    public void Touch(Node node)
    {
        if (node.Room.Touched)
            return;
        node.Room.Touched = true;
        touched.Add(node);
    }

    public void Run()
    {
        if (running)
            return;
        running = true;
        for (var round = 0; touched.Count > 0 && round < MostRounds; round++)
        {
            (work, touched) = (touched, work);
            foreach (var node in work)
                node.Room.Touched = false;
            narrowed.Clear();
            Pass(0);
            work.AddRange(narrowed);
            Pass(1);
            work.Clear();
        }
        running = false;
    }

    /// <summary>A child got another length: whoever hangs in it follows.</summary>
    public void Resized(Node node)
    {
        if (node.Get<Group>() != null)
            Place(node);
        if (axis == 0 && node.Get<INeedsRoom>() != null)
            narrowed.Add(node);
        node.Get<KeepAspect>()?.Keep(axis);
        foreach (var child in node.Children)
            if (child.AnchorLow[axis] != child.AnchorHigh[axis])
                Resized(child);
    }

    void Pass(int along)
    {
        axis = along;
        foreach (var node in work)
        {
            if (node.Gone)
                continue;
            asking.Enqueue(node, -node.Level);
            if (node.Parent is { } parent && parent.Get<Group>() != null)
                Place(parent);
            Resized(node);
        }
        while (asking.TryDequeue(out var node, out _))
            Ask(node);
        while (placing.TryDequeue(out var node, out _))
        {
            isPlacing.Remove(node);
            var group = node.Need<Group>();
            if (axis == 0)
                group.Widths();
            else
                group.Heights();
        }
    }

    /// <summary>Only where a need really changed does the group above ask anew.</summary>
    void Ask(Node node)
    {
        var before = node.Room.Of(axis);
        node.Room.Forget(axis);
        var need = Need.Of(node, axis);
        if (node.Get<FitContent>() is { On: true } fit && fit.Fits(axis) && node.Size[axis] != need.Preferred)
        {
            node.Give(axis, need.Preferred);
            Resized(node);
        }
        if (need != before && node.Parent is { } parent && parent.Get<Group>() != null)
        {
            Place(parent);
            asking.Enqueue(parent, -parent.Level);
        }
    }

    void Place(Node node)
    {
        if (isPlacing.Add(node))
            placing.Enqueue(node, node.Level);
    }
}
