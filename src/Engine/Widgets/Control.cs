namespace Vendral.Engine;

/// <summary>Something to press or move. It shows its state on a panel, and keys reach it when it has the focus.</summary>
public abstract class Control : Component, IPress, IHover, IFocus
{
    bool interactable = true;
    bool isHovered;
    bool isHeld;
    bool isStruck;
    ControlState state;

    /// <summary>What shows the state; without one the own object's panel.</summary>
    public Graphic? Target;

    /// <summary>The pointer went down on a control that can be used, wherever it is: for a sound that all share.</summary>
    public static event Action<Control> AnyPressed
    {
        add => Context.Current.Part<Presses>().Told += value;
        remove => Context.Current.Part<Presses>().Told -= value;
    }

    /// <summary>The control's own switch.</summary>
    public bool Interactable
    {
        get => interactable;
        set
        {
            interactable = value;
            Refresh();
        }
    }

    /// <summary>Switched on here, and by every fade above.</summary>
    public bool Usable
    {
        get
        {
            if (!interactable || Gone)
                return false;
            for (var node = Node; node != null; node = node.Parent)
                if (node.Get<Fade>() is { On: true, Interactable: false })
                    return false;
            return true;
        }
    }

    public ControlState State => state;

    /// <summary>Chosen among others, such as the open tab.</summary>
    protected virtual bool IsSelected => false;

    public virtual void Down(PointerEvent e)
    {
        isHeld = true;
        Refresh();
        if (Usable)
            Context.Current.Part<Presses>().Told?.Invoke(this);
    }

    public virtual void Up(PointerEvent e)
    {
        isHeld = false;
        Refresh();
    }

    public virtual void Enter()
    {
        isHovered = true;
        Refresh();
    }

    public virtual void Leave()
    {
        isHovered = false;
        Refresh();
    }

    public virtual void Focused()
    {
        // a text field shows its caret instead
        if (this is not ITyping)
            FocusRing.Show(Node);
        Refresh();
    }

    public virtual void Unfocused()
    {
        FocusRing.Hide(Node);
        Refresh();
    }

    public virtual bool Keyed(InputEvent.KeyDown key) => false;

    /// <summary>Shows what the control is now.</summary>
    public void Refresh(bool instant = false)
    {
        if (Node == null)
            return;
        var now =
            !Usable ? ControlState.Disabled
            : isStruck || isHeld && isHovered ? ControlState.Pressed
            : IsSelected ? ControlState.Selected
            : isHovered || Input.Focus == Node ? ControlState.Hover
            : ControlState.Normal;
        if (now == state && !instant)
            return;
        state = now;
        Show(now, instant);
    }

    /// <summary>Looks pressed for a moment, since a key has no pointer that stays on it.</summary>
    protected void Strike()
    {
        isStruck = true;
        Refresh();
        Tween.Later(this, .12f, Rise).On(Loop.Real);

        void Rise()
        {
            isStruck = false;
            Refresh();
        }
    }

    protected override void Enabled() => Refresh(true);

    protected override void Disabled() => (isHeld, isHovered) = (false, false);

    protected virtual void Show(ControlState state, bool instant)
    {
        if ((Target ?? Node.Get<Panel>()) is Panel panel)
            panel.State = state;
        foreach (var label in Node.Below<Label>(true))
            if (label.Node.Above<Control>().Needed().Node == Node)
                label.State = state;
    }

    sealed class Presses
    {
        public Action<Control>? Told;
    }
}
