using System.Diagnostics.CodeAnalysis;
using System.Reflection;

namespace Vendral.GameCore.Core;

/// <summary>Finds and makes objects of classes that only the running program knows. A text can name only registered ones.</summary>
public static partial class ReflectionUtils
{
    static readonly Type[] plainTypes =
    [
        typeof(string),
        typeof(bool),
        typeof(int),
        typeof(long),
        typeof(float),
        typeof(double),
        typeof(List<>),
    ];

    /// <summary>The registered classes: those of the game that are a <see cref="KindAttribute"/> or derive from one.</summary>
    public static IReadOnlyList<Type> AllTypesCache => Context.Current.Part<Registry>().Types;

    /// <summary>A registered or plain type, or a list or array of such; null for any other. It loads nothing.</summary>
    public static Type? FindType(string qualifiedName) =>
        Type.GetType(
            qualifiedName,
            _ => typeof(object).Assembly,
            (_, name, _) => plainTypes.Concat(AllTypesCache).FirstOrDefault(type => type.FullName == name),
            throwOnError: false
        );

    public static IEnumerable<Type> FindChildTypesOf<T>() =>
        AllTypesCache.Where(type => !type.IsAbstract && type.IsAssignableTo(typeof(T)));

    /// <summary>Those whose direct base has these letters in its name.</summary>
    public static IEnumerable<Type> FindChildTypesOf(string typeName) =>
        AllTypesCache.Where(type => !type.IsAbstract && type.BaseType?.Name.Contains(typeName) == true);

    public static IEnumerable<Type> FindTypeByAttribute<T>()
        where T : Attribute => AllTypesCache.Where(HasAttribute<T>);

    /// <summary>Uses the constructor that takes the arguments; fails where the class is no <typeparamref name="T"/>.</summary>
    public static T CreateByType<T>(Type type, params object?[] args)
    {
        if (!type.IsAssignableTo(typeof(T)))
            throw new InvalidCastException($"{type.Name} is no {typeof(T).Name}.");
        const BindingFlags Any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.DoNotWrapExceptions;
        return (T)Activator.CreateInstance(type, Any, null, args, null)!;
    }

    public static bool HasAttribute<T>(object? subject)
        where T : Attribute => GetAttributes<T>(subject).Any();

    public static T? GetAttribute<T>(object? subject)
        where T : Attribute => GetAttributes<T>(subject).FirstOrDefault();

    /// <summary>Of a member, a type or the type of an object, inherited ones included.</summary>
    public static IEnumerable<T> GetAttributes<T>(object? subject)
        where T : Attribute => (subject as MemberInfo ?? subject?.GetType())?.GetCustomAttributes<T>(true) ?? [];

    public static bool TryGetAttribute<T>(object? subject, [NotNullWhen(true)] out T? attribute)
        where T : Attribute => (attribute = GetAttribute<T>(subject)) != null;

    public static bool TryGetAttributes<T>(object? subject, [NotNullWhen(true)] out T[]? attributes)
        where T : Attribute => (attributes = HasAttribute<T>(subject) ? [.. GetAttributes<T>(subject)] : null) != null;

    /// <summary>Of the member at a path.</summary>
    public static bool HasAttribute<T>(object subject, string fieldName)
        where T : Attribute => GetAttribute<T>(subject, fieldName) != null;

    /// <summary>Of the member at a path.</summary>
    public static T? GetAttribute<T>(object subject, string fieldName)
        where T : Attribute => GetAttribute<T>(GetMember(subject, fieldName)?.Member);

    sealed class Registry
    {
        public readonly Type[] Types =
        [
            .. AppDomain
                .CurrentDomain.GetAssemblies()
                .Where(assembly => assembly.FullName?.StartsWith("Vendral.", StringComparison.Ordinal) == true)
                .SelectMany(assembly => assembly.GetTypes())
                .Where(IsKind),
        ];

        static bool IsKind(Type? type) =>
            type != null && (type.IsDefined(typeof(KindAttribute), false) || IsKind(type.BaseType));
    }
}
