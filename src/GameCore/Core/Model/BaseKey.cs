using System.Diagnostics.CodeAnalysis;

namespace Vendral.GameCore.Core;

/// <summary>
/// A text that names one kind of thing: a screen, an event, a property. Keys of different kinds with the same text are
/// equal; an empty key equals nothing, not even itself.
/// </summary>
public abstract class BaseKey(string? key = "") : IEquatable<BaseKey>
{
    readonly string key = key ?? "";

    [return: NotNullIfNotNull(nameof(key))]
    public static implicit operator string?(BaseKey? key) => key?.key;

    public static bool operator ==(BaseKey? a, BaseKey? b) =>
        a is null || b is null ? a is null && b is null : a.Equals(b);

    public static bool operator !=(BaseKey? a, BaseKey? b) => !(a == b);

    public BaseKey Clone() => (BaseKey)MemberwiseClone();

    public bool Contains(string value) => key.Contains(value, StringComparison.Ordinal);

    public bool Equals(BaseKey? other) => key.Length > 0 && key == other?.key;

    public override bool Equals(object? other) => Equals(other as BaseKey);

    public override int GetHashCode() => key.GetHashCode();

    public override string ToString() => key;
}
