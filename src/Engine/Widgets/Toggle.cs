namespace Vendral.Engine;

/// <summary>On or off. In a group only one is on, and it cannot be switched off by hand.</summary>
public class Toggle : Button
{
    bool isChecked;
    ToggleGroup? group;

    /// <summary>Seen while it is on.</summary>
    public Node? Mark;

    /// <summary>Slides to the right end while it is on.</summary>
    public Node? Knob;

    public event Action<bool>? Changed;

    public bool Checked
    {
        get => isChecked;
        set => Set(value, true);
    }

    public ToggleGroup? Group
    {
        get => group;
        set
        {
            group?.Members.Remove(this);
            group = value;
            group?.Members.Add(this);
        }
    }

    protected override bool IsSelected => isChecked;

    public void SetQuietly(bool value) => Set(value, false);

    public override void Click(PointerEvent e)
    {
        if (Usable && !(isChecked && group is { AllOff: false }))
            Checked = !isChecked;
        base.Click(e);
    }

    protected override void Created()
    {
        Group ??= Node.Above<ToggleGroup>();
        ShowChecked(0);
    }

    protected override void Destroyed() => Group = null;

    protected override void Show(ControlState state, bool instant)
    {
        base.Show(state, instant);
        Knob?.Get<Panel>()?.State = state;
    }

    void ShowChecked(float seconds)
    {
        Mark?.Active = isChecked;
        if (Knob is not { } knob)
            return;
        var gap = (Node.Size.Y - knob.Size.Y) / 2;
        var end = Node.Size.X - knob.Size.X - gap;
        Tween.Stop(knob);
        Tween
            .To(knob, () => knob.Place.X, x => knob.Place = new(x, knob.Place.Y), isChecked ? end : gap, seconds)
            .On(Loop.Real);
    }

    void Set(bool value, bool tell)
    {
        if (isChecked == value)
            return;
        if (value && group != null)
            foreach (var other in group.Members.ToArray())
                if (other != this)
                    other.Set(false, tell);
        isChecked = value;
        ShowChecked(.12f);
        Refresh();
        if (tell)
            Changed?.Invoke(value);
    }
}

/// <summary>Lets one of the toggles below it be on.</summary>
public sealed class ToggleGroup : Component
{
    /// <summary>The one that is on may be switched off.</summary>
    public bool AllOff;

    internal readonly List<Toggle> Members = [];
}
