namespace Vendral.Engine;

/// <summary>A part of a picture or a text that takes clicks, and keys like them, but neither looks nor sounds like a button.</summary>
public abstract class ClickArea : Control, IClick
{
    public abstract void Click(PointerEvent e);

    public override void Down(PointerEvent e) { }

    public override void Up(PointerEvent e) { }

    public override void Enter() { }

    public override void Leave() { }

    /// <summary>Enter and Space click its middle.</summary>
    public override bool Keyed(InputEvent.KeyDown key)
    {
        if (key.Key is not (Key.Enter or Key.Space))
            return false;
        var centre = Node.WorldRect.Centre;
        Click(new(centre, default, centre));
        return true;
    }

    protected override void Show(ControlState state, bool instant) { }
}
