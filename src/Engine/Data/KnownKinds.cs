using System.Collections.Concurrent;
using System.Reflection;

namespace Vendral.Engine;

/// <summary>Which classes files may name, and which members of them they may fill.</summary>
sealed class KnownKinds
{
    const BindingFlags all =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    readonly Dictionary<Type, Dictionary<string, Slot>> slots = [];
    readonly NullabilityInfoContext nulls = new();

    /// <summary>Found once for all data sets, since asking thousands of classes for their attributes takes long.</summary>
    static readonly ConcurrentDictionary<Assembly, Lazy<(string Name, Type Type)[]>> ofAssemblies = new();

    /// <summary>Each class by its short name and by its whole one.</summary>
    readonly ILookup<string, Type> named = Assemblies
        .SelectMany(assembly => KindsIn(assembly).Value)
        .ToLookup(kind => kind.Name, kind => kind.Type);

    static IEnumerable<Assembly> Assemblies =>
        AppDomain
            .CurrentDomain.GetAssemblies()
            .Where(assembly => assembly.GetName().Name!.StartsWith("Vendral.", StringComparison.Ordinal));

    /// <summary>Has other threads find them before the first data set needs them.</summary>
    public static void FindAhead()
    {
        foreach (var assembly in Assemblies)
            Task.Run(() => KindsIn(assembly).Value);
    }

    static Lazy<(string Name, Type Type)[]> KindsIn(Assembly assembly) =>
        ofAssemblies.GetOrAdd(assembly, static assembly => new(() => FindKinds(assembly)));

    static (string, Type)[] FindKinds(Assembly assembly) =>
        [
            .. from type in assembly.GetTypes()
            where !type.IsAbstract && !type.IsGenericTypeDefinition
            let shortName = Name(type)
            where shortName != null
            from name in new[] { shortName, type.Name }.Distinct()
            select (name, type),
        ];

    public bool CanMean(string name, Type type) => named[name].Contains(type);

    /// <summary>The one class that a "$kind" means in such a place; null for none.</summary>
    /// <exception cref="ContentException">It fits several.</exception>
    public Type? Find(Authored kind, Type wanted)
    {
        var fitting = named[kind.Text ?? ""].Where(wanted.IsAssignableFrom).ToList();
        // else a class whose whole name is another's short one could not be named at all
        if (fitting.Exists(t => t.Name == kind.Text))
            fitting.RemoveAll(t => t.Name != kind.Text);
        if (fitting.Count < 2)
            return fitting.FirstOrDefault();
        var names = string.Join(", ", fitting.Select(t => t.Name).Order(StringComparer.Ordinal));
        throw kind.Fault($"\"{kind.Text}\" fits several classes, name one of them: {names}");
    }

    public IEnumerable<string> Names(Type wanted) =>
        named
            .SelectMany(n => n)
            .Where(wanted.IsAssignableFrom)
            .Select(t => Name(t)!)
            .Distinct()
            .Order(StringComparer.Ordinal);

    /// <summary>The member that a bare list fills in place of an object of this class.</summary>
    public static string? ListOf(Type type) => Find(type)?.List;

    public IEnumerable<Type> All => named.SelectMany(kind => kind).Distinct();

    public string ShortName(Type kind) => Name(kind)!;

    /// <summary>The class of which all below may be named.</summary>
    public static Type? FamilyOf(Type? type) =>
        type == null ? null : FamilyOf(type.BaseType) ?? (type.IsDefined(typeof(KindAttribute), false) ? type : null);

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
                var noEffect = member.GetCustomAttribute<NoEffectAttribute>()?.Text;
                var slot = new Slot(char.ToLowerInvariant(name[0]) + name[1..], field, isNeeded, noEffect);
                found.TryAdd(slot.Name, slot);
                found.TryAdd(name, slot);
            }
        return found;
    }
}

/// <param name="NoEffect">What authors are told of a member that changes nothing.</param>
sealed record Slot(string Name, FieldInfo Field, bool IsNeeded, string? NoEffect)
{
    public Type Type => Field.FieldType;

    public object? Get(object target) => Field.GetValue(target);

    public void Set(object target, object? value) => Field.SetValue(target, value);
}
