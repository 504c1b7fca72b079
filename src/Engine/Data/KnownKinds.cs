using System.Reflection;

namespace Vendral.Engine;

/// <summary>Which classes files may name, and which members of them they may fill.</summary>
sealed class KnownKinds
{
    const BindingFlags all =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    readonly Dictionary<Type, Dictionary<string, Slot>> slots = [];
    readonly NullabilityInfoContext nulls = new();
    readonly ILookup<string, Type> named = (
        from assembly in AppDomain.CurrentDomain.GetAssemblies()
        where assembly.GetName().Name!.StartsWith("Vendral.", StringComparison.Ordinal)
        from type in assembly.GetTypes()
        where !type.IsAbstract && !type.IsGenericTypeDefinition
        let name = Name(type)
        where name != null
        select (name, type)
    ).ToLookup(k => k.name, k => k.type);

    public Type? Find(string name, Type wanted) => named[name].FirstOrDefault(wanted.IsAssignableFrom);

    public IEnumerable<string> Names(Type wanted) =>
        named.Where(n => n.Any(wanted.IsAssignableFrom)).Select(n => n.Key).Order(StringComparer.Ordinal);

    /// <summary>The member that a bare list fills in place of an object of this class.</summary>
    public static string? ListOf(Type type) => Find(type)?.List;

    static string? Name(Type type) =>
        type.GetCustomAttribute<KindAttribute>(false)?.Name
        ?? (
            Find(type) is not { } kind ? null
            : type.Name.EndsWith(kind.Suffix, StringComparison.Ordinal) ? type.Name[..^kind.Suffix.Length]
            : type.Name
        );

    /// <summary>What the class itself says, or else the nearest one that it derives from.</summary>
    static KindAttribute? Find(Type? type) =>
        type == null ? null : type.GetCustomAttribute<KindAttribute>(false) ?? Find(type.BaseType);

    /// <summary>The members that a file may fill: by their own name, or with a small first letter.</summary>
    public Dictionary<string, Slot> Slots(Type type)
    {
        if (slots.TryGetValue(type, out var known))
            return known;
        var found = slots[type] = [];
        for (var each = type; each != null && each != typeof(object); each = each.BaseType)
            foreach (var field in each.GetFields(all))
            {
                // a property without code of its own keeps its value in a field named <Property>k__BackingField
                var isProperty = field.Name[0] == '<';
                var name = isProperty ? field.Name[1..field.Name.IndexOf('>')] : field.Name;
                var member = isProperty ? (MemberInfo?)each.GetProperty(name, all) ?? field : field;
                var isNeeded =
                    !field.FieldType.IsValueType
                    && !member.IsDefined(typeof(OptionalAttribute))
                    && nulls.Create(field).ReadState == NullabilityState.NotNull;
                var slot = new Slot(char.ToLowerInvariant(name[0]) + name[1..], field, isNeeded);
                found.TryAdd(slot.Name, slot);
                found.TryAdd(name, slot);
            }
        return found;
    }
}

sealed record Slot(string Name, FieldInfo Field, bool IsNeeded)
{
    public Type Type => Field.FieldType;

    public object? Get(object target) => Field.GetValue(target);

    public void Set(object target, object? value) => Field.SetValue(target, value);
}
