namespace Vendral.Engine;

/// <summary>Does something when it is clicked, or when Enter or Space is pressed on it.</summary>
public class Button : Control, IClick
{
    public event Action? Clicked;

    /// <summary>A click on a button that cannot be used ends here and tells nobody.</summary>
    public virtual void Click(PointerEvent e)
    {
        if (Usable)
            Clicked?.Invoke();
    }

    public override bool Keyed(InputEvent.KeyDown key)
    {
        if (key.Key is not (Key.Enter or Key.Space))
            return false;
        Strike();
        var centre = Node.WorldRect.Centre;
        Click(new(centre, default, centre));
        return true;
    }
}
