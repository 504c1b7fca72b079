/*
 * Gives the masked number types one face, so that code can add, spend, test and print an amount
 * without knowing its type. A type supplies Value, TryParse and the conversion from T; the default
 * bodies in IProtected do the rest and cast the other operand to TSelf. ProtectedConverter uses
 * the same Value and conversion for plain JSON numbers.
 */
using System.Globalization;
using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Vendral.GameCore.Core;

/// <summary>An amount of any of the protected types. Only two of the same type add up.</summary>
public interface IProtectedVariable
{
    bool IsNegative { get; }

    IProtectedVariable AddValue(IProtectedVariable other);

    IProtectedVariable SpendValue(IProtectedVariable other);

    string ToValueString();

    string ToValueString(string format);
}

/// <summary>What all protected numbers do alike with their plain value.</summary>
public interface IProtected<TSelf, T> : IProtectedVariable
    where TSelf : struct, IProtected<TSelf, T>
    where T : struct, INumber<T>
{
    T Value { get; }

    static abstract implicit operator TSelf(T value);

    static abstract bool TryParse(string? text, out TSelf value);

    bool IProtectedVariable.IsNegative => Value < T.Zero;

    /// <summary>
    /// Throws InvalidCastException when other is of another type. The sum is a new boxed value;
    /// both operands stay as they were.
    /// </summary>
    IProtectedVariable IProtectedVariable.AddValue(IProtectedVariable other) => (TSelf)(Value + ((TSelf)other).Value);

    IProtectedVariable IProtectedVariable.SpendValue(IProtectedVariable other) => (TSelf)(Value - ((TSelf)other).Value);

    /// <summary>
    /// Fewer digits than the type can hold hide binary rounding: the double 0.1 + 0.2 prints 0.3,
    /// not 0.30000000000000004.
    /// </summary>
    string IProtectedVariable.ToValueString() =>
        Value switch
        {
            float => ToValueString("G7"),
            double => ToValueString("G15"),
            _ => ToValueString("G"),
        };

    string IProtectedVariable.ToValueString(string format) => Value.ToString(format, CultureInfo.InvariantCulture);
}

/// <summary>Documents that are no saves hold the plain number.</summary>
sealed class ProtectedConverter<TSelf, T> : JsonConverter<TSelf>
    where TSelf : struct, IProtected<TSelf, T>
    where T : struct, INumber<T>
{
    /// <summary>
    /// The Float style also takes exponents, so 1e3 reads as 1000 into an int, while 1.5 there
    /// throws.
    /// </summary>
    public override TSelf Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        T.TryParse(reader.ValueSpan, NumberStyles.Float, CultureInfo.InvariantCulture, out var value)
            ? value
            : throw new JsonException();

    public override void Write(Utf8JsonWriter writer, TSelf value, JsonSerializerOptions options) =>
        writer.WriteRawValue(value.Value.ToString(null, CultureInfo.InvariantCulture));
}
