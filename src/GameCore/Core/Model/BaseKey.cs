namespace Vendral.GameCore.Core;

/// <summary>
/// A text that names one kind of thing: a screen, an event, a property. Keys of different kinds with the same text are
/// equal; an empty key equals nothing, not even itself.
/// </summary>
public abstract class BaseKey(string? key = "") : IEquatable<BaseKey>
{
    readonly string? key = key;

    public static implicit operator string?(BaseKey? key) => key?.key;

    public static bool operator ==(BaseKey? a, BaseKey? b) =>
        a is null || b is null ? a is null && b is null : a.Equals(b);

    public static bool operator !=(BaseKey? a, BaseKey? b) => !(a == b);

    public BaseKey Clone() => (BaseKey)MemberwiseClone();

    public bool Contains(string value) => key?.Contains(value, StringComparison.Ordinal) == true;

    public bool Equals(BaseKey? other) => !string.IsNullOrEmpty(key) && key == other?.key;

    public override bool Equals(object? other) => Equals(other as BaseKey);

    public override int GetHashCode() => key?.GetHashCode() ?? 0;

    public override string? ToString() => key;
}
