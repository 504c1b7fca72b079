namespace Vendral.Engine;

/// <summary>On or off. In a group only one is on, and it cannot be switched off by hand.</summary>
public class Toggle : Button
{
    bool isChecked;
    ToggleGroup? group;

    /// <summary>Seen while it is on.</summary>
    public Node? Mark;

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
        Mark?.Active = isChecked;
    }

    protected override void Destroyed() => Group = null;

    void Set(bool value, bool tell)
    {
        if (isChecked == value)
            return;
        if (value && group != null)
            foreach (var other in group.Members.ToArray())
                if (other != this)
                    other.Set(false, tell);
        isChecked = value;
        Mark?.Active = value;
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
