using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Widgets;

/// <summary>A switch that shows something while it is on or, the other way round, while it is off.</summary>
public sealed class ToggledItem : Component
{
    readonly Toggle toggle = null!;
    readonly Node item = null!;

    /// <summary>Tells whether the item is seen now.</summary>
    public event Block<bool>? OnValueChanged;

    public bool IsInverse { get; init; }
    public bool IsOn => toggle.Checked;

    public bool Interactable
    {
        get => toggle.Interactable;
        set => toggle.Interactable = value;
    }

    public bool GetActivity() => IsOn != IsInverse;

    /// <summary>Listeners hear it, also where nothing changes.</summary>
    public void SetActivity(bool active)
    {
        toggle.SetQuietly(active != IsInverse);
        Show();
    }

    /// <summary>From now on it shows and changes this setting alone. Showing it changes nothing.</summary>
    public void Bind(bool value, Block<bool> set)
    {
        OnValueChanged = null;
        SetActivity(value);
        OnValueChanged = set;
    }

    protected override void Created()
    {
        item.Active = GetActivity();
        toggle.Changed += _ => Show();
    }

    void Show()
    {
        item.Active = GetActivity();
        OnValueChanged.SafeInvoke(GetActivity());
    }
}
