using Vendral.Toolkit.Text;

namespace Vendral.Toolkit.Members;

/// <summary>A member that an author has bound, in a form that can be stored.</summary>
/// <param name="path">Names with "/" between them.</param>
/// <param name="attribute">The one by which it was found.</param>
public sealed class MemberData(string path, MemberParameter[]? parameters, Type? returnType, Attribute? attribute)
{
    public string Path => path;
    public MemberParameter[] Parameters { get; } = parameters ?? [];
    public string ReturnTypeName { get; init; } = returnType?.AssemblyQualifiedName ?? "";

    /// <summary>Null where only a name is known, and that is no registered type's.</summary>
    public Type? ReturnType =>
        returnType ??= ReturnTypeName.Length > 0 ? ReflectionUtils.FindType(ReturnTypeName) : null;

    public bool HasAttribute<T>()
        where T : Attribute => attribute is T;

    public T? GetAttribute<T>()
        where T : Attribute => attribute as T;

    /// <summary>With arguments of its own.</summary>
    public MemberData Clone() =>
        new(path, [.. Parameters.Select(parameter => parameter with { })], returnType, attribute)
        {
            ReturnTypeName = ReturnTypeName,
        };
}

/// <summary>An argument as text.</summary>
public sealed record MemberParameter(Type? Type, string Name)
{
    public string Value { get; set; } = "";

    /// <summary>A text that does not fit is 0, false or the first name of an enumeration.</summary>
    /// <param name="type">Counts where it has none of its own.</param>
    public object? GetValue(Type type)
    {
        type = Type ?? type;
        if (type.IsEnum)
            return Enum.TryParse(type, Value, out var named)
                ? named
                : type.GetFields().First(f => f.IsLiteral).GetValue(null);
        return System.Type.GetTypeCode(type) switch
        {
            TypeCode.String => Value,
            TypeCode.Int32 => ParseExtensions.TryIntParse(Value, out var number) ? number : 0,
            TypeCode.Single => ParseExtensions.FloatParse(Value),
            TypeCode.Boolean => bool.TryParse(Value, out var isSet) && isSet,
            _ => null,
        };
    }
}
