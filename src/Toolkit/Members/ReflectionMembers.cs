/*
 * Adds static members to ReflectionUtils that find, read, write and call members by name, path or
 * attribute. Two forms of path are in use: MemberData joins names with "/", as CreatePath builds
 * them, while GetMember splits at "." and also understands list elements. InvokeMember links the
 * two by turning the first form into the second. Reads and writes by path go through GetMember,
 * which yields a MemberPlace; calls by method name go through GetMethod.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using System.Text.Json.Serialization;

namespace Vendral.Toolkit.Members;

/// <summary>Finds members by their attributes and by their paths.</summary>
public static class ReflectionMembers
{
    const BindingFlags StaticFlags = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;
    /// <summary>
    /// Contains the static flags too, so lookups on an object also find its static members. Private
    /// members that a base class declares are not among the results.
    /// </summary>
    const BindingFlags InstanceFlags = StaticFlags | BindingFlags.Instance;
    /// <summary>
    /// Without FlattenHierarchy a static method inherited from a base class would not be found;
    /// with it, public and protected ones are.
    /// </summary>
    const BindingFlags FlattenFlags = StaticFlags | BindingFlags.FlattenHierarchy;

    extension(ReflectionUtils)
    {
        /// <summary>Goes on into the types of the members found, and of those marked with <see cref="JsonIncludeAttribute"/>.</summary>
        /// <param name="maxDepth">1 looks only at the type's own members.</param>
        public static IEnumerable<MemberData> GetMembersByAttribute<T>(
            Type? type,
            string? basePath = null,
            int maxDepth = 1
        )
            where T : Attribute =>
            type == null || maxDepth < 1
                ? []
                : type.GetMembers(InstanceFlags)
                    .Where(member =>
                        ReflectionUtils.HasAttribute<T>(member)
                        || ReflectionUtils.HasAttribute<JsonIncludeAttribute>(member)
                    )
                    .SelectMany(member =>
                        ReflectionUtils
                            .CreateMembersInfo<T>(member, basePath)
                            .Concat(
                                ReflectionUtils.GetMembersByAttribute<T>(
                                    ReflectionUtils.GetMemberType(member),
                                    ReflectionUtils.CreatePath(basePath, member.Name),
                                    maxDepth - 1
                                )
                            )
                    );

        /// <summary>One for each such attribute of the member.</summary>
        public static IEnumerable<MemberData> CreateMembersInfo<T>(MemberInfo member, string? basePath)
            where T : Attribute =>
            ReflectionUtils
                .GetAttributes<T>(member)
                .Select(attribute => new MemberData(
                    ReflectionUtils.CreatePath(basePath, member.Name),
                    [
                        .. (member as MethodInfo)
                            ?.GetParameters()
                            .Select(p => new MemberParameter(p.ParameterType, p.Name ?? ""))
                            ?? [],
                    ],
                    ReflectionUtils.GetMemberType(member),
                    attribute
                ));

        // "stats" and "speed" give "stats/speed"; a null or empty base gives "speed" alone, with
        // no leading slash.
        public static string CreatePath(string? basePath, string path) =>
            string.IsNullOrEmpty(basePath) ? path : $"{basePath}/{path}";

        /// <summary>Null for accessors, operators and all that has no value.</summary>
        public static Type? GetMemberType(MemberInfo member) =>
            member switch
            {
                FieldInfo field => field.FieldType,
                PropertyInfo property => property.PropertyType,
                MethodInfo { IsSpecialName: false } method => method.ReturnType,
                _ => null,
            };

        // A void method counts as having a type, since its return type is typeof(void) and not
        // null.
        public static bool TryGetMemberType(MemberInfo member, [NotNullWhen(true)] out Type? type) =>
            (type = ReflectionUtils.GetMemberType(member)) != null;

        // False covers only a last name that is missing; a path that breaks off earlier throws, as
        // in GetMember.
        public static bool TryGetMember(object owner, string fieldName, [NotNullWhen(true)] out MemberPlace? place) =>
            (place = ReflectionUtils.GetMember(owner, fieldName)) != null;

        /// <summary>The place at a path like "units.Array.data[2].speed"; null where its last name is no member.</summary>
        public static MemberPlace? GetMember(object owner, string fieldName)
        {
            // "units.Array.data[2].speed" becomes units, data[2], speed. Dropping "Array" lets
            // data[2] apply directly to the list that units holds.
            var segments = fieldName.Split('.').Where(segment => segment != "Array").ToList();
            // Walks to the object that holds the last name. A missing member and a null value on
            // the way both end in the exception, because there is nothing to step into.
            foreach (var segment in segments.SkipLast(1))
                owner =
                    Step(owner, segment)?.Value
                    ?? throw new MissingMemberException($"\"{fieldName}\" ends at \"{segment}\".");
            return segments.Count > 0 ? Step(owner, segments[^1]) : null;

            // For a list, "data[2]" is cut to "2" and becomes the index, which is not checked
            // against the list until Value is used. On any other owner the segment is a member
            // name, and the first member found under it is taken.
            static MemberPlace? Step(object owner, string segment) =>
                owner is IList list && segment.StartsWith("data[", StringComparison.Ordinal)
                    ? new ListInfo(list, int.Parse(segment["data[".Length..^1]))
                : owner.GetType().GetMember(segment, InstanceFlags) is [var member, ..] ? new NamedMember(member, owner)
                : null;
        }

        // Null can mean a missing member as well as a member whose value is null; GetMember tells
        // the two apart.
        public static object? GetValue(object owner, string fieldName) =>
            ReflectionUtils.GetMember(owner, fieldName)?.Value;

        /// <summary>A member without a value gets the default.</summary>
        public static T GetValue<T>(object owner, string fieldName, T defaultValue) =>
            ReflectionUtils.GetMember(owner, fieldName) is { } place && (place.Value ??= defaultValue) is { } value
                ? (T)value
                : defaultValue;

        /// <summary>False where there is no such member.</summary>
        public static bool SetValue(object owner, string fieldName, object? value)
        {
            var place = ReflectionUtils.GetMember(owner, fieldName);
            // Does nothing where place is null, so a missing last name changes nothing and is
            // reported by the result alone.
            place?.Value = value;
            return place != null;
        }

        // Chooses by name and number of arguments, not by their types: of two overloads that take
        // one argument, the first that reflection lists is called. Callers need not test for null,
        // since no match throws.
        public static MethodInfo GetMethod(Type type, string methodName, object?[] arguments, BindingFlags flags) =>
            Array.Find(
                type.GetMethods(flags),
                m => m.Name == methodName && m.GetParameters().Length == arguments.Length
            ) ?? throw new MissingMethodException(type.Name, methodName);

        public static IEnumerable<MethodInfo> GetMethods<T>(Type type)
            where T : Attribute => type.GetMethods(InstanceFlags).Where(ReflectionUtils.HasAttribute<T>);

        /// <summary>Of the first method with this attribute; null without one.</summary>
        public static ParameterInfo[]? GetMethodParameters<T>(object owner)
            where T : Attribute => ReflectionUtils.GetMethods<T>(owner.GetType()).FirstOrDefault()?.GetParameters();

        // The flags let static methods match as well; Invoke ignores the owner for those. What the
        // called method throws arrives wrapped in a TargetInvocationException.
        public static object? InvokeMethod(object owner, string methodName, params object?[] arguments) =>
            ReflectionUtils.GetMethod(owner.GetType(), methodName, arguments, InstanceFlags).Invoke(owner, arguments);

        /// <summary>Calls the first one with this attribute that takes so many arguments.</summary>
        public static object? InvokeMethod<T>(object owner, params object?[] arguments)
            where T : Attribute =>
            ReflectionUtils
                .GetMethods<T>(owner.GetType())
                .First(m => m.GetParameters().Length == arguments.Length)
                .Invoke(owner, arguments);

        public static object? InvokeStaticMethod(Type type, string methodName, params object?[] arguments) =>
            ReflectionUtils.GetMethod(type, methodName, arguments, FlattenFlags).Invoke(null, arguments);

        /// <summary>The type itself is the method's one type argument.</summary>
        public static object? InvokeStaticGenericMethod(Type type, string methodName, params object?[] arguments) =>
            ReflectionUtils
                .GetMethod(type, methodName, arguments, FlattenFlags)
                .MakeGenericMethod(type)
                .Invoke(null, arguments);

        /// <summary>The value of a bound member. A stored path can call only a method that has the attribute.</summary>
        public static object? InvokeMember<T>(object? target, MemberData? data)
            where T : Attribute
        {
            // An unbound member, meaning no target, no data or an empty path, gives null and is no
            // error.
            if (target == null || data is not { Path.Length: > 0 })
                return null;
            // "stats/weapon/GetDamage" has its last slash at 12: the owner is read from
            // "stats.weapon" and the member is GetDamage. For "speed" the result is -1, so the
            // target itself is the owner and the name starts at 0.
            var last = data.Path.LastIndexOf('/');
            var owner =
                last < 0 ? target : ReflectionUtils.GetValue(target, data.Path[..last].Replace('/', '.')).Needed();
            // The attribute is tested on each member of that name, so an overload without it is
            // passed over, and null is the answer if none has it. Arguments go by position: data
            // must hold one for each parameter, and its text is converted to the stored type or,
            // without one, to the parameter's. A field or property is read instead of called.
            return Array.Find(
                owner.GetType().GetMember(data.Path[(last + 1)..], InstanceFlags),
                ReflectionUtils.HasAttribute<T>
            ) switch
            {
                MethodInfo method => method.Invoke(
                    owner,
                    [.. method.GetParameters().Select((p, i) => data.Parameters[i].GetValue(p.ParameterType))]
                ),
                { } member => new NamedMember(member, owner).Value,
                null => null,
            };
        }
    }
}
