using System.Diagnostics.CodeAnalysis;
using System.Reflection;

namespace Vendral.Toolkit.Members;

/// <summary>Finds classes and their attributes. A text can name only registered ones.</summary>
public static class ReflectionTypes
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

    extension(ReflectionUtils)
    {
        /// <summary>The registered classes: those of the game that are a <see cref="KindAttribute"/> or derive from one.</summary>
        public static IReadOnlyList<Type> AllTypesCache => Context.Current.Part<Registry>().Types;

        /// <summary>A registered or plain type, or a list or array of such; null for any other. It loads nothing.</summary>
        public static Type? FindType(string qualifiedName) =>
            Type.GetType(
                qualifiedName,
                _ => typeof(object).Assembly,
                (_, name, _) =>
                    plainTypes.Concat(ReflectionUtils.AllTypesCache).FirstOrDefault(type => type.FullName == name),
                throwOnError: false
            );

        public static IEnumerable<Type> FindChildTypesOf<T>() =>
            ReflectionUtils.AllTypesCache.Where(type => !type.IsAbstract && type.IsAssignableTo(typeof(T)));

        /// <summary>Those whose direct base has these letters in its name.</summary>
        public static IEnumerable<Type> FindChildTypesOf(string typeName) =>
            ReflectionUtils.AllTypesCache.Where(type =>
                !type.IsAbstract && type.BaseType?.Name.Contains(typeName) == true
            );

        public static IEnumerable<Type> FindTypeByAttribute<T>()
            where T : Attribute => ReflectionUtils.AllTypesCache.Where(ReflectionUtils.HasAttribute<T>);

        public static bool HasAttribute<T>(object? subject)
            where T : Attribute => ReflectionUtils.GetAttributes<T>(subject).Any();

        public static T? GetAttribute<T>(object? subject)
            where T : Attribute => ReflectionUtils.GetAttributes<T>(subject).FirstOrDefault();

        /// <summary>Of a member, a type or the type of an object, inherited ones included.</summary>
        public static IEnumerable<T> GetAttributes<T>(object? subject)
            where T : Attribute => (subject as MemberInfo ?? subject?.GetType())?.GetCustomAttributes<T>(true) ?? [];

        public static bool TryGetAttribute<T>(object? subject, [NotNullWhen(true)] out T? attribute)
            where T : Attribute => (attribute = ReflectionUtils.GetAttribute<T>(subject)) != null;

        public static bool TryGetAttributes<T>(object? subject, [NotNullWhen(true)] out T[]? attributes)
            where T : Attribute =>
            (
                attributes = ReflectionUtils.HasAttribute<T>(subject)
                    ? [.. ReflectionUtils.GetAttributes<T>(subject)]
                    : null
            ) != null;

        /// <summary>Of the member at a path.</summary>
        public static bool HasAttribute<T>(object subject, string fieldName)
            where T : Attribute => ReflectionUtils.GetAttribute<T>(subject, fieldName) != null;

        /// <summary>Of the member at a path.</summary>
        public static T? GetAttribute<T>(object subject, string fieldName)
            where T : Attribute =>
            ReflectionUtils.GetAttribute<T>(ReflectionUtils.GetMember(subject, fieldName)?.Member);
    }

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
