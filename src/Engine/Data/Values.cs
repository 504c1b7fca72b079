using System.Globalization;
using System.Reflection;

namespace Vendral.Engine;

/// <summary>
/// Something is wrong with a value, though it can be read: a data set tells of it and takes the value, so that it finds the
/// object's other faults, too.
/// </summary>
public sealed class FlawException(string text, object value) : FormatException(text)
{
    public object Value => value;
}

/// <summary>
/// Turns what authors write into typed values, for data files and templates alike. A type of its own needs no
/// registration when it has a static Parse or a constructor that takes one text; a kind of asset is read by its key.
/// </summary>
public static class Values
{
    /// <summary>Teaches a text form that the type itself does not know.</summary>
    public static void Add<T>(Func<string, T> read) => Context.Current.Part<Added>().Forms[typeof(T)] = t => read(t);

    public static T Read<T>(string text) => (T)Read(typeof(T), text)!;

    /// <summary>Reads a text; a <see cref="FormatException"/> says what was expected.</summary>
    public static object? Read(Type type, string text)
    {
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return text.Length == 0 ? null : Read(inner, text);
        if (type == typeof(string) || type == typeof(object))
            return text;
        if (type.IsEnum)
            return ReadEnum(type, text);
        if (type.IsArray)
            return ReadList(type.GetElementType()!, text);
        if (Context.Exists)
        {
            if (Context.Current.Part<Added>().Forms.TryGetValue(type, out var added))
                return added(text);
            if (Assets.Reads(type))
                return text.Length == 0
                    ? null
                    : Assets.Load(type, text) ?? throw new FormatException($"no {type.Name} \"{text}\"");
        }
        return Type.GetTypeCode(type) switch
        {
            TypeCode.Boolean => bool.TryParse(text, out var v) ? v : throw No(text, "true or false"),
            TypeCode.Int32 => int.TryParse(text, whole, invariant, out var v) ? v : throw No(text, "whole number"),
            TypeCode.Int64 => long.TryParse(text, whole, invariant, out var v) ? v : throw No(text, "whole number"),
            TypeCode.Byte => byte.TryParse(text, whole, invariant, out var v) ? v : throw No(text, "number to 255"),
            TypeCode.Single => float.TryParse(text, real, invariant, out var v) ? v : throw No(text, "number"),
            TypeCode.Double => double.TryParse(text, real, invariant, out var v) ? v : throw No(text, "number"),
            _ when type == typeof(Vector2) => ReadVector(text),
            _ => ReadOwn(type, text),
        };
    }

    /// <summary>Whether a type has a text form at all.</summary>
    public static bool Knows(Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        return type == typeof(string)
            || type.IsEnum
            || Type.GetTypeCode(type) != TypeCode.Object
            || type == typeof(Vector2)
            || OwnForm(type) != null
            || Context.Exists && (Context.Current.Part<Added>().Forms.ContainsKey(type) || Assets.Reads(type));
    }

    const NumberStyles whole = NumberStyles.Integer;
    const NumberStyles real = NumberStyles.Float;
    static readonly CultureInfo invariant = CultureInfo.InvariantCulture;

    static FormatException No(string text, string expected) => new($"\"{text}\" is no {expected}");

    /// <summary>Names or numbers; flags are parted by commas or blanks.</summary>
    static object ReadEnum(Type type, string text)
    {
        var names = string.Join(',', text.Split([',', ' ', '|'], StringSplitOptions.RemoveEmptyEntries));
        if (!Enum.TryParse(type, names, true, out var value))
            throw No(text, $"{type.Name} ({string.Join(", ", Enum.GetNames(type))})");
        return value;
    }

    /// <summary>"3 4", "3,4", or one number for both.</summary>
    static object ReadVector(string text)
    {
        var parts = text.Split([',', ' '], StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length is not (1 or 2) || !float.TryParse(parts[0], real, invariant, out var x))
            throw No(text, "pair of numbers");
        if (parts.Length == 1)
            return new Vector2(x);
        return float.TryParse(parts[1], real, invariant, out var y)
            ? new Vector2(x, y)
            : throw No(text, "pair of numbers");
    }

    /// <summary>Words parted by commas or blanks.</summary>
    static Array ReadList(Type item, string text)
    {
        var words = text.Split([',', ' '], StringSplitOptions.RemoveEmptyEntries);
        var list = Array.CreateInstance(item, words.Length);
        for (var i = 0; i < words.Length; i++)
            list.SetValue(Read(item, words[i]), i);
        return list;
    }

    static object ReadOwn(Type type, string text)
    {
        try
        {
            return OwnForm(type) switch
            {
                MethodInfo parse => parse.Invoke(null, [text])!,
                ConstructorInfo make => make.Invoke([text]),
                _ => throw new FormatException($"{type.Name} has no text form"),
            };
        }
        catch (TargetInvocationException e) when (e.InnerException != null)
        {
            throw e.InnerException as FormatException
                ?? new FormatException(e.InnerException.Message, e.InnerException);
        }
    }

    static MethodBase? OwnForm(Type type) =>
        type.GetMethod("Parse", BindingFlags.Public | BindingFlags.Static, [typeof(string)]) is { } parse
        && parse.ReturnType == type
            ? parse
        : type.IsAbstract ? null
        : type.GetConstructor([typeof(string)]);

    sealed class Added
    {
        public readonly Dictionary<Type, Func<string, object?>> Forms = [];
    }
}
