using System.Globalization;
using System.Numerics;
using System.Text.Json;
using System.Text.Json.Nodes;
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

    IProtectedVariable IProtectedVariable.AddValue(IProtectedVariable other) => (TSelf)(Value + ((TSelf)other).Value);

    IProtectedVariable IProtectedVariable.SpendValue(IProtectedVariable other) => (TSelf)(Value - ((TSelf)other).Value);

    string IProtectedVariable.ToValueString() =>
        Value switch
        {
            float => ToValueString("G7"),
            double => ToValueString("G15"),
            _ => ToValueString("G"),
        };

    string IProtectedVariable.ToValueString(string format) => Value.ToString(format, CultureInfo.InvariantCulture);
}

public static class ProtectedVariableExtensions
{
    /// <summary>The plain number, for people.</summary>
    public static string ToValueString<T>(this T value)
        where T : struct, IProtectedVariable => ((IProtectedVariable)value).ToValueString();

    public static string ToValueString<T>(this T value, string format)
        where T : struct, IProtectedVariable => ((IProtectedVariable)value).ToValueString(format);
}

/// <summary>Reads numbers in their saved form. A damaged one is 0, so that a save still opens.</summary>
public static class JSONNodeExtension
{
    public static PInt GetPIntOrDefault(this JsonNode? node, PInt defaultValue = default) =>
        Read<PInt, int>(node, defaultValue);

    public static PLong GetPLongOrDefault(this JsonNode? node, PLong defaultValue = default) =>
        Read<PLong, long>(node, defaultValue);

    public static PDouble GetPDoubleOrDefault(this JsonNode? node, PDouble defaultValue = default) =>
        Read<PDouble, double>(node, defaultValue);

    static TSelf Read<TSelf, T>(JsonNode? node, TSelf defaultValue)
        where TSelf : struct, IProtected<TSelf, T>
        where T : struct, INumber<T>
    {
        if (node == null)
            return defaultValue;
        if (!TSelf.TryParse(node.Scalar(), out var value))
            Logger.Warning(typeof(TSelf).Name, $"No saved number at {node.GetPath()}");
        return value;
    }
}

/// <summary>Documents that are no saves hold the plain number.</summary>
sealed class ProtectedConverter<TSelf, T> : JsonConverter<TSelf>
    where TSelf : struct, IProtected<TSelf, T>
    where T : struct, INumber<T>
{
    public override TSelf Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        T.Parse(reader.ValueSpan, NumberStyles.Float, CultureInfo.InvariantCulture);

    public override void Write(Utf8JsonWriter writer, TSelf value, JsonSerializerOptions options) =>
        writer.WriteRawValue(value.Value.ToString(null, CultureInfo.InvariantCulture));
}
