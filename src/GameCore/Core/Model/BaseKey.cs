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

    // a text would compare texts, of which two empty ones are equal
    public static bool operator ==(BaseKey? key, string? text) => key is null ? text is null : key.Is(text);

    public static bool operator !=(BaseKey? key, string? text) => !(key == text);

    public static bool operator ==(string? text, BaseKey? key) => key == text;

    public static bool operator !=(string? text, BaseKey? key) => !(key == text);

    public bool Equals(BaseKey? other) => Is(other?.key);

    public override bool Equals(object? other) => Equals(other as BaseKey);

    public override int GetHashCode() => key.GetHashCode();

    public override string ToString() => key;

    bool Is(string? text) => key.Length > 0 && key == text;
}
