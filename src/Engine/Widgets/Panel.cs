namespace Vendral.Engine;

/// <summary>Fills its rectangle with a box style: the ground of panels, buttons, bars and cards.</summary>
public class Panel : Graphic
{
    public Style? Style;

    /// <summary>What a control shows of itself.</summary>
    public ControlState State;

    /// <summary>How much of it is seen, from the left: the fill of a bar.</summary>
    public float Share = 1;

    public override float Sink => Style?.Sink(Node.Size, State) ?? 0;

    public override void Draw(Pen pen)
    {
        if (Style == null || Colour.A <= 0)
            return;
        if (Colour.A < 1)
            pen.Push(Colour.A, asOne: false);
        pen.Box(Style, Node.Rect, State, Share);
        if (Colour.A < 1)
            pen.Pop();
    }
}
