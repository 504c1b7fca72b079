namespace Vendral.Clans.Kit;

/// <summary>Toggles of one group, each of which stands for a value.</summary>
public abstract class ToggleSwitch<T> : Component
    where T : struct
{
    /// <summary>The player has chosen another.</summary>
    public event Block<T>? Changed;

    public T Value { get; private set; }

    protected abstract IEnumerable<(T Value, Toggle Toggle)> Toggles { get; }

    /// <summary>Nobody is told.</summary>
    public void Reset(T value)
    {
        Value = value;
        foreach (var (own, toggle) in Toggles)
            toggle.SetQuietly(own.Equals(value));
    }

    protected override void Created()
    {
        foreach (var (value, toggle) in Toggles)
            Listen(value, toggle);
    }

    protected void Listen(T value, Toggle toggle) =>
        toggle.Changed += isOn =>
        {
            if (!isOn)
                return;
            Value = value;
            Changed.SafeInvoke(value);
        };
}
